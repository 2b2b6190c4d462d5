import { glance } from '@/runtime'

/**
 * Has something take no tap, while it `isSpent`: until something newer has come, or, with `soon`, until an eye can have
 * followed.
 */
export function useSpending(loaded: { isSpent: boolean }) {
  let timer = 0
  return (soon = false) => {
    clearTimeout(timer)
    loaded.isSpent = true
    if (soon) timer = window.setTimeout(() => (loaded.isSpent = false), glance.ms)
  }
}
