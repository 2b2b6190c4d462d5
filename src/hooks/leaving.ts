import { onBeforeUnmount, watch } from 'vue'
import { confirm, onPageBack, type Page, unsay, useIsOnTop, usePage, usePageClose } from '@/runtime'

type Loses = () => string | false | undefined
const buttons = { confirmText: '仍然离开', cancelText: '留下' }
/** What each page would lose now. */
const losses = new WeakMap<Page, Set<Loses>>()

/** Where the answered function leads, in place of the page below. */
interface WayOut {
  close?: () => void
  /** It closes a form within the page, and while that is open the way back does the same. */
  isOpen?: () => boolean
}

/**
 * Asks before the user leaves the calling page, or the form within it, while something would be lost; `loses` says
 * what. Answers a function that closes either in the same way.
 */
export function warnBeforeLeaving(loses: Loses, texts = buttons, { close, isOpen }: WayOut = {}) {
  const closePage = usePageClose()
  const page = usePage()
  const all = losses.get(page) ?? new Set()
  losses.set(page, all.add(loses))
  onBeforeUnmount(() => void all.delete(loses))
  const leave = async (out: () => void = closePage) => {
    const loss = loses()
    if (!loss || (await confirm(loss, texts))) out()
  }
  onPageBack(from => {
    if (from === 'app' || !(isOpen ?? loses)()) return
    void leave(isOpen && close)
    return true
  })
  return () => void leave(close)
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
    return Boolean(now) && start !== undefined && JSON.stringify(now) !== start && '填写的内容尚未保存，确定离开吗？'
  }, buttons, close && { close, ...(!isPage && { isOpen: () => Boolean(form()) }) })
}

/**
 * For a page whose tabs replace each other: asks in the same way before what was typed in one goes, and answers whether
 * it may; while another page covers it, it may not. `told` is what the user has just been told: the question's title.
 */
export function useLossCheck() {
  const page = usePage()
  const isOnTop = useIsOnTop()
  return async (told?: string) => {
    const loss = [...(losses.get(page) ?? [])].map(loses => loses()).find(Boolean)
    if (!loss || !isOnTop()) return !loss
    if (told) unsay(told)
    return confirm(loss, { ...buttons, ...(told && { title: told }) })
  }
}
