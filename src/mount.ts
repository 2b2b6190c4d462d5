import builtPages from 'virtual:built-pages'
import { createApp } from 'vue'
import App from './App.vue'
import { openVault, startWindows } from './runtime'

export async function mountApp(root: string | Element) {
  await openVault()
  const app = createApp(App)
  // What fails in a tap's handler leaves the page as it is, while developing and in tests, too.
  app.config.errorHandler = error => console.error(error)
  app.mount(root)
  await startWindows(builtPages)
}
