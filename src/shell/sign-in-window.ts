import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser'
import type { phone } from '@/runtime'

/** A window of its own shows the address: where a frame goes, no phone tells. */
export const catchAddress: typeof phone.catchAddress = (_frame, address, pattern, { shown, caught, closed }) => {
  let isOver = false
  const end = async () => {
    if (isOver) return
    isOver = true
    await InAppBrowser.removeAllListeners()
    await InAppBrowser.close()
  }
  const open = async () => {
    await InAppBrowser.addListener('urlChangeEvent', ({ url }) => {
      if (isOver || !pattern.test(url)) return
      void end()
      caught(url)
    })
    await InAppBrowser.addListener('browserPageLoaded', () => void (isOver || shown()))
    await InAppBrowser.addListener('closeEvent', () => {
      if (isOver) return
      isOver = true
      void InAppBrowser.removeAllListeners()
      closed()
    })
    await InAppBrowser.openWebView({
      url: address, title: '', toolbarType: ToolBarType.NAVIGATION, enabledSafeBottomMargin: true,
    })
  }
  open().catch((reason: unknown) => {
    console.info('Sign-in window:', String(reason))
    closed()
  })
  return () => void end().catch(() => {})
}
