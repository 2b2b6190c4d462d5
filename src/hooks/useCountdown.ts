import { computed, onBeforeUnmount, ref } from 'vue'

const unitLengths: Record<string, number> = { ms: 1, ss: 1000, mm: 60_000, hh: 3_600_000, dd: 86_400_000 }

interface CountdownOptions {
  totalTime: number
  unit?: 'ms' | 'ss' | 'mm' | 'hh' | 'dd'
  format?: string
}

/** Counts down in steps of a second (50 ms for the unit "ms"); stopping keeps the rest for the next start. */
export function useCountdown({ totalTime, unit = 'ms', format = '' }: CountdownOptions) {
  const unitLength = unitLengths[unit] ?? 1
  const period = unitLength === 1 ? 50 : 1000
  const total = totalTime * unitLength
  const rest = ref(total)
  /** -1 never started, 1 running, 0 stopped. */
  const status = ref<-1 | 0 | 1>(-1)
  let timer = 0
  const callbacks = { beforeStart: () => {}, timeEnd: () => {}, change: (_times: number) => {} }

  const times = computed(() => Math.trunc(rest.value / unitLength))
  const timeObj = computed(() => {
    const whole = (size: number, of = Infinity) => Math.trunc((rest.value % of) / size)
    const year = 365 * 86_400_000
    return {
      year: whole(year), day: whole(86_400_000, year), hour: whole(3_600_000, 86_400_000),
      minute: whole(60_000, 3_600_000), second: whole(1000, 60_000), millisecond: rest.value % 1000,
    }
  })
  const formattedTime = computed(() => (wanted?: string) => {
    const { year, day, hour, minute, second, millisecond } = timeObj.value
    const parts = { yy: year, dd: day, hh: hour, mm: minute, ss: second, ms: millisecond }
    return Object.entries(parts).reduce((text, [mark, value]) => text.replace(mark, String(value)), wanted || format)
  })

  function stop() {
    clearInterval(timer)
    status.value = 0
    callbacks.timeEnd()
  }
  function start() {
    if (status.value === 1) return
    status.value = 1
    callbacks.beforeStart()
    timer = window.setInterval(() => {
      rest.value -= period
      if (rest.value >= 0) callbacks.change(times.value)
      if (rest.value > 0) return
      rest.value = 0
      stop()
    }, period)
  }
  function restart() {
    stop()
    rest.value = total
    start()
  }
  onBeforeUnmount(() => clearInterval(timer))

  return {
    times, timeObj, formattedTime, status, start, stop, restart,
    beforeStart: (callback: () => void) => void (callbacks.beforeStart = callback),
    timeEnd: (callback: () => void) => void (callbacks.timeEnd = callback),
    change: (callback: (times: number) => void) => void (callbacks.change = callback),
  }
}
