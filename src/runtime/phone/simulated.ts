import { reactive } from 'vue'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'
import codeWriter from 'zxing-wasm/writer/zxing_writer.wasm?url'
import { choose, toast } from '../dialogs'
import {
  alreadyRanging, type Beacon, type CodeFormat, type NotificationEvent, phone, type PushExtras, type Tag, type Usage,
  type Verdict,
} from '.'
import { cameraOf } from './camera'

/** What a simulated permission is about, with its names on both systems. */
export const permissionKinds = {
  camera: { title: '摄像头', names: ['CAMERA', 'camera'] },
  photos: {
    title: '照片', names: ['READ_MEDIA_IMAGES', 'READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE', 'photoLibrary'],
  },
  position: { title: '位置', names: ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION', 'location'] },
  microphone: { title: '麦克风', names: ['RECORD_AUDIO', 'record'] },
  bluetooth: { title: '蓝牙', names: ['BLUETOOTH', 'BLUETOOTH_ADMIN'] },
  notifications: { title: '通知', names: ['POST_NOTIFICATIONS', 'push'] },
}
export type PermissionKind = keyof typeof permissionKinds
const kinds = Object.keys(permissionKinds) as PermissionKind[]
const kindOf = (name: string) => kinds.find(kind => permissionKinds[kind].names.includes(name.split('.').at(-1)!))

const initial = () => ({
  platform: 'android' as 'android' | 'ios',
  appVersion: __APP_VERSION__,
  /** "unasked" puts the question to the user when the app asks. */
  permissions: Object.fromEntries(kinds.map(kind => [kind, 'granted'])) as Record<PermissionKind, Verdict | 'unasked'>,
  isSparedBatterySaving: true,
  isLocationOn: true,
  isBluetoothOn: true,
  isNfcOn: true,
  isOnline: true,
  position: { longitude: 116.397, latitude: 39.909 },
  /** In range of the phone. */
  beacons: [] as Beacon[],
  /** Held in front of the camera until it is read. */
  code: undefined as { text: string; format: CodeFormat } | undefined,
  /** Held to the phone's back until it is read. */
  tag: undefined as Tag | undefined,
  /** Said while a talk button is held. */
  words: '',
  badge: 0,
  /** Shown by the system, the latest last. */
  notifications: [] as NotificationEvent[],
})

/** The simulated phone's state: the panel and tests change it, the app meets it through `phone`. */
export const simulated = reactive(initial())
export const resetSimulated = () => void Object.assign(simulated, initial())

// ---- permissions ---------------------------------------------------------------------------------

async function ask(name: string): Promise<Verdict> {
  const kind = kindOf(name)
  if (!kind) return 'granted'
  const state = simulated.permissions[kind]
  if (state !== 'unasked') return state
  const verdicts: Verdict[] = ['granted', 'refusedOnce', 'refusedForGood']
  const verdict = verdicts[await choose(['允许', '拒绝', '拒绝且不再询问'], `允许应用使用${permissionKinds[kind].title}？`)]
    ?? 'refusedOnce'
  if (verdict !== 'refusedOnce') simulated.permissions[kind] = verdict
  return verdict
}

function authorisation(usage: Usage): number {
  const state = simulated.permissions[kindOf(usage) ?? 'camera']
  const at = state === 'unasked' ? 0 : state === 'granted' ? 2 : 1
  const numbers: Partial<Record<Usage, number[]>> = { record: [1970168948, 1684369017, 1735552628], push: [0, 0, 7] }
  return (numbers[usage] ?? [0, 2, 3])[at]!
}

const isRefused = (kind: PermissionKind) => simulated.permissions[kind].startsWith('refused')

// ---- camera --------------------------------------------------------------------------------------

prepareZXingModule({ overrides: { locateFile: () => codeWriter } })
const writerFormats = { qr_code: 'QRCode', ean_13: 'EAN13', code_128: 'Code128' } as const

let drawnCode: { key: string; picture?: ImageBitmap } = { key: '' }
/** The picture of the code that is held up, as soon as it is drawn. */
function codePicture() {
  const { code } = simulated
  const key = JSON.stringify(code)
  if (!code || drawnCode.key === key) return code && drawnCode.picture
  const mine = (drawnCode = { key } as typeof drawnCode)
  void writeBarcode(code.text, { format: writerFormats[code.format], scale: 6, addQuietZones: true })
    .then(async ({ image, error }) => (image ? (mine.picture = await createImageBitmap(image)) : toast(error)))
}

function drawScene(pen: CanvasRenderingContext2D, facing: string) {
  const { width, height } = pen.canvas
  // Something has to move, or the stream holds no new pictures.
  const sway = Math.sin(Date.now() / 600) * 6
  pen.fillStyle = facing === 'user' ? '#8fa3b8' : '#59636e'
  pen.fillRect(0, 0, width, height)
  const disc = (x: number, y: number, radius: number, colour: string) => {
    pen.fillStyle = colour
    pen.beginPath()
    pen.arc(width / 2 + x + sway, height / 2 + y, radius, 0, 7)
    pen.fill()
  }
  if (facing === 'user') {
    disc(0, 380, 200, '#3175fc')
    disc(0, 0, 170, '#f0c8a4')
    disc(-60, -20, 14, '#333')
    disc(60, -20, 14, '#333')
    disc(0, 80, 22, '#b5544d')
  }
  const picture = codePicture()
  if (!picture) return
  const scale = Math.min(1, 560 / picture.width)
  pen.drawImage(
    picture,
    (width - picture.width * scale) / 2 + sway,
    (height - picture.height * scale) / 2,
    picture.width * scale,
    picture.height * scale,
  )
}

async function openCamera(view: HTMLVideoElement, facing: 'user' | 'environment') {
  if (isRefused('camera')) throw new Error('Camera refused')
  const pen = Object.assign(document.createElement('canvas'), { width: 720, height: 960 }).getContext('2d')!
  drawScene(pen, facing)
  const drawing = setInterval(drawScene, 60, pen, facing)
  const camera = await cameraOf(view, pen.canvas.captureStream())
  return {
    ...camera,
    async readCode(formats: CodeFormat[]) {
      const text = await camera.readCode(formats)
      simulated.code = undefined
      return text
    },
    close() {
      clearInterval(drawing)
      camera.close()
    },
  }
}

// ---- beacons, tags, speech -------------------------------------------------------------------------

const whenOn = (isOn: boolean) => (isOn ? Promise.resolve({}) : Promise.reject(new Error('Switched off')))

let ranging = 0
let heard: (beacons?: Beacon[]) => void = () => {}
const copy = <T>(value: T) => JSON.parse(JSON.stringify(value)) as T

const beacons: typeof phone.beacons = {
  openAdapter: () => whenOn(simulated.isBluetoothOn),
  adapterState: () => whenOn(simulated.isBluetoothOn),
  async start() {
    if (ranging) throw { code: alreadyRanging }
    ranging = window.setInterval(() => heard(copy(simulated.beacons)), 300)
  },
  async stop() {
    clearInterval(ranging)
    ranging = 0
  },
  current: () => Promise.resolve(copy(simulated.beacons)),
  onUpdate: listener => void (heard = listener),
}
export const isRanging = () => ranging > 0

const nfc: typeof phone.nfc = {
  async listen(onTag) {
    await whenOn(simulated.isNfcOn)
    const looking = setInterval(() => {
      const { tag } = simulated
      if (!tag) return
      simulated.tag = undefined
      onTag(tag)
    }, 100)
    return () => clearInterval(looking)
  },
}

let listener: Parameters<typeof phone.speech.start>[0] | undefined
const speech: typeof phone.speech = {
  start: given => (isRefused('microphone') ? given.onError({ message: 'not-allowed' }) : void (listener = given)),
  stop() {
    if (simulated.words) listener?.onResult(simulated.words)
    listener = undefined
  },
}

// ---- push ----------------------------------------------------------------------------------------

const pushListeners: ((event: NotificationEvent) => void)[] = []
const tell = (event: NotificationEvent) => pushListeners.forEach(hear => hear(event))

/** A message from the push service reaches the phone. */
export function deliver(title: string, content: string, extras: PushExtras = {}) {
  const event: NotificationEvent = { notificationEventType: 'notificationArrived', title, content, extras }
  simulated.notifications.push(event)
  tell(event)
}
/** The user taps a notification. */
export function openNotification(event: NotificationEvent) {
  simulated.notifications = simulated.notifications.filter(other => other !== event)
  tell({ ...event, notificationEventType: 'notificationOpened' })
}

// ---- in place of the browser's means ---------------------------------------------------------------

export function useSimulatedPhone() {
  const browserSystem = phone.system
  Object.assign(phone.permissions, {
    ask, authorisation,
    isLocationOn: () => simulated.isLocationOn,
    isSparedBatterySaving: () => simulated.isSparedBatterySaving,
  })
  Object.assign(phone, {
    system: () => ({
      ...browserSystem(), platform: simulated.platform, osName: simulated.platform === 'ios'
        ? 'iOS'
        : 'Android', appVersion: simulated.appVersion,
    }),
    openSettings: (...screen) => toast(`模拟手机：打开系统设置 ${screen.flat().join(' ')}`, { duration: 3000 }),
    isInstalled: async () => true,
    openApp: async ({ packageId }) => toast(`模拟手机：打开应用 ${packageId}`),
    dial: number => toast(`模拟手机：拨号 ${number}`),
    setBadge: count => void (simulated.badge = count),
    openCamera, beacons, nfc, speech,
    position: () => (simulated.isLocationOn && !isRefused('position')
      ? Promise.resolve({ ...simulated.position }) : Promise.reject(new Error('No position'))),
    push: {
      initJPushService: () => {},
      getRegistrationID: answer => answer({ registerID: 'simulated' }),
      addTagAliasListener: () => {},
      addNotificationListener: hear => void pushListeners.push(hear),
      addConnectEventListener: () => {},
      setAlias: () => {}, deleteAlias: () => {}, setBadge: () => {},
      addLocalNotification: ({ title, content, extras }) => deliver(title, content, extras),
    },
  } satisfies Partial<typeof phone>)

  const browserFetch = window.fetch
  window.fetch = (...request) =>
    (simulated.isOnline ? browserFetch(...request) : Promise.reject(new TypeError('Failed to fetch')))
}
