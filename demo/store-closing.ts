/*
 * Holds the closing checks of shops: the standards, the groups of tasks, the task for each shop,
 * and the forms in which services answer them. A group's tasks are tied to it by groupId and to a
 * shop by merchantId, and row, summary and self-check are worked out from these on each call.
 * Groups and tasks are seeded around the present time, so some are running, one is still to come
 * and one is over. Checker and merchant have separate states within the same task.
 */
import type { EarlierResult, MerchantTask, TaskGroup } from '../src/api/service/store-close-check.ts'
import { plazas, unitById } from './organisation.ts'
import { type Account, accounts } from './people.ts'
import { type Merchant, merchantById, merchants, merchantsOf } from './places.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { hoursAgo, millisecondsOf } from './time.ts'

// ---- what is checked ------------------------------------------------------------------------------------

interface Standard {
  /**
   * Doubles as a key: selfCheckOf recognises the gas valve by this text.
   */
  name: string
  requirement: string
  how: string
  /** The lights for which the checker, and the merchant, photograph it. */
  photo: string
  /**
   * Light codes separated by commas, and empty where no photograph is wanted. Every code is a
   * single digit, so a plain includes is enough to test for one.
   */
  photoMerchant: string
  /**
   * Left out where the standard applies to every kind of shop.
   */
  only?: Merchant['kind']
}
/**
 * The order is part of the data. Item codes and ids come from the position in this list, so a
 * standard put in the middle would shift those of all that follow.
 */
const standards: Standard[] = [
  {
    name: '低压配电箱', requirement: '除冷藏、安防等24小时设备外，各回路断开，箱门关闭。', how: '打开箱门，逐路查看开关状态。', photo: '1,2,3',
    photoMerchant: '1,2,3',
  },
  { name: '燃气阀门', requirement: '总阀、灶前阀均已关闭，无异味。', how: '手动复核总阀与灶前阀。', photo: '1,2', photoMerchant: '1,2', only: '餐饮' },
  {
    name: '排油烟设施（烟罩、油网、风机）', requirement: '油网表面无积油，风机已停。', how: '近距离查看油网与集油盒。', photo: '1', photoMerchant: '1,2',
    only: '餐饮',
  },
  { name: '用电设备', requirement: '收银、照明、充电设备已断电拔插。', how: '查看插排指示灯。', photo: '1,2', photoMerchant: '1' },
  { name: '可燃物', requirement: '热源1米内无纸箱、布料等可燃物。', how: '绕店一周目视检查。', photo: '1', photoMerchant: '1' },
  { name: '卷帘门下无遮挡', requirement: '防火卷帘下方及两侧50厘米内无物品。', how: '查看地面黄线内。', photo: '', photoMerchant: '' },
]
const standardsFor = (kind: Merchant['kind']) => standards.filter(({ only }) => !only || only === kind)
/**
 * The code keeps the position in the full list, while sort counts without gaps. A shop that is no
 * restaurant skips the second and third standard and gets C1, C4, C5 and C6 with sort 1 to 4.
 * indexOf works because the filter passes on the same objects.
 */
const itemsOf = ({ id, kind }: Merchant) => standardsFor(kind).map((item, index) => ({
  ...item, code: `C${standards.indexOf(item) + 1}`, sort: index + 1, controlItemId: `${id}${standards.indexOf(item)}`,
}))

// ---- tasks ----------------------------------------------------------------------------------------------

export interface ShopTask {
  taskId: string
  groupId: string
  merchantId: string
  /** The checker's part, and the merchant's: '' where he has none. */
  state: string
  /**
   * '1', '5' and '6' mean that the merchant has checked; see hasChecked.
   */
  merchantState: string
  randomPhoto: 0 | 1
  flowType: string
  /**
   * Sent to clients as isSign, '1' or '0'.
   */
  needsSignIn: boolean
  /** Filed when the merchant does not check himself. */
  exceptionReason: string
  /**
   * Matched to the items by their code, not by their order.
   */
  results: EarlierResult[]
  /** By the items' ids. */
  risks: Record<string, { reason: string; files: string; dangerId?: string } | undefined>
  /**
   * Fields that rowOf spreads last, so a wish replaces a field of the same name in the row.
   */
  wishes: Partial<MerchantTask>
}
/**
 * Carries two ids: groupId is the one that tasks and lookups use, while id only goes out in the
 * summary.
 */
export interface Group {
  id: string
  groupId: string
  name: string
  plazaId: string
  begin: string
  end: string
  isSpotCheck: boolean
  /** Who has claimed it. */
  owner: string
  /** "1" or "6" once it is submitted. */
  done: string
}

