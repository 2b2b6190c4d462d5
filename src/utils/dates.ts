import dayjs from 'dayjs'

/** What a date field holds: a year, month, day, minute or second. */
export type DateUnit = 'year' | 'month' | 'day' | 'minute' | 'second'

export const dateFormats: Record<DateUnit, string> = {
  year: 'YYYY', month: 'YYYY-MM', day: 'YYYY-MM-DD', minute: 'YYYY-MM-DD HH:mm', second: 'YYYY-MM-DD HH:mm:ss',
}

/** Texts with slashes or hyphens alike, as services and stored records mix them; nothing means now. */
export const toDate = (date?: string | number | Date | null) =>
  dayjs((typeof date === 'string' ? date.replaceAll('/', '-').replace(' ', 'T') : date) || undefined)
