/*
 * Turns alarms, faults, maintenance, certificates and scores into the figures for a chosen set of
 * buildings. A caller first narrows the buildings by scope with buildingsIn and hands the result
 * to the functions for alarms, faults, maintenance and scores, which keep the rows of those
 * buildings through within. The certificate figures take no buildings and cover all holders.
 * Whatever depends on the age of an open alarm or fault is measured against the clock on each
 * call, so figures can change without a change to the data.
 */
import type { Scope } from '../src/api/service/fire-static.ts'
import { type Building, buildings } from './buildings.ts'
import { type FaultRow, faults } from './faults.ts'
import { type Alarm, alarms, isOverdue } from './fire-alarms.ts'
import { teamsOf } from './fire-teams.ts'
import { membersBelow, unitAbove } from './organisation.ts'
import { table } from './store.ts'
import { millisecondsOf } from './time.ts'

/** The buildings below a region or a city company, one building, or all. */
export const buildingsIn = ({ regionId, cityId, buildingId }: Scope): Building[] =>
  buildings.filter(building =>
    (!buildingId || building.buildingId === buildingId)
    && (!cityId || unitAbove(building.plazaId, 2)?.id === cityId)
    && (!regionId || unitAbove(building.plazaId, 3)?.id === regionId))

/**
 * A percentage as text with two decimals: 1 of 3 gives "33.33". An empty whole gives "0.00"
 * instead of a division by zero.
 */
const rate = (part: number, all: number) => (all ? part / all * 100 : 0).toFixed(2)
/**
 * Takes a time text and a number of milliseconds; the result is positive when the text is the
 * earlier one.
 */
const hours = (from: string, to: number) => (to - millisecondsOf(from)) / 3_600_000
/**
 * Keeps the order of the rows, and a building listed twice doesn't double them.
 */
const within = <Row extends { buildingId: string }>(rows: Row[], some: Building[]) =>
  rows.filter(({ buildingId }) => some.some(building => building.buildingId === buildingId))

// ---- alarms -----------------------------------------------------------------------------------------------

/** "0" a real fire, "1" a suspected one, "2" one that nobody handled within five minutes; '' none of these. */
export function kindOf({ fireType, firstTime, executeTime }: Alarm): string {
  // The type is looked at before the time, so a real fire stays "0" however late it was handled.
  if (fireType === '2') return '0'
  if (fireType === '4') return '1'
  // Without an executeTime the clock still runs, so an open alarm turns into "2" by itself. One
  // that came 2.3 hours ago and was handled 1.84 hours ago took 27.6 minutes and is "2" as well;
  // exactly five minutes is not.
  return hours(firstTime, executeTime ? millisecondsOf(executeTime) : Date.now()) * 60 > 5 ? '2' : ''
}
/** `time`: "0" what is under way, "2" what is over, anything else both. */
export const alarmsOf = (some: Building[], time = '') => within(alarms, some)
  .filter(({ handling }) => (time === '0' ? handling !== 'done' : time !== '2' || handling === 'done'))

export function alarmFigures(some: Building[], time?: string) {
  const rows = alarmsOf(some, time)
  // Alarms of kind '' count nowhere, so the three counts may add up to less than the rows.
  const count = (kind: string) => rows.filter(alarm => kindOf(alarm) === kind).length
  const checked = rows.filter(({ isAnswered }) => isAnswered)
  // The share is taken of the answered alarms only. With none of them it is "100.00", where rate
  // would say "0.00".
  return {
    qr: count('0'), ys: count('1'), zd: count('2'),
    percent: checked.length ? rate(checked.filter(alarm => !isOverdue(alarm)).length, checked.length) : '100.00',
  }
}

// ---- faults -----------------------------------------------------------------------------------------------

const isOpen = ({ status, appearsAt }: FaultRow) => (status === '0' || status === '1') && appearsAt <= Date.now()
/** Nobody has begun with it for a day. */
export const overdueFaults = (some: Building[]) => within(faults, some)
  .filter(fault => isOpen(fault) && fault.status === '0' && hours(fault.startTime, Date.now()) > 24)
export function faultFigures(some: Building[]) {
  const overdue = overdueFaults(some)
  // Overdue faults are a part of the open ones, so the percentage can't pass 100: 3 of 12 open
  // give "25.00". The Set counts a building with several overdue faults once.
  return {
    faultCount: overdue.length, buildingCount: new Set(overdue.map(({ buildingId }) => buildingId)).size,
    percent: rate(overdue.length, within(faults, some).filter(isOpen).length),
  }
}

// ---- maintenance, certificates, scores ----------------------------------------------------------------------

/** How a building's maintenance of the month stands. */
const maintenance = table(() => buildings.map(({ buildingId }, at) =>
  ({ buildingId, state: (['normal', 'normal', 'doing', 'normal', 'late'] as const)[at % 5]! })))

export function maintenanceFigures(some: Building[]) {
  const count = (wanted: string) => within(maintenance, some).filter(({ state }) => state === wanted).length
  // Each building has one state, so the buildings themselves are the whole: 3 normal ones of 5
  // give "60.00".
  return {
    wbNormalRate: rate(count('normal'), some.length), wbNormalCount: count('normal'), wbDoingCount: count('doing'),
    wbOverTimeCount: count('late'),
  }
}

/** Who needs a certificate: whoever watches the control room, and the people of the maintenance companies. */
const certificates = table(() => buildings.flatMap(({ buildingId, plazaId }) => [
  ...membersBelow(plazaId).filter(({ deptName }) => deptName === '安全管理部')
    .map(({ userId }) => ({ userId, isMaintainer: false })),
  ...(teamsOf(buildingId).wbList ?? []).flatMap(({ users }) => users ?? [])
    .map(({ userId }) => ({ userId, isMaintainer: true })),
]).filter(({ userId }, at, all) => all.findIndex(one => one.userId === userId) === at)
  .map((holder, at) => ({ ...holder, isHeld: at % 4 !== 2 })))

export function certificateFigures() {
  // Without isHeld the holder is compared with itself, which is true for both kinds and so gives
  // the total.
  const count = (isMaintainer: boolean, isHeld?: boolean) => certificates
    .filter(holder => holder.isMaintainer === isMaintainer && (isHeld ?? holder.isHeld) === holder.isHeld).length
  return {
    xkszsUser: count(false), xkszsNoCer: count(false, false), xkszsCer: count(false, true),
    wbUser: count(true), wbyhNoCer: count(true, false), wbyhCer: count(true, true),
  }
}

/**
 * Scores lie between 74.6 and 97.5; the eighth building gets 97.5 - 29 / 10 = 94.6.
 */
export const scores = table(() => buildings.map(({ buildingId }, at) =>
  ({ buildingId, score: 97.5 - ((at * 37) % 230) / 10 })))
export function averageScore(some: Building[]) {
  const own = within(scores, some)
  // The divisor is at least 1, so no buildings give 0 and not NaN.
  return own.reduce((sum, { score }) => sum + score, 0) / Math.max(own.length, 1)
}
