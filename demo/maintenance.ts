import { buildings } from './buildings.ts'
import { type Device, devicesIn } from './fire-devices.ts'
import { refuse } from './service.ts'
import { soon } from './soon.ts'
import { newId, table } from './store.ts'
import { hoursAgo, millisecondsOf, monthsAgo } from './time.ts'

/** By the numbers of `scheduling`; "site" is a check on the spot. */
export type TestKind = '0' | '2' | '3' | 'site'

/** A span in which a building's alarms count as tests. */
export interface Test {
  id: string
  kind: TestKind
  buildingId: string
  /** Of the plan. */
  month: string
  startTime: string
  endTime: string
  /** 1 waits, 2 approved, 3 rejected, 4 lapsed. */
  review: number
  /** 1 not started, 2 running, 3 paused, 4 ended. */
  run: number
  /** What it tests, in the order in which that gets done. */
  points: string[]
  /** How many were done when it last stopped … */
  done: number
  /** … and since when it runs. */
  since?: number
  /** Test mode was on. */
  entered?: boolean
  modeType?: number
}

/** Seconds from one tested point to the next; tests shorten them. */
export const pace = { seconds: 4 }
/** Hours that a building may book in a month. */
export const monthlyHours: Record<string, number> = { 2: 12, 3: 6 }

// ---- the first day --------------------------------------------------------------------------------

const pointsOf = (buildingId: string) => devicesIn(buildingId).map(({ pointId }) => pointId)

/** So many hours from now, to the minute. */
const sharp = (hours: number) => `${hoursAgo(-hours).slice(0, 16)}:00`

const seeded = (
  buildingId: string, kind: TestKind, [review, run, from, to]: number[], share: number, more: Partial<Test> = {},
): Test => {
  const points = pointsOf(buildingId)
  return {
    id: newId(), kind, buildingId, month: monthsAgo(), startTime: sharp(from!), endTime: sharp(to!),
    review: review!, run: run!, points, done: Math.round(points.length * share),
    entered: share > 0, ...(run === 2 && { since: Date.now() }), ...more,
  }
}

/** Each state that a page tells apart: review, run, and the hours to start and end. */
const states: Record<'booked' | 'site', number[][]> = {
  booked: [
    [2, 1, -1, 5], [2, 2, -1, 5], [2, 3, -2, 4], [2, 1, 20, 24], [1, 1, 30, 34], [3, 1, 6, 9], [4, 1, -30, -26],
    [2, 4, -52, -48], [2, 0, -1, 2],
  ],
  site: [
    [2, 1, -1, 5], [2, 2, -1, 5], [2, 1, 20, 24], [1, 1, -1, 4], [1, 1, 30, 34], [3, 1, 6, 9], [2, 2, -9, -6],
    [2, 4, -52, -48], [2, 2, 5, 9],
  ],
}

const hoursSince = (time: string) => (Date.now() - millisecondsOf(time)) / 3_600_000

function seedTests(): Test[] {
  const [own, every] = buildings
  const ended = [2, 4, -30, -26]
  return buildings.flatMap((building, at) => {
    const { buildingId } = building
    const before = [1, 2, 3].flatMap(months => {
      const hours = hoursSince(`${monthsAgo(months)}-${String(4 + at).padStart(2, '0')} 09:00:00`)
      const share = months === 1 && at % 3 === 2 ? 0.8 : 1
      return seeded(buildingId, '0', [2, 4, -hours, 8 - hours], share, { month: monthsAgo(months) })
    })
    if (building === every) return [
      ...(['0', '2', '3'] as const).flatMap(kind =>
        states.booked.map(state => seeded(buildingId, kind, state, state[1]! > 1 ? 0.3 : 0))),
      ...states.site.map((state, index) =>
        seeded(buildingId, 'site', state, state[1]! > 1 ? 0.4 : 0, { modeType: 1 + (index % 2) })),
      ...before,
    ]
    const thisMonth = seeded(buildingId, '0', ended, (at % 5) * 0.2 + 0.1)
    if (building !== own) return at % 4 === 3 ? before : [thisMonth, ...before]
    const lastCheck = hoursSince(`${monthsAgo(1)}-18 09:00:00`)
    return [
      thisMonth, ...before, seeded(buildingId, '3', [3, 1, -80, -76], 0),
      seeded(buildingId, 'site', [2, 2, -lastCheck, 4 - lastCheck], 0.2, { month: monthsAgo(1), modeType: 1 }),
    ]
  })
}
export const tests = table(seedTests)

