/*
 * Pins the pure calculations behind the board: the bounds of a recruitment month, the number in a
 * rate, and the parts of a funnel.
 */
import { expect, test } from 'vitest'
import { toDate } from '@/utils/dates'
import { funnelOption, rateOf, recruitmentMonth } from './figures'

// With days 26 to 25, 10 March is not past the 25th, so the period began in February; 28 March is
// past it, so the period ends in April.
test.each([
  [26, 25, '2024-03-10', '2024.02.26-03.25'], ['26', '25', '2024-03-28', '2024.03.26-04.25'],
  [1, 31, '2024-04-15', '2024.04.01-04.30'], [1, 31, '2024-02-15', '2024.02.01-02.29'],
  // No month has a day that it does not have.
  [30, 29, '2023-03-10', '2023.02.28-03.29'], [26, 31, '2024-04-30', '2024.03.26-04.30'], ['', 25, '2024-03-10', ''],
  [26, '', '2024-03-10', ''],
])('a month from %s to %s, on %s, is %s', (starDays, endDays, today, period) =>
  expect(recruitmentMonth({ starDays, endDays }, toDate(today))).toBe(period))

test('a rate that is not there is 0', () => expect([rateOf('42.5%'), rateOf(''), rateOf()]).toEqual([42.5, 0, 0]))

// Counts 1 and 2 of 3 give 33.33 and 66.67 as values, while the names keep the counts. A total of
// 0 yields no data at all.
test.each([
  [[1, 1, 1, 1, 0, 0], [25, 25, 25, 25, 0, 0]], [[1, 2, 0, 0, 0, 0], [33.33, 66.67, 0, 0, 0, 0]],
  [[0, 0, 0, 0, 0, 0], []],
])('a funnel of %j has the parts %j', (counts, parts) => {
  const { data } = funnelOption(counts.map(value => ({ label: '', colour: '#000', value }))).series[0]!
  expect(data.map(({ value }) => value)).toEqual(parts)
  expect(data.map(({ name }) => Number(name))).toEqual(parts.length ? counts : [])
})
