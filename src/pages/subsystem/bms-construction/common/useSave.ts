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
  forms.forEach((form, at) => useUnsaved(() => JSON.stringify(form()) !== saved[at] && form()))
  let isClosing = false
  return async (text: string, call: () => Promise<unknown>, told: { done: string; failed?: string }, at = 0) => {
    if (isClosing) return false
    isClosing = await submit(text, call, told)
    if (!isClosing) return false
    saved[at] = JSON.stringify(forms[at]?.())
    events.emit('update')
    setTimeout(async () => {
      if (await mayLeave()) close()
      else isClosing = false
    }, 1000)
    return true
  }
}
