import dayjs from 'dayjs'

/** What a date field holds: a year, month, day, minute or second, or the time of a day alone. */
export type DateUnit = 'year' | 'month' | 'day' | 'minute' | 'second' | 'time'

export const dateFormats: Record<DateUnit, string> = {
  year: 'YYYY', month: 'YYYY-MM', day: 'YYYY-MM-DD', minute: 'YYYY-MM-DD HH:mm', second: 'YYYY-MM-DD HH:mm:ss',
  time: 'HH:mm',
}

/** Services keep a day as its first or last second: people read the day. */
export const shownTime = (text?: string | null) =>
  (text ?? '').replace(/^(\d{4}[-/]\d\d?[-/]\d\d?)[ T](00:00:00|23:59:59)$/, '$1')

/** What speaks against a range that may last so many years at most; nothing for a shorter one. */
export const tooLong = (from: string, to: string, years?: number) =>
  (years && toDate(to).diff(toDate(from), 'year', true) > years
    ? `时间区间不能超过${years === 1 ? '一' : years}年`
    : undefined)

const readable = (date: string) => (/^\d\d?:/.test(date) ? `${dayjs().format('YYYY-MM-DD')} ${date}` : date)

/**
 * Texts with slashes or hyphens alike, as services and stored records mix them; nothing means now, a time alone is
 * today's.
 */
export const toDate = (date?: string | number | Date | null) =>
  dayjs((typeof date === 'string' ? readable(date).replaceAll('/', '-').replace(' ', 'T') : date) || undefined)

/** A moment of a record as people read it; nothing for what is no date, which `toDate` would take for now. */
export function timeText(date: unknown, format: string = dateFormats.second) {
  const moment = date ? toDate(date as string) : undefined
  return moment?.isValid() ? moment.format(format) : ''
}
export const dayOf = (date: unknown) => timeText(date, dateFormats.day)
/** "2026年12月23日", as letters and forms write a day. */
export const dayInWords = (date: unknown) => timeText(date, 'YYYY年MM月DD日')
