/*
 * Keeps the trainees' punches and approved leave in memory and works out attendance from them.
 * Seeded, live and made-up punches share one table, and `pairOf` reduces those of a day to one
 * beginning and one end. Both the view of a day and the statistics of a period judge that pair
 * against the hours of `rule`. Days and times are compared as texts, which works because they have
 * a fixed width with the largest unit first.
 */
import dayjs from 'dayjs'
import type {
  DayAttendance, InternRule, LeaveRequest, PersonalAttendance, Punch, SupplementRequest,
} from '../src/api/service/intern.ts'
import { wgs84ToGcj02 } from '../src/utils/positioning.ts'
import type { Account } from './people.ts'
import { fileRefs } from './pictures.ts'
import { table } from './store.ts'
import { hoursAgo, timeText } from './time.ts'
import { lastDayOf, traineeOf, trainees } from './trainees.ts'

const dayFormat = 'YYYY-MM-DD'
/**
 * Asked anew at each call, so the day moves on while the program runs.
 */
const today = () => hoursAgo().slice(0, 10)

/** The plaza, where the simulated phone is at its start, and the training room five kilometres to the east. */
const places: [longitude: number, latitude: number, address: string][] = [
  [116.397, 39.909, '云澜广场'], [116.4555, 39.909, '集团培训中心'],
]
/**
 * The places are turned from WGS-84 into GCJ-02, the coordinates that Chinese maps use.
 */
export const rule: InternRule = {
  ruleName: '预备队考勤', morningStartTime: '09:00', morningEndTime: '12:00', afternoonStartTime: '13:30',
  afternoonEndTime: '18:00', checkInRange: '500',
  locations: places.map(([longitude, latitude, address]) => ({
    location: wgs84ToGcj02(longitude, latitude).join(), address,
  })),
}
/**
 * Seconds are added to match the form of a punch: '09:00:00' is still in time, '09:00:01' is late.
 */
const workBegins = `${rule.morningStartTime}:00`
const workEnds = `${rule.afternoonEndTime}:00`

interface PunchRow {
  userId: string
  day: string
  /** "HH:mm:ss". */
  time: string
  location: string
  file: string
  /** One that was made up says which it is. */
  type?: Punch['type']
}

/** Weekends, but neither today nor yesterday: a new user finds something to do. */
export const isWorkday = (day: string) =>
  day === today() || day === timeText(-1).slice(0, 10) || ![0, 6].includes(dayjs(day).day())

/** The workdays of half a year, one before the other, from yesterday. */
const formerDays = () => Array.from({ length: 180 }, (_, at) => timeText(-at - 1).slice(0, 10)).filter(isWorkday)

export const punches = table((): PunchRow[] => {
  const days = formerDays()
  const file = fileRefs('portrait', '考勤.jpg')
  return trainees.flatMap((record, turn) => {
    const { middlePlatformId: userId = '', entryTime = '' } = record
    // Days outside the traineeship get no punches; a missing entry date counts as '' and excludes
    // no day.
    const lastDay = lastDayOf(record)
    const row = { userId, location: '云澜广场', file }
    return days.filter(day => entryTime <= day && day <= lastDay).flatMap((day, back) => {
      // Shifts the pattern from one trainee to the next. At 4 the day begins late, at 09:24:10; at
      // 6 it ends early, at 17:30:05; at 1 it runs from 08:47:31 to 18:15:12. Only the first
      // trainee's latest day has 0, and so no second punch.
      const at = back + turn
      return [
        { ...row, day, time: at % 9 === 4 ? '09:24:10' : `08:${50 - (at % 5) * 3}:31` },
        // The second punch was forgotten yesterday, and by others on some day before.
        ...(at ? [{ ...row, day, time: at % 11 === 6 ? '17:30:05' : `18:${10 + (at % 4) * 5}:12` }] : []),
      ]
    })
  })
})

/** Approved leave, by day: it takes the place of the punches. */
export const leaves = table<{ userId: string; request: LeaveRequest }>(() => [])
/**
 * Both ends of the leave count. The comparison expects plain days, as a text with a time sorts
 * after its bare day.
 */
const isOnLeave = (userId: string, day: string) => leaves.some(({ userId: whose, request }) =>
  whose === userId && request.startTime <= day && day <= request.endTime)

const punchesOf = (user: string) => punches.filter(({ userId }) => userId === user)
/** The first punch of a day begins it, the latest after it ends it. */
function pairOf(own: PunchRow[], day: string): Partial<Record<Punch['type'], PunchRow>> {
  // `filter` has made a new array, so sorting leaves the table's order alone.
  const rows = own.filter(row => row.day === day)
    .sort((one, other) => one.time.localeCompare(other.time))
  const begins = rows.find(({ type }) => type !== '2')
  // Of untyped punches at 08:50, 12:10 and 18:05 the first begins the day, the last ends it and
  // the middle one is ignored. A lone untyped punch is a beginning, however late it is; a lone
  // made-up '2' is an end.
  const ends = rows.findLast(row => row !== begins && row.type !== '1')
  return { ...(begins && { 1: begins }), ...(ends && { 2: ends }) }
}

