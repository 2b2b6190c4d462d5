import { watch } from 'vue'
import { confirm, onPageBack, usePageClose } from '@/runtime'

/**
 * Asks before the user leaves the calling page while something would be lost; `loses` says what. Answers a function
 * that closes the page in the same way.
 */
export function warnBeforeLeaving(
  loses: () => string | false | undefined, buttons = { confirmText: '仍然离开', cancelText: '留下' },
) {
  const close = usePageClose()
  const leave = async () => {
    const loss = loses()
    if (!loss || (await confirm(loss, buttons))) close()
  }
  onPageBack(from => {
    if (from === 'app' || !loses()) return
    void leave()
    return true
  })
  return () => void leave()
}

/** The same for a form that has been changed since it was there; while `form` answers nothing there is none to lose. */
export function useUnsaved(form: () => unknown) {
  let start: string | undefined
  watch(form, value => void (start ??= value ? JSON.stringify(value) : undefined), { immediate: true })
  return warnBeforeLeaving(() => {
    const now = form()
    return Boolean(now) && start !== undefined && JSON.stringify(now) !== start && '填写的内容尚未保存，确定离开吗？'
  })
}
