/*
 * Keeps one log row per trainee and day in memory, blank ('0') until it is written ('1'). The seed
 * fills half a year; rows for days that begin later are made by `logOn` when they are first
 * needed. `writeLog` either edits a row by its id or fills that of today or yesterday, and both
 * ways store the texts through `keep`. Managers read the same rows through `logsFor`.
 */
import dayjs from 'dayjs'
import type { InternLog, LogFilter, LogTexts } from '../src/api/service/intern.ts'
import type { Account } from './people.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { hoursAgo, timeText } from './time.ts'
import { isWorkday } from './trainee-attendance.ts'
import { lastDayOf, trainees, traineesBy } from './trainees.ts'

export interface LogRow extends InternLog {
  userId: string
}

const texts: [string, string, string][] = [
  ['完成B1层消防泵房点位核对，共18处', '整理点位台账', '跟随林经理参加防火卷帘测试'],
  ['参加防火卷帘测试，记录3樘未一次到底', '汇总测试数据', '协助商户服务部核对餐饮后厨名单'],
  ['核对餐饮后厨名单42家，补齐联系人6家', '制作后厨检查表', '到三层复核排烟管道清洗情况'],
]
/**
 * Starts with Sunday, to match the 0 to 6 of dayjs' `day()`.
 */
const weekDays = [...'日一二三四五六'].map(name => `星期${name}`)
/** The days of half a year, from today back. */
const pastDays = () => Array.from({ length: 180 }, (_, back) => {
  const day = timeText(-back).slice(0, 10)
  return { day, week: weekDays[dayjs(day).day()], isFree: !isWorkday(day) }
})

/**
 * A row for each day on which somebody was a trainee, written or not; the newest first. The account has forgotten
 * yesterday's, others some of theirs.
 */
export const traineeLogs = table((): LogRow[] => trainees.flatMap((record, at) => {
  const { userName, deptName, positionName, entryTime = '' } = record
  const lastDay = lastDayOf(record)
  const userId = record.middlePlatformId ?? record.id
  const days = pastDays().filter(({ day }) => entryTime <= day && day <= lastDay)
  return days.map(({ day: fillTime, week, isFree }, back): LogRow => {
    const row = { id: newId(), userId, userName, deptName, positionName, week, fillTime }
    const turn = back + at
    // `back` is 0 for the latest day. The first trainee's two latest rows stay blank, for the
    // others just the latest; free days and every ninth turn are blank as well.
    const isWritten = back > (at ? 0 : 1) && !isFree && turn % 9 !== 5
    if (!isWritten) return { ...row, fillStatus: '0' }
    const [content1, content2, content3] = texts[turn % texts.length]!
    // Written a day late: turn 7 for 2026-12-01 gets the time 2026-12-02 17:47:20 and is marked as
    // a supplement.
    const isLate = turn % 9 === 7
    return {
      ...row, fillStatus: '1', content1, content2, content3, ...(isLate && { isComplement: '2' }),
      createTime: `${isLate ? dayjs(fillTime).add(1, 'day').format('YYYY-MM-DD') : fillTime} 17:4${turn % 10}:20`,
    }
  })
}))

type ManagerFilter = Exclude<LogFilter, { userId: string }>
/** Those of a period, the newest first, as managers look for them. */
export function logsFor({ startTime, endTime, ...filter }: Omit<ManagerFilter, 'fillStatus'>) {
  const people = new Set(traineesBy(filter).map(({ middlePlatformId }) => middlePlatformId))
  // Slashes become dashes so that the days compare as text with `fillTime`. An empty end sets no
  // upper limit.
  const [from, to] = [startTime, endTime].map(day => day.replaceAll('/', '-')) as [string, string]
  return traineeLogs
    .filter(({ userId, fillTime }) => people.has(userId) && fillTime >= from && (!to || fillTime <= to))
    .sort((one, other) => other.fillTime.localeCompare(one.fillTime))
}

/** The day that it is about, with the time at which it was written. */
export const sentLog = ({ userId: _, ...row }: LogRow): InternLog =>
  ({ ...row, fillTime: row.createTime ? row.fillTime + row.createTime.slice(10) : row.fillTime })

const dayAgo = (days: number) => timeText(-days).slice(0, 10)
export const logsOf = ({ userId }: Pick<Account, 'userId'>) => traineeLogs.filter(row => row.userId === userId)
/** A day that began since the start has its row as soon as somebody asks. */
export function logOn(user: Account, back: 0 | 1) {
  const fillTime = dayAgo(back)
  const found = logsOf(user).find(row => row.fillTime === fillTime)
  // Undefined for somebody who is no trainee; `writeLog` turns that into a refusal.
  if (found || !trainees.some(({ middlePlatformId }) => middlePlatformId === user.userId)) return found
  const row: LogRow = {
    id: newId(), userId: user.userId, userName: user.fullName, fillTime, fillStatus: '0',
    week: weekDays[dayjs(fillTime).day()],
  }
  // Goes to the front, where the newest rows are, and is found there at the next call, so no
  // second one is made.
  traineeLogs.unshift(row)
  return row
}

/**
 * Takes over just the three texts, whatever else the body carries.
 */
const keep = (row: LogRow, { content1, content2, content3 }: LogTexts, more: Partial<LogRow> = {}) =>
  void Object.assign(row, { content1, content2, content3, fillStatus: '1', ...more })

export function writeLog(user: Account, { id, ...body }: LogTexts & { id?: string }, back: 0 | 1) {
  if (id) {
    // Searches only the user's own rows, so the id of somebody else's log is refused like an
    // unknown one.
    const row = logsOf(user).find(one => one.id === id)
    if (!row) throw refuse('日志不存在')
    // An edit keeps the time of the first writing.
    return keep(row, body, { createTime: row.createTime ?? hoursAgo() })
  }
  const row = logOn(user, back)
  if (!row) throw refuse('您不是预备队成员，无需填写日志')
  // Without an id a written log is never overwritten.
  if (row.fillStatus === '1') throw refuse(back ? '昨日日志已经填报，无需补填' : '今日日志已经填报，请在列表中编辑')
  keep(row, body, { createTime: hoursAgo(), ...(back && { isComplement: '2' }) })
}
