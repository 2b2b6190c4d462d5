import { computed, nextTick, shallowReactive, shallowRef, watch } from 'vue'
import type { RouteOf } from '@/pages'
import { launchPage } from '@/tabs'
import {
  type Address, isOpenToLinks, isWayIn, linkedPage, type PageQuery, type QueryInput, readAddress, resolveRoute, toQuery,
  writeAddress,
} from './address'
import { answerNo, busyTexts, coverBusy, dialogs, dropQuestions, showSheetsOf, uncoverBusy } from './dialogs'
import { events } from './events'
import { followPages, isOwnAddress, startHistory } from './history'
import { createPage, givePages, isTabRoute } from './page-code'
import { type BackFrom, isShown, mayGo, type Page, setShown, usePage, wouldLose } from './page'

/** The open pages, the top one last. Tab pages stay alive beside it until a relaunch. */
const stack = shallowRef<Page[]>([])
const tabs = shallowReactive(new Map<string, Page>())
const topPage = () => stack.value.at(-1)
/** The pages that are out of reach until the user has signed in again. */
let covered: Page[] = []
const stillCovered = () => stack.value.filter(page => covered.includes(page))

export const openPages = computed(() => [...tabs.values(), ...stack.value.filter(page => !page.isTab)])
/** A page is seen while only transparent pages lie above it. */
export const isSeen = (page: Page) => {
  const at = stack.value.indexOf(page)
  return at >= 0 && stack.value.slice(at + 1).every(above => above.isOverlay)
}
/** The tab page on top, or nothing while another page covers the tabs. */
export const currentTab = computed(() => stack.value.filter(page => !page.isOverlay).at(-1))
export const pageStack = () => stack.value.map(({ route, query }) => ({ route, query }))

let inFront = true
export function appInFront(front: boolean) {
  inFront = front
  setShown(inFront ? topPage() : undefined)
}

const updateBelow = (page: Page, payload?: unknown) => stack.value[stack.value.indexOf(page) - 1]?.update?.(payload)
/** Has the page below the calling one take over a change, wherever both lie by then. */
export function usePageBelow() {
  const page = usePage()
  return (payload?: unknown) => updateBelow(page, payload)
}

/**
 * For what is sent from the page on top: tells it whether that is in doubt, since no answer came. The page itself and
 * the one below then show what has become of it.
 */
export function doubtsOfPage() {
  const page = topPage()
  return (isInDoubt: boolean) => {
    if (!page) return
    page.isInDoubt = isInDoubt
    if (!isInDoubt) return
    events.emit('pageDoubted', page.id)
    updateBelow(page)
  }
}

/**
 * Closes the calling page, wherever it lies by then, and only it: for "go back" after a wait. `to` is that of `goBack`,
 * counted from the calling page.
 */
export function usePageClose(to: number | string = 1) {
  const page = usePage()
  return () => {
    if (page === topPage() && !covered.includes(page)) return void goBack(to, 'app')
    const at = stack.value.indexOf(page)
    if (at < 1) return
    const below = stack.value.slice(0, at + 1)
    void settle([...below.slice(0, Math.max(placeOf(to, below), 0) + 1), ...stack.value.slice(at + 1)])
  }
}

// ---- opening and closing -------------------------------------------------------------------------

/** Makes `pages` the stack and waits until its top page is set up and hears events. */
async function settle(pages: Page[]) {
  // A question is about the page that it was asked above.
  if (topPage() !== pages.at(-1)) dropQuestions()
  if (!isShown(pages.at(-1))) setShown(undefined)
  stack.value = pages
  showSheetsOf(pages.map(({ id }) => id))
  await nextTick()
  followPages()
  if (inFront) setShown(topPage())
}

interface OpenOptions {
  secret?: boolean
  /** Called once, when the page has closed and its unload hooks have run. */
  onClose?: () => void
  /** It is there at once, as the next tab of a page would be. */
  still?: boolean
}
/** Nothing slides while this holds. */
export const stillness = { holds: false }

