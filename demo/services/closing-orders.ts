import { enterBusiness } from '../business.ts'
import {
  type ClosingOrder, closingOrderById, closingOrders, type Implementer, implementerOf, implementers, shopOf,
} from '../closing-orders.ts'
import type { Account } from '../people.ts'
import { type Call, refuse, service } from '../service.ts'
import { soon } from '../soon.ts'
import { pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

const isQualified = ({ userId }: Account) => implementerOf(userId)?.audtiStatus === '1'
function ownOrder(user: Account, id: unknown): ClosingOrder {
  const order = closingOrderById(id)
  if (!order) throw refuse('工单不存在')
  if (order.owner !== user.account) throw refuse('该工单已由他人领取')
  return order
}

service('/api/api-project-app/project/app/close', {
  'POST get-list'({ user, body }: Call<{
    executeStatus: string; businessName: string; pageNo: number; pageSize: number
  }>) {
    enterBusiness(user)
    const found = closingOrders.filter(order =>
      order.executeStatus === body.executeStatus && (order.executeStatus === '0' || order.owner === user.account)
      && shopOf(order).businessName.includes(body.businessName))
    return {
      popAudit: isQualified(user) ? '0' : '1',
      list: pageOf(found, body.pageNo, body.pageSize).map(({ boxes: _, owner: __, ...order }) =>
        ({ ...order, ...shopOf(order as unknown as ClosingOrder) })),
    }
  },
  'POST receive'({ user, body }: Call<{ id: string }>) {
    enterBusiness(user)
    const order = closingOrderById(body.id)
    if (!order) throw refuse('工单不存在')
    if (!isQualified(user)) throw refuse('资格审核通过后才能领取工单')
    if (order.executeStatus !== '0') throw refuse('该工单已由他人领取')
    Object.assign(order, { executeStatus: '1', owner: user.account })
    return true
  },
  'POST withdraw'({ user, body }: Call<{ id: string }>) {
    const order = ownOrder(user, body.id)
    if (order.executeStatus !== '1') throw refuse('已提交的工单不能撤销')
    Object.assign(order, { executeStatus: '0', owner: '' })
    return true
  },
  'POST detailInfo'({ user, body }: Call<{ id: string }>) {
    const { boxes: _, owner: __, ...order } = ownOrder(user, body.id)
    return { ...order, ...shopOf(order as unknown as ClosingOrder) }
  },
  'POST equipList': ({ user, body }: Call<{ id: string }>) => ({ list: ownOrder(user, body.id).boxes }),
  'POST accessPointList': ({ body }: Call<{ deviceId: string }>) =>
    ({ list: body.deviceId.endsWith('0') ? [] : [1, 2, 3].map(number => `${body.deviceId.slice(-4)}-接入点${number}`) }),
  'POST refresh': ({ body }: Call<{ deviceId: string }>) => ({ ...body, deviceState: '在线' }),
  'POST commit'({ user, body }: Call<Record<string, unknown>>) {
    const order = ownOrder(user, body.id)
    if (order.executeStatus !== '1') throw refuse('该工单已提交')
    Object.assign(order, body, { executeStatus: '3', buildTime: hoursAgo() })
    soon(() => void (order.isPass = '0'))
    return true
  },
  'POST info': ({ user }) => implementerOf(user.userId) ?? null,
  'POST save-Implementerx'({ user, body }: Call<Partial<Implementer>>) {
    const former = implementerOf(user.userId)
    const record = {
      trainSituation: '0', rycTrainSituation: '', ...former, ...body, userId: user.userId, userName: user.fullName,
      audtiStatus: '0',
    } as Implementer
    if (former) implementers.splice(implementers.indexOf(former), 1)
    implementers.push(record)
    soon(() => void (record.audtiStatus = '1'))
    return true
  },
})
