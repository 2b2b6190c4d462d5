import dayjs from 'dayjs'
import { chance, seedOf } from './chance.ts'
import { childrenOf, groupId, pathOf, plazas, type Unit, unitById, unitsBelow, unitsOf } from './organisation.ts'
import type { Account } from './people.ts'
import { refuse } from './service.ts'

// ---- projects: the parts of the organisation whose energy an account follows -----------------------------------

export const allPlazas = '0000000000'
export interface EnergyProject {
  projectId: string
  projectName: string
  /** 1 for regions and all plazas, 2 for what lies below. */
  level: 1 | 2
  isNode: boolean
  children?: EnergyProject[]
}

const projectOf = (unit: Unit): EnergyProject => {
  const below = childrenOf(unit.id).filter(({ level }) => level)
  return {
    projectId: unit.id, projectName: unit.name, level: unit.level > 2 ? 1 : 2, isNode: unit.level !== 2,
    ...(below.length && { children: below.map(projectOf) }),
  }
}
const isHeadquarters = (user: Account) => unitsOf(user).some(({ level }) => level === 4)
export const wholeProject = (): EnergyProject => ({
  projectId: allPlazas, projectName: '全部广场', level: 1, isNode: true,
  children: childrenOf(groupId).filter(({ level }) => level).map(projectOf),
})
export function projectsOf(user: Account): EnergyProject[] {
  if (!isHeadquarters(user)) return unitsOf(user).map(projectOf)
  const { children = [], ...all } = wholeProject()
  return [all, ...children]
}
export const plazasBelow = (projectId: string) =>
  (projectId === allPlazas ? plazas() : unitsBelow(projectId).filter(({ level }) => level === 1))
/** The same for an account; who may not see the project is refused. */
export function plazasIn(user: Account, projectId: string): Unit[] {
  if (projectId === allPlazas && isHeadquarters(user)) return plazas()
  const unit = unitById(projectId)
  const mine = unitsOf(user).map(({ id }) => id)
  if (!unit || !pathOf(unit).some(({ id }) => mine.includes(id))) throw refuse('您没有查看该项目能耗的权限')
  return plazasBelow(projectId)
}

// ---- what is measured: items, branches, meters; the beginning of an id names what it lies below ----------------

type Rhythm = 'open' | 'night' | 'even'
interface Meter {
  id: string
  name: string
  /** kWh an hour on average; what lies above others has none of its own. */
  base?: number
  rhythm?: Rhythm
  /** How much summer adds. */
  summer?: number
  /** The plan as a share of what is expected; without it there is no plan. */
  plan?: number
}

const meters: Meter[] = [
  { id: 'E1', name: '大商业公区' },
  { id: 'E11', name: '中央空调' },
  { id: 'E111', name: '冷水机组', base: 118, summer: 0.7, plan: 1.05 },
  { id: 'E112', name: '空调水泵', base: 31, summer: 0.5, plan: 1.04 },
  { id: 'E12', name: '公区照明', base: 44, plan: 1.08 },
  { id: 'E13', name: '扶梯与电梯', base: 27, plan: 1.03 },
  { id: 'E2', name: '步行街商户' },
  { id: 'E21', name: '餐饮商户', base: 92, summer: 0.15, plan: 1.06 },
  { id: 'E22', name: '零售与服务商户', base: 58, plan: 1.02 },
  { id: 'E3', name: '主力店', base: 84, summer: 0.2, plan: 1.07 },
  { id: 'E4', name: '地下停车场', base: 21, rhythm: 'even', plan: 1.05 },
  { id: 'E5', name: '夜景照明', base: 7, rhythm: 'night', plan: 0.86 },
  { id: 'E6', name: '新能源汽车充电桩', base: 10 },
  { id: 'W1', name: '公区用水' },
  { id: 'W11', name: '卫生间', base: 3.6, plan: 1.05 },
  { id: 'W12', name: '空调补水', base: 2.4, summer: 0.8, plan: 1.1 },
  { id: 'W13', name: '绿化与保洁', base: 0.9, rhythm: 'even', plan: 0.9 },
  { id: 'W2', name: '商户用水' },
  { id: 'W21', name: '餐饮商户', base: 6.2, plan: 1.04 },
  { id: 'W22', name: '零售与服务商户', base: 1.1, plan: 1.03 },
  { id: 'W3', name: '消防水池补水', base: 0.3, rhythm: 'even' },
  { id: 'B1', name: '1#变压器' },
  { id: 'B11', name: '制冷机房回路', base: 150, summer: 0.7 },
  { id: 'B12', name: '公区照明回路', base: 45 },
  { id: 'B13', name: '扶梯与直梯回路', base: 28 },
  { id: 'B2', name: '2#变压器' },
  { id: 'B21', name: '餐饮商户母线', base: 94, summer: 0.15 },
  { id: 'B22', name: '零售商户母线', base: 60 },
  { id: 'B23', name: '主力店专线', base: 85, summer: 0.2 },
  { id: 'B24', name: '停车场与充电桩回路', base: 32, rhythm: 'even' },
  { id: 'M1', name: '高压进线总表' },
  { id: 'M11', name: '1#低压总表', base: 225, summer: 0.5 },
  { id: 'M12', name: '2#低压总表', base: 273, summer: 0.1 },
]