function whenClosed(page: Page, run: () => void) {
  const stop = watch(stack, pages => {
    if (pages.includes(page)) return
    stop()
    run()
  }, { flush: 'post' })
}

/** Whether the user is still where he was: he may have tapped twice, gone elsewhere, or have to sign in first. */
function stays() {
  const [top, below] = [topPage(), covered]
  return () => top === topPage() && below === covered
}

async function present(
  to: string, query: QueryInput, { secret = false, onClose, still = false }: OpenOptions, place: (page: Page) => Page[],
  opener = topPage(), isWanted = stays(),
) {
  const address = readAddress(to)
  const route = resolveRoute(address.route, opener?.route)
  // All others would close with it.
  if (isTabRoute(route))
    return !covered.length && (await mayGo(stack.value.filter(({ isTab }) => !isTab))) && start(route, {}, false)
  // A tap meant for the new page must not land on this one.
  dialogs.opening++
  const page = await createPage(route, { ...address.query, ...toQuery(query) }, { secret, mayStay: true })
    .finally(() => dialogs.opening--)
  if (!page || !isWanted()) return false
  stillness.holds = still
  const settled = settle(place(page))
  if (onClose) whenClosed(page, onClose)
  await settled
  stillness.holds = false
  return true
}

/** Opens a page above the current one; done when it is set up. False: it could not be opened. */
export const openPage =
  <To extends string>(route: To & RouteOf<To>, query: QueryInput = {}, options: OpenOptions = {}) =>
    present(route, query, options, page => [...stack.value, page])

/** Opens a page in place of the current one, if the user may leave that. */
export async function replacePage<To extends string>(
  route: To & RouteOf<To>, query: QueryInput = {}, options: OpenOptions = {},
) {
  const mine = topPage()!
  return (await mayGo([mine])) && mine === topPage()
    && present(route, query, options, page => [...stack.value.slice(0, -1), page])
}

/**
 * Whether the user is still on the calling page and no other is on its way: to be asked before a question or a sheet
 * that follows an answer, which would open above whatever he sees by then.
 */
export function useIsOnTop() {
  const mine = usePage()
  return () => mine === topPage() && !dialogs.opening
}

/** Opens a page above the calling one, and above no other: for what follows an answer that nobody waits for. */
export function usePageOpen() {
  const mine = usePage()
  return async <To extends string>(route: To & RouteOf<To>, query: QueryInput = {}, options: OpenOptions = {}) =>
    mine === topPage() && openPage<string>(route, query, options)
}

/**
 * Opens a page in place of the calling one, wherever that lies by then. If it can't be opened the calling one closes
 * all the same: what it was for is done.
 */
export function usePageReplace() {
  const mine = usePage()
  const close = usePageClose()
  const place = (page: Page) => {
    // Below a sign-in it waits as the other did.
    if (covered.includes(mine)) covered.push(page)
    return stack.value.map(one => (one === mine ? page : one))
  }
  return async <To extends string>(route: To & RouteOf<To>, query: QueryInput = {}) => {
    const isOpen = await present(route, query, {}, place, mine, () => stack.value.includes(mine))
    if (!isOpen) close()
    return isOpen
  }
}

/** The latest start of a tab or a relaunch: an earlier one that loads longer gives way. */
let latest = 0

const freshStarts = new Set<() => void>()
/** Runs whenever everything starts anew, to drop what is under way. */
export const onFreshStart = (run: () => void) => void freshStarts.add(run)
const startFresh = () => freshStarts.forEach(run => run())
onFreshStart(() => busyTexts.clear())

