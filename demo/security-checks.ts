/*
 * Builds the security checks of the demo as tables that derive from each other: seeds become
 * plans, the position types of a plan become its contents, and the records inside the contents
 * yield the dangers. A plan stores no progress; percentages, marks and rows by type are computed
 * from the contents whenever they are asked for. The text made by `placeText` ties records,
 * dangers and marks to a position, so all of them have to use that one form. Contents find the
 * seed of their plan by index, which makes the order of the seeds part of the contract.
 */
import type {
  CheckContent, ExecutePlan, FoundDanger, PlanDanger, PlanPosition, PlanState, SignIn,
} from '../src/api/service/security-check.ts'
import { contentsFor, emptyType } from './check-contents.ts'
import { memberById, members, membersBelow, plazas, unitAbove } from './organisation.ts'
import { accounts } from './people.ts'
import { fileRefs } from './pictures.ts'
import { merchants, type PlacedPosition, positions, positionText, positionTypes } from './places.ts'
import { newId, table } from './store.ts'
import { endOf, startOf, timeText } from './time.ts'

// ---- dictionaries ------------------------------------------------------------------------------------

export const checkWays = [{ id: 'onSite', busAttr: '现场检查' }, { id: 'remote', busAttr: '远程检查' }]

/**
 * The letters are also the third entry of each row in `planTypes`; `as const` on both sides lets
 * the compiler reject a letter that has no name here.
 */
const clusters = { N: '内部安全自查', W: '外部监督检查' } as const
/**
 * The name of the cluster is looked up once and used twice: 'N-02-YDJC' gets the cluster name
 * 内部安全自查 and the path 内部安全自查/月度安全检查.
 */
export const planTypes = ([
  ['N-02-YDJC', '月度安全检查', 'N'], ['N-03-ZXJC', '消防专项检查', 'N'], ['W-01-SJJC', '总部随机检查', 'W'],
  ['W-01-KDQ', '开业前安全检查', 'W'],
] as const).map(([checkTypeId, checkType, checkTypeCluster]) => ({
  checkTypeId, checkType, checkTypeCluster, checkTypeClusterName: clusters[checkTypeCluster],
  checkTypePath: `${clusters[checkTypeCluster]}/${checkType}`,
}))
/**
 * Undefined for an unknown id; `planOf` relies on a hit, so each type named in a seed has to stand
 * in `planTypes`.
 */
export const planTypeById = (id: string) => planTypes.find(({ checkTypeId }) => checkTypeId === id)

/** What is the same in every danger that a check records. */
const dangerDefaults = {
  deleted: '0', assessmentLabel: '0', assessmentLabelName: '-', riskLevel: '1', riskLevelName: '一般隐患', riskType: '1',
  riskTypeName: '设施设备', riskItemAttr: '1', riskItemAttrName: '基础项', riskStatic: '否', riskStaticId: '0',
}

// ---- positions -----------------------------------------------------------------------------------------

export const floorOf = ({ localId }: PlacedPosition) => localId.split('-')[0]!
/** A kitchen belongs to the restaurant of its floor. */
export const merchantAt = (position: PlacedPosition) =>
  position.controlAreaName === '商铺'
    ? merchants.find(({ piazzaId, floor, kind }) =>
      piazzaId === position.unitId && floor === floorOf(position) && kind === '餐饮')
    : undefined
/** The one text by which checks know a position; it begins with the floor. */
export const placeText = (position: PlacedPosition) =>
  [floorOf(position), [merchantAt(position)?.merchantName, positionText(position)].filter(Boolean).join(' ')].join('/')
/** "1": only half of what is checked elsewhere is checked on this floor. */
export const coverageOf = (position: PlacedPosition) =>
  (position.unitId === plazas()[1]!.id && floorOf(position) === 'B1' ? '1' : '0')

// ---- plans ---------------------------------------------------------------------------------------------

/** A plan without what is computed from its contents. */
export interface CheckPlan extends Omit<ExecutePlan, 'checkProcess' | 'regionName' | 'cityName'> {
  /**
   * User ids joined by commas, in the same form as `inspectedBy`; empty if nobody takes part
   * besides the inspectors.
   */
  participant: string
  /**
   * Names in the order of the ids in `participant`.
   */
  participantName: string
  /** The codes of its position types. */
  types: string[]
}

/**
 * What a seed leaves out is filled in by `planOf`: the first plaza, a monthly check on site, all
 * position types, from today to seven days ahead. A missing `done` counts as 0 in `plannedFor`.
 */
