/*
 * Keeps the plazas' patrol tasks, with the points to visit and the items to check there, and
 * answers who may act on them and how they stand. taskOf builds a task from a short seed, through
 * pointAt and itemsAt. A task's standing is read from its fields: an executor means claimed, a
 * doneTime means finished. patrolTask, ownTask and itemById hand out the stored objects
 * themselves, so a change to the result changes the table.
 */
import type { CheckTaskRow, ControlItem, DueState } from '../src/api/service/check-task.ts'
import { members, memberById, plazas, unitById, unitsBelow } from './organisation.ts'
import type { Account } from './people.ts'
import { type PlacedPosition, positionById, positions, positionText } from './places.ts'
import { fileRefs } from './pictures.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { endOf, startOf, timeText } from './time.ts'

// ---- what hangs at a position -------------------------------------------------------------------------

export interface Detector {
  id: string
  /** The loop that it reports through. */
  parentId: string
  name: string
  /** Text of the code on it. */
  code: string
  pointNumber: string
}
const detectorNames = ['点型感烟探测器', '手动火灾报警按钮', '点型感温探测器']
const kept = new Map<string, Detector[]>()
/** Two or three at each position, the same after every start. */
export function detectorsAt(position: PlacedPosition): Detector[] {
  const { id, btMajor, btMinor, localId } = position
  // An even btMinor gives two detectors, an odd one three. With btMajor 3 and btMinor 7 the point
  // numbers run from 3-007-1 to 3-007-3. Kept by position id, so later calls give the same objects
  // back.
  if (!kept.has(id)) kept.set(id, detectorNames.slice(0, 2 + (btMinor % 2)).map((name, index) => ({
    id: `${id}${index + 1}`, parentId: `${id}0`, name: `${name}(${localId}-${index + 1})`,
    code: `NV-DEV ${localId}&${btMajor}/${index + 1}`,
    pointNumber: `${btMajor}-${String(btMinor).padStart(3, '0')}-${index + 1}`,
  })))
  return kept.get(id)!
}
/**
 * The prefix test spares a walk through all positions for codes of another kind. An unknown code
 * gives undefined.
 */
export const detectorByCode = (code: string) =>
  code.startsWith('NV-DEV') ? positions.flatMap(detectorsAt).find(detector => detector.code === code) : undefined

// ---- tasks and their points ---------------------------------------------------------------------------

export interface PatrolItem extends ControlItem {
  /** The event that it belongs to, and the device; '' for the place itself. */
  eventId: string
  device: string
  updateTime: string
  addressRecord: string
  /** The danger that was reported for it. */
  dangerId: string
}
export interface PatrolPoint {
  /** The position. */
  id: string
  signTime: string
  isDone: boolean
  items: PatrolItem[]
  test?: { start: string; end: string; isEnded: boolean; /** When each alarm came. */ alarms: string[] }
}
export interface PatrolTask {
  id: string
  taskName: string
  piazza: string
  objectType: 'space' | 'device'
  startTime: string
  endTime: string
  /** Empty until somebody has claimed it. */
  executor: string
  executorName: string
  otherPerson: string
  otherPersonName: string
  /** Empty until it is done. */
  doneTime: string
  points: PatrolPoint[]
}

/** What is checked at each point: at the loop of its detectors, and at the place. */
export const events = [
  { id: 'alarm', name: '火灾自动报警系统', device: '火灾报警回路' }, { id: 'place', name: '现场环境', device: '现场' },
]
/**
 * The third part overrides the defaults that itemsAt sets, such as imageIf '0'.
 */
const asked: [event: string, name: string, more?: ControlItem | object][] = [
  ['alarm', '报警地址码与现场位置一致', { addressIf: '1' }],
  ['alarm', '探测器外观完好、指示灯正常'],
  ['place', '疏散通道畅通，无杂物堆放', { imageIf: '1' }],
  ['place', '灭火器压力正常', { extendJson: '{"压力(MPa)":"","数量(具)":""}' }],
]
/**
 * Every fourth point (at 3, 7, 11) gets three items instead of four. The order of the spreads
 * matters: more has to come after the defaults, or its flags would be lost.
 */
