import { pickOption } from '@/hooks/pick'
import { defineForm } from '@/utils/fields'
import { type PeriodChoice, periodsIn, presentIn, rangeOf, units } from './periods'

/** As filters: another unit begins with its present period. */
export const periodFields = defineForm<PeriodChoice>([
  {
    key: 'unit', label: '统计方式', kind: 'ask', required: true,
    format: unit => units.find(({ value }) => value === unit)?.text ?? '',
    async ask({ unit }) {
      const chosen = await pickOption(units, unit as string, { title: '统计方式' })
      return chosen && { unit: chosen.value, period: presentIn(String(chosen.value)) }
    },
  },
  {
    key: 'period', label: '统计周期', kind: 'choice', required: true, options: ({ unit }) => periodsIn(String(unit)),
    format(_, choice) {
      const { startDate, endDate } = rangeOf(choice as unknown as PeriodChoice)
      return `${startDate} ~ ${endDate}`
    },
  },
])
