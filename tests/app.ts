import { onTestFinished, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { type Component, h, watch } from 'vue'
import { demo } from '@demo/app'
import { accounts, newToken, userRecordOf } from '@demo/people'
import { resetDemo } from '@demo/store'
import { mountApp } from '@/mount'
import {
  dialogs, fileDialog, glance, openPage, openSheet, phone, type QueryInput, relaunch, uncover,
} from '@/runtime'
import { homeTabOf, saveToken, saveUser } from '@/utils'
import { receive } from '@/utils/session'
import { launchPage } from '@/tabs'

/** A request that went out, as a test looks at it. */
export interface Sent {
  method: string
  path: string
  query: Record<string, string>
  body: unknown
  headers: Headers
}

type Answer = Response | Promise<Response> | object
const answers = new Map<string, (sent: Sent) => Answer | undefined>()
let sent: Sent[] = []

/** The requests so far whose path ends in `end`. */
export const requests = (end = '') => sent.filter(({ path }) => path.endsWith(end))

/**
 * Answers requests whose path ends in `end` in place of the stand-in back end: with a whole body, a
 * `Response` (or a promise of one), or what a function makes of the request (nothing: the usual answer).
 */
export function reply(end: string, answer: Answer | ((sent: Sent) => Answer | undefined)) {
  answers.set(end, typeof answer === 'function' ? (answer as (sent: Sent) => Answer) : () => answer)
}
/** The network fails for such requests. */
export const breakNetwork = (end: string) => reply(end, () => Promise.reject(new TypeError('Failed to fetch')))
/** The back end does what such requests ask for, and the answer gets lost on its way. */
export const loseAnswer = (end: string) => reply(end, () => lost)
const lost = {}

/** Holds back the answers to such requests, the usual ones or `body`, until what it returns is called. */
export function delay(end: string, body?: object) {
  let letGo = () => {}
  const wait = new Promise<void>(resolve => (letGo = resolve))
  reply(end, () => wait.then(() => body && Response.json(body)))
  return letGo
}

const readBody = (text: string, type: string) =>
  text
  && (type.includes('json')
    ? (JSON.parse(text) as unknown)
    : type.includes('urlencoded')
      ? Object.fromEntries(new URLSearchParams(text))
      : text)

const realFetch = window.fetch.bind(window)
window.fetch = async (input, init) => {
  const request = new Request(input, init)
  const { pathname, searchParams, origin } = new URL(request.url)
  if (origin !== location.origin || !/^\/(api|iot-|preview|mp-static|jpaas|idp|obs|reverse_geocoding)/.test(pathname))
    return realFetch(input, init)
  const type = request.headers.get('content-type') ?? ''
  const one: Sent = {
    method: request.method, path: pathname, query: Object.fromEntries(searchParams), headers: request.headers,
    body: typeof init?.body === 'string' ? readBody(init.body, type) : init?.body,
  }
  sent.push(one)
  const rule = [...answers].reverse().find(([end]) => pathname.endsWith(end))
  const stopped = new Promise<never>((_, reject) =>
    request.signal.addEventListener('abort', () => reject(request.signal.reason as Error)))
  const answer = await Promise.race([rule?.[1](one), stopped])
  if (answer === lost) {
    await demo.fetch(request)
    throw new TypeError('Failed to fetch')
  }
  if (answer) return answer instanceof Response ? answer.clone() : Response.json(answer)
  return demo.fetch(request)
}

/** What messages have said since the last tap: on a busy machine one may have gone before a test looks. */
let said: string[] = []
watch(() => dialogs.message, message => void (message && said.push(...message.lines)), { flush: 'sync' })

/** All tests of a file share a document: in place of a new one, everything in it closes. */
phone.restart = async last => {
  await last
  await uncover()
  return relaunch(launchPage)
}

let mounted = false
async function mountOnce() {
  if (mounted) return
  mounted = true
  const root = document.body.appendChild(document.createElement('div'))
  root.id = 'app'
  await mountApp(root)
}

/**
 * Somebody signs in on this phone and sees his home tab; the back end stays as it is. Where the app would start anew,
 * the pages of the former user only close.
 */
export async function signInAs(name: string) {
  const account = accounts.find(one => one.account === name)!
  void receive(userRecordOf(account))
  saveToken(newToken(account))
  saveUser({ ...userRecordOf(account) })
  await relaunch(homeTabOf(userRecordOf(account)))
}

/** A fresh phone and a fresh back end; as one of the accounts, the page opens above the home tab. */
export async function openApp(route = '', { as = '', query = {} }: { as?: string; query?: QueryInput } = {}) {
  answers.clear()
  // That of the last test would pass for this one's.
  dialogs.message = null
  said = []
  localStorage.clear()
  if (as || route) {
    localStorage.setItem('__FIRST_LAUNCH_FLAG1', '"true"')
    localStorage.setItem('__IS_AGREE_PRIVACY1', '"true"')
  }
  resetDemo()
  glance.ms = 0 // a test knows what comes up
  await mountOnce()
  if (as) await signInAs(as)
  else await relaunch(route || 'pages/main-platform/init/init', query)
  sent = []
  if (as && route) await openPage(route, query)
}

const isShown = (element: Element) => element.checkVisibility({ visibilityProperty: true })

const lastPlaces = new WeakMap<Element, string>()
/** Since the last look. Scrolling to something that slides in would push its slide out of place. */
function standsStill(element: Element) {
  const { left, top } = element.getBoundingClientRect()
  const place = `${left},${top}`
  const isStill = lastPlaces.get(element) === place
  lastPlaces.set(element, place)
  return isStill
}

/** Not below a sheet or an indicator. */
function isWithinReach(element: Element) {
  element.scrollIntoView({ block: 'nearest' })
  const { left, top, width, height } = element.getBoundingClientRect()
  const above = document.elementFromPoint(left + width / 2, top + height / 2)
  return above !== null && (above.contains(element) || element.contains(above))
}

/** Which of several matches is meant: the last one, unless told otherwise. */
interface Which {
  first?: boolean
  /** A text beside it, as a card's title: only the smallest block that has both counts. */
  within?: string
}

/** The last shown element with this text, label or placeholder: the whole text first, then a part of it. */
export function find(
  text: string, holds: (element: Element) => boolean = () => true, { first, within }: Which = {},
): HTMLElement | undefined {
  const named = (element: Element) => [element.getAttribute('aria-label'), element.getAttribute('placeholder')]
  const own = (element: Element) =>
    [...element.childNodes]
      .filter(node => node.nodeType === Node.TEXT_NODE).map(node => node.textContent).join('').trim()
  let block = document.querySelector<HTMLElement>('#app')
  if (within) {
    block = find(within)?.parentElement ?? null
    while (block && !block.textContent.includes(text) && !block.querySelector(`[aria-label="${text}"]`))
      block = block.parentElement
  }
  const shown = [...block?.querySelectorAll<HTMLElement>('*') ?? []].filter(isShown)
  if (first) shown.reverse()
  const last = (matches: (element: HTMLElement) => boolean) =>
    shown.findLast(element => matches(element) && holds(element))
  return last(element => own(element) === text || named(element).includes(text))
    ?? last(element => own(element).includes(text))
    ?? last(element => element.children.length < 6 && element.textContent.trim() === text)
}

export async function until<T>(look: () => T | undefined | null | false, what: string, wait = 20_000): Promise<T> {
  for (const end = Date.now() + wait; Date.now() < end; await new Promise(resolve => setTimeout(resolve, 20))) {
    const found = look()
    if (found) return found
  }
  throw new Error(
    `Not within ${wait} ms: ${what}\nOn the screen: ${document.querySelector<HTMLElement>('#app')!.innerText.slice(0, 800)}`,
  )
}

/** Also a message that has gone by now. */
export const see = (text: string, wait?: number) =>
  until(() => find(text) ?? (said.some(line => line.includes(text)) && document.body), `"${text}" is shown`, wait)
export const seeNot = (text: string, wait?: number) => until(() => !find(text), `"${text}" is not shown`, wait)
/** Acts on this very element: the browser is told by a mark, since texts may stand twice. */
async function on(element: HTMLElement, act: (element: HTMLElement) => Promise<void>) {
  element.dataset.testid = 'here'
  await act(element).finally(() => delete element.dataset.testid)
}

export async function tap(text: string, which?: Which) {
  for (let limit = 2000; ; limit *= 2) {
    const element = await until(() => {
      let isMoving = false
      const found = find(text, candidate => (isMoving = !standsStill(candidate)) || isWithinReach(candidate), which)
      return !isMoving && found
    }, `"${text}" can be tapped`)
    let hasArrived = false
    said = []
    element.addEventListener('click', () => (hasArrived = true), { capture: true, once: true })
    try {
      return await on(element, () => userEvent.click(element, { timeout: limit }))
    } catch {
      // On a busy machine the answer may be late, or the element have gone before the tap: then it is looked for again.
      if (hasArrived) return
    }
  }
}
/** A hasty thumb taps once more at the same place: that hits whatever stands there by then. */
export async function tapTwice(text: string, which?: Which) {
  let position = { x: 0, y: 0 }
  addEventListener('click', ({ clientX: x, clientY: y }) => (position = { x, y }), { capture: true, once: true })
  await tap(text, which)
  await new Promise(resolve => setTimeout(resolve, 200))
  glance.ms = Infinity // however busy the machine is
  await userEvent.click(document.body, { position, force: true })
  glance.ms = 0
}
/** Types into the field with this placeholder or label, in place of what stands there. */
export const type = async (field: string, text: string) =>
  on(await until(() => find(field), `"${field}" can be filled in`), element => userEvent.fill(element, text))

/** Pulls the topmost page down and lets go; what it loads is not waited for. */
export function pull() {
  const track = [...document.querySelectorAll('.van-pull-refresh__track')].filter(isShown).at(-1)!
  // The margin of a first row may stand above the track.
  track.parentElement!.scrollIntoView()
  for (const [type, clientY] of Object.entries({ touchstart: 0, touchmove: 400, touchend: 400 })) {
    const touch = new Touch({ identifier: 1, target: track, clientY })
    track.dispatchEvent(new TouchEvent(type, {
      touches: [touch], changedTouches: [touch], bubbles: true, cancelable: true,
    }))
  }
}

/** All waits take a tenth of their time, until this test has ended. */
export function hurry() {
  const { setTimeout: later, setInterval: repeat } = window
  const spies = [
    vi.spyOn(window, 'setTimeout')
      .mockImplementation(((run: () => void, ms = 0) => later(run, ms / 10)) as typeof setTimeout),
    vi.spyOn(window, 'setInterval').mockImplementation(
      ((run: () => void, ms = 0, ...rest: unknown[]) => repeat(run, ms / 10, ...rest)) as typeof setInterval,
    ),
  ]
  onTestFinished(() => spies.forEach(spy => spy.mockRestore()))
}

/** Swipes the card with this text to the left. */
export async function swipe(text: string) {
  const target = await see(text)
  for (const [kind, clientX] of Object.entries({ touchstart: 300, touchmove: 100, touchend: 100 })) {
    const touch = new Touch({ identifier: 1, target, clientX, clientY: 200 })
    target.dispatchEvent(new TouchEvent(kind, { touches: [touch], bubbles: true, cancelable: true }))
  }
}

/**
 * What the phone's file dialogs answer from now on. A photo field opens one by two taps: "添加图片", then
 * "从相册选择照片".
 */
export const holdFiles = (...files: File[]) => void (fileDialog.open = () => Promise.resolve(files))

/** What a camera writes into its photos: a directory with the way to another, which holds the time. */
function takenAt(time: string) {
  const data = new DataView(new ArrayBuffer(74))
  const words = [
    0xffe1, 72, 0x4578, 0x6966, 0, 0x4d4d, 42, 0, 8, 1, 0x8769, 4, 0, 1, 0, 26, 0, 0, 1, 0x9003, 2, 0, 20, 0, 44, 0, 0,
  ]
  words.forEach((word, index) => data.setUint16(index * 2, word))
  const text = new TextEncoder().encode(time.replaceAll('-', ':'))
  new Uint8Array(data.buffer).set(text, 10 + 44)
  return data.buffer
}

/** A small real photo; with a time ("2026-12-22 08:00:00") it says when it was taken. */
export async function photo(name = 'photo.jpg', colour = '#3175fc', taken = '') {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1000, height: 800 })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = colour
  pen.fillRect(0, 0, 1000, 800)
  const blob = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg'))
  const parts = taken ? [blob!.slice(0, 2), takenAt(taken), blob!.slice(2)] : [blob!]
  return new File(parts, name, { type: 'image/jpeg' })
}

/** Shows a component by itself, above the home tab. */
export const show = (component: Component, props: object = {}) =>
  void openSheet({ render: () => h('div', { class: 'bg-white p-24' }, h(component, props)) })