interface PlanSeed {
  name: string
  state: PlanState
  /** Accounts, or the ids of other people. */
  by: string[]
  /**
   * An index into `plazas()`, not an id.
   */
  plaza?: number
  type?: string
  way?: string
  /**
   * Codes of position types; their order is also the order of the contents and of the rows in
   * `typeProgress`.
   */
  types?: string[]
  /** Days from today. */
  from?: number
  /**
   * Counted like `from`, so a negative number lies in the past.
   */
  to?: number
  /**
   * Accounts or user ids, resolved in the same way as `by`.
   */
  participants?: string[]
  /** Which share of the positions has been checked. */
  done?: number
  /** One mark is missing at the end. */
  isShort?: boolean
}

/**
 * Spread at the start of a seed, so that what follows wins: the plan with `from: 1, to: 15` keeps
 * the state 'zxz' but not the dates.
 */
const running = { state: 'zxz', from: -3, to: 11 } as const
const planSeeds: PlanSeed[] = [
  { ...running, name: '云澜广场月度安全大检查', by: ['worker', 'manager'], done: 0.3, types: ['2', '4', '1', '3', '5', '6', '7'] },
  {
    ...running, name: '星汇广场节前交叉检查（含地下半覆盖楼层）', by: ['worker'], plaza: 1, type: 'W-01-SJJC', done: 0.2,
    participants: ['manager'],
  },
  { ...running, name: '疏散通道专项检查', by: ['worker'], type: 'N-03-ZXJC', types: ['4'], done: 1, isShort: true },
  { ...running, name: '临港万象广场开业前安全检查', by: ['worker'], plaza: 2, type: 'W-01-KDQ', done: 0 },
  { ...running, name: '设备机房远程检查', by: ['worker'], way: 'remote', types: ['1'], done: 0.1 },
  { ...running, name: '下月安全大检查', by: ['worker', 'manager'], from: 1, to: 15 },
  { ...running, name: '年度安全评审', by: ['worker'], state: 'zxzpc', from: -20, to: 2, done: 1, types: ['1', '4'] },
  { ...running, name: '商铺安全检查', state: 'sqz', by: ['worker'], types: ['3'], done: 0.4 },
  { name: '冬季用电安全检查', state: 'wks', by: ['worker'], types: ['3', '6'], from: 20, to: 30 },
  { name: '中庭活动搭建检查', state: 'cxz', by: ['manager'], types: ['2'], from: 1, to: 3 },
  { name: '周末客流高峰安全检查', state: 'dqd', by: ['worker'], from: 2, to: 9 },
  { name: '云澜广场第二季度安全大检查', state: 'dqd', by: ['manager'], from: 5, to: 19, participants: ['worker'] },
  { name: '华东大区消防设施抽查', state: 'dqd', by: ['admin'], plaza: 3, type: 'W-01-SJJC', from: 3, to: 12 },
  { name: '上月安全大检查', state: 'ywc', by: ['worker', 'manager'], from: -45, to: -31, done: 1, types: ['2', '4', '1'] },
  { name: '餐饮后厨燃气专项检查', state: 'ywc', by: ['worker'], type: 'N-03-ZXJC', from: -70, to: -60, done: 1, types: ['3'] },
  { name: '台风前后勤区域检查', state: 'ycx', by: ['worker'], from: -30, to: -25, types: ['5'] },
]

/** Every plaza has more than one page of plans that others carry out. */
const otherSeeds = (): PlanSeed[] => plazas().flatMap((plaza, at) => {
  // Members with an account of the demo are left out, so that these plans belong to people other
  // than those who sign in.
  const staff = membersBelow(plaza.id).filter(({ account }) => !accounts.some(known => known.account === account))
  // Sixteen plans for the first plaza, three for each of the others.
  return Array.from({ length: at ? 3 : 16 }, (_, n): PlanSeed => {
    // In the first plaza n = 3, 7, 11 and 15 are finished. With only three plans n never reaches
    // 3, so elsewhere n = 1 is the finished one.
    const isDone = n % 4 === 3 || (at > 0 && n === 1)
    // Wraps after December: in the first plaza n = 11 gives 12 and n = 12 gives 1 again.
    const month = 1 + ((n + at) % 12)
    // Plans go round the staff in turn. `Math.max` avoids a remainder by zero, and a plaza without
    // such staff falls back to 'manager'. Finished plans lie wholly in the past, n = 3 from day
    // -43 to -38; the others run until day 10 with a share of 0 to 0.8.
    return {
      name: `${month}月${n % 2 ? '商铺' : '停车场'}安全检查`, state: isDone ? 'ywc' : 'zxz', plaza: at,
      by: [staff[n % Math.max(staff.length, 1)]?.userId ?? 'manager'], types: [n % 2 ? '3' : '6'],
      from: isDone ? -40 - n : -n, to: isDone ? -35 - n : 10, done: isDone ? 1 : (n % 5) / 5,
    }
  })
})

