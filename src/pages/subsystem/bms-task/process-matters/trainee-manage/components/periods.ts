import { dateFormats, toDate } from '@/utils/dates'
import type { Option } from '@/utils/options'
import { monthOf, type Period } from '../../trainee-track/periods'

/** Attendance is counted by weeks, months or years: of this year and the four before it, the newest first. */
export const units: Option[] = [{ value: '0', text: '周' }, { value: '1', text: '月' }, { value: '2', text: '年' }]

const down = (from: number) => Array.from({ length: from }, (_, at) => from - at)
const years = () => Array.from({ length: 5 }, (_, back) => toDate().year() - back)
/** Of this year those that are over, and the next one. */
const weeksIn = (year: number) =>
  (year === toDate().year() ? toDate().diff(toDate(`${year}-01-01`), 'week') + 1 : 53)

/** Week 1 holds the first of January, unless that is a Sunday. */
function weekCalled(year: string, week: string): Period {
  const first = toDate(`${year}-01-01`)
  const monday = first.add(first.day() ? 1 - first.day() : 1, 'day').add(Number(week) - 1, 'week')
  return { startDate: monday.format(dateFormats.day), endDate: monday.add(6, 'day').format(dateFormats.day) }
}

export const periodsIn = (unit: string): Option[] => years().flatMap(year => {
  if (unit === '2') return [{ value: String(year), text: String(year) }]
  const [numbers, name] = unit === '1' ? [down(12), '月'] as const : [down(weeksIn(year)), '周'] as const
  return numbers.map(number => {
    const value = `${year}-${String(number).padStart(unit === '1' ? 2 : 1, '0')}`
    return { value, text: value + name }
  })
})
export const presentIn = (unit: string) =>
  (unit === '1' ? toDate().format('YYYY-MM') : String(periodsIn(unit)[0]!.value))

export function rangeOf({ unit, period }: PeriodChoice): Period {
  const [year = '', part = ''] = period.split('-')
  if (unit === '0') return weekCalled(year, part)
  return unit === '1' ? monthOf(`${period}-01`) : { startDate: `${year}-01-01`, endDate: `${year}-12-31` }
}

export interface PeriodChoice {
  unit: string
  period: string
}
/** Of this month. */
export const presentPeriod = (): PeriodChoice => ({ unit: '1', period: presentIn('1') })
