import './styles/app.css' // first: it sets the order of the style layers
import { createApp } from 'vue'
import App from './App.vue'
import { openVault, startWindows } from './runtime'
import { push } from './utils/push'

const pushDelay = 5000

await openVault()
createApp(App).mount('#app')
await startWindows()

document.addEventListener('visibilitychange', () => console.log(document.hidden ? 'App Hide' : 'App Show'))
addEventListener('pagehide', () => console.log('App onExit'))
setTimeout(push.init, pushDelay)
