import { afterEach, expect, test, vi } from 'vitest'
import { periodsIn, presentPeriod, rangeOf } from './periods'

const on = (day: string) => vi.useFakeTimers({ now: new Date(`${day}T09:00:00`) })
afterEach(() => void vi.useRealTimers())
const week = (period: string) => Object.values(rangeOf({ unit: '0', period }))

test.each([
  ['2025-1', '2024-12-30', '2025-01-05'], ['2023-1', '2023-01-02', '2023-01-08'],
  ['2024-1', '2024-01-01', '2024-01-07'],
  ['2024-53', '2024-12-30', '2025-01-05'],
])('week %s runs from %s to %s', (period, from, to) => expect(week(period)).toEqual([from, to]))

test.each([
  ['2025-01-06', ['2025-1', '2024-53']], ['2025-01-07', ['2025-1', '2024-53']], ['2025-01-08', ['2025-2', '2025-1']],
])('on %s the newest weeks are %j', (day, newest) => {
  on(day)
  expect(periodsIn('0').slice(0, 2).map(({ value }) => value)).toEqual(newest)
})

test('months and years go back five years, and begin with the present month', () => {
  on('2026-06-15')
  expect(periodsIn('1')).toHaveLength(60)
  expect(periodsIn('1')[0]).toEqual({ value: '2026-12', text: '2026-12月' })
  expect(periodsIn('2').map(({ value }) => value)).toEqual(['2026', '2025', '2024', '2023', '2022'])
  expect(rangeOf(presentPeriod())).toEqual({ startDate: '2026-06-01', endDate: '2026-06-30' })
  expect(rangeOf({ unit: '2', period: '2025' })).toEqual({ startDate: '2025-01-01', endDate: '2025-12-31' })
})
