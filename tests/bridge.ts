/**
 * Stands where a phone's native half would: plugins reach it as they reach the phone, and it answers as their
 * documents say. Import it before the shell.
 */
type Options = Record<string, unknown>
type Listener = (event: unknown) => void

export const bridge = {
  /** What was asked of the phone, as "Plugin.method". */
  calls: [] as { name: string; options: Options }[],
  /** By "Plugin.method": what it answers in place of the usual, or the reason that it throws. */
  answers: {} as Record<string, ((options: Options) => unknown) | undefined>,
  /** Something happens on the phone. */
  tell: (plugin: string, event: string, data: unknown = {}) =>
    listeners.filter(one => one.plugin === plugin && one.event === event).forEach(({ hear }) => hear(data)),
}
const listeners: { plugin: string; event: unknown; hear: Listener }[] = []
const safe = new Map<unknown, unknown>()

const usual: Record<string, Record<string, (options: Options) => unknown>> = {
  App: {
    getInfo: () => ({ name: 'Norvane', id: 'app.norvane', version: '3.2.1', build: '30201' }), minimizeApp: () => {},
  },
  AppLauncher: { canOpenUrl: () => ({ value: true }), openUrl: () => ({ completed: true }) },
  Badge: { set: () => {} },
  BatteryOptimization: { isBatteryOptimizationEnabled: () => ({ enabled: false }) },
  BluetoothLe: {
    initialize: () => {}, isEnabled: () => ({ value: true }), requestLEScan: () => {}, stopLEScan: () => {},
  },
  CapacitorNfc: { getStatus: () => ({ status: 'NFC_OK' }), startScanning: () => {}, stopScanning: () => {} },
  Device: {
    getId: () => ({ identifier: 'phone-1' }),
    getInfo: () => ({
      platform: 'android', operatingSystem: 'android', osVersion: '15', androidSDKVersion: 35, model: 'Test 1',
      manufacturer: 'Maker', isVirtual: false, webViewVersion: '130',
    }),
  },
  FileOpener: { open: () => {} },
  Filesystem: {
    writeFile: ({ directory, path }) => ({ uri: `file:///${String(directory)}/${String(path)}` }), rmdir: () => {},
    stat: () => Promise.reject(new Error('No such file')),
  },
  Geolocation: {
    requestPermissions: () => {}, getCurrentPosition: () => ({ coords: { longitude: 116.4, latitude: 39.9 } }),
  },
  InAppBrowser: { openWebView: () => {}, close: () => {}, removeAllListeners: () => {} },
  ScreenOrientation: { lock: () => {} },
  SecureStorage: {
    internalGetItem: ({ prefixedKey }) => ({ data: safe.get(prefixedKey) ?? null }),
    internalSetItem: ({ prefixedKey, data }) => void safe.set(prefixedKey, data),
  },
  SpeechRecognition: {
    requestPermissions: () => ({ speechRecognition: 'granted' }), start: () => ({ matches: [] }), stop: () => {},
  },
}

const nativePromise = async (plugin: string, method: string, options: Options = {}) => {
  const name = `${plugin}.${method}`
  bridge.calls.push({ name, options })
  return await (bridge.answers[name] ?? usual[plugin]![method]!)(options)
}
let lastId = 0
const nativeCallback = (plugin: string, method: string, options: Options, hear: Listener) => {
  if (method === 'addListener') listeners.push({ plugin, event: options.eventName, hear })
  else listeners.splice(listeners.findIndex(one => one.hear === hear), 1)
  return String(++lastId)
}

const listening = ['addListener', 'removeListener'].map(name => ({ name, rtype: 'callback' }))
Object.assign(window, {
  androidBridge: {},
  Capacitor: {
    PluginHeaders: Object.entries(usual).map(([name, methods]) => ({
      name, methods: [...Object.keys(methods).map(method => ({ name: method, rtype: 'promise' })), ...listening],
    })),
    nativePromise, nativeCallback,
  },
})

/** The permissions' plugin is of the older kind: "GRANTED", "DENIED_ONCE" or "DENIED_ALWAYS". */
export const rights: Record<string, string> = {}
Object.assign(window, {
  cordova: {
    plugins: {
      diagnostic: {
        isLocationEnabled: (done: Listener) => done(rights.positioning !== 'off'),
        getLocationAuthorizationStatus: (done: Listener) => done(rights.location),
        getCameraAuthorizationStatus: ({ successCallback }: { successCallback: Listener }) =>
          successCallback(rights.camera),
        requestRuntimePermissions(done: Listener, _failed: Listener, names: string[]) {
          bridge.calls.push({ name: 'diagnostic.requestRuntimePermissions', options: { names } })
          done(Object.fromEntries(names.map(name => [name, rights[name] ?? 'GRANTED'])))
        },
        switchToSettings: (done: Listener) => {
          bridge.calls.push({ name: 'diagnostic.switchToSettings', options: {} })
          done(undefined)
        },
      },
    },
  },
})

/** So is the push service's: it tells by events of the document. */
export const pushed = (event: 'receive' | 'open', data: object) =>
  void document.dispatchEvent(Object.assign(new Event(`jpush.${event}Notification`), data))
const aliases: unknown[] = []
Object.assign(window, {
  JPush: {
    init: () => {},
    getRegistrationID: (done: Listener) => done('1a2b'),
    getConnectionState: (done: Listener) => done(true),
    setAlias: (alias: unknown) => void aliases.push(alias), deleteAlias: () => {}, setBadgeNumber: () => {},
    addLocalNotification: () => {},
  },
})
export { aliases }
setTimeout(() => document.dispatchEvent(new Event('deviceready')))
