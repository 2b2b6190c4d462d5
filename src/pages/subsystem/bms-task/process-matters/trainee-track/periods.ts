import { dateFormats, toDate } from '@/utils/dates'

export interface Period {
  startDate: string
  endDate: string
}

/** From Monday to Sunday: a Sunday ends the week that began six days before. */
export function weekOf(day: string): Period {
  const monday = toDate(day).subtract((toDate(day).day() + 6) % 7, 'day')
  return { startDate: monday.format(dateFormats.day), endDate: monday.add(6, 'day').format(dateFormats.day) }
}
export const monthOf = (day: string): Period => ({
  startDate: toDate(day).startOf('month').format(dateFormats.day),
  endDate: toDate(day).endOf('month').format(dateFormats.day),
})

/** The days that a chart names: all of a week, of a longer period seven at the most, the last day among them. */
export function chartDays({ startDate, endDate }: Period): string[] {
  const first = toDate(startDate)
  const count = toDate(endDate).diff(first, 'day') + 1
  const step = Math.ceil(count / 7)
  const days = Array.from({ length: 7 }, (_, at) => first.add(at * step, 'day').format(dateFormats.day))
    .filter(day => day <= endDate)
  return [...days.slice(0, -1), endDate]
}
