import CalendarSheet from '@/components/calendar-sheet/calendar-sheet.vue'
import DateSheet from '@/components/date-sheet/date-sheet.vue'
import OptionSheet from '@/components/option-sheet/option-sheet.vue'
import SourceSheet from '@/components/option-sheet/source-sheet.vue'
import RangeSheet from '@/components/range-sheet/range-sheet.vue'
import { openSheet } from '@/runtime'
import type { DateUnit } from '@/utils/dates'
import type { Option, OptionSource, OptionValue } from '@/utils/options'
import type { PeriodName } from '@/utils/periods'

/** Each of these opens a sheet and answers nothing when the user closes it without a choice. */

interface OptionChoice {
  title?: string
  /** A text asks for what is searched. */
  search?: boolean | string
  /** What has options below it may be chosen itself. */
  anyLevel?: boolean
  /** The text of the button that confirms several. */
  done?: string
}

export async function pickOption<Row>(
  options: Option<Row>[],
  selected?: OptionValue | null,
  choice: OptionChoice = {},
): Promise<Option<Row> | undefined> {
  const chosen = await openSheet<Option<Row>[]>(OptionSheet, { options, selected: [selected], ...choice })
  return chosen?.[0]
}

export const pickOptions = <Row>(options: Option<Row>[], selected: OptionValue[], choice: OptionChoice = {}) =>
  openSheet<Option<Row>[]>(OptionSheet, { options, selected, multiple: true, ...choice })

/** A choice among linked levels with each of them, from the top: a province, its city, the area in it. */
export const pickPath = <Row>(options: Option<Row>[], choice: OptionChoice = {}) =>
  openSheet<Option<Row>[]>(OptionSheet, { options, whole: true, ...choice })

interface SourceChoice<Row> extends Omit<OptionChoice, 'search' | 'done'> {
  search?: boolean
  /** With their texts: their rows may not have come yet. */
  selected?: Option<Row>[]
  multiple?: boolean
  placeholder?: string
  /** The name of the first level; '' for options without levels. */
  top?: string
  /** A search asks nothing: it leaves those rows of the level that match, `exact` also in the case of letters. */
  narrows?: boolean
  exact?: boolean
  /** What is searched for at first, and who hears of what the user types. */
  typed?: string
  onType?: (text: string) => void
  /** Has a single choice wait for the button, too; a second tap takes it back, and the answer may be empty. */
  done?: string
  /** Asks for a choice where none is confirmed. */
  needed?: string
  /** Hears of each tick, also when the sheet is closed without an answer. */
  onTick?: (chosen: Option<Row>[]) => void
  /** Answers the levels walked, too, from the top: a province, its city, the area in it. */
  whole?: boolean
}

/** The same for options that the server has: `source` is asked for each level, search and page. */
export const pickFrom = <Row>(source: OptionSource<Row>, { search, ...choice }: SourceChoice<Row> = {}) =>
  openSheet<Option<Row>[]>(SourceSheet, { source, searchable: search, ...choice })

interface DateChoice {
  title?: string
  unit?: DateUnit
  min?: string
  max?: string
  /** Days, in a calendar in place of the wheels. */
  calendar?: boolean
}
interface MomentChoice extends DateChoice {
  /** What the wheels show first where there is no value. */
  start?: string
  /** A second choice beside the wheels: its value follows the moment after a space, in the answer, too. */
  beside?: Option[]
}

/** A text like "2026-12-22", to the precision of `unit`. */
export async function pickDate(value = '', { calendar, ...choice }: MomentChoice = {}): Promise<string | undefined> {
  if (!calendar) return openSheet<string>(DateSheet, { value, ...choice })
  return (await openSheet<string[]>(CalendarSheet, { value: [value], ...choice }))?.[0]
}

/** Several days, in their order, from a calendar. */
export const pickDays = (days: string[] = [], choice: Pick<DateChoice, 'title' | 'min' | 'max'> = {}) =>
  openSheet<string[]>(CalendarSheet, { value: days, several: true, ...choice })

interface RangeChoice extends DateChoice {
  /** The longest range, in years. */
  years?: number
  /** It cannot be cleared. */
  whole?: boolean
  /** In a calendar, a first day alone will do: the range then ends at `max`. */
  openEnd?: boolean
  /** What speaks against a range: the user reads it and chooses another. */
  check?: (from: string, to: string) => string | undefined
  /** What the user may choose from first: `{ year: '查询年', month: '查询月' }`. */
  units?: Partial<Record<DateUnit, string>>
  /** Hears of each of them that is tapped, also when the sheet is closed without a choice. */
  onUnit?: (unit: DateUnit) => void
  /** What speaks against an end before the start. */
  late?: string
  /** Buttons for these, which set both ends. */
  periods?: PeriodName[]
}

/** First and last moment, and the unit in which they were chosen; two empty texts when the user clears them. */
export const pickRange = (value: string[] = [], { calendar, ...choice }: RangeChoice = {}) =>
  openSheet<[from: string, to: string, unit: DateUnit]>(
    calendar ? CalendarSheet : RangeSheet, { value, ...(calendar && { isRange: true }), ...choice },
  )
