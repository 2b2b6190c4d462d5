import { ownerKey, storage } from './storage'

/** What the browser's history has to agree with. */
interface Track {
  /** The address of each open page, the first one first. */
  addresses: () => string[]
  /** The key was pressed; false: the page stays. */
  back: (steps: number) => Promise<boolean>
}
let track: Track

/** Chromium's own list of entries: it reaches one by name, whatever the web pages within frames have added. */
interface Entries {
  currentEntry: { key: string } | null
  traverseTo: (key: string) => { committed: Promise<unknown>; finished: Promise<unknown> }
}
const { navigation } = window as { navigation?: Entries }
const keys: (string | undefined)[] = []

let travelling = 0
let attempts = 0
/** Until then a step that was thought lost may still arrive; it is nobody's key. */
let doubtfulUntil = 0
/** A closed web page has left steps of its own behind: the key would seem dead for each of them. */
let hasLeftSteps = false
let frames = 0

interface Entry {
  depth: number
  /** The app has written the address, not only this, and for whom. */
  writtenFor?: string
}
const entryNow = () => history.state as Entry | null

/**
 * Whether the address is the app's own, as after a reload. One that came from outside never is, nor one that a former
 * user has left in the history.
 */
export const isOwnAddress = () => entryNow()?.writtenFor === storage.get(ownerKey)

// Below the first page lies an entry of its own, so that the key reaches that page, too.
const depthNow = () => entryNow()?.depth ?? 0
const note = (depth: number) => void (keys[depth] = navigation?.currentEntry?.key)

function travel(depth: number) {
  travelling = window.setTimeout(() => {
    doubtfulUntil = Date.now() + 1000
    arrived()
  }, frames || hasLeftSteps ? 300 : 3000)
  const key = keys[depth]
  if (!navigation || !key) return history.go(depth - depthNow())
  const { committed, finished } = navigation.traverseTo(key)
  for (const end of [committed, finished]) end.catch(() => {})
}

function arrived() {
  clearTimeout(travelling)
  travelling = 0
  followPages()
}

/** Brings history and address bar in line with the open pages. */
export function followPages() {
  const addresses = track.addresses()
  const wanted = addresses.length
  const shown = document.querySelectorAll('iframe').length
  if (shown < frames) hasLeftSteps = true
  frames = shown
  if (travelling || !wanted) return
  // From the entry below, a new one takes the place of all that the web page has left.
  const target = hasLeftSteps && navigation && depthNow() >= wanted ? wanted - 1 : wanted
  if (depthNow() > target && ++attempts < 20) return travel(target)
  attempts = 0
  hasLeftSteps = false
  const writtenFor = storage.get<string>(ownerKey)
  for (let depth = depthNow() + 1; depth <= wanted; depth++) {
    history.pushState({ depth, writtenFor } satisfies Entry, '', addresses[depth - 1])
    note(depth)
  }
  history.replaceState({ depth: wanted, writtenFor } satisfies Entry, '', addresses.at(-1))
  note(wanted)
}

/** What the back key does on the first page: a browser leaves the app, a native shell sends it to the background. */
let leave = () => history.back()
export const onLeaving = (run: () => void) => void (leave = () => {
  followPages()
  run()
})

async function onHistory({ state }: PopStateEvent) {
  if (travelling || Date.now() < doubtfulUntil) return arrived()
  const top = track.addresses().length
  if (!state) {
    // Typed into the address bar, or a link: start again.
    history.replaceState({ depth: top + 1 } satisfies Entry, '')
    return location.reload()
  }
  const { depth } = state as Entry
  if (depth >= top) return followPages() // forward leads to pages that are closed
  if (!(await track.back(top - depth))) return travel(top)
  if (top === 1) leave()
}

export function startHistory(given: Track) {
  track = given
  if (!history.state) history.replaceState({ depth: 0 } satisfies Entry, '')
  note(depthNow())
  addEventListener('popstate', event => void onHistory(event))
}