const groupIds = [
  '1801000000000000001', '1801000000000000002', '1801000000000000003', '1801000000000000004', '1801000000000000005',
]
/**
 * Names go to ids by position, so the two lists must keep the same order.
 */
const [firstFloor, later, random, thirdFloor, yesterday] = groupIds as [string, string, string, string, string]

export const groups = table<Group>(() => {
  // Hours are counted from now, forwards when positive. As hoursAgo counts backwards, the sign is
  // turned: -1 and 5 describe a group that began an hour ago and ends in five.
  const group = (groupId: string, name: string, from: number, to: number, more: Partial<Group> = {}): Group => ({
    id: `${groupId}9`, groupId, name, plazaId: plazas()[0]!.id, begin: hoursAgo(-from), end: hoursAgo(-to),
    isSpotCheck: false,
    owner: '', done: '', ...more,
  })
  // The account must exist; a name that nobody has would make the seeding fail.
  const idOf = (name: string) => accounts.find(({ account }) => account === name)!.userId
  return [
    group(firstFloor, '一层、二层餐饮及零售商户闭店检查', -1, 5), group(later, '三层夜间闭店检查', 3, 8),
    group(random, '本周随机抽查', -2, 20, { isSpotCheck: true }),
    group(thirdFloor, '四层、五层商户闭店检查', -1, 5, { owner: idOf('manager') }),
    group(yesterday, '一层商户闭店检查', -25, -20, { owner: idOf('worker'), done: '1' }),
  ]
})
export const groupById = (id: string) => groups.find(({ groupId }) => groupId === id)

/**
 * Takes a new id on each call, so no two photographs share an address.
 */
const photoLink = () => `/api/api-system/system/core/sysFile/previewPublicFile?fileId=device-${newId()}`
/** A check that has found everything in order. */
const passed = (merchant: Merchant): EarlierResult[] => itemsOf(merchant).map(({ code, photo }) => ({
  code, isExists: '1', isException: '0', exceptionReason: '',
  fileUrl: photo ? [photoLink(), photoLink()].join('&&') : '', file: '',
}))

/**
 * Starts from an open task at state '3' and lets more override any field. The lists and objects
 * are made anew for each task, so a risk filed for one shop cannot appear at another.
 */
export const newTask = (groupId: string, { id }: Merchant, more: Partial<ShopTask> = {}): ShopTask => ({
  taskId: newId(), groupId, merchantId: id, state: '3', merchantState: '', randomPhoto: 0, flowType: '1',
  needsSignIn: false,
  exceptionReason: '', results: [], risks: {}, wishes: {}, ...more,
})
export const tasks = table<ShopTask>(() => {
  // The seeds below pick shops by position up to 12, so the first plaza needs at least 13
  // merchants.
  const shops = merchantsOf(plazas()[0]!.id)
  // The position given here has to be that of the seed's own shop, because the results are made
  // from that shop's items.
  const done = (at: number, merchantState = '') => ({ state: '1', merchantState, results: passed(shops[at]!) })
  // A shop may appear in more than one group: 0 and 1 have a task both in the running check and in
  // yesterday's.
  const seeds: [groupId: string, shop: number, more?: Partial<ShopTask>][] = [
    [firstFloor, 0, { merchantState: '5' }],
    [firstFloor, 1, { merchantState: '3' }],
    [firstFloor, 2, { state: '2', results: passed(shops[2]!) }],
    [firstFloor, 3, { merchantState: '5', randomPhoto: 1 }],
    [firstFloor, 4, { flowType: '3', wishes: {
      isPostPone: 1, postponeCloseTime: '23:30', number: 6, managerName: '陈静', phone: '13600000004',
      reason: '包场聚餐，预计延迟一小时离店',
    } }],
    [firstFloor, 5, { needsSignIn: true }],
    [firstFloor, 6, { needsSignIn: true, wishes: { assistStatus: '1', assistDesc: '跑步机配电箱无法合闸，请工程人员到店协助。' } }],
    [later, 7, { merchantState: '4', wishes: { waitForDrawTime: 12 } }],
    [later, 8, { needsSignIn: true }],
    [later, 9, { merchantState: '4', wishes: { waitForDrawTime: 35 } }],
    [thirdFloor, 10, done(10, '1')],
    [thirdFloor, 11, { merchantState: '1', results: passed(shops[11]!) }],
    [thirdFloor, 12, { merchantState: '5' }],
    [yesterday, 0, done(0, '1')],
    [yesterday, 1, done(1)],
  ]
  return seeds.map(([groupId, shop, more]) => newTask(groupId, shops[shop]!, more))
})

