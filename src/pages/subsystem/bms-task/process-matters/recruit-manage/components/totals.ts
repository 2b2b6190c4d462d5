import { isEmptyValue } from '@/utils/fields'

/** The rows, and below them the sums of all their counts; without rows there is nothing to add up. */
export function withTotals<Row extends object>(rows: Row[], total: Row): Row[] {
  const sums: Record<string, number> = {}
  for (const row of rows) {
    for (const [key, value] of Object.entries(row)) {
      // Services write counts as texts, too.
      if (!(key in total) && !isEmptyValue(value) && Number.isFinite(Number(value)))
        sums[key] = (sums[key] ?? 0) + Number(value)
    }
  }
  return [...rows, { ...sums, ...total }]
}
