/** What plugins of the older kind lay into `window`, as far as the app uses it. */
interface Cordova {
  plugins: {
    diagnostic?: Diagnostic
    locationManager?: LocationManager
  }
}
type Done<Value> = (value: Value) => void

export interface Diagnostic {
  requestRuntimePermissions?: (done: Done<Record<string, string>>, failed: Done<unknown>, names: string[]) => void
  isLocationEnabled: (done: Done<boolean>, failed: Done<unknown>) => void
  getLocationAuthorizationStatus: (done: Done<string>, failed: Done<unknown>) => void
  getCameraAuthorizationStatus: (handlers: { successCallback: Done<string>; errorCallback: Done<unknown> }) => void
  getMicrophoneAuthorizationStatus: (done: Done<string>, failed: Done<unknown>) => void
  getRemoteNotificationsAuthorizationStatus: (
    handlers: { successCallback: Done<string>; errorCallback: Done<unknown> },
  ) => void
  switchToSettings: (done: Done<unknown>, failed: Done<unknown>) => void
}

interface Region {
  uuid: string
}
export interface LocationManager {
  Delegate: new () => { didRangeBeaconsInRegion?: (result: { region: Region; beacons?: NativeBeacon[] }) => void }
  BeaconRegion: new (identifier: string, uuid: string) => Region
  setDelegate: (delegate: object) => void
  startRangingBeaconsInRegion: (region: Region) => PromiseLike<unknown>
  stopRangingBeaconsInRegion: (region: Region) => PromiseLike<unknown>
}
/** Numbers come as texts from some versions of the system. */
export interface NativeBeacon {
  uuid: string
  major: number | string
  minor: number | string
  accuracy: number
}

declare global {
  interface Window {
    cordova?: Cordova
  }
}

const longestWait = 3000
/** Resolved as soon as these plugins answer. A phone that never says so goes on without them. */
export const whenReady = () => new Promise<void>(resolve => {
  document.addEventListener('deviceready', () => resolve(), { once: true })
  setTimeout(resolve, longestWait)
})

export const diagnostic = () => window.cordova?.plugins.diagnostic
