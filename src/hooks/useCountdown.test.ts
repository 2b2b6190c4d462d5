import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useCountdown } from './useCountdown'

vi.mock('vue', async load => ({ ...(await load<typeof import('vue')>()), onBeforeUnmount: () => {} }))
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('counts whole seconds down to 0, keeps the rest while stopped, and starts over', () => {
  vi.stubGlobal('window', globalThis)
  const heard: number[] = []
  const { times, status, start, stop, restart, change, timeEnd } = useCountdown({ totalTime: 3, unit: 'ss' })
  change(left => heard.push(left))
  timeEnd(() => heard.push(-1))
  expect([times.value, status.value]).toEqual([3, -1])
  start()
  vi.advanceTimersByTime(1500)
  stop()
  vi.advanceTimersByTime(5000)
  expect([times.value, status.value]).toEqual([2, 0])
  start()
  vi.advanceTimersByTime(9000)
  expect(heard).toEqual([2, -1, 1, 0, -1])
  restart()
  expect([times.value, status.value]).toEqual([3, 1])
})

test('splits and formats what is left', () => {
  const { timeObj, formattedTime } = useCountdown({ totalTime: 90_061, unit: 'ss', format: 'dd天hh:mm:ss' })
  expect(timeObj.value).toEqual({ year: 0, day: 1, hour: 1, minute: 1, second: 1, millisecond: 0 })
  expect([formattedTime.value(), formattedTime.value('hh时mm分')]).toEqual(['1天1:1:1', '1时1分'])
})
