import { aliases, bridge, pushed, rights } from '../../tests/bridge'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { positions } from '@demo/places'
import { askPage, openPage, pageStack, phone, vault } from '@/runtime'
import { openVault } from '@/runtime/vault'
import { push } from '@/utils/push'
import { requestAndroidPermission } from '@/utils/permissionUtil'
import { openApp, requests, see, tap, until } from '../../tests/app'
import { appleBeacons } from './beacons'
import type { LocationManager } from './cordova'
import { position, settlePosition } from './position'
import { pushPlugin } from './push'

const list = 'pages/main-platform/module/message/list'
const reporting = 'pages/subsystem/bms-performance/danger-filling/danger-filling/danger-filling-v2'
const asked = (name: string) => bridge.calls.filter(call => call.name === name).map(({ options }) => options)
const topRoute = () => pageStack().at(-1)!.route

beforeAll(async () => {
  const { startShell } = await import('.')
  await startShell()
  // The camera's own copies of all photos.
  expect(asked('Filesystem.rmdir')).toEqual([{ path: 'Pictures', directory: 'EXTERNAL', recursive: true }])
  push.init()
})
beforeEach(async () => {
  bridge.calls = []
  bridge.answers = {}
  for (const name of Object.keys(rights)) delete rights[name]
  await openApp('', { as: 'manager' })
})

const hex = (...bytes: number[]) => bytes.map(byte => byte.toString(16).padStart(2, '0')).join('')
/** What a beacon sends out, as the scanner hands it on. */
const heard = (uuid: string, major: number, minor: number, strength = -60) =>
  bridge.tell('BluetoothLe', 'onScanResult', {
    device: { deviceId: 'AA' }, rssi: strength,
    manufacturerData: { 76: `0215${uuid.replaceAll('-', '')}${hex(major >> 8, major & 255, minor >> 8, minor & 255, 197)}` },
  })
const ours = 'fda50693-a4e2-4fb1-afcf-c6eb07647825'

test('the user signs in at the position whose beacon the phone hears', async () => {
  await openPage(reporting)
  await until(() => asked('BluetoothLe.requestLEScan').length, 'the phone looks around')
  heard(ours, 101, 5)
  heard('00000000-a4e2-4fb1-afcf-c6eb07647825', 101, 3)
  await until(async () => (await phone.beacons.current()).length, 'a beacon is heard')
  expect(await phone.beacons.current()).toEqual([
    { uuid: ours, major: 101, minor: 5, accuracy: expect.closeTo(1.13, 1) },
  ])
  await new Promise(resolve => setTimeout(resolve, 1100))
  await tap('蓝牙签到')
  await tap('签到')
  await see('已定位到疏散楼梯(B2-005)')
  expect(requests('getPositionAndType').at(-1)!.body).toEqual({ orgId: positions[0]!.unitId, data: ['101-5'] })
})

test('a tag that nobody listened for is not taken for the next one', async () => {
  const tags: unknown[] = []
  const hold = (id: number) => bridge.tell('CapacitorNfc', 'nfcEvent', { type: 'tag', tag: { id: [id] } })
  bridge.answers['CapacitorNfc.startScanning'] = () => hold(1)
  const end = await phone.nfc.listen(tag => tags.push([...tag.id]))
  hold(2)
  expect(tags).toEqual([[2]])
  end()
})

test('a tag is read, and one that this phone can’t read is told', async () => {
  const reading = askPage('pages/plus/nfc/index', {}, { ok: 'nfc-listener', cancel: 'nfc-cancel' })
  await until(() => asked('CapacitorNfc.startScanning').length, 'the phone listens')
  expect(asked('CapacitorNfc.startScanning')[0]).toEqual({ androidReaderModeFlags: 15 })
  bridge.tell('CapacitorNfc', 'nfcEvent', {
    type: 'ndef',
    tag: { id: [4, 162], ndefMessage: [{ tnf: 1, type: [84], id: [], payload: [2, 101, 110, 78, 86] }] },
  })
  expect(await reading)
    .toEqual({ bindCode: '04a2', nfcId: '0000001186', textContent: [{ language: 'en', text: 'NV' }] })
  bridge.answers['CapacitorNfc.getStatus'] = () => ({ status: 'NFC_DISABLED' })
  await expect(phone.nfc.listen(() => {})).rejects.toThrow('NFC_DISABLED')
})

test('a push message that was tapped opens its page, and the phone knows whose it is', async () => {
  push.bindMyself()
  expect(aliases.at(-1)).toEqual({ sequence: expect.any(Number), alias: expect.stringMatching(/^\d+$/) })
  const extras = { pushCode: 'LZXT', openType: '2', pkId: '7', pageUrl: `/${list}` }
  pushed('open', { title: '待办', alert: '一条消息', extras })
  await until(() => topRoute() === list, 'its page opens')
  // One whose tap has started the app is told before anybody listens.
  const plugin = pushPlugin()!
  pushed('open', { extras: { pkId: '8' } })
  const heard: unknown[] = []
  plugin.addNotificationListener(event => heard.push(event))
  expect(heard).toEqual([{ notificationEventType: 'notificationOpened', extras: { pkId: '8' } }])
})

