import type { WorkLog } from '@/api/service/work-log'
import { dayOf, timeText, toDate } from '@/utils/dates'

/** What somebody has written within a day, as `<log-day>` shows it. */
export interface LogDay {
  day: string
  title: string
  isMadeUp: boolean
  isToday: boolean
  /** Nothing was written. */
  isEmpty: boolean
  entries: LogEntry[]
}
interface LogEntry {
  log: WorkLog
  /** Stands above each entry, but once above all that belong to tasks. */
  kind?: string
  isOfTask: boolean
  taskName?: string
  time?: string
}

const lastTime = ({ updateTime, createTime }: WorkLog) => updateTime || createTime || ''
interface LogLook {
  isOfTask: (log: WorkLog) => boolean
  taskName: (log: WorkLog) => string | undefined
  /** What dates the day, by its first entry. */
  dated: (first: WorkLog) => string | undefined
  time: (log: WorkLog) => string | undefined
  /** Days without a log have an entry without an id. */
  hasGaps?: boolean
}
const looks = {
  /** The user's own. */
  own: {
    isOfTask: ({ taskId }) => Boolean(taskId), taskName: ({ taskName }) => taskName,
    dated: ({ createTime }) => createTime, time: lastTime,
  },
  /** Those of somebody whose profile is read. */
  profile: {
    isOfTask: ({ resumeType }) => resumeType === '任务日志', taskName: ({ name }) => name, dated: lastTime,
    time: ({ createTime }) => createTime, hasGaps: true,
  },
} satisfies Record<string, LogLook>

const weekdays = ['星期天', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']

/** Puts neighbours of the same day together: of each day first what belongs to no task. */
export function logDays(logs: WorkLog[], name: keyof typeof looks): LogDay[] {
  const look: LogLook = looks[name]
  const days: WorkLog[][] = []
  for (const log of logs) {
    const last = days.at(-1)
    if (last && dayOf(lastTime(last[0]!)) === dayOf(lastTime(log))) last.push(log)
    else days.push([log])
  }
  return days.map(all => {
    const [first] = all as [WorkLog]
    const free = all.filter(log => !look.isOfTask(log))
    const ofTasks = all.filter(look.isOfTask)
    const written = look.hasGaps && !free[0]?.id ? [] : free
    const date = look.dated(first)
    return {
      day: dayOf(lastTime(first)),
      title: date ? `${timeText(date, 'YYYY-MM-DD')} ${weekdays[toDate(date).day()]}` : '',
      isMadeUp: String(first.isComplement) === '2', isToday: dayOf(lastTime(first)) === dayOf(new Date()),
      isEmpty: !written.length && !ofTasks.length,
      entries: [
        ...written.map(log => ({ log, kind: log.resumeType, isOfTask: false, time: look.time(log) })),
        ...ofTasks.map((log, at) => ({
          log, kind: at ? undefined : log.resumeType, isOfTask: true, taskName: look.taskName(log),
          time: look.time(log),
        })),
      ],
    }
  })
}
