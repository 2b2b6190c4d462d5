/*
 * Seeds the fire alarms of all buildings and answers them by state, by id and as counts per day.
 * Each alarm carries two independent states, handling and isAnswered, and the lists pick by one or
 * the other, so the same alarm can stand in two lists. Seeding goes from a short plan per building
 * to full rows, which take their point, staff and times from the running number. Times are texts
 * that begin with the date, which is why sorting and the daily counts can compare them as text.
 */
import type { AlarmCounts } from '../src/api/service/fire-alarm-test.ts'
import type { FireAlarm, FirePhoto } from '../src/api/service/fire-monitor.ts'
import { alarmStates } from '../src/catalogue/fire-codes.ts'
import { buildingById, buildings } from './buildings.ts'
import { devicesIn, pointOf } from './fire-devices.ts'
import { type Member, membersBelow, unitById } from './organisation.ts'
import { newId, table } from './store.ts'
import { hoursAgo } from './time.ts'

/** Handling and feedback go their own ways: a filed alarm may still wait for its photos. */
export interface Alarm extends FireAlarm {
  handling: 'pending' | 'filling' | 'done'
  isAnswered: boolean
  /** A point on the walking street has less time. */
  isWalkingStreet: string
}

const photosOf = (n: number): FirePhoto[] => ['device', 'place', 'place'].map((subject, index) => ({
  path: `/api/api-system/system/core/sysFile/previewPublicFile?fileId=${subject}-${n}${index}`, checkType: index,
}))

/**
 * The department comes directly before the position, with nothing between them.
 */
const post = ({ positionName, deptName }: Member) => deptName + positionName
/** What somebody found on the spot. */
export const verification = (by: Member | undefined, time: string, checkTime: number, checkFireType: string) => ({
  checkUser: by?.fullName ?? '', checkUserPost: by ? post(by) : '', checkerId: by?.userId ?? '', checkFireType,
  checkTime: String(checkTime), uploadTime: time, feedBackTime: time, isAnswered: true,
})

/**
 * The few facts in which seeded alarms differ by plan; seedAlarms derives the other fields from
 * these and the index.
 */
interface Seed {
  handling: Alarm['handling']
  /** How long ago it came. */
  hours: number
  fireType: string
  isWarning?: boolean
  isAnswered?: boolean
}

/** The first building has a bad day: more than a page of alarms in every tab. The others have few. */
function seedsOf(at: number): Seed[] {
  // The first building gets 14, every third one after it 3, and the others none.
  const pending = at === 0 ? 14 : at % 3 === 0 ? 3 : 0
  const filled = at === 0 ? 24 : 6
  // Pending alarms are up to 0.02 + 13 * 0.7 = 9.12 hours old. The filed ones spread over 312
  // hours whatever their number: 24 of them lie 13 hours apart, 6 of them 52 hours.
  return [
    ...Array.from({ length: pending }, (_, n): Seed => ({
      handling: 'pending', hours: 0.02 + n * 0.7, fireType: n % 7 === 5 ? '5' : n % 7 === 2 ? '4' : '3',
      isWarning: n % 7 === 5, isAnswered: n % 6 === 4,
    })),
    ...(at < 2 ? ['1', '1', '0', '1', '2', '0'] : []).map((fireType, n): Seed => ({
      handling: 'filling', hours: 2.3 + n, fireType, isAnswered: n !== 1,
    })),
    ...Array.from({ length: filled }, (_, n): Seed => ({
      handling: 'done', hours: 26 + (n * 312) / filled, fireType: ['0', '1', '0', '0', '2'][n % 5]!,
      isAnswered: n % 8 !== 3,
    })),
  ]
}

