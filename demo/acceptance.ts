import type { AcceptanceObject, ManagementUnit, ObjectDetail } from '../src/api/service/decoration.ts'
import type { DictItem } from '../src/api/types.ts'
import { buildings } from './buildings.ts'
import { devicesIn } from './fire-devices.ts'
import { type Merchant, merchantById, merchantsOf } from './places.ts'
import { plazas, unitById } from './organisation.ts'
import { newId, table } from './store.ts'
import { timeText } from './time.ts'

/** The acceptance of a merchant's decoration. */
export interface Task {
  taskId: string
  merchantId: string
  status: string
  typeName: string
  decorationStartTime: string
  decorationEndTime: string
  /** Rows that have passed, by object and point; all of them once the approvers have had it. */
  passed: string[] | 'all'
  result?: string
}

const types = ['新店装修验收', '局部改造验收', '消防设施改造验收']
/** The first merchant has a long history, the others are at their only one. */
const seeds = [
  ['1', '5', '4', '6', '3', '3', '3', '2', '3', '3', '3', '1', '3'], ['1'], ['5'], ['4'], ['1'], ['3'], ['1'],
]
export const acceptanceTasks = table<Task>(() => merchantsOf(plazas()[0]!.id).flatMap(({ id }, at) =>
  (seeds[at % seeds.length]!).map((status, n) => ({
    taskId: newId(), merchantId: id, status, typeName: types[(at + n) % types.length]!,
    decorationStartTime: timeText(-n * 120 - 45).slice(0, 10), decorationEndTime: timeText(-n * 120 - 3).slice(0, 10),
    passed: status === '1' ? [] : 'all' as const,
  }))))
export const taskById = (id: string) => acceptanceTasks.find(({ taskId }) => taskId === id)

// ---- spaces ---------------------------------------------------------------------------------------------------

/** What each kind of space may be divided into. */
export const compartmentTypes: Record<string, DictItem[]> = {
  shop: [['yyt', '营业厅'], ['hc', '后厨'], ['syq', '收银区']].map(([value, name]) => ({ value: value!, name: name! })),
  storage: [['kf', '库房'], ['lk', '冷库']].map(([value, name]) => ({ value: value!, name: name! })),
}

const buildingOf = ({ piazzaId }: Merchant) => buildings.find(({ plazaId }) => plazaId === piazzaId)!
/** The shop itself, and a storeroom. */
export function unitsOfMerchant(merchant: Merchant): (ManagementUnit & { id: string; fullPath: string })[] {
  const { buildingName } = buildingOf(merchant)
  const path = `${unitById(merchant.piazzaId)!.name}/${buildingName}/${merchant.floor}`
  return [
    { id: `${merchant.id}-1`, fullPath: `${path}/${merchant.shopNo}`, spaceType: 'shop' },
    { id: `${merchant.id}-2`, fullPath: `${path}/${merchant.shopNo}附属库房`, spaceType: 'storage' },
  ].map(unit => ({ ...unit, buildingName, floorName: merchant.floor }))
}
export const merchantOfUnit = (snapId: string) => merchantById(snapId.split('-')[0]!)

export interface Space {
  id: string
  merchantId: string
  snap: string
  code: string
  name: string
  type: string
  typeName: string
}
export const spaces = table<Space>(() => merchantsOf(plazas()[0]!.id).flatMap(({ id, shopNo, kind }) => {
  const back = kind === '餐饮' ? { type: 'hc', typeName: '后厨' } : { type: 'syq', typeName: '收银区' }
  return [{ type: 'yyt', typeName: '营业厅' }, back].map((what, at) => ({
    id: newId(), merchantId: id, snap: `${id}-1`, code: `${shopNo}-${'AB'[at]}`, name: what.typeName, ...what,
  }))
}))

// ---- alarm points ---------------------------------------------------------------------------------------------

/** Which point hangs in which compartment. */
export interface Binding {
  pointId: string
  spaceId: string
  equipmentId: string
}
const onFloor = (merchant: Merchant) =>
  devicesIn(buildingOf(merchant).buildingId).filter(({ floorName }) => floorName === merchant.floor)