const itemsAt = (positionId: string, at: number, isDone: boolean): PatrolItem[] =>
  asked.slice(0, at % 4 === 3 ? 3 : 4).map(([eventId, controlName, more]) => ({
    id: newId(), eventId, controlName, device: eventId === 'alarm' ? `${positionId}0` : '', addressRecord: '',
    dangerId: '',
    imageIf: '0', videoIf: '0', addressIf: '0', updateTime: isDone ? timeText(-1) : '', ...more,
    ...(isDone && { patrolResult: '1', ifcheck: '1', imageUrl: fileRefs('place', '现场.jpg') }),
  }))
const pointAt = ({ id }: PlacedPosition, at: number, isDone: boolean): PatrolPoint =>
  ({ id, signTime: isDone ? timeText(-1) : '', isDone, items: itemsAt(id, at, isDone) })

const subjects = ['地下设备机房消防设施', '营业区疏散通道与报警点位', '餐饮后厨燃气及灭火设施', '停车场联动设备', '夜间重点部位']
const day = (days: number) => timeText(days).slice(0, 10)

type State = 'free' | 'taken' | 'done'
interface Seed {
  plaza: number
  /** Decides what it is called and who tests. */
  at: number
  state: State
  /** In so many days. */
  due: number
  points: number[]
  tester?: string
  more?: Partial<PatrolTask>
}

function taskOf({ plaza: at, at: number, state, due, points, tester = '', more }: Seed): PatrolTask {
  const plaza = plazas()[at]!
  const places = positions.filter(({ unitId }) => unitId === plaza.id)
  const staff = members.filter(({ unitId }) => unitId === plaza.id)
  // A free task has nobody. Otherwise the tester is taken if he is a member; failing that, one of
  // the plaza's staff is picked by number.
  const executor = state === 'free' ? undefined : (memberById(tester) ?? staff[number % staff.length]!)
  // A taken task has its first number % 4 points done, so 11 gives three. A finished one is late
  // when number divides by four: 4 with due -9 is done on day -8, but 5 with due -11 on day -12.
  return {
    id: newId(), taskName: `${day(due).slice(5)}${subjects[number % subjects.length]}巡查测试`, piazza: plaza.id,
    objectType: number % 6 === 5 ? 'device' : 'space', startTime: startOf(timeText(due - 6)),
    endTime: endOf(timeText(due)),
    executor: executor?.userId ?? '', executorName: executor?.fullName ?? '', otherPerson: '', otherPersonName: '',
    doneTime: state === 'done' ? timeText(due + (number % 4 ? -1 : 1)) : '',
    points: points.map((place, index) =>
      pointAt(places[place % places.length]!, index, state === 'done' || (state === 'taken' && index < number % 4))),
    ...more,
  }
}

const worker = '1600000000000000003'
/** The second plaza's alarms are checked against its ledger. */
export const isListed = (plazaId: string) => plazaId === plazas()[1]!.id

/**
 * Dues are counted from today, so late, present and coming tasks are there on whatever day the
 * table is seeded. The first batch runs from -2 to 9.
 */
export const patrolTasks = table<PatrolTask>(() => {
  const own = (seed: Omit<Seed, 'plaza'>) => taskOf({ plaza: 0, ...seed })
  return [
    own({ at: 0, state: 'free', due: 0, points: [0, 1, 8] }),
    ...Array.from({ length: 12 }, (_, n) =>
      own({ at: n + 1, state: 'free', due: n - 2, points: [n, n + 8, n + 9, n + 16, n + 24] })),
    own({ at: 8, state: 'taken', due: 0, points: [0, 1, 2, 3, 8, 9, 10, 16, 17, 24, 25, 26], tester: worker }),
    own({ at: 11, state: 'taken', due: 2, points: [4, 5, 12, 13], tester: worker }),
    own({
      at: 4, state: 'taken', due: -3, points: [], tester: worker,
      more: { taskName: '闭店改造区域临时巡查测试（含一层东区餐饮组团后勤走廊及屋面风机房，点位待项目构建更新）' },
    }),
    taskOf({
      plaza: 1, at: 12, state: 'taken', due: 1, points: [0, 1, 2, 8],
      more: { otherPerson: worker, otherPersonName: memberById(worker)!.fullName },
    }),
    ...Array.from({ length: 12 }, (_, n) =>
      own({ at: n, state: 'done', due: -2 * n - 1, points: [n, n + 1, n + 8], tester: worker })),
    ...plazas().slice(1).flatMap((_, index) => [-9, -4, 0, 2, 5].map((due, n) => taskOf({
      plaza: index + 1, at: index + n, due, points: [index % 8, 8, 9],
      state: (['done', 'taken', 'free'] as const)[(index + n) % 3]!,
    }))),
  ]
})