export function dayOf({ userId, fullName }: Account, day: string): DayAttendance {
  const pair = pairOf(punchesOf(userId), day)
  const records = (['1', '2'] as const).map((type): Punch => {
    const row = pair[type]
    // A missing punch is a failure only once the day is over.
    if (!row) return { type, status: day < today() ? 'failure' : 'other' }
    const isInTime = type === '1' ? row.time <= workBegins : row.time >= workEnds
    return { type, time: row.time, location: row.location, file: row.file, status: isInTime ? 'success' : 'timeout' }
  })
  // A free day shows no records, even if somebody punched.
  return { userName: fullName, internRuleDetailVo: rule, records: isWorkday(day) ? records : [] }
}

/**
 * Stored without a type: `pairOf` decides by the order of the day what it stands for.
 */
export const punch = ({ userId }: Account, location: string, file: string) =>
  void punches.push({ userId, day: today(), time: hoursAgo().slice(11), location, file })

/** An approved request stands for the punch that was missed. */
export function makeUp(userId: string, { attendanceDate, attendanceTime, type, file }: SupplementRequest) {
  // Drops only an earlier made-up punch of the same kind. Live ones have no type and stay.
  const rest = punches.filter(row => row.userId !== userId || row.day !== attendanceDate || row.type !== type)
  // Changed in place, because importers and the reset hold this very array.
  punches.splice(0, punches.length, ...rest, {
    userId, day: attendanceDate, time: attendanceTime, location: '补考勤', file, type: type as Punch['type'],
  })
}

/**
 * The date only makes the times parseable. Whole minutes count: 09:00:00 to 09:24:10 is 24
 * minutes, 0.4 hours. An end before its beginning gives 0.
 */
const hoursBetween = (from: string, to: string) =>
  Math.max(0, dayjs(`2026-01-01T${to}`).diff(dayjs(`2026-01-01T${from}`), 'minute') / 60)
const rounded = (value: number) => Math.round(value * 10) / 10
const sum = (values: number[]) => rounded(values.reduce((all, value) => all + value, 0))

/** Counts over a period: a punch that is missing costs half a day. */
export function statisticsOf(userId: string, from: string, to: string): PersonalAttendance {
  // Somebody without a trainee record is counted from the start of the period until today.
  const record = traineeOf({ userId })
  const joined = record?.entryTime ?? from
  const last = record ? lastDayOf(record) : today()
  const own = punchesOf(userId)
  const days: string[] = []
  for (let day = dayjs(from > joined ? from : joined); day.format(dayFormat) <= to; day = day.add(1, 'day')) {
    const text = day.format(dayFormat)
    if (text <= last && isWorkday(text)) days.push(text)
  }
  const worked = days.map(day => ({ day, pair: pairOf(own, day) }))
  // Only days with both punches have hours, and the midday break is not deducted: 08:50:31 to
  // 18:10:12 gives 9.3.
  const hours = worked.flatMap(({ day, pair }) =>
    (pair[1] && pair[2] ? [[day, rounded(hoursBetween(pair[1].time, pair[2].time))] as const] : []))
  const late = worked.flatMap(({ pair }) => (pair[1] && pair[1].time > workBegins ? [pair[1].time] : []))
  // Today is left out, as a later punch may still become its end.
  const early = worked.flatMap(({ day, pair }) =>
    (pair[2] && pair[2].time < workEnds && day < today() ? [pair[2].time] : []))
  // In hours: 4 for one missing punch, 8 for both. Days without a gap are dropped, so the length
  // is the number of days affected.
  const missing = worked.filter(({ day }) => day < today() && !isOnLeave(userId, day))
    .map(({ pair }) => (pair[1] ? 0 : 4) + (pair[2] ? 0 : 4)).filter(Boolean)
  // Leave that merely overlaps the period counts with its whole duration.
  const away = leaves.filter(({ userId: whose, request }) =>
    whose === userId && request.startTime <= to && request.endTime >= from)
  return {
    totalDays: worked.filter(({ pair }) => pair[1]).length,
    avgHours: hours.length ? rounded(sum(hours.map(([, value]) => value)) / hours.length) : 0,
    leaveCount: away.length, leaveDays: sum(away.map(({ request }) => Number(request.duration))),
    lateCount: late.length, lateHours: sum(late.map(time => hoursBetween(workBegins, time))),
    earlyLeaveCount: early.length, earlyLeaveHours: sum(early.map(time => hoursBetween(time, workEnds))),
    absentCount: missing.length, absentHours: sum(missing), perDaysHour: Object.fromEntries(hours),
  }
}
