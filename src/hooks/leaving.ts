import { watch } from 'vue'
import { confirm, onPageBack, usePageClose } from '@/runtime'

/** Asks before the user leaves the calling page while something would be lost; `loses` says what. */
export function warnBeforeLeaving(loses: () => string | false | undefined) {
  const close = usePageClose()
  onPageBack(from => {
    const loss = from !== 'app' && loses()
    if (!loss) return
    void confirm(loss, { confirmText: '仍然离开', cancelText: '留下' }).then(leaves => leaves && close())
    return true
  })
}

/** The same for a form that has been changed since it was there. */
export function useUnsaved(form: () => unknown) {
  let start: string | undefined
  watch(form, value => void (start ??= value ? JSON.stringify(value) : undefined), { immediate: true })
  warnBeforeLeaving(() => start !== undefined && JSON.stringify(form()) !== start && '填写的内容尚未保存，确定离开吗？')
}
