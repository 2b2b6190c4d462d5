import type { StoreHours, StoreHoursDay } from '@/api/service/store-hours'
import { dateFormats, toDate } from '@/utils/dates'

export type DayValue = string | number | Date

/** What the calendar shows of a day beside its number. */
export interface DayEntry extends Partial<StoreHours>, Pick<Partial<StoreHoursDay>, 'type' | 'isEmergencyEvent'> {
  date: DayValue
  color?: string
  /** Its label. */
  extra?: string
}

export interface CalendarProps {
  /** "day": days with their hours; "rang": a first and a last day. */
  model?: string
  defaultValue?: DayValue[]
  /** What the days show; of two entries for one day the later counts. */
  dateStyle?: DayEntry[]
  disabledDate?: DayValue[]
  /** The first and last day that can be chosen. */
  start?: DayValue
  end?: DayValue
  /** Several days, up to `max`. */
  multiple?: boolean
  max?: number
  readOnly?: boolean
  readOnlyToast?: boolean
  readOnlyText?: string
  hideTool?: boolean
  hideButton?: boolean
  /** How `modelStr` writes each day. */
  format?: string
  color?: string
}

/** As the calendar reads days, and as it answers them. */
export const dayText = (day?: DayValue) => toDate(day).format(dateFormats.day)
export const slashed = (day?: DayValue) => toDate(day).format('YYYY/MM/DD')
const bound = (day: DayValue | undefined, usual: string) => (day && toDate(day).isValid() ? dayText(day) : usual)
export const daysIn = (days?: (DayValue | null)[] | null) => (days ?? []).filter(day => day !== null).map(dayText)

export const mayChoose = (day: string, { start, end, disabledDate }: CalendarProps) =>
  day >= bound(start, '1980-01-01') && day <= bound(end, '2450-01-01') && !daysIn(disabledDate).includes(day)

/** Two days are a range; a third begins another. */
export const rangeWith = (range: string[], day: string) => (range.length < 2 ? [...range, day].sort() : [day])

export type RangePart = 'start' | 'end' | 'both' | 'inside'
export function partOf([first, last]: string[], day: string): RangePart | undefined {
  if (day === first) return day === last ? 'both' : 'start'
  if (day === last) return 'end'
  return first && last && first < day && day < last ? 'inside' : undefined
}