function seedAlarms(): Alarm[] {
  return buildings.flatMap(({ buildingId, buildingName, plazaId }, at) => {
    const points = devicesIn(buildingId)
    const staff = membersBelow(plazaId)
    const plaza = unitById(plazaId)!.name
    return seedsOf(at).map(({ handling, hours, fireType, isWarning, isAnswered = false }, n): Alarm => {
      // Math.max keeps the divisor above zero. Without staff the lookup gives undefined, and
      // verification then fills in empty texts.
      const person = staff[(n * 5) % Math.max(staff.length, 1)]
      // Gives 70 to 229 seconds, so that some answers pass the limits in isOverdue and others
      // don't: n = 1 takes 107 seconds, n = 4 takes 218.
      const seconds = 70 + ((n * 37) % 160)
      const isHandled = handling !== 'pending'
      // The order of the spreads matters: the check fields start empty and verification overwrites
      // them for an answered alarm. If that alarm is still pending, its fireType is set to '0'
      // last of all. Where n % 4 is 0 the alarm was reported once, so lastTime stays empty.
      return {
        id: newId(), buildingId, buildingName, infoType: isWarning ? '6' : '0', fireType,
        ...pointOf(points[(n * 10) % points.length]!),
        reportStatus: handling === 'done' ? '1' : '0', handling, isWalkingStreet: n % 4 ? '0' : '1',
        reportTimes: 1 + (n % 4), firstTime: hoursAgo(hours), lastTime: n % 4 ? hoursAgo(hours * 0.9) : '',
        snapName: n % 3 === 1 ? '' : `${1 + (n % 4)}号钥匙箱`, emergencyKeyName: n % 5 === 3 ? '' : `K-${10 + n}`,
        executor: `${plaza}${staff[n % Math.max(staff.length, 1)]?.fullName ?? '消控室'}`,
        executeTime: isHandled ? hoursAgo(hours * 0.8) : '', fillInTime: hoursAgo(hours * 0.95),
        checkUser: '', checkUserPost: '', checkerId: '', checkFireType: '', checkTime: '', uploadTime: '',
        feedBackTime: '', isAnswered,
        ...(isAnswered && {
          ...verification(person, hoursAgo(hours - seconds / 3600), seconds, isHandled ? fireType : '0'),
          picList: photosOf(n), ...(!isHandled && { fireType: '0' }),
        }),
      }
    })
  })
}
export const alarms = table(seedAlarms)

/** Alarms by their joined ids. */
export const alarmsById = (ids: string) => ids.split(',').flatMap(id => alarms.find(alarm => alarm.id === id) ?? [])
export const alarmsIn = (buildingId: string) => alarms.filter(alarm => alarm.buildingId === buildingId)

/**
 * The first three split the alarms by handling, the last two split the same alarms again by their
 * answer. A state without an entry here gives an empty list in alarmsAt.
 */
const isIn: Record<string, (alarm: Alarm) => boolean> = {
  [alarmStates.pending]: ({ handling }) => handling === 'pending',
  [alarmStates.filling]: ({ handling }) => handling === 'filling',
  [alarmStates.done]: ({ handling }) => handling === 'done',
  [alarmStates.answered]: ({ isAnswered }) => isAnswered,
  [alarmStates.awaited]: ({ isAnswered }) => !isAnswered,
}
/** The alarms of a building that one of the lists shows, the latest first. */
export const alarmsAt = (buildingId: string, fireStatus: string) =>
  alarmsIn(buildingId).filter(isIn[fireStatus] ?? (() => false))
    .sort((one, other) => other.firstTime.localeCompare(one.firstTime))

/** An alarm as the lists answer it. */
export const recordOf = ({ handling: _, isAnswered: _a, isWalkingStreet: _w, ...record }: Alarm): FireAlarm =>
  ({ ...record, buildingName: buildingById(record.buildingId)?.buildingName ?? record.buildingName })

/** Whether somebody took longer to the point than the standard allows. */
export const isOverdue = ({ checkTime, isWalkingStreet }: Alarm) =>
  Number(checkTime) > (isWalkingStreet === '1' ? 150 : 180)

/** The days up to today, as "MM-DD" and as records begin. */
export const lastDays = (days: number) => Array.from({ length: days }, (_, back) => {
  // Runs from the oldest day to today: for 7 days the first entry lies 24 * 6 = 144 hours back,
  // the last one 0.
  const date = hoursAgo(24 * (days - 1 - back)).slice(0, 10)
  return { date, label: date.slice(5) }
})

/** The filed alarms of each day. */
export function countsOf(buildingId: string, days: number): AlarmCounts[] {
  // Leaves out the warnings, which carry infoType '6'.
  const filed = alarmsAt(buildingId, alarmStates.done).filter(({ infoType }) => infoType === '0')
  return lastDays(days).map(({ date, label }) => {
    const today = filed.filter(({ firstTime }) => firstTime.startsWith(date))
    const count = (holds: (alarm: Alarm) => boolean) => today.filter(holds).length
    // overTimeCounts and normalCounts add up to all alarms of the day. An unanswered one has an
    // empty checkTime, which Number turns into 0, so it falls under normalCounts.
    return {
      firstTime: label, overTimeCounts: count(isOverdue), normalCounts: count(alarm => !isOverdue(alarm)),
      wrongCounts: count(({ fireType }) => fireType === '0'), testCounts: count(({ fireType }) => fireType === '1'),
      confirmCounts: count(({ fireType }) => fireType === '2'),
    }
  })
}