/**
 * Looks each person up by account or user id and drops those it can't find. Ids and names come
 * from the same list, so the first id belongs to the first name, as `plannedFor` expects.
 */
const namesOf = (people: string[]) => {
  const found = people.flatMap(id => members.find(({ account, userId }) => account === id || userId === id) ?? [])
  return [found.map(({ userId }) => userId).join(), found.map(({ fullName }) => fullName).join()] as const
}
const allTypes = positionTypes.map(({ id }) => id)

/**
 * Turns a seed into a plan with a new id, so a second call with the same seed gives another plan.
 */
function planOf({ name, state, by, plaza = 0, type = 'N-02-YDJC', way = 'onSite', ...seed }: PlanSeed): CheckPlan {
  const id = newId()
  const { from = 0, to = 7, types = allTypes, participants = [] } = seed
  const [inspectedBy, inspectedByName] = namesOf(by)
  const [participant, participantName] = namesOf(participants)
  // Only the first ten characters are kept, which leaves the day without the time.
  const [start, end] = [startOf(timeText(from)).slice(0, 10), endOf(timeText(to)).slice(0, 10)]
  // Plans in these two states have planned dates but no dates of execution yet.
  const isConfirmed = state !== 'dqd' && state !== 'cxz'
  // 'sqz' and 'cxz' both set the mark `checkingUpdateOrCancel`, but only 'sqz' also has dates of
  // execution.
  return {
    id, pkId: id, checkPlanName: name, plaza: plazas()[plaza]!.id, plazaName: plazas()[plaza]!.name,
    executeCheckStatus: state, checkingUpdateOrCancel: state === 'sqz' || state === 'cxz' ? '1' : '',
    checkTypeCluster: planTypeById(type)!.checkTypeCluster,
    inspectedType: type, inspectedWay: way, inspectedBy, inspectedByName, participant, participantName,
    inspectedTimeSlotStart: start, inspectedTimeSlotEnd: end, executeTimeStart: isConfirmed ? start : '',
    executeTimeEnd: isConfirmed ? end : '', types,
  }
}
/**
 * Called once for the plans and again for their contents; both calls have to give the same seeds
 * in the same order.
 */
const allSeeds = () => [...planSeeds, ...otherSeeds()]
export const checkPlans = table<CheckPlan>(() => allSeeds().map(planOf))
export const checkPlanById = (id: string) => checkPlans.find(plan => plan.id === id)

/**
 * Splits first, so that whole ids are compared: a search in the bare text would also find an id
 * that is part of a longer one.
 */
const has = (ids: string, userId: string) => ids.split(',').includes(userId)
export const inspects = ({ inspectedBy }: CheckPlan, userId: string) => has(inspectedBy, userId)
export const takesPart = (plan: CheckPlan, userId: string) => inspects(plan, userId) || has(plan.participant, userId)

// ---- contents --------------------------------------------------------------------------------------------

/** What is checked in a plan at the positions of one type. */
export interface PlannedContent extends CheckContent {
  /**
   * The id of a plan in `checkPlans`; `checkDangers` looks the plan up by it and relies on a hit.
   */
  planId: string
  /**
   * The name of the type. `contentsOf` and `dangersOf` filter by this name, not by the code, so
   * callers with a code go through `typeName` first.
   */
  positionType: string
  positionTypeCode: string
  /**
   * "done/total", or empty as long as nothing has been checked.
   */
  checkProcess: string
  /** JSON text of a list. */
  checkLocationRecords: string
}
/** That somebody has checked it at a position. */
export interface LocationRecord {
  /**
   * The result of `placeText`; `markOf` compares it letter by letter.
   */
  location: string
  useId: string
  /**
   * The name with the user number in brackets; `checkDangers` cuts it at the first bracket.
   */
  useName: string
  time: string
}
/**
 * Parses anew at each call, so a change to the returned list is lost unless it is written back as
 * text.
 */
export const recordsOf = ({ checkLocationRecords }: PlannedContent) =>
  JSON.parse(checkLocationRecords) as LocationRecord[]