interface Point {
  id: string
  name: string
  /** 1 to 3 red, 4 yellow, 5 green, 6 not assessed. */
  status?: number
  degrees?: number
  isBroken?: boolean
}
const points: Point[] = [
  { id: 'T1', name: 'B1层' },
  { id: 'T11', name: '超市入口', status: 5, degrees: 23.6 },
  { id: 'T12', name: '美食广场', status: 1, degrees: 30.1 },
  { id: 'T13', name: '卸货通道（未描点）', status: 6, degrees: 27.4 },
  { id: 'T2', name: 'F1层' },
  { id: 'T21', name: '中庭', status: 5, degrees: 24.2 },
  { id: 'T22', name: '东门厅', status: 2, degrees: 14.8 },
  { id: 'T23', name: '西门厅', status: 4, degrees: 27.1 },
  { id: 'T24', name: '珠宝区连廊', status: 5, degrees: 23.9 },
  { id: 'T3', name: 'F2层' },
  { id: 'T31', name: '北区走廊', status: 5, degrees: 24.8 },
  { id: 'T32', name: '儿童乐园', status: 5, degrees: 24.4 },
  { id: 'T33', name: '设备间', status: 6, degrees: 28.3 },
  { id: 'T4', name: 'F4层' },
  { id: 'T41', name: '影院候场区', status: 3, degrees: 29.3 },
  { id: 'T42', name: '餐饮区走廊', status: 4, degrees: 26.9 },
  { id: 'T43', name: '屋顶花园入口', status: 6, isBroken: true },
]

export interface EnergyNode {
  id: string
  name: string
  children?: EnergyNode[]
}
/** What lies below: items "E", water "W", branches "B", distribution meters "M", temperature points "T". */
export function treeOf(above: string): EnergyNode[] {
  const rows: { id: string; name: string }[] = above.startsWith('T') ? points : meters
  return rows.filter(({ id }) => id.startsWith(above) && id.length === above.length + 1).map(({ id, name }) => {
    const children = treeOf(id)
    return { id, name, ...(children.length && { children }) }
  })
}
export const nameOf = (id: string) => [...meters, ...points].find(one => one.id === id)?.name ?? ''
const below = <Row extends { id: string }>(rows: Row[], id: string) => rows.filter(row => row.id.startsWith(id))

// ---- hours: numbered since 1970, in the machine's own time -----------------------------------------------------

export interface Span {
  from: number
  to: number
}
const hourOf = (time: dayjs.Dayjs) => Date.UTC(time.year(), time.month(), time.date(), time.hour()) / 3_600_000
const dateOf = (text: string) => dayjs(text.replaceAll('/', '-').replace(' ', 'T'))
export const spanOf = (from: string, to: string): Span => ({ from: hourOf(dateOf(from)), to: hourOf(dateOf(to)) })
/** As far as it has passed, the present hour included. */
export const passed = ({ from, to }: Span): Span => ({ from, to: Math.min(to, hourOf(dayjs()) + 1) })

export interface Slot extends Span {
  time: string
}
/** The points of a period up to now: hours, days or months. */
export function slotsOf(from: string, to: string, density: number): Slot[] {
  const unit = (['hour', 'day'] as const)[density] ?? 'month'
  const slots: Slot[] = []
  const end = dateOf(to)
  const now = dayjs()
  for (let at = dateOf(from); at.isBefore(end) && !at.isAfter(now); at = at.add(1, unit)) {
    const next = at.add(1, unit)
    slots.push({
      time: at.format('YYYY-MM-DD HH:mm:ss'),
      ...passed({ from: hourOf(at), to: hourOf(next.isBefore(end) ? next : end) }),
    })
  }
  return slots
}

// ---- values: each follows from its plaza, its meter and its hour -----------------------------------------------

const rhythms: Record<Rhythm, (clock: number) => number> = {
  open: clock => (clock >= 10 && clock < 22 ? 1.65 : 0.35),
  night: clock => (clock >= 18 && clock < 23 ? 4.2 : 0.16),
  even: clock => (clock >= 8 && clock < 23 ? 1.2 : 0.66),
}
/** From -1 in the middle of winter to 1 in the middle of summer. */
const warmth = (hour: number) => -Math.cos(((hour / 24 - 15) / 365.25) * 2 * Math.PI)

