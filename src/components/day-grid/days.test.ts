import { expect, test } from 'vitest'
import { weeksOf } from './days'

test.each([
  ['2026-02-10', {}, 4, '2026-02-01', '2026-02-28'],
  ['2026-08-31', {}, 6, '2026-07-26', '2026-09-05'],
  ['2021-02-01', { monday: true, full: true }, 6, '2021-02-01', '2021-03-14'],
  ['2025-03-09', { monday: true, full: true }, 6, '2025-02-24', '2025-04-06'],
  ['2026-12-27', { monday: true, unit: 'week' }, 1, '2026-12-21', '2026-12-27'],
  ['2026-12-27', { unit: 'week' }, 1, '2026-12-27', '2027-01-02'],
] as const)('%s %o', (day, shape, rows, first, last) => {
  const weeks = weeksOf(day, shape)
  expect([weeks.length, weeks[0]![0]!.date, weeks.at(-1)![6]!.date]).toEqual([rows, first, last])
})
