import { useLossCheck, useUnsaved } from '@/hooks/leaving'
import { submit } from '@/hooks/submit'
import { events, usePageClose } from '@/runtime'

/**
 * For pages that change what others show: those learn of it at once, and the page closes when its message has been
 * read. Until then no second tap saves again. Who leaves before with a changed form is asked, also where a page has
 * several of which another one has been saved: `at` says which.
 */
export function useSave(...forms: (() => unknown)[]) {
  const close = usePageClose()
  const mayLeave = useLossCheck()
  const saved: string[] = []
  let isClosing = false
  forms.forEach((form, at) => useUnsaved(() => !isClosing && JSON.stringify(form()) !== saved[at] && form()))
  return async (text: string, call: () => Promise<unknown>, told: { done: string; failed?: string }, at = 0) => {
    if (isClosing || !(await submit(text, call, told))) return false
    saved[at] = JSON.stringify(forms[at]?.())
    events.emit('update')
    const isRead = new Promise(resolve => setTimeout(resolve, 1000))
    void mayLeave(told.done).then(async may => {
      isClosing = may
      await isRead
      if (may) close()
    })
    return true
  }
}
