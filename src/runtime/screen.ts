import { readonly, ref, watch } from 'vue'
import { dialogs } from './dialogs'
import { phone } from './phone'

const isWide = ref(false)
/** The screen lies on its side. */
export const isScreenWide = readonly(isWide)

/** Lays the screen on its side, all of it for the page on top, until another one is there. */
export function turnScreen(wide: boolean) {
  isWide.value = wide
  document.documentElement.toggleAttribute('data-wide', wide)
  void phone.lockOrientation(wide ? 'landscape-primary' : 'portrait-primary')
}
watch(() => dialogs.page, () => isWide.value && turnScreen(false), { flush: 'sync' })

/** What the page has to know of the phone's screen before anything is drawn. */
export function watchScreen() {
  // iPhones show a press only where somebody listens for touches.
  document.addEventListener('touchstart', () => {}, { passive: true })

  // Safari lays its keyboard over the page; others make the window smaller.
  const seen = window.visualViewport
  const measure = () => {
    const covered = Math.max(0, innerHeight - seen!.height - seen!.offsetTop)
    const { style, dataset } = document.documentElement
    // Less than this is a bar of the browser.
    if (covered > 120) dataset.keyboard = ''
    else delete dataset.keyboard
    style.setProperty('--keyboard', `${covered > 120 ? covered : 0}px`)
  }
  seen?.addEventListener('resize', measure)
  seen?.addEventListener('scroll', measure)
}