test('what is said while the button is held becomes text; who refuses the right reads nothing', async () => {
  const [texts, errors]: unknown[][] = [[], []]
  const talk = () => phone.speech.start({ onResult: text => texts!.push(text), onError: error => errors!.push(error) })
  bridge.answers['SpeechRecognition.start'] = () => ({ matches: ['消防通道堆放杂物'] })
  talk()
  await until(() => texts!.length, 'it is understood')
  expect(texts).toEqual(['消防通道堆放杂物'])
  bridge.answers['SpeechRecognition.requestPermissions'] = () => ({ speechRecognition: 'denied' })
  talk()
  await until(() => errors!.length, 'it is refused')
  expect(errors).toEqual([{ message: 'not-allowed' }])
})

test('the back key goes one step back, and from a home tab to the background', async () => {
  await openPage(list)
  bridge.tell('App', 'backButton', { canGoBack: true })
  await until(() => topRoute().endsWith('tabBar/main'), 'one step back')
  expect(asked('App.minimizeApp')).toHaveLength(0)
  for (const times of [1, 2]) {
    bridge.tell('App', 'backButton', { canGoBack: true })
    await until(() => asked('App.minimizeApp').length === times, 'the app goes to the background')
  }
  expect(topRoute()).toMatch(/tabBar\/main$/)
})

async function onIphone(act: () => Promise<unknown>) {
  const { system } = phone
  phone.system = () => ({ ...system(), platform: 'ios' })
  await act().finally(() => (phone.system = system))
}

test('another app is known by its package, on an iPhone by an address', async () => {
  const app = { packageId: 'com.plaza.parking', scheme: 'plazaparking' }
  await phone.isInstalled(app)
  await onIphone(() => phone.isInstalled(app))
  expect(asked('AppLauncher.canOpenUrl')).toEqual([{ url: 'com.plaza.parking' }, { url: 'plazaparking://' }])
})

test('an iPhone’s no to the camera is known once its question has gone', async () => {
  expect(phone.permissions.authorisation('camera')).toBe(0)
  rights.camera = 'denied_always'
  await onIphone(async () => bridge.tell('App', 'appStateChange', { isActive: true }))
  await until(() => phone.permissions.authorisation('camera') === 2, 'it is read')
})

