import { useUnsaved } from '@/hooks/leaving'
import { submit } from '@/hooks/submit'
import { events, usePageClose } from '@/runtime'

/**
 * For pages that change what others show: those learn of it at once, and the page closes when its message has been
 * read. Until then no second tap saves again. Who leaves before with a changed `form` is asked.
 */
export function useSave(form: () => unknown = () => undefined) {
  const close = usePageClose()
  let isSaved = false
  useUnsaved(() => !isSaved && form())
  return async (text: string, call: () => Promise<unknown>, told: { done: string; failed?: string }) => {
    if (isSaved) return false
    isSaved = await submit(text, call, told)
    if (isSaved) {
      events.emit('update')
      setTimeout(close, 1000)
    }
    return isSaved
  }
}
