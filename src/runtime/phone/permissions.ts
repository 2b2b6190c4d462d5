import { shallowRef } from 'vue'
import { position } from './position'

/** What an iPhone names its permissions by. */
export type Usage = 'location' | 'camera' | 'photoLibrary' | 'record' | 'push' | 'contact' | 'calendar' | 'memo'
export type Verdict = 'granted' | 'refusedOnce' | 'refusedForGood'

/** What the user reads while the system asks. */
export interface PermissionTip {
  title: string
  reason: string
}

interface RequestWatcher {
  request: (names: string[]) => void
  confirm: (names: string[]) => void
  /** Full permission names with what became of each: "granted" or "denied". */
  complete: (result: Record<string, string>) => void
}

/** The tip on the screen. */
export const shownTip = shallowRef<PermissionTip>()
let tips: Record<string, PermissionTip | undefined> = {}
let watcher: RequestWatcher | undefined

// ---- the browser's means -------------------------------------------------------------------------

type BrowserName = 'camera' | 'microphone' | 'geolocation' | 'notifications'

/** Kept up to date by the browser. */
const states: Partial<Record<BrowserName, PermissionStatus>> = {}
for (const name of ['camera', 'microphone', 'geolocation', 'notifications'] as const) {
  navigator.permissions?.query({ name: name as PermissionName }).then(status => (states[name] = status), () => {})
}

const useOnce = async (constraints: MediaStreamConstraints) =>
  (await navigator.mediaDevices.getUserMedia(constraints)).getTracks().forEach(track => track.stop())

/** The browser asks when something is used. What it has no question for needs no permission there. */
const questions: Record<string, { name: BrowserName; ask: () => Promise<unknown> } | undefined> = {
  CAMERA: { name: 'camera', ask: () => useOnce({ video: true }) },
  RECORD_AUDIO: { name: 'microphone', ask: () => useOnce({ audio: true }) },
  ACCESS_FINE_LOCATION: { name: 'geolocation', ask: position },
  ACCESS_COARSE_LOCATION: { name: 'geolocation', ask: position },
  POST_NOTIFICATIONS: { name: 'notifications', ask: () => Notification.requestPermission() },
}

const fourCharacters = (code: string) => [...code].reduce((number, char) => number * 256 + char.charCodeAt(0), 0)
const authorisations = { prompt: 0, denied: 2, granted: 3 }
const recordPermissions = {
  prompt: fourCharacters('undt'), denied: fourCharacters('deny'), granted: fourCharacters('grnt'),
}

export const permissions = {
  /** Android: puts one permission to the user, unless that is settled. */
  async ask(name: string): Promise<Verdict> {
    const question = questions[name.split('.').at(-1)!]
    if (!question || states[question.name]?.state === 'granted') return 'granted'
    // A part that the phone lacks fails, too, but nobody has refused it.
    await question.ask().catch(() => {})
    const state = states[question.name]?.state
    return state === 'denied' ? 'refusedForGood' : 'granted'
  },
  /** iOS: the system's own number for the state of a permission. */
  authorisation(usage: Usage): number {
    if (usage === 'photoLibrary') return authorisations.granted
    if (usage === 'record') return recordPermissions[states.microphone?.state ?? 'prompt']
    if (usage === 'push') return states.notifications?.state === 'granted' ? 7 : 0
    const name = { location: 'geolocation', camera: 'camera' }[usage as string] as BrowserName | undefined
    return name ? authorisations[states[name]?.state ?? 'prompt'] : authorisations.prompt
  },
  isLocationOn: () => 'geolocation' in navigator,
  /** Android: the app may run in the background as long as it likes. */
  isSparedBatterySaving: () => true,

  /** The tips for requests, by full permission name. */
  setTips: (given: Record<string, PermissionTip>) => void (tips = given),
  /** One listener for all requests of the app; nothing takes it away again. */
  watch: (given?: RequestWatcher) => void (watcher = given),
  async request(names: string[]): Promise<Record<Verdict, string[]>> {
    const answer: Record<Verdict, string[]> = { granted: [], refusedOnce: [], refusedForGood: [] }
    watcher?.request(names)
    try {
      for (const name of names) {
        shownTip.value = tips[name]
        answer[await permissions.ask(name)].push(name)
      }
    } finally {
      shownTip.value = undefined
    }
    watcher?.confirm(names)
    watcher?.complete(Object.fromEntries(names.map(name => [
      name, answer.granted.includes(name) ? 'granted' : 'denied',
    ])))
    return answer
  },
}