// ---- who may do what ----------------------------------------------------------------------------------

export const isBelow = (unitId: string, plazaId: string) => unitsBelow(unitId).some(({ id }) => id === plazaId)
/**
 * An empty otherPerson splits into one empty text, which matches no real user id.
 */
export const worksOn = ({ userId }: Account, { executor, otherPerson }: PatrolTask) =>
  executor === userId || otherPerson.split(',').includes(userId)
/**
 * The manager's unit must be the task's plaza itself; a unit above it does not count here.
 */
export const mayAllot = ({ account, unitId }: Account, task: PatrolTask) =>
  account === 'admin' || (account === 'manager' && unitId === task.piazza)

export function patrolTask(id = '') {
  const task = patrolTasks.find(one => one.id === id)
  if (!task) throw refuse('任务不存在或已被移除')
  return task
}
/** The task, if the user may work on it now. */
export function ownTask(user: Account, id = '') {
  const task = patrolTask(id)
  // The order decides which refusal is shown. Unclaimed comes first, so even somebody named in
  // otherPerson has to wait until there is an executor.
  if (!task.executor) throw refuse('该任务还未领取，请先领取')
  if (!worksOn(user, task)) throw refuse('您不是该任务的检查人')
  if (task.doneTime) throw refuse('该任务已完成')
  return task
}

// ---- how tasks stand ----------------------------------------------------------------------------------

/** Today and the next days go by the due date alone, all others lie within the range. */
export function isDue(task: PatrolTask, state: DueState, { startTime = '', endTime = '' }) {
  const due = task.endTime.slice(0, 10)
  const isDone = task.doneTime !== ''
  if (state === 'today') return !isDone && due === day(0)
  // Today and the three days after it, so four dates in all.
  if (state === 'three') return !isDone && due >= day(0) && due <= day(3)
  // Both ends are included. An empty startTime sorts before every date and needs no test, whereas
  // an empty endTime would shut out every task.
  if (due < startTime || (endTime && due > endTime)) return false
  // A finished task is measured against its full end time, an open one by the day, so it is not
  // yet late on the due date itself.
  const isLate = isDone ? task.doneTime > task.endTime : due < day(0)
  if (state === 'uncompleteAll') return !isDone
  // The state's name is read from both ends: complete at the start asks for done, which uncomplete
  // fails, and OverTime at the end asks for late. uncompleteAll has to leave earlier, as here it
  // would mean open and not late.
  return isDone === state.startsWith('complete') && isLate === state.endsWith('OverTime')
}

/**
 * Made for one user, since allotFlag depends on who asks. For the status doneTime is looked at
 * before executor, because a finished task may still name one.
 */
export const rowOf = (user: Account, task: PatrolTask): CheckTaskRow => ({
  id: task.id, taskName: task.taskName, piazza: task.piazza, startTime: task.startTime, endTime: task.endTime,
  executorName: task.executorName, otherPerson: task.otherPerson, otherPersonName: task.otherPersonName,
  pointNum: task.points.length, donePointNum: task.points.filter(({ isDone }) => isDone).length,
  piazzaName: unitById(task.piazza)!.name, allotFlag: mayAllot(user, task), isWhtiePiazzaFlag: isListed(task.piazza),
  taskStatusName: task.doneTime ? '已完成' : task.executor ? '进行中' : '待领',
})

export const isJudged = ({ patrolResult }: PatrolItem) => patrolResult === '0' || patrolResult === '1'
export const isTesting = ({ test }: PatrolPoint) => Boolean(test && !test.isEnded)
export const placeOf = ({ id }: PatrolPoint) => positionById(id)!
export const nameOf = (point: PatrolPoint) => positionText(placeOf(point))
/**
 * An item does not know its point or task, so all are searched and the three come back together. A
 * missing or unknown id throws, so callers need not test the result.
 */
export const itemById = (id = '') => {
  for (const task of patrolTasks) for (const point of task.points) {
    const item = point.items.find(one => one.id === id)
    if (item) return { task, point, item }
  }
  throw refuse('管控项不存在或已更新')
}
