import { App } from '@capacitor/app'
import {
  BatteryOptimization,
} from '@capawesome-team/capacitor-android-battery-optimization'
import { phone, type Usage, type Verdict } from '@/runtime'
import { diagnostic } from './cordova'
import { androidLevel } from './system'

/** What Android puts to the user, since which level; all else comes with the installation, or needs no right here. */
const questions: Record<string, number | undefined> = {
  CAMERA: 23, RECORD_AUDIO: 23, ACCESS_FINE_LOCATION: 23, ACCESS_COARSE_LOCATION: 23, POST_NOTIFICATIONS: 33,
}
/** Android wants these asked for at once, and ignores who asks for the first alone. */
const position = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION']
const verdicts: Record<string, Verdict | undefined> = { GRANTED: 'granted', DENIED_ALWAYS: 'refusedForGood' }

async function ask(permission: string): Promise<Verdict> {
  const name = permission.split('.').at(-1)!
  const plugin = diagnostic()
  if (!plugin?.requestRuntimePermissions || androidLevel < (questions[name] ?? Infinity)) return 'granted'
  const states = await new Promise<Record<string, string>>((done, failed) =>
    plugin.requestRuntimePermissions!(done, failed, position.includes(name) ? position : [name]))
  // Nothing is said of a question that another one kept from the user.
  return verdicts[states[name] ?? ''] ?? 'refusedOnce'
}

// ---- what the app asks at once -------------------------------------------------------------------

/** Read before the first page, and whenever the user comes back: from the settings, or from a question of the phone. */
const known = { isLocationOn: true, isSpared: true, states: {} as Partial<Record<Usage, string>> }

const asked = <Value>(call: ((done: (value: Value) => void, failed: (reason: unknown) => void) => void) | undefined) =>
  new Promise<Value>((done, failed) => (call ? call(done, failed) : failed(new Error('No such plugin'))))

async function readAndroid() {
  known.isSpared = !(await BatteryOptimization.isBatteryOptimizationEnabled()).enabled
}
async function readApple() {
  const plugin = diagnostic()
  const states = await Promise.allSettled([
    asked<string>(plugin && ((done, failed) => plugin.getLocationAuthorizationStatus(done, failed))),
    asked<string>(plugin && ((successCallback, errorCallback) =>
      plugin.getCameraAuthorizationStatus({ successCallback, errorCallback }))),
    asked<string>(plugin && ((done, failed) => plugin.getMicrophoneAuthorizationStatus(done, failed))),
    asked<string>(plugin && ((successCallback, errorCallback) =>
      plugin.getRemoteNotificationsAuthorizationStatus({ successCallback, errorCallback }))),
  ])
  const usages: Usage[] = ['location', 'camera', 'record', 'push']
  states.forEach((state, at) => {
    known.states[usages[at]!] = state.status === 'fulfilled' ? state.value : undefined
  })
}

async function readStates() {
  const plugin = diagnostic()
  const isApple = phone.system().platform === 'ios'
  await Promise.allSettled([
    asked<boolean>(plugin && ((done, failed) => plugin.isLocationEnabled(done, failed)))
      .then(isOn => (known.isLocationOn = isOn)),
    isApple ? readApple() : readAndroid(),
  ])
}

/** Whether an iPhone has yet to hear whether the app may know its position. Switched off, it asks nobody. */
export async function isPositionOpen() {
  const plugin = diagnostic()
  if (!plugin) return false
  known.isLocationOn = await asked<boolean>((done, failed) => plugin.isLocationEnabled(done, failed))
  known.states.location = await asked<string>((done, failed) => plugin.getLocationAuthorizationStatus(done, failed))
  return known.isLocationOn && known.states.location === 'not_determined'
}

/** The numbers by which iPhones tell the state of a permission: never asked, refused, granted. */
const numbers: Partial<Record<Usage, [number, number, number]>> = {
  record: [1970168948, 1684369017, 1735552628], push: [0, 0, 7],
}
function authorisation(usage: Usage) {
  // The system's own picker hands over single pictures without a right to all.
  if (usage === 'photoLibrary') return 3
  const state = known.states[usage] ?? 'not_determined'
  if (state === 'restricted' && !numbers[usage]) return 1
  const at = { not_determined: 0, unknown: 0, denied_always: 1, restricted: 1 }[state] ?? 2
  return (numbers[usage] ?? [0, 2, 3])[at]!
}

export async function usePermissions() {
  Object.assign(phone.permissions, {
    authorisation, isLocationOn: () => known.isLocationOn,
    ...(phone.system().platform === 'android' && { ask, isSparedBatterySaving: () => known.isSpared }),
  })
  phone.openSettings = () => {
    diagnostic()?.switchToSettings(() => {}, (reason: unknown) => console.info('Settings:', reason))
  }
  await App.addListener('appStateChange', ({ isActive }) => isActive && void readStates())
  await readStates()
}
