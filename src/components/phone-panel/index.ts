import { createApp } from 'vue'
import { useSimulatedPhone } from '@/runtime/phone/simulated'
import PhonePanel from './phone-panel.vue'

/** Puts the simulated phone in place of the browser's means, and its panel above the app. */
export function showPhonePanel() {
  useSimulatedPhone()
  createApp(PhonePanel).mount(document.body.appendChild(document.createElement('div')))
}
