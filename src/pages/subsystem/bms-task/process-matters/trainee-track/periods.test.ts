import { expect, test } from 'vitest'
import { chartDays, monthOf, weekOf } from './periods'

test('a week begins on Monday, also for its Sunday', () => {
  const week = { startDate: '2026-12-21', endDate: '2026-12-27' }
  expect(['2026-12-21', '2026-12-23', '2026-12-27'].map(weekOf)).toEqual([week, week, week])
})

test.each([
  ['2026-12-05', [1, 6, 11, 16, 21, 26, 31]], ['2026-11-05', [1, 6, 11, 16, 21, 30]],
  ['2027-02-05', [1, 5, 9, 13, 17, 21, 28]],
])('the chart of the month of %s names the days %j', (day, days) => {
  expect(chartDays(monthOf(day)).map(text => Number(text.slice(-2)))).toEqual(days)
})
