import CalendarSheet from '@/components/calendar-sheet/calendar-sheet.vue'
import DateSheet from '@/components/date-sheet/date-sheet.vue'
import OptionSheet from '@/components/option-sheet/option-sheet.vue'
import RangeSheet from '@/components/range-sheet/range-sheet.vue'
import { openSheet } from '@/runtime'
import type { DateUnit } from '@/utils/dates'
import type { Option, OptionValue } from '@/utils/options'

/** Each of these opens a sheet and answers nothing when the user closes it without a choice. */

interface OptionChoice {
  title?: string
  search?: boolean
  anyLevel?: boolean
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

interface DateChoice {
  title?: string
  unit?: DateUnit
  min?: string
  max?: string
  /** Days, in a calendar in place of the wheels. */
  calendar?: boolean
}

/** A text like "2026-12-22", to the precision of `unit`. */
export async function pickDate(value = '', { calendar, ...choice }: DateChoice = {}): Promise<string | undefined> {
  if (!calendar) return openSheet<string>(DateSheet, { value, ...choice })
  return (await openSheet<string[]>(CalendarSheet, { value: [value], ...choice }))?.[0]
}

/** First and last moment; two empty texts when the user clears them. */
export const pickRange = (
  value: string[] = [], { calendar, ...choice }: DateChoice & { years?: number; whole?: boolean } = {},
) => openSheet<[string, string]>(
  calendar ? CalendarSheet : RangeSheet, { value, ...(calendar && { isRange: true }), ...choice },
)