const sizeOf = (plaza: Unit) => 0.75 + 0.6 * chance(seedOf(plaza.id), 1)
type Measure = (plaza: Unit, id: string, hour: number) => number
const meterById = new Map(meters.map(meter => [meter.id, meter]))
/** In tenths of a kWh, so that sums are exact. */
const expected: Measure = (plaza, id, hour) => {
  const { base = 0, rhythm = 'open', summer = 0 } = meterById.get(id)!
  return 10 * base * sizeOf(plaza) * rhythms[rhythm](hour % 24) * (1 + summer * warmth(hour))
}
/** Each plaza keeps to its plan more or less well, and so does each month. */
const thrift = (plaza: Unit, hour: number) =>
  0.9 + 0.12 * chance(seedOf(plaza.id), 3) + 0.08 * chance(seedOf(plaza.name), Math.floor(hour / 730))
const used: Measure = (plaza, id, hour) => Math.round(
  expected(plaza, id, hour) * thrift(plaza, hour) * (0.9 + 0.2 * chance(seedOf(plaza.id + id), hour)),
)
const planned: Measure = (plaza, id, hour) => Math.round(expected(plaza, id, hour) * (meterById.get(id)!.plan ?? 0))

/** Plazas other than the first have fewer points that are too warm or too cold. */
const statusOf = ({ id, status = 5 }: Point, plaza: Unit) =>
  (status < 4 && plaza.id !== plazas()[0]!.id && chance(seedOf(plaza.id + id), 2) < 0.7 ? 5 : status)
const pointById = new Map(points.map(point => [point.id, point]))
const degrees: Measure = (plaza, id, hour) => {
  const point = pointById.get(id)!
  const status = statusOf(point, plaza)
  const usual = status === point.status ? point.degrees! : 24
  // Heated to less than what is still cool in summer; what is beyond its limits is so all year.
  const season = status < 5 ? 0 : 34 * warmth(hour) - 14
  return Math.round(10 * usual + season + 8 * (chance(seedOf(plaza.id + id), hour) - 0.5))
}
const outside: Measure = (_plaza, _id, hour) =>
  Math.round(10 * (17 + 12 * warmth(hour) + 4 * Math.sin((((hour % 24) - 9) / 12) * Math.PI)))

/** Sums of whole days are kept: a year has 8,760 hours. */
const days = new Map<Measure, Map<string, number>>()
function sum(measure: Measure, plaza: Unit, id: string, { from, to }: Span): number {
  const known = days.get(measure) ?? days.set(measure, new Map()).get(measure)!
  let total = 0
  for (let hour = from; hour < to;) {
    if (hour % 24 || hour + 24 > to) {
      total += measure(plaza, id, hour++)
      continue
    }
    const key = `${plaza.id}${id}${hour}`
    let day = known.get(key)
    if (day === undefined) {
      day = 0
      for (let clock = 0; clock < 24; clock++) day += measure(plaza, id, hour + clock)
      known.set(key, day)
    }
    total += day
    hour += 24
  }
  return total
}
const sumAll = (measure: Measure, places: Unit[], id: string, span: Span) => {
  const leaves = below(meters, id).filter(({ base }) => base)
  return places.flatMap(plaza => leaves.map(leaf => sum(measure, plaza, leaf.id, span))).reduce((a, b) => a + b, 0) / 10
}
/** kWh of an item, branch or meter and all below it. */
export const usedIn = (places: Unit[], id: string, span: Span) => sumAll(used, places, id, span)
export const plannedIn = (places: Unit[], id: string, span: Span) => sumAll(planned, places, id, span)

const mean = (sums: number[], { from, to }: Span) =>
  (sums.length ? Math.round(sums.reduce((a, b) => a + b, 0) / sums.length / (to - from)) / 10 : null)
/** Of a point, of those below it, or ('T') of all; a broken one has none. */
export const degreesIn = (places: Unit[], id: string, span: Span) => {
  const working = below(points, id).filter(({ status, isBroken }) => status && !isBroken)
  return mean(places.flatMap(plaza => working.map(point => sum(degrees, plaza, point.id, span))), span)
}
export const degreesOutside = (span: Span) => mean([sum(outside, plazas()[0]!, '', span)], span)
/** The highest of a span. */
export const highOutside = ({ from, to }: Span) =>
  Math.max(...Array.from({ length: to - from }, (_, at) => outside(plazas()[0]!, '', from + at))) / 10
/** Outside, at this hour. */
export const degreesNow = () => outside(plazas()[0]!, '', hourOf(dayjs())) / 10

/** The points as they stand now. */
export function pointsNow(places: Unit[]) {
  const now = hourOf(dayjs())
  const measuring = points.filter(({ status }) => status)
  return places.flatMap(plaza => measuring.map(point => ({
    num: `${String(plazas().findIndex(({ id }) => id === plaza.id) + 1).padStart(2, '0')}-${point.id}`,
    location: `${places.length > 1 ? `${plaza.name} ` : ''}${nameOf(point.id.slice(0, 2))}${point.name}`,
    realTempValue: point.isBroken ? 'NaN' : degrees(plaza, point.id, now) / 10, alarmStatus: statusOf(point, plaza),
  })))
}