// ---- how far they are -----------------------------------------------------------------------------

export const testById = (id: string) => {
  const test = tests.find(one => one.id === id)
  if (!test) throw refuse('该计划不存在或已被删除')
  return test
}
export const testsOf = (kind: TestKind, buildingId: string, period: string) =>
  tests.filter(test => test.kind === kind && test.buildingId === buildingId && test.month.startsWith(period))

/** Points are done one after the other while the test runs, until its booked end. */
function doneCount({ done, since, endTime, points }: Test) {
  const ran = since ? Math.min(Date.now(), millisecondsOf(endTime)) - since : 0
  return Math.min(points.length, done + Math.floor(Math.max(0, ran) / (pace.seconds * 1000)))
}
export const donePoints = (test: Test) => test.points.slice(0, doneCount(test))

/** How often each point of a building was tested in a month or a year, or in one test alone. */
export function pointCounts(buildingId: string, period: string, testId = '') {
  const counts = new Map<string, number>()
  for (const test of testId ? [testById(testId)] : testsOf('0', buildingId, period))
    donePoints(test).forEach(point => counts.set(point, (counts.get(point) ?? 0) + 1))
  return counts
}

const minutesOf = ({ startTime, endTime }: Pick<Test, 'startTime' | 'endTime'>) =>
  Math.round((millisecondsOf(endTime) - millisecondsOf(startTime)) / 60_000)
/** What was never entered takes no time. */
const usedMinutes = (test: Test) =>
  (test.review > 2 || (test.run === 4 && !test.entered) ? 0 : Math.max(0, minutesOf(test)))

export const minutesLeft = (kind: TestKind, buildingId: string, month: string) => Math.max(
  0, monthlyHours[kind]! * 60 - testsOf(kind, buildingId, month).reduce((sum, test) => sum + usedMinutes(test), 0),
)
export const timeLeftOf = (test: Test) => Math.max(0, minutesOf(test))

export const isOpen = ({ review, run }: Test) => review < 3 && run !== 4

// ---- what users do --------------------------------------------------------------------------------

type Application = Pick<Test, 'kind' | 'buildingId' | 'month' | 'startTime' | 'endTime' | 'modeType'>

export function apply(application: Application, points: Device[]) {
  const { kind, buildingId, month, startTime, endTime } = application
  if (endTime <= startTime) throw refuse('结束时间不能早于开始时间')
  if (!points.length) throw refuse('请选择测试范围')
  if (kind !== 'site' && testsOf(kind, buildingId, month).some(isOpen)) throw refuse('该建筑还有未结束的测试，请勿重复预约')
  if (kind in monthlyHours && minutesOf(application) > minutesLeft(kind, buildingId, month))
    throw refuse('预约时长超过本月剩余时长')
  const test: Test = {
    ...application, id: newId(), review: 1, run: 1, done: 0, points: points.map(({ pointId }) => pointId),
  }
  tests.unshift(test)
  soon(() => void (test.review === 1 && (test.review = 2)))
}

export function moveTest(test: Test, run: number) {
  const now = hoursAgo()
  if (!isOpen(test)) throw refuse('该计划已结束，请刷新列表')
  if (run === 2) {
    if (test.review !== 2) throw refuse('该计划还未通过审核')
    if (now < test.startTime) throw refuse('还未到预约的开始时间')
    if (now > test.endTime) throw refuse('已超过预约的结束时间，请结束后重新预约')
  }
  if (run === 3 && test.run !== 2) throw refuse('该计划不在测试中，请刷新列表')
  test.done = doneCount(test)
  test.since = run === 2 ? Date.now() : undefined
  test.run = run
  test.entered ||= run === 2
}
