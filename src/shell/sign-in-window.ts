import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser'
import type { phone } from '@/runtime'

const quietly = (call: Promise<unknown>) => void call.catch(() => {})

/** A window of its own shows the address: where a frame goes, no phone tells. */
export const catchAddress: typeof phone.catchAddress = (_frame, address, isWanted, { shown, caught, closed }) => {
  let isOver = false
  /** The first end counts: what the window tells after it is nobody's business. */
  const end = (then: () => void) => {
    if (isOver) return
    isOver = true
    quietly(InAppBrowser.removeAllListeners())
    then()
  }
  const close = () => quietly(InAppBrowser.close())
  const open = async () => {
    await InAppBrowser.addListener('urlChangeEvent', ({ url }) => {
      if (!isWanted(url)) return
      end(() => {
        close()
        caught(url)
      })
    })
    await InAppBrowser.addListener('browserPageLoaded', () => void (isOver || shown()))
    await InAppBrowser.addListener('closeEvent', () => end(closed))
    // The page may have been left by now.
    if (isOver) return
    await InAppBrowser.openWebView({
      url: address, title: '', toolbarType: ToolBarType.NAVIGATION, enabledSafeBottomMargin: true,
    })
  }
  open().catch((reason: unknown) => {
    console.info('Sign-in window:', String(reason))
    end(closed)
  })
  return () => end(close)
}
