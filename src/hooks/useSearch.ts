import { onBeforeUnmount, reactive, watch } from 'vue'

/** A search text that runs `run` once the user pauses; emptying it runs at once. Bind `text`. */
export function useSearch(run: () => unknown, pause = 800, text = '') {
  const search = reactive({ text, now })
  let timer = 0
  let searched = text
  function now() {
    clearTimeout(timer)
    searched = search.text
    run()
  }
  watch(() => search.text, text => {
    clearTimeout(timer)
    if (text !== searched && (!text || pause < Infinity)) timer = window.setTimeout(now, text ? pause : 0)
  })
  onBeforeUnmount(() => clearTimeout(timer))
  return search
}
