import './styles/app.css' // first: it sets the order of the style layers
import { createApp } from 'vue'
import App from './App.vue'
import { openVault, startWindows } from './runtime'

if (import.meta.env.DEV || import.meta.env.VITE_SIMULATED_PHONE) (await import('./components/phone-panel'))
  .showPhonePanel()
await openVault()
createApp(App).mount('#app')
await startWindows()

document.addEventListener('visibilitychange', () => console.log(document.hidden ? 'App Hide' : 'App Show'))
addEventListener('pagehide', () => console.log('App onExit'))

// The first screen does not wait for what the rest of the start needs.
const { launch } = await import('./launch')
launch()
