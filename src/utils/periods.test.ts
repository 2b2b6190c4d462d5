/*
 * Checks named periods on 1 March 2026, a Sunday and a first of the month, where weeks and months
 * are easily miscounted.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { type PeriodName, periodCalled } from './periods'

afterEach(() => vi.useRealTimers())

test.each([
  ['今天', '2026-03-01', '2026-03-01'], ['本周', '2026-02-23', '2026-03-01'], ['本月', '2026-03-01', '2026-03-31'],
  ['近三月', '2026-01-01', '2026-03-31'], ['本年', '2026-01-01', '2026-12-31'], ['近7天', '2026-02-23', '2026-03-01'],
  ['近30天', '2026-01-31', '2026-03-01'], ['未来7天', '2026-03-01', '2026-03-07'], ['二月', '2026-02-01', '2026-02-28'],
  ['十二月', '2026-12-01', '2026-12-31'],
] as [PeriodName, string, string][])('%s on a Sunday', (name, from, to) => {
  // Noon without a zone is local time, so the day is the same wherever the tests run.
  vi.useFakeTimers({ now: new Date('2026-03-01T12:00:00') })
  expect(periodCalled(name)).toEqual([from, to])
})