/** One for each compartment; for the fifth merchant none has been entered yet. */
export const bindings = table<Binding>(() => merchantsOf(plazas()[0]!.id).flatMap((merchant, at) => {
  if (at === 4) return []
  const shops = merchantsOf(merchant.piazzaId).filter(({ floor }) => floor === merchant.floor)
  return spaces.filter(({ merchantId }) => merchantId === merchant.id).flatMap(({ id }, n) => {
    const device = onFloor(merchant)[shops.indexOf(merchant) * 2 + n]
    return device ? [{ pointId: device.pointId, spaceId: id, equipmentId: 'controller-1' }] : []
  })
}))

/** During an acceptance the merchant's first point is set off, and one on his floor that nobody has entered. */
export function alarmsBeside(merchant: Merchant) {
  const own = bindings.find(({ spaceId }) => spaces.find(({ id }) => id === spaceId)?.merchantId === merchant.id)
  const points = onFloor(merchant)
  return [points.find(({ pointId }) => pointId === own?.pointId), points.at(-1)].filter(point => point !== undefined)
}
export const equipment = [
  { id: 'controller-1', localName: '1号火灾报警控制器' }, { id: 'controller-2', localName: '2号火灾报警控制器' },
  { id: 'display', localName: '楼层火灾显示盘' },
]

// ---- items, their objects and rows ------------------------------------------------------------------------------

export const itemKinds = { space: '隔间验收', point: '报警点位验收', equipment: '三通四通验收' }
export type ItemKind = keyof typeof itemKinds
export const itemIdOf = ({ taskId }: Task, kind: ItemKind) => `${taskId}-${kind}`
export function itemOf(itemId: string) {
  const [taskId = '', kind] = itemId.split('-') as [string, ItemKind]
  return { task: taskById(taskId), kind }
}

export const acceptanceDangers = table<{
  objectId: string; riskTail: string; riskDescribe: string; riskImages: string; createTime: string
}>(() => [{
  objectId: spaces[0]!.id, riskTail: '隔墙未砌筑到顶', riskDescribe: '吊顶内隔墙与楼板之间留有约20厘米空隙，未作防火封堵。',
  riskImages: '[]', createTime: timeText(-2),
}])

const pointsIn: Record<ItemKind, (space: Space) => string[]> = {
  space: ({ code }) => [code],
  point: ({ id }) => bindings.filter(({ spaceId }) => spaceId === id).map(({ pointId }) => pointId),
  equipment: ({ code }) => [`${code}-三通`, `${code}-四通`],
}
export const rowKey = (objectId: string, pointId = '') => `${objectId}/${pointId}`
const rowOf = ({ passed }: Task, objectId: string, pointId: string): ObjectDetail =>
  (passed === 'all' || passed.includes(rowKey(objectId, pointId))
    ? { pointId, status: '1', statusName: '合格', result: '1', resultName: '完成' }
    : { pointId, status: '', statusName: '', result: '', resultName: '' })

/** `itemId` comes back with an object that is saved. */
export function objectsOf(task: Task, kind: ItemKind): (AcceptanceObject & { itemId: string })[] {
  const merchant = merchantById(task.merchantId)!
  return spaces.filter(({ merchantId }) => merchantId === merchant.id).flatMap(space => {
    const id = kind === 'space' ? space.id : `${kind}-${space.id}`
    const points = pointsIn[kind](space)
    const unit = unitsOfMerchant(merchant).find(one => one.id === space.snap)!
    return points.length ? [{
      id, itemId: itemIdOf(task, kind), plaza: merchant.piazzaId, plazaName: unitById(merchant.piazzaId)!.name,
      compartment: space.id, compartmentName: space.name, compartmentCode: space.code, compartmentType: space.type,
      compartmentTypeName: space.typeName, snap: space.snap, spaceFullPath: unit.fullPath,
      buildingName: unit.buildingName, floorName: unit.floorName,
      isDanger: acceptanceDangers.some(({ objectId }) => objectId === id) ? '1' : '0',
      detailList: points.map(pointId => rowOf(task, id, pointId)),
    }] : []
  })
}

/** "3" once every row has passed. */
export function itemStatus(task: Task, kind: ItemKind): '1' | '2' | '3' {
  const rows = objectsOf(task, kind).flatMap(({ detailList }) => detailList ?? [])
  const passed = rows.filter(({ status }) => status === '1').length
  return passed === 0 ? '1' : passed < rows.length ? '2' : '3'
}
