import { onBeforeUnmount, watch } from 'vue'
import { type Loss, mayGo, onPageBack, useIsOnTop, usePage, wouldLose } from '@/runtime'

/**
 * No page goes while something would be lost, whatever way the user takes: back, to a tab, by a message. `loses` says
 * what, and `store` may save it, so that he need not be asked.
 */
export function warnBeforeLeaving(loses: Loss['text'], more: Omit<Loss, 'text'> = {}) {
  const { losses } = usePage()
  const loss = { text: loses, ...more }
  losses.add(loss)
  onBeforeUnmount(() => void losses.delete(loss))
}

/** Answers how the user closes a form within a page that stays; while that `isOpen` the way back does the same. */
export function useFormClose(close: () => void, isOpen = () => true) {
  const page = usePage()
  const leave = () => void mayGo([page]).then(may => may && close())
  onPageBack(from => {
    if (from === 'app' || !isOpen()) return
    leave()
    return true
  })
  return leave
}

/**
 * `warnBeforeLeaving` for a form that has been changed since it was there; while `form` answers nothing there is none
 * to lose. `isReopened`: what is opened next on the same page is a new one.
 */
export function useUnsaved(form: () => unknown, { isReopened = false } = {}) {
  let start: string | undefined
  watch(form, value => {
    if (value) start ??= JSON.stringify(value)
    else if (isReopened) start = undefined
  }, { immediate: true })
  warnBeforeLeaving(() => {
    const now = form()
    return Boolean(now) && start !== undefined && JSON.stringify(now) !== start
  })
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
