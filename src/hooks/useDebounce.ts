import { onBeforeUnmount } from 'vue'

/** One waiting call for the whole page: a later one replaces it, whatever it runs. */
export function useDebounce() {
  let timer = 0
  onBeforeUnmount(() => clearTimeout(timer))
  return (run: () => void, delay = 300) => {
    clearTimeout(timer)
    timer = window.setTimeout(run, delay)
  }
}
