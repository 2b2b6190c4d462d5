import dayjs from 'dayjs'

export interface GridDay {
  /** "2026-12-22". */
  date: string
  number: number
  isToday: boolean
  /** Today is past, too: it has begun. */
  isPast: boolean
  /** It belongs to the month on display. */
  isInside: boolean
}

export interface GridShape {
  unit?: 'week' | 'month'
  /** Weeks begin on Monday, not on Sunday. */
  monday?: boolean
  /** A month has always six rows. */
  full?: boolean
}

/** The weeks of the month, or the one week, that the day lies in. */
export function weeksOf(day: string, { unit = 'month', monday = false, full = false }: GridShape = {}): GridDay[][] {
  const first = unit === 'month' ? dayjs(day).startOf('month') : dayjs(day)
  const start = first.subtract((first.day() + (monday ? 6 : 0)) % 7, 'day')
  const days = unit === 'week' ? 7 : first.diff(start, 'day') + first.daysInMonth()
  const now = dayjs()
  return Array.from({ length: full && unit === 'month' ? 6 : Math.ceil(days / 7) }, (_, week) =>
    Array.from({ length: 7 }, (_, weekday) => {
      const date = start.add(week * 7 + weekday, 'day')
      return {
        date: date.format('YYYY-MM-DD'), number: date.date(), isToday: date.isSame(now, 'day'),
        isPast: !date.isAfter(now), isInside: unit === 'week' || date.isSame(first, 'month'),
      }
    }))
}