async function start(route: string, query: PageQuery, clear: boolean): Promise<boolean> {
  // Before he has signed in, no tab leads past the pages that wait for him.
  if (!clear && covered.length) return false
  const mine = ++latest
  const page = (!clear && tabs.get(route)) || (await createPage(route, query))
  if (!page || mine !== latest) return false
  // The ways to sign in take turns above what waits for the user.
  const kept = isWayIn(route) ? stillCovered() : []
  if (!kept.length) covered = []
  if (clear && !kept.length) {
    startFresh()
    tabs.clear()
  }
  if (page.isTab) tabs.set(route, page)
  await settle([...kept, page])
  // Only the launch page may pass an addressed page on to the home tab.
  const wanted = page.isTab ? addressed : undefined
  if (route !== launchPage) addressed = undefined
  if (wanted) await present(wanted.route, wanted.query, {}, above => [...stack.value, above])
  return true
}

/** Closes everything, tabs included, and starts anew with this page. */
export function relaunch<To extends string>(to: To & RouteOf<To>, query: QueryInput = {}): Promise<boolean> {
  const address = readAddress(to)
  return start(resolveRoute(address.route), { ...address.query, ...toQuery(query) }, true)
}

/** Shows a tab page and closes all pages above the tabs. */
export const switchTab = <To extends string>(to: To & RouteOf<To>): Promise<boolean> =>
  start(readAddress(to).route, {}, false)

/** Lays a sign-in page over all that is open; no way leads back below it but `uncover`. */
export async function cover(route: string): Promise<boolean> {
  if (covered.length) return true
  // From now on no other page opens, also one that is on its way already.
  covered = [...stack.value]
  const page = await createPage(route, {})
  if (page) {
    coverBusy()
    await settle([...stillCovered(), page])
  } else covered = []
  return Boolean(page)
}
/** Gives the user his pages back; false when none wait. */
export async function uncover() {
  const pages = stillCovered()
  covered = []
  if (!pages.length) return false
  uncoverBusy()
  await settle(pages)
  return true
}
/** Whether the user is on his way in. */
export const isBeforeHome = () => isWayIn(topPage()?.route ?? '')

/** Where the page lies that a way back from the last of `pages` leads to; -1 for none. */
const placeOf = (to: number | string, pages: Page[]) => (typeof to === 'number'
  ? pages.length - 1 - to : pages.slice(0, -1).findLastIndex(page => page.route === resolveRoute(to)))

/**
 * The user goes back: a number of pages, or down to the nearest open one of a route (else as far as possible). False
 * when the top page keeps itself open, or he stays. A page whose work is done closes by `usePageClose`, unasked.
 */
export async function goBack(to: number | string = 1, from: BackFrom = 'bar'): Promise<boolean> {
  const pages = stack.value
  const keeps = [...(topPage()?.backHooks ?? [])].reverse().some(hook => hook(from) === true)
  const floor = stillCovered().length
  if (keeps || (floor && pages.length === floor + 1)) return false
  const closing = pages.slice(Math.max(placeOf(to, pages), floor) + 1)
  const close = () => settle(stack.value.filter(page => !closing.includes(page)))
  if (from !== 'app' && wouldLose(closing)) {
    const hasGone = mayGo(closing).then(may => may && close().then(() => true))
    // The key may come again before he has answered.
    return from !== 'key' && hasGone
  }
  if (closing.length) await close()
  return true
}

// ---- the start -----------------------------------------------------------------------------------

/** A page named by the address at the start; it opens above the first home tab. */
let addressed: Address | undefined
const addressOf = (page: Page) => (isOpenToLinks(page.route) && !page.secret ? `#${writeAddress(page)}` : '#/')

/** Opens the launch page; a page named by the address follows once the user is in. */
export async function startWindows(...code: Parameters<typeof givePages>) {
  givePages(...code)
  // A link from outside could have a page act on a query that nobody here has chosen: it leads home.
  if (isOwnAddress() || import.meta.env.MODE === 'development') addressed = linkedPage(location.hash)
  startHistory({
    addresses: () => stack.value.map(addressOf),
    back: async steps => !answerNo() && goBack(steps, 'key'),
  })
  document.addEventListener('visibilitychange', () => appInFront(!document.hidden))
  await relaunch(launchPage)
}
