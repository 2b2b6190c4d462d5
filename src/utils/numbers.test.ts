/*
 * Runs the number formatters through one table, mostly at the edges of rounding and of what counts
 * as a number. 2.675 gives 2.67 because its binary value lies just below the half; -0.125 is an
 * exact half and rounds away from zero.
 */
import { expect, test } from 'vitest'
import { formatAmount, formatPercent, formatTenThousands, formatThousands } from './numbers'

test.each([
  [formatThousands, 0, '0'], [formatThousands, 999, '999'], [formatThousands, -1000, '-1,000'],
  [formatThousands, 1234.5678, '1,234.5678'], [formatThousands, '1000', '-'], [formatThousands, null, '-'],
  [formatAmount, '', '-'], [formatAmount, 'abc', '-'], [formatAmount, '1,000', '-'], [formatAmount, '0', '0'],
  [formatAmount, 1.005, '1'], [formatAmount, 2.675, '2.67'], [formatAmount, -0.125, '-0.13'],
  [formatAmount, 1234567.891, '1,234,567.89'], [formatAmount, -0.001, '0'],
  [formatPercent, 0, '0%'], [formatPercent, 0.07, '7%'], [formatPercent, -0.1234, '-12.34%'],
  [formatPercent, '0.5', '-'],
  [formatTenThousands, 5000, 1], [formatTenThousands, -5000, -1], [formatTenThousands, 4999, 0],
  [formatTenThousands, null, '-'],
] as [(value: unknown) => unknown, unknown, unknown][])('%o(%o) is %o', (format, value, text) => {
  // `toBe` also compares types: `formatTenThousands` must answer the number 1, not "1".
  expect(format(value)).toBe(text)
})
