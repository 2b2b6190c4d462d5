import { toast } from '../dialogs'
import { storage } from '../storage'

/** The orientation the screen is held in, whichever way the phone is turned. */
export async function lockOrientation(orientation: 'portrait-primary' | 'landscape-primary') {
  // Old iPhones have none at all.
  type Lockable = ScreenOrientation & { lock?: (to: string) => Promise<void> }
  const screenOrientation = screen.orientation as Lockable | undefined
  // A desktop browser has nothing to turn.
  await screenOrientation?.lock?.(orientation).catch(() => {})
}

/** Offers a number to the dialler. */
export const dial = (number: string): void => void (location.href = `tel:${encodeURIComponent(number)}`)

let starting: Promise<unknown> | undefined
/** Starts the app anew, at home, once `last` has ended or taken too long; nothing else that is under way goes on. */
export const restart = (last?: Promise<unknown>) => (starting ??= startAnew(last))

async function startAnew(last?: Promise<unknown>) {
  // Until the browser has the new document it runs the old one: that may not act for somebody else.
  window.fetch = () => new Promise(() => {})
  storage.set = storage.remove = () => {}
  await Promise.race([last, new Promise(resolve => setTimeout(resolve, 3000))])
  history.replaceState(history.state, '', '#/')
  location.reload()
  return new Promise(() => {})
}

/** The number on the app's icon; 0 takes it away. */
export const setBadge = (count: number): void => void navigator.setAppBadge?.(count).catch(() => {})

export type SettingsScreen = 'app' | 'notifications' | 'permissions'
/** Opens a screen of the phone's settings for this app; `permissions` names those it is about. */
export const openSettings = (_screen: SettingsScreen, _permissions: string[] = []) =>
  toast('请在手机的系统设置中为本应用开启', { duration: 3000 })

/** Opens an address outside the app, to download or install from it: the web's, or the phone's own as on iPhones. */
export function openOutside(address: string) {
  const { protocol, href } = new URL(address, location.href)
  if (/^https?:$/.test(protocol)) window.open(href, '_blank', 'noopener')
  else if (protocol === 'itms-services:') location.href = href
  else toast('该地址无法打开')
}

/** Another app: Android knows it by its package, iOS by its scheme. */
export interface OtherApp {
  packageId: string
  scheme: string
}
/** No browser can tell, so none is offered. */
export const isInstalled = (_app: OtherApp) => Promise.resolve(false)
export const openApp = (_app: OtherApp): Promise<void> => Promise.reject(new Error('No other apps'))