test('Android asks only for what needs a right here, and says who refuses for good', async () => {
  expect(await requestAndroidPermission('android.permission.CAMERA')).toBe(1)
  expect(await requestAndroidPermission('android.permission.READ_EXTERNAL_STORAGE')).toBe(1)
  rights.CAMERA = 'DENIED_ALWAYS'
  expect(await requestAndroidPermission('android.permission.CAMERA')).toBe(-1)
  rights.CAMERA = ''
  expect(await requestAndroidPermission('android.permission.CAMERA')).toBe(0)
  // Some phones ignore who asks for the exact position alone.
  bridge.calls = []
  await requestAndroidPermission('android.permission.ACCESS_FINE_LOCATION')
  expect(asked('diagnostic.requestRuntimePermissions'))
    .toEqual([{ names: ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'] }])
  phone.openSettings('app')
  expect(asked('diagnostic.switchToSettings')).toHaveLength(1)
})

test('what the phone is, the app says; secrets are locked by a key of the phone’s own safe', async () => {
  expect(phone.system()).toMatchObject({
    platform: 'android', osName: 'Android', deviceId: 'phone-1', appVersion: '3.2.1', appVersionCode: '30201',
  })
  await openVault()
  const locked = vault.lock('secret')
  await openVault()
  expect(vault.unlock(locked)).toBe('secret')
  expect(asked('SecureStorage.internalGetItem')).toHaveLength(2)
  // The safe fails: the app goes on, with secrets for this run.
  bridge.answers['SecureStorage.internalGetItem'] = () => Promise.reject(new Error('broken'))
  await openVault()
  expect(vault.unlock(vault.lock('other'))).toBe('other')
})

test('the provider’s sign-in stands in a window of its own, which gives the token away', async () => {
  const told: string[] = []
  const open = () => phone.catchAddress(
    document.createElement('iframe'), 'https://idp.example/in', address => address.endsWith('token=1'),
    { shown: () => {}, caught: address => told.push(address), closed: () => told.push('closed') },
  )
  const opened = (times: number) => until(() => asked('InAppBrowser.openWebView').length === times, 'the window opens')
  open()
  await opened(1)
  bridge.tell('InAppBrowser', 'urlChangeEvent', { url: 'https://idp.example/step' })
  bridge.tell('InAppBrowser', 'urlChangeEvent', { url: 'https://plaza.example/?token=1' })
  bridge.tell('InAppBrowser', 'closeEvent', { url: '' })
  await until(() => asked('InAppBrowser.close').length, 'the window closes')
  expect(told).toEqual(['https://plaza.example/?token=1'])

  // Who closes it goes back to the password; who has left the page before it stands never sees it.
  open()
  await opened(2)
  bridge.tell('InAppBrowser', 'closeEvent', { url: '' })
  expect(told.at(-1)).toBe('closed')
  open()()
  await new Promise(resolve => setTimeout(resolve, 50))
  expect([asked('InAppBrowser.openWebView').length, told.length]).toEqual([2, 2])
})

test('documents: a name can’t lead out of its folder', async () => {
  await phone.openDocument(new Blob(['a'], { type: 'application/octet-stream' }), '../../a/报告.pdf')
  expect(asked('Filesystem.writeFile')[0]).toMatchObject({ path: '.._.._a_报告.pdf', directory: 'CACHE', data: 'YQ==' })
  expect(asked('FileOpener.open')).toEqual([{ filePath: 'file:///CACHE/.._.._a_报告.pdf', contentType: 'application/pdf' }])
})

test('a document takes no other’s place, and a phone that is full is asked a few times only', async () => {
  const kept = ['附件.pdf', '附件(1).pdf']
  bridge.answers['Filesystem.stat'] = ({ path }) => kept.includes(path as string) || Promise.reject(new Error('None'))
  // What a former installation has left can't be seen, nor written to.
  bridge.answers['Filesystem.writeFile'] = ({ path }) =>
    path === '附件(2).pdf' ? Promise.reject(new Error('Refused')) : { uri: '' }
  expect(await phone.saveDocument(new Blob(['a']), '附件.pdf')).toBe('附件(3).pdf')
  expect(asked('Filesystem.writeFile').at(-1)).toMatchObject({ path: '附件(3).pdf', directory: 'DOCUMENTS' })
  bridge.answers['Filesystem.writeFile'] = () => Promise.reject(new Error('Full'))
  await expect(phone.saveDocument(new Blob(['a']), '附件')).rejects.toThrow('Full')
  expect(asked('Filesystem.writeFile')).toHaveLength(7)
  // The user is asked for the right at every call.
  bridge.calls = []
  const refused = Object.assign(new Error('Denied'), { code: 'OS-PLUG-FILE-0007' })
  for (const method of ['writeFile', 'stat']) {
    bridge.answers[`Filesystem.${method}`] = () => Promise.reject(refused)
    await expect(phone.saveDocument(new Blob(['a']), '图纸')).rejects.toThrow('没有存储权限')
  }
  expect([asked('Filesystem.stat').length, asked('Filesystem.writeFile').length]).toEqual([2, 1])
})

type Exec = (done: (value?: unknown) => void, failed: unknown, service: string, method: string) => void
/** The plugin's own code, which an iPhone's shell lays into `window`. */
function beaconPlugin(exec: Exec) {
  const sources = import.meta.glob<string>(
    '/node_modules/cordova-plugin-ibeacon/www/**/*.js', { query: '?raw', import: 'default', eager: true },
  )
  const files: Record<string, string | undefined> = { underscorejs: 'underscore-min-1.6', Q: 'q.min' }
  const loaded: Record<string, { exports: object } | undefined> = { exec: { exports: exec } }
  const load = (id: string): object => {
    const name = id.split(/[./]/).at(-1)!
    if (!loaded[name]) {
      const module = (loaded[name] = { exports: {} })
      const source = Object.entries(sources).find(([path]) => path.endsWith(`/${files[name] ?? name}.js`))![1]
      const run = window.eval(`(function (require, module, exports) {${source}\n})`) as (...given: unknown[]) => void
      run(load, module, module.exports)
    }
    return loaded[name].exports
  }
  return (load('LocationManager') as { locationManager: LocationManager }).locationManager
}

test('an iPhone hears beacons, and finds itself, once the user has answered its one question', async () => {
  Reflect.deleteProperty(window, 'device')
  let tell: (event: unknown) => void = () => {}
  const beacons = appleBeacons(beaconPlugin((done, _failed, _service, method) => {
    if (method === 'registerDelegateCallbackId') tell = done
    done()
  }))
  rights.location = 'not_determined'
  const isReady = Promise.all([position(), beacons.openAdapter()])
  await until(() => asked('Geolocation.requestPermissions').length, 'he is asked')
  await new Promise(resolve => setTimeout(resolve, 500))
  expect([asked('BluetoothLe.initialize'), asked('Geolocation.getCurrentPosition')]).toEqual([[], []])
  rights.location = 'authorized_when_in_use'
  expect((await isReady)[0]).toEqual({ longitude: 116.4, latitude: 39.9 })

  // With positioning off nobody is asked, and nothing waits for an answer.
  Object.assign(rights, { location: 'not_determined', positioning: 'off' })
  await settlePosition()
  expect(asked('Geolocation.requestPermissions')).toHaveLength(2)

  await beacons.adapterState()
  await beacons.start([ours])
  const region = { typeName: 'BeaconRegion', identifier: ours, uuid: ours }
  const beacon = { uuid: ours.toUpperCase(), major: '101', minor: 5, accuracy: 2 }
  tell({ eventType: 'didRangeBeaconsInRegion', region, beacons: [beacon] })
  expect(await beacons.current()).toEqual([{ uuid: ours, major: 101, minor: 5, accuracy: 2 }])
  await beacons.stop()
})