/**
 * Knows the empty type besides the real ones; an unknown code gives an empty name.
 */
export const typeName = (code: string) =>
  [...positionTypes, emptyType].find(({ id }) => id === code)?.positionName ?? ''
/**
 * Keeps the order of `positions`, since `plannedFor` takes the checked ones from the front of this
 * list.
 */
export const placesOf = ({ plaza }: CheckPlan, code: string) =>
  positions.filter(({ unitId, controlArea }) => unitId === plaza && controlArea === code)
const isHalfCovered = ({ checkScope }: Pick<CheckContent, 'checkScope'>) => Boolean(checkScope?.includes('半覆盖'))

/**
 * Gives each content of the plan its records, as if the first positions of each type had been
 * visited in order. With 10 positions and a share of 0.3 the first content has 4 records and the
 * others 3; with a share of 1 the extra one is cut off by `slice`, and with 0 there is none.
 */
function plannedFor(plan: CheckPlan, { done = 0, isShort }: PlanSeed): PlannedContent[] {
  // All records are credited to the first inspector, whoever else is named.
  const [useId, name] = [plan.inspectedBy.split(',')[0]!, plan.inspectedByName.split(',')[0]!]
  const planned = plan.types.flatMap(code => {
    const places = placesOf(plan, code)
    // Half coverage matters only where the plaza has such a position of this type; otherwise all
    // contents count at all positions.
    const hasHalf = places.some(place => coverageOf(place) === '1')
    return contentsFor(typeName(code)).map((content, at): PlannedContent => {
      // A content whose scope mentions half coverage counts only at half covered positions. The
      // others count everywhere, the half covered positions included.
      const counts = (place: PlacedPosition) => !hasHalf || !isHalfCovered(content) || coverageOf(place) === '1'
      // The first content is a position ahead of the others.
      const checked = places.slice(0, Math.floor(places.length * done) + (done && !at ? 1 : 0))
      const total = places.filter(counts).length
      // Records are kept for all checked positions, but `checkProcess` counts only those that
      // matter to the content: 3 records of which 1 counts, with 4 such positions, give "1/4". The
      // minutes run from 10 to 59, so they need no padding.
      return {
        ...content, id: newId(), planId: plan.id, positionType: typeName(code), positionTypeCode: code, checkNum: total,
        checkProcess: checked.length ? `${checked.filter(counts).length}/${total}` : '',
        checkLocationRecords: JSON.stringify(checked.map((place, index): LocationRecord => ({
          location: placeText(place), useId, useName: `${name}(${memberById(useId)?.userNo})`,
          time: `${timeText(-(index % 3) - 1).slice(0, 10)} 10:${10 + (index % 50)}:00`,
        }))),
      }
    })
  })
  // Takes one record from the last content and lowers its progress to match. This fits only a
  // share of 1, where all positions had been checked: "10/10" becomes "9/10".
  const last = planned.at(-1)
  if (isShort && last) Object.assign(last, {
    checkProcess: `${Number(last.checkNum) - 1}/${last.checkNum}`,
    checkLocationRecords: JSON.stringify(recordsOf(last).slice(0, -1)),
  })
  return planned
}
/**
 * Pairs plans and seeds by index. The table of plans must still match `allSeeds` at this point, as
 * a plan without a seed would make `plannedFor` throw.
 */
export const contents = table<PlannedContent>(() => {
  const seeds = allSeeds()
  return checkPlans.flatMap((plan, at) => plannedFor(plan, seeds[at]!))
})
/** Without a type or an item: all of the plan. What was checked besides them is no part of it. */
export const contentsOf = (planId: string, type = '', item = '') =>
  contents.filter(content =>
    content.planId === planId && (!type || content.positionType === type) && (!item || content.checkItem === item)
    && content.checkItem !== '其他')

// ---- what has been found -----------------------------------------------------------------------------------

export interface CheckDanger extends PlanDanger {
  id: string
  /**
   * Copied from the record of the position, as are the name and the time, so a danger agrees with
   * the check during which it was found.
   */
  fillUser: string
  fillUserName: string
  checkTime: string
}

