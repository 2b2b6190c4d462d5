import { onBeforeUnmount, onUpdated, ref, useTemplateRef, watch } from 'vue'

/** Whether two lines leave out something of a text within the element of this ref; an unfolded one keeps the answer. */
export function useCutText(name: string) {
  const box = useTemplateRef<HTMLElement>(name)
  const isCut = ref(false)
  function look() {
    const folded = [...box.value?.querySelectorAll('.line-clamp-2') ?? []]
    if (folded.length) isCut.value = folded.some(({ scrollHeight, clientHeight }) => scrollHeight > clientHeight)
  }
  const watcher = new ResizeObserver(look)
  watch(box, element => {
    watcher.disconnect()
    if (element) watcher.observe(element)
  })
  onUpdated(look)
  onBeforeUnmount(() => watcher.disconnect())
  return isCut
}
