import { onBeforeUnmount, watch } from 'vue'
import { type Loss, mayGo, onPageBack, useIsOnTop, usePage, usePageClose, wouldLose } from '@/runtime'

interface WayOut extends Omit<Loss, 'text'> {
  /** Where the answered function leads, in place of the page below. */
  close?: () => void
  /** It closes a form within the page, and while that is open the way back does the same. */
  isOpen?: () => boolean
}

/**
 * No page goes while something would be lost, whatever way the user takes: back, to a tab, by a message. `loses` says
 * what, and `store` may save it, so that he need not be asked. Answers a function that closes the calling page, or the
 * form within it, in the same way.
 */
export function warnBeforeLeaving(loses: Loss['text'], { close = usePageClose(), isOpen, ...more }: WayOut = {}) {
  const page = usePage()
  const loss = { text: loses, ...more }
  page.losses.add(loss)
  onBeforeUnmount(() => void page.losses.delete(loss))
  const leave = () => void mayGo([page]).then(may => may && close())
  if (isOpen) onPageBack(from => {
    if (from === 'app' || !isOpen()) return
    leave()
    return true
  })
  return leave
}

/**
 * The same for a form that has been changed since it was there; while `form` answers nothing there is none to lose.
 * `close` is for one within a page that stays: it begins anew each time it is opened. With `isPage` the form is the
 * page, whose button leads elsewhere than the way back.
 */
export function useUnsaved(form: () => unknown, close?: () => void, { isPage = !close } = {}) {
  let start: string | undefined
  watch(form, value => {
    if (value) start ??= JSON.stringify(value)
    else if (!isPage) start = undefined
  }, { immediate: true })
  return warnBeforeLeaving(() => {
    const now = form()
    return Boolean(now) && start !== undefined && JSON.stringify(now) !== start
  }, { close, ...(close && !isPage && { isOpen: () => Boolean(form()) }) })
}

/**
 * For a page whose tabs replace each other: asks in the same way before what was typed in one goes, and answers whether
 * it may; while another page covers it, it may not. `told` is what the user has just been told: the question's title.
 */
export function useLossCheck() {
  const page = usePage()
  const isOnTop = useIsOnTop()
  return async (told?: string) => (isOnTop() ? mayGo([page], told) : !wouldLose([page]))
}
