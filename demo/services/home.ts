import { service } from '../service.ts'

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

service('/api/api-security-duty-app/securityDuty/app/sgys/portalTask', {
  'POST getOpenTime': () => ({ openTime: '10:00', bizCloseTime: '22:00' }),
})
