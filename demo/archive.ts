import type {
  BuildingRecord, BuildingSummary, DevicePoint, PointChange, PointStatistics,
} from '../src/api/service/architecture.ts'
import { faultStates } from '../src/catalogue/fire-codes.ts'
import { buildings } from './buildings.ts'
import { faults } from './faults.ts'
import { alarmsIn } from './fire-alarms.ts'
import { type Device, deviceById, devices, devicesIn } from './fire-devices.ts'
import { pathOf, unitById } from './organisation.ts'
import { table } from './store.ts'
import { hoursAgo } from './time.ts'

// ---- buildings ------------------------------------------------------------------------------------

/** The lists of the building's properties, by the number that the forms ask for. */
export const properties: Record<string, string[]> = {
  98772: ['钢筋混凝土结构', '钢结构', '砖混结构', '框架剪力墙结构'], 98766: ['商业', '办公', '酒店', '仓储'], 98776: ['否', '是'],
  98773: ['一级', '二级', '三级', '四级'], 98775: ['高层公共建筑', '多层公共建筑', '地下建筑'],
}
export const brands = ['海湾 GST-9000', '北大青鸟 JBF-11SF', '利达华信 LD128EN', '泰和安 TX3016'].map(
  (brandName, index) => ({ id: String(index + 1), brandName }),
)

const property = (id: number, at = 0) => ({ value: String(at), text: properties[id]![at]! })

interface ArchivedBuilding extends BuildingRecord {
  jurisdictionVal: string
  /** Kept by the server alone. */
  tenantId: string
}

/** Each building's record; the second has no telephone yet. */
export const archive = table(() => buildings.map(({ buildingId, buildingName, plazaId }, at): ArchivedBuilding => {
  const [structure, use, hazard, rating, kind] = [
    property(98772, at % 4), property(98766, buildingName.includes('办公') ? 1 : 0), property(98776),
    property(98773, at % 2), property(98775, at % 2),
  ]
  return {
    id: buildingId, buildingName, jurisdictionVal: pathOf(unitById(plazaId)!).map(({ name }) => name).at(-2) ?? '',
    wholeAddress: `${unitById(plazaId)!.name.slice(0, 2)}大道${100 + at * 8}号`, buildingArea: String(86_000 + at * 1_300),
    buildingHigh: String(23.8 + at), upNum: '5', downNum: at % 2 ? '1' : '2', coverArea: String(24_600 + at * 210),
    ctrlPhone: at === 1 ? '' : `010-8${String(8_000_000 + at * 137)}`,
    firecontrolroomNo: `XK-${String(at + 1).padStart(3, '0')}`,
    brandId: brands[at % 4]!.id, brand: brands[at % 4]!.brandName,
    structureType: structure.value, structureTypeText: structure.text, useNature: use.value, useNatureText: use.text,
    isHazard: hazard.value, isHazardText: hazard.text, fireRating: rating.value, fireRatingText: rating.text,
    buildingType: kind.value, buildTypeText: kind.text, serviceEntryDate: `${2012 + (at % 9)}-09-28 10:00:00`,
    tenantId: '1',
  }
}))
export const archived = (id = '') => archive.find(building => building.id === id)
/** From the bottom up. */
export function floorsOf(buildingId: string): string[] {
  const { upNum = '', downNum = '' } = archived(buildingId) ?? {}
  const below = Array.from({ length: Number(downNum) }, (_, index) => `B${Number(downNum) - index}`)
  return [...below, ...Array.from({ length: Number(upNum) }, (_, index) => `F${index + 1}`)]
}
export const summaryOf = ({
  buildingName, jurisdictionVal, wholeAddress, buildingArea, buildingHigh, upNum, downNum, coverArea,
}: ArchivedBuilding): BuildingSummary =>
  ({ buildingName, jurisdictionVal, wholeAddress, buildingArea, buildingHigh, upNum, downNum, coverArea })

// ---- device points --------------------------------------------------------------------------------

/** What a point's record holds beside the device; some of them still lack what the archive wants. */
interface PointDetails {
  pointId: string
  createTime: string
  isShielded: boolean
  lacks: ('zoneName' | 'floorName' | 'fasName' | 'devTypeName')[]
}
const details = table(() => devices.map(({ pointId }, at): PointDetails => ({
  pointId, createTime: hoursAgo(24 * (400 + (at % 300))), isShielded: at % 23 === 7,
  lacks: at % 17 === 3 ? ['zoneName', 'fasName'] : at % 29 === 11 ? ['devTypeName'] : [],
})))
const detailsOf = (pointId: string) => details.find(one => one.pointId === pointId)

