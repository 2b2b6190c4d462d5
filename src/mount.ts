import firstPages from 'virtual:first-pages'
import { createApp } from 'vue'
import App from './App.vue'
import { guardTaps, isLeft, openVault, startWindows, watchScreen } from './runtime'

/** The table of all pages is no part of the first screen. */
async function loadPages() {
  const [{ default: code }, { overlayPages, routes }] =
    await Promise.all([import('virtual:built-pages'), import('./pages')])
  return { code, routes, overlayPages }
}

export async function mountApp(root: string | Element) {
  watchScreen()
  guardTaps()
  await openVault()
  const app = createApp(App)
  // What fails in a tap's handler leaves the page as it is, while developing and in tests, too.
  app.config.errorHandler = error => isLeft(error) || console.error(error)
  app.mount(root)
  await startWindows(firstPages, loadPages)
}
