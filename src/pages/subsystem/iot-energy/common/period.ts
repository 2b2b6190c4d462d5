import { ref } from 'vue'
import { pickRange } from '@/hooks/pick'
import { type DateUnit, toDate } from '@/utils/dates'

/** A period as the energy services take it: `timeTo` is the first moment after it. */
export interface Period {
  timeFrom: string
  timeTo: string
  /** Years, months or days. */
  timeType: 'y' | 'M' | 'd'
  density: number
  /** As the user reads it. */
  label: string
}
type Unit = 'year' | 'month' | 'day'

const kinds: Record<Unit, { timeType: Period['timeType']; density: number; format: string; name: string }> = {
  year: { timeType: 'y', density: 2, format: 'YYYY', name: '查询年' },
  month: { timeType: 'M', density: 1, format: 'YYYY/MM', name: '查询月' },
  day: { timeType: 'd', density: 0, format: 'YYYY/MM/DD', name: '查询日' },
}
const units = Object.keys(kinds) as Unit[]
const kindOf = (unit: DateUnit) => kinds[unit as Unit]
const bound = 'YYYY/MM/DD 00:00:00'

export function periodOf(from: string, to: string, given: DateUnit): Period {
  const unit = given as Unit
  const { timeType, density, format } = kindOf(unit)
  const [first, last] = [toDate(from), toDate(to)]
  return {
    timeFrom: first.startOf(unit).format(bound), timeTo: last.startOf(unit).add(1, unit).format(bound),
    timeType, density, label: [...new Set([first, last].map(date => date.format(format)))].join('-'),
  }
}
const today = () => periodOf('', '', 'day')

/** The period of an analysis, today at the start; services differ in the density that they want for years. */
export function usePeriod(yearDensity = kinds.year.density) {
  const period = ref(today())
  async function choose() {
    const { timeFrom, timeTo, timeType } = period.value
    // A year or a month under way ends after the last day that there is to choose.
    const last = toDate(timeTo).subtract(1, 'day')
    const range = await pickRange([timeFrom, (last.isAfter(toDate()) ? toDate() : last).format()], {
      title: '选择日期', unit: units.find(unit => kinds[unit].timeType === timeType), min: '2023-01-01',
      max: toDate().format('YYYY-MM-DD'), whole: true, late: '开始时间不能大于结束时间',
      units: Object.fromEntries(units.map(unit => [unit, kinds[unit].name])),
      onUnit: unit => (period.value = { ...period.value, timeType: kindOf(unit).timeType }),
    })
    if (!range) return
    period.value = periodOf(...range)
    if (period.value.timeType === 'y') period.value.density = yearDensity
  }
  return { period, choose, reset: () => void (period.value = today()) }
}
