import { useLossCheck, useUnsaved } from '@/hooks/leaving'
import { submit, toRead } from '@/hooks/submit'
import { events, usePageClose } from '@/runtime'

/**
 * For pages that change what others show: those learn of it at once, and the page closes when its message has been
 * read. Who leaves with a changed form is asked, also where a page has several of which another one has been saved:
 * `at` says which.
 */
export function useSave(...forms: (() => unknown)[]) {
  const close = usePageClose()
  const mayLeave = useLossCheck()
  const saved: string[] = []
  forms.forEach((form, at) => useUnsaved(() => JSON.stringify(form()) !== saved[at] && form()))
  return async (text: string, call: () => Promise<unknown>, told: { done: string; failed?: string }, at = 0) => {
    const isSaved = await submit(text, call, { ...told, then() {
      saved[at] = JSON.stringify(forms[at]?.())
      events.emit('update')
      return toRead()
    } })
    if (isSaved) void mayLeave(told.done).then(may => may && close())
    return isSaved
  }
}
