import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { ScreenOrientation } from '@capacitor/screen-orientation'
import { Badge } from '@capawesome/capacitor-badge'
import { type OtherApp, phone } from '@/runtime'
import { onLeaving } from '@/runtime/history'
import { androidBeacons, appleBeacons } from './beacons'
import { whenReady } from './cordova'
import { dropCameraPhotos, openDocument, saveDocument } from './documents'
import { nfc } from './nfc'
import { usePermissions } from './permissions'
import { position } from './position'
import { pushPlugin } from './push'
import { catchAddress } from './sign-in-window'
import { speech } from './speech'
import { readSystem } from './system'
import { useKeyStore } from './vault-key'

const report = (reason: unknown) => console.info('Phone:', String(reason))
const quietly = (call: Promise<unknown>) => void call.catch(report)

/** The server names a bare scheme, which is no address yet. */
const addressOf = ({ packageId, scheme }: OtherApp) =>
  phone.system().platform === 'android' ? packageId : scheme.replace(/^[^:]*$/, '$&://')

/**
 * Puts the phone's own services in the places of the browser's. A service that can't be had leaves the
 * browser's where it was, so the app goes on.
 */
export async function startShell() {
  await whenReady()
  for (const read of [readSystem, usePermissions]) await read().catch(report)
  useKeyStore()

  const isAndroid = phone.system().platform === 'android'
  const { locationManager } = window.cordova?.plugins ?? {}
  Object.assign(phone, {
    speech, saveDocument, openDocument, catchAddress,
    ...(isAndroid && { beacons: androidBeacons(), nfc, push: pushPlugin() }),
    ...(!isAndroid && { position, ...(locationManager && { beacons: appleBeacons(locationManager) }) }),
    lockOrientation: orientation => ScreenOrientation.lock({ orientation }).catch(() => {}),
    setBadge: count => quietly(Badge.set({ count })),
    isInstalled: async app => (await AppLauncher.canOpenUrl({ url: addressOf(app) })).value,
    async openApp(app) {
      const { completed } = await AppLauncher.openUrl({ url: addressOf(app) })
      if (!completed) throw new Error('Not opened')
    },
  } satisfies Partial<typeof phone>)

  if (isAndroid) quietly(dropCameraPhotos())

  // The browser's own back would close the app; this is the one that its pages know.
  await App.addListener('backButton', () => history.back())
  onLeaving(() => quietly(App.minimizeApp()))
}
