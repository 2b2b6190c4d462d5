import './styles/app.css' // first: it sets the order of the style layers
import { launch } from './launch'
import { mountApp } from './mount'

/** A function, not the module itself, waits: a page whose code leads back to this module would wait for it in turn. */
async function start() {
  if (import.meta.env.DEV || import.meta.env.VITE_SIMULATED_PHONE) {
    (await import('./components/phone-panel')).showPhonePanel()
  }
  if (import.meta.env.MODE === 'phone') await (await import('./shell')).startShell()
  await mountApp('#app')

  document.addEventListener('visibilitychange', () => console.log(document.hidden ? 'App Hide' : 'App Show'))
  addEventListener('pagehide', () => console.log('App onExit'))
  launch()
}
void start()
