import { glance } from '@/runtime'

/**
 * When something `isSpent`, so that it takes no tap: what is out of date after an action, and what has just come in
 * place of something else, until an eye can have followed.
 */
export function useSpending(loaded: { isSpent: boolean }) {
  let timer = 0
  function spend() {
    clearTimeout(timer)
    loaded.isSpent = true
  }
  return {
    spend,
    /** Something newer has come. */
    renewed(former: unknown, latest: unknown) {
      if (!loaded.isSpent && JSON.stringify(former) === JSON.stringify(latest)) return
      spend()
      timer = window.setTimeout(() => (loaded.isSpent = false), glance.ms)
    },
  }
}
