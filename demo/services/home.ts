import { table } from '../store.ts'
import { type Call, service } from '../service.ts'

export interface Device {
  userId: string
  deviceId: string
  [detail: string]: unknown
}
export const devices = table<Device>(() => [])

/** Which permission codes each kind of account holds. */
const plazaCodes = ['nv-app-danger', 'nv-app-check', 'nv-app-approval']
const codesOf: Record<string, string[]> = {
  admin: [...plazaCodes, 'nv-app-statistics', 'nv-app-fire'],
  manager: [...plazaCodes, 'nv-app-fire'],
  worker: plazaCodes,
  '13900000000': ['nv-app-fire'],
}

service('/api/api-user/user/core', {
  'GET appGroupMenu/getMenuByCurrUser': ({ user }) => codesOf[user.account] ?? [],
})

service('/api/api-construction/construction/core', {
  'POST userDevice/saveUserDevice'({ user, body }: Call<Device>) {
    const known = devices.find(({ userId, deviceId }) => userId === user.userId && deviceId === body.deviceId)
    if (known) Object.assign(known, body)
    else devices.push({ ...body, userId: user.userId })
  },
})

service('/api/api-security-duty-app/securityDuty/app/sgys/portalTask', {
  'POST getOpenTime': () => ({ openTime: '10:00', bizCloseTime: '22:00' }),
})