export const tasksOf = (id: string) => tasks.filter(({ groupId }) => groupId === id)
/**
 * Accepts any value, so an id can be passed as it arrives in a request. Callers get a task or the
 * refusal, never undefined.
 */
export function taskById(id: unknown) {
  const task = tasks.find(({ taskId }) => taskId === id)
  if (!task) throw refuse('任务不存在或已撤销')
  return task
}
/**
 * Looks at the checker's state alone; a finished self-check does not close the task.
 */
export const isShopDone = ({ state }: ShopTask) => state === '1' || state === '6'
export const merchantOf = ({ merchantId }: ShopTask) => merchantById(merchantId)!
export const isLate = (task: ShopTask) => Date.now() > millisecondsOf(groupById(task.groupId)!.end)

// ---- as the services answer them ------------------------------------------------------------------------

/** Cooking with fire is red, without it yellow. */
export const lightOf = ({ kind, id }: Merchant) => (kind === '餐饮' ? '1' : Number(id) % 2 ? '2' : '3')
/**
 * Keyed by the merchant's exact name; remarkOf gives an empty text for all others.
 */
const remarks: Record<string, string | undefined> = { 老街火锅: '重点商户', 云栖茶饮: '新进场' }
export const remarkOf = ({ merchantName }: Merchant) => remarks[merchantName] ?? ''

/**
 * The order of the tests matters. A submitted group keeps its result even after its end, an
 * unclaimed one is '4' even when its time is over, and only a claimed, open one turns from '3' to
 * '7' once the end has passed.
 */
export const groupState = (group: Group) =>
  group.done || (!group.owner ? '4' : Date.now() > millisecondsOf(group.end) ? '7' : '3')
/**
 * Progress is counted from the tasks on each call. As seeded, the check of the third group's
 * floors has three shops, one of them done, and reports 1 of 3.
 */
export function summaryOf(group: Group): TaskGroup {
  const shops = tasksOf(group.groupId)
  return {
    id: group.id, groupId: group.groupId, groupName: group.name, piazzaName: unitById(group.plazaId)!.name,
    beginTime: group.begin,
    endTime: group.end, allPoint: shops.length, finishedPoint: shops.filter(isShopDone).length,
    isSpotCheck: group.isSpotCheck ? '1' : '0',
  }
}
export function rowOf(task: ShopTask): MerchantTask {
  const merchant = merchantOf(task)
  // Until the group is claimed each of its shops shows '4', whatever its own state. A filed
  // exception shows the merchant's part as '8' until the checker is done; then the merchant's own
  // state appears again.
  return {
    taskId: task.taskId, merchantName: merchant.merchantName, merchantDesc: remarkOf(merchant),
    lightStatus: lightOf(merchant),
    taskStatus: groupById(task.groupId)!.owner ? task.state : '4',
    taskStatus_merchant: task.exceptionReason && !isShopDone(task) ? '8' : task.merchantState,
    isSign: task.needsSignIn ? '1' : '0', taskFlowType: task.flowType, ...task.wishes,
  }
}

/**
 * An empty merchantState means that the merchant has no part in the task, so this yields '0'.
 */
export const isApproval = ({ merchantState }: ShopTask) => (merchantState ? '1' : '0')
const hasChecked = ({ merchantState }: ShopTask) => ['1', '5', '6'].includes(merchantState)
/** What the merchant has found and photographed: one of them has no gas. */
export const selfCheckOf = (task: ShopTask) => itemsOf(merchantOf(task)).map(item => {
  const isMissing = merchantOf(task).merchantName === '鲜渔小馆' && item.name === '燃气阀门'
  // A photograph is there only if the merchant has checked, the item exists, and the shop's light
  // is among those listed. For electrical appliances, which list '1', a restaurant gives one,
  // while a shop with light '2' does not.
  const gives = hasChecked(task) && !isMissing && item.photoMerchant.includes(lightOf(merchantOf(task)))
  return {
    item, isExists: isMissing ? '0' : '1',
    file: gives ? JSON.stringify([{ fileId: `device-${task.taskId}${item.code}`, fileName: `${item.name}.jpg` }]) : '',
  }
})

/** The groups of the user's plaza; headquarters have all. */
export const groupsFor = ({ unitId }: Account) =>
  groups.filter(({ plazaId }) => plazaId === unitId || !merchants.some(({ piazzaId }) => piazzaId === unitId))

/** Boxes that still have power, by shop. */
export const poweredShops = table(() => [merchantsOf(plazas()[0]!.id)[4]!.id])
