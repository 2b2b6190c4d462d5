import { App } from '@capacitor/app'
import { Device } from '@capacitor/device'
import { phone, type SystemInfo } from '@/runtime'

/** The number of Android's interface, by which its rights differ. */
export let androidLevel = 0

/** Plugins answer later, the app asks at once: so what doesn't change is read before the first page. */
export async function readSystem() {
  const [device, { identifier }, app] = await Promise.all([Device.getInfo(), Device.getId(), App.getInfo()])
  androidLevel = device.androidSDKVersion ?? 0
  const fixed: Partial<SystemInfo> = {
    platform: device.platform === 'ios' ? 'ios' : 'android',
    osName: device.platform === 'ios' ? 'iOS' : 'Android',
    osVersion: device.osVersion,
    deviceModel: device.model,
    deviceBrand: device.manufacturer,
    deviceId: identifier,
    appVersion: app.version,
    appVersionCode: app.build,
  }
  const measured = phone.system
  phone.system = () => ({ ...measured(), ...fixed })
}
