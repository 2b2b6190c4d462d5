import { computed, onBeforeUnmount, ref } from 'vue'
import { onPageHide, onPageShow } from '@/runtime'

/** Runs something again and again, but only while the page is shown. */
export function useShownTimer(ms: number, run: () => unknown) {
  let timer = 0
  let isShown = false
  const stop = () => clearInterval(timer)
  function start() {
    stop()
    if (isShown) timer = window.setInterval(run, ms)
  }
  function show(shown: boolean) {
    isShown = shown
    start()
  }
  onPageShow(() => show(true))
  onPageHide(() => show(false))
  onBeforeUnmount(() => show(false))
  return {
    /** A load of the user's own takes the timer's turn: the next pause begins when it has ended. */
    async during(load: () => Promise<unknown>) {
      stop()
      await load().finally(start)
    },
  }
}

/** `later(ms, run)`: a single delayed call that dies with its page. */
export function useLater() {
  const timers = new Set<number>()
  onBeforeUnmount(() => timers.forEach(clearTimeout))
  return (ms: number, run: () => unknown) => {
    const timer = window.setTimeout(() => {
      timers.delete(timer)
      run()
    }, ms)
    timers.add(timer)
  }
}

/** Which of several things is to be seen: the next one after each pause, round and round. */
export function useTurns(count: () => number, ms: number) {
  const turn = ref(0)
  useShownTimer(ms, () => turn.value++)
  return computed(() => turn.value % (count() || 1))
}
