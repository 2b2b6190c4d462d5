import { useLossCheck, warnBeforeLeaving } from '@/hooks/leaving'
import { submit, toRead } from '@/hooks/submit'
import { events, usePageClose } from '@/runtime'
import type { KeptForm } from './useKeptForm'

/**
 * For pages that change what others show: those learn of it at once, and the page closes when its message has been
 * read. Who leaves with a changed form is asked, also where a page has several of which another one has been saved:
 * `at` says which.
 */
export function useSave(...forms: (() => Pick<KeptForm<object>, 'isChanged' | 'settle'> | undefined)[]) {
  const close = usePageClose()
  const mayLeave = useLossCheck()
  warnBeforeLeaving(() => forms.some(form => form()?.isChanged()))
  return async (text: string, call: () => Promise<unknown>, told: { done: string; failed?: string }, at = 0) => {
    const isSaved = await submit(text, call, { ...told, then() {
      forms[at]?.()?.settle()
      events.emit('update')
      return toRead()
    } })
    if (isSaved) void mayLeave(told.done).then(may => may && close())
    return isSaved
  }
}