/** Of points that came and went; it outlives a deleted one. */
interface Change extends PointChange {
  buildingId: string
  isDeleted: boolean
  point: DevicePoint
}
export const recordOfPoint = (device: Device): DevicePoint => {
  const { createTime = '', lacks = [] } = detailsOf(device.pointId) ?? {}
  const { pointId: id, pointNumber: pointCode, pointDesc, zoneName, floorName, fasName, devTypeName } = device
  const record = { id, pointCode, pointDesc, zoneName, floorName, fasName, devTypeName, createTime }
  return { ...record, ...Object.fromEntries(lacks.map(key => [key, ''])) }
}
const people = ['林晓岚', '陈大勇', '何敏']
const changes = table(() => buildings.flatMap(({ buildingId }, at) => devicesIn(buildingId)
  .slice(0, at === 0 ? 34 : 5).map((device, n): Change => {
    const isDeleted = n % 3 === 2
    const point = recordOfPoint(device)
    return {
      buildingId, isDeleted, id: isDeleted ? `${device.pointId}x` : device.pointId, pointCode: point.pointCode,
      pointDesc: point.pointDesc, updateTime: hoursAgo(5 + n * 55), applyUser: people[n % 3]!,
      point: isDeleted ? { ...point, id: `${device.pointId}x`, pointCode: `${point.pointCode}旧` } : point,
    }
  })))

export const pointById = (id = '') => {
  const device = deviceById(id)
  return device ? recordOfPoint(device) : changes.find(change => change.id === id)?.point
}

export function updatePoint({ id, createTime, pointCode: pointNumber, ...record }: DevicePoint) {
  const device = deviceById(id)
  if (!device) return false
  const { pointDesc, zoneName, floorName, fasName, devTypeName } = record
  Object.assign(device, { pointNumber, pointDesc, zoneName, floorName, fasName, devTypeName })
  Object.assign(detailsOf(id)!, {
    createTime,
    lacks: (['zoneName', 'floorName', 'fasName', 'devTypeName'] as const).filter(key => !record[key]),
  })
  return true
}

const noteChange = (device: Device, applyUser: string, isDeleted: boolean) => changes.push({
  buildingId: device.buildingId, isDeleted, id: device.pointId, pointCode: device.pointNumber,
  pointDesc: device.pointDesc, updateTime: hoursAgo(), applyUser, point: recordOfPoint(device),
})
export function addPoint(device: Device, applyUser: string) {
  devices.push(device)
  details.push({ pointId: device.pointId, createTime: hoursAgo(), isShielded: false, lacks: [] })
  noteChange(device, applyUser, false)
}
export function removePoint(id: string, applyUser: string) {
  const device = deviceById(id)
  if (!device) return
  noteChange(device, applyUser, true)
  devices.splice(devices.indexOf(device), 1)
}

export const pointsToComplete = (buildingId: string) =>
  devicesIn(buildingId).filter(({ pointId }) => detailsOf(pointId)?.lacks.length)

const percent = (count: number, all: number) => (all ? Math.round((count * 1000) / all) / 10 : 0)

/** A point with an open fault is faulty, else its latest alarm or its shield says how it stands. */
export function statisticsOf(buildingId: string): PointStatistics {
  const all = devicesIn(buildingId)
  const broken = new Set(faults
    .filter(({ status }) => status === faultStates.pending || status === faultStates.repairing)
    .map(({ pointId }) => pointId))
  const latest = new Map(alarmsIn(buildingId)
    .sort((one, other) => one.firstTime.localeCompare(other.firstTime)).map(alarm => [alarm.pointCode, alarm]))
  const count = { normal: 0, fault: 0, repeat: 0, shield: 0 }
  for (const { pointId, pointNumber } of all) {
    const alarm = latest.get(pointNumber)
    count[broken.has(pointId) ? 'fault' : detailsOf(pointId)?.isShielded ? 'shield'
      : alarm?.handling !== 'pending' && alarm?.fireType === '0' ? 'repeat' : 'normal']++
  }
  return {
    count: all.length, normalCount: count.normal, faultCount: count.fault, repeatCount: count.repeat,
    shieldCount: count.shield, completionCount: pointsToComplete(buildingId).length,
    normalProportion: percent(count.normal, all.length), faultProportion: percent(count.fault, all.length),
    repeatProportion: percent(count.repeat, all.length), shieldProportion: percent(count.shield, all.length),
  }
}

/** By the numbers 1 to 4: added and deleted in this month, added and deleted in this quarter. */
export function changesOf(buildingId: string, type: string): PointChange[] {
  const now = hoursAgo()
  const quarterOf = (time: string) => `${time.slice(0, 4)}${Math.ceil(Number(time.slice(5, 7)) / 3)}`
  const isRecent = (time: string) =>
    (type === '1' || type === '2' ? time.slice(0, 7) === now.slice(0, 7) : quarterOf(time) === quarterOf(now))
  return changes
    .filter(change => change.buildingId === buildingId && change.isDeleted === (Number(type) % 2 === 0)
      && isRecent(change.updateTime))
    .map(({ id, pointCode, pointDesc, updateTime, applyUser }) => ({ id, pointCode, pointDesc, updateTime, applyUser }))
}
