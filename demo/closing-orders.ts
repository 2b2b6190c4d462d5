/*
 * Seeds installation orders for the first 26 merchants and the requests of two accounts to become
 * implementers. An order's index decides its age, its state and its owner, and a finished order
 * also carries the device data that registered makes from the shop number and the worker's
 * account. Orders hold just the merchant's id, which shopOf resolves to the names of shop and
 * plaza. The lookups hand out the stored records, so a change made to one shows in later reads.
 */
import { accounts } from './people.ts'
import { fileRefs } from './pictures.ts'
import { merchants } from './places.ts'
import { unitById } from './organisation.ts'
import { table } from './store.ts'
import { hoursAgo } from './time.ts'

/** An order to install closing devices in a shop, and what was registered for it. */
export interface ClosingOrder extends Record<string, unknown> {
  id: string
  /**
   * Has to be the id of an existing merchant, as shopOf reads the merchant found without a check.
   */
  merchantId: string
  /** "0" to claim, "1" to do, "3" done. */
  executeStatus: '0' | '1' | '3'
  /** The account that has claimed it. */
  owner: string
  createTime: string
  planTime: string
  /**
   * Empty until the order is done.
   */
  buildTime: string
  /** "0": accepted, "1": not yet. */
  isPass: string
  intentionProject: string
  num: number
  /** Codes of the shop's distribution boxes, as its plaza has recorded them. */
  boxes: string[]
}

/** What was registered for a device that hangs. */
function registered({ shopNo, floor }: typeof merchants[number]) {
  // The worker's account has to exist, or taking its fields throws.
  const { userId, fullName, mobile } = accounts.find(({ account }) => account === 'worker')!
  // The digits of the shop number, filled up to five: a shop "L1-08" gives 00108, so the device is
  // 6901234500108 and its access point starts with 0108.
  const deviceId = `69012345${shopNo.replace(/\D/g, '').padStart(5, '0')}`
  const accessPoint = `${deviceId.slice(-4)}-接入点1`
  return {
    deviceId, deviceState: '在线', merchantType: '3', merchantTypeName: '非餐商户', position: '2', positionName: '零售区',
    electricBoxPosition: '店内后场', electricBoxCode: `PDX-${shopNo}-1`, accessPoint, accessPointName: accessPoint,
    deadline: `${new Date().getFullYear() + 2}-12-31`, checker: fullName, checkerUserId: userId, checkPhone: mobile, floor,
    deviceInstallPosition: '收银台旁', buildContent: fileRefs('device', '安装照片.jpg'),
  }
}

/**
 * Days since the order was created, used in turn: order 12 starts again with 1. The plan is due
 * twelve days and two hours after creation, so an age of 13 is a day overdue, while an age of 1
 * has eleven days left.
 */
const ages = [1, 7, 11, 2, 3, 5, 8, 13, 1, 4, 6, 9]

export const closingOrders = table<ClosingOrder>(() => merchants.slice(0, 26).map((merchant, index) => {
  const days = ages[index % ages.length]!
  // Indexes 8 and 17 of the 26.
  const isDone = index % 9 === 8
  // A done order counts as claimed too, so that it has an owner; with the first three that makes
  // indexes 0, 1, 2, 8 and 17.
  const isClaimed = index < 3 || isDone
  return {
    id: `2600000000000000${String(index + 1).padStart(3, '0')}`, merchantId: merchant.id,
    executeStatus: isDone ? '3' : isClaimed ? '1' : '0', owner: isClaimed ? 'manager' : '',
    createTime: hoursAgo(days * 24 + 2), planTime: hoursAgo((days - 12) * 24), buildTime: isDone ? hoursAgo(20) : '',
    isPass: isDone ? '0' : '1', intentionProject: index % 3 === 1 ? '24' : '19', num: 1 + (index % 3),
    boxes: index === 4 ? [] : [`PDX-${merchant.shopNo}-1`, `PDX-${merchant.shopNo}-2`], ...(isDone && registered(merchant)),
  }
}))
/**
 * Compares strictly, so an id that is not a string finds nothing.
 */
export const closingOrderById = (id: unknown) => closingOrders.find(order => order.id === id)
export const shopOf = ({ merchantId }: ClosingOrder) => {
  const merchant = merchants.find(({ id }) => id === merchantId)!
  return { businessName: merchant.merchantName, plazaName: unitById(merchant.piazzaId)?.name }
}

export interface Implementer extends Record<string, unknown> {
  userId: string
  userName: string
  position: string
  certificateName: string
  certificate: string
  /** "0" waits, "1" passed, "2" turned down. */
  audtiStatus: '0' | '1' | '2'
  trainSituation: string
  rycTrainSituation: string
}
/** Who has asked to be let to the devices. */
export const implementers = table<Implementer>(() => [['manager', '1'], ['worker', '2']].map(([name, audtiStatus]) => {
  // Both names have to be among the accounts. The manager starts as passed, the worker as turned
  // down.
  const { userId, fullName, positionName } = accounts.find(({ account }) => account === name)!
  return {
    userId, userName: fullName, position: positionName, certificateName: '电工证', certificate: '[]',
    audtiStatus: audtiStatus as '1', trainSituation: '1', rycTrainSituation: '1',
  }
}))
export const implementerOf = (userId: string) => implementers.find(one => one.userId === userId)