/** Some at the positions that have been checked. */
export const checkDangers = table<CheckDanger>(() => contents.flatMap((content, at): CheckDanger[] => {
  const plan = checkPlanById(content.planId)!
  // Odd contents are skipped below, so this picks the first or the third record: content 6 takes
  // the third, and has no danger if only two positions were checked.
  const record = recordsOf(content)[at % 4]
  // A missing or empty list gives undefined here, and the content is skipped.
  const riskTail = content.checkDangers?.[at % content.checkDangers.length]
  if (!record || !riskTail || at % 2) return []
  // The last part of the path without its first asterisk is the finding; the first part becomes
  // `riskNo`.
  const finding = riskTail.split('/').at(-1)!.replace('*', '')
  return [{
    ...dangerDefaults, id: newId(), checkContentId: content.id, refId: plan.id, checkedUnit: plan.plaza,
    checkedUnitName: plan.plazaName, positionType: content.positionType, riskAddressCode: record.location,
    riskDescribe: `${record.location}${finding}，已告知现场负责人，要求当日整改。`,
    riskImages: fileRefs('danger', '现场照片.jpg', ...(at % 3 ? [] : ['整体.jpg'])), riskTail,
    riskNo: riskTail.split('/')[0]!,
    fillUser: record.useId, fillUserName: record.useName.split('(')[0]!, checkTime: record.time,
  }]
}))
/**
 * `type` is the name of a position type; left empty, it lets the dangers of the whole plan
 * through.
 */
export const dangersOf = (planId: string, type = '') =>
  checkDangers.filter(({ refId, positionType }) => refId === planId && (!type || positionType === type))
/** As lists by place show it. */
export const foundDanger = ({ riskAddressCode, riskTail, riskDescribe, riskImages }: CheckDanger): FoundDanger =>
  ({ riskAddress: riskAddressCode, riskTail, riskDescribe, riskImages })

/** Who has shown that he stands at a position, and how. */
export const signIns = table<SignIn & { id: string; time: string; photo?: string }>(() => [])

// ---- what is computed from them ------------------------------------------------------------------------------

/** Positions done and their total, over several contents. */
export function progressOf(planned: PlannedContent[]): [done: number, total: number] {
  // An empty progress still has to add to the total: "3/10" together with an unchecked content of
  // 5 gives 3 of 15.
  const counts = planned.map(({ checkProcess, checkNum }) => (checkProcess || `0/${checkNum}`).split('/').map(Number))
  const sum = (at: number) => counts.reduce((all, count) => all + (count[at] ?? 0), 0)
  return [sum(0), sum(1)]
}
/**
 * Rounds down, so that 29 of 30 shows 96% and 100% appears only when nothing is left. A plan
 * without contents shows 0%, which also avoids a division by zero.
 */
export function percentOf(planId: string) {
  const [done, total] = progressOf(contentsOf(planId))
  return `${total ? Math.floor((done / total) * 100) : 0}%`
}
/** "1": all contents have been checked at the position, "2": some. */
export function markOf(planned: PlannedContent[], location: string): '' | '1' | '2' {
  // Zero is tested first: with no contents at all, both numbers are 0 and the position would
  // otherwise pass as fully checked.
  const checked = planned.filter(content => recordsOf(content).some(record => record.location === location)).length
  return !checked ? '' : checked === planned.length ? '1' : '2'
}

/**
 * One row for each type of the plan. Without an item the progress adds up all contents, so 10
 * positions with 3 contents make a total of 30; with an item it counts positions, and the total is
 * 10.
 */
export const typeProgress = (plan: CheckPlan, checkItem = ''): PlanPosition[] =>
  plan.types.map(code => {
    const planned = contentsOf(plan.id, typeName(code), checkItem)
    const places = placesOf(plan, code)
    const done = checkItem
      ? [places.filter(place => markOf(planned, placeText(place)) === '1').length, places.length]
      : progressOf(planned)
    // `totalProcess` is that of the whole plan and therefore equal in all rows. `isListed` only
    // serves to drop types without matching contents and is taken off again before the answer.
    return {
      id: `${plan.id}-${code}`, positionType: typeName(code), positionTypeCode: code, checkProcess: done.join('/'),
      totalProcess: percentOf(plan.id), questionNum: dangersOf(plan.id, typeName(code)).length, checkContentColor: '',
      sortStatus: places.length ? 1 : 3, isListed: planned.length > 0,
    }
  }).filter(({ isListed }) => isListed).map(({ isListed: _, ...position }) => position)

/** A plan as the services answer it. */
export const planRecord = ({ types: _, ...plan }: CheckPlan): ExecutePlan => ({
  ...plan, checkProcess: percentOf(plan.id), regionName: unitAbove(plan.plaza, 3)?.name ?? '',
  cityName: unitAbove(plan.plaza, 2)?.name ?? '',
})
