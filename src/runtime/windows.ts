import { type Component, computed, markRaw, nextTick, reactive, shallowReactive, shallowRef, watch } from 'vue'
import type { RouteOf } from '@/pages'
import { launchPage, tabItems } from '@/tabs'
import {
  type Address, type PageQuery, type QueryInput, readAddress, resolveRoute, toQuery, writeAddress,
} from './address'
import {
  answerNo, busy, busyTexts, coverBusy, dialogs, dropQuestions, showSheetsOf, toast, uncoverBusy,
} from './dialogs'
import { followPages, isOwnAddress, startHistory } from './history'
import { type BackFrom, isShown, mayGo, type Page, setShown, usePage, wouldLose } from './page'

const isTabRoute = (route: string) => tabItems.some(item => item.route === route)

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
 * For what is sent from the page on top: tells it whether that is in doubt, since no answer came. The page below then
 * shows what has become of it.
 */
export function doubtsOfPage() {
  const page = topPage()
  return (isInDoubt: boolean) => {
    if (!page) return
    page.isInDoubt = isInDoubt
    if (isInDoubt) updateBelow(page)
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

type PageCode = Record<string, (() => Promise<{ default: Component }>) | undefined>
/** All that can be opened. */
export interface PageTable {
  /** Of each page that is built. */
  code: PageCode
  routes: Set<string>
  overlayPages: Set<string>
}
/** The pages that a start leads to; the whole table comes after them. */
let firstPages: PageCode = {}
let loadTable: () => Promise<PageTable>
let table: Promise<PageTable> | undefined
export const pageTable = () => (table ??= loadTable().catch((error: unknown) => {
  table = undefined
  throw error
}))

let lastId = 0
/** A network that hangs must not keep the user behind the indicator. */
const longestWait = 20_000
const tooLong = () => new Promise<never>((_, reject) => setTimeout(reject, longestWait, new Error('No answer')))

/** Undefined, after telling the user, when there is no such page or its code does not arrive. */
async function createPage(route: string, query: PageQuery, secret: boolean): Promise<Page | undefined> {
  let endBusy: (() => void) | undefined
  const slow = setTimeout(() => (endBusy = busy()), 400)
  try {
    return await Promise.race([makePage(route, query, secret), tooLong()])
  } catch (error) {
    console.error('Page did not load:', route, error)
    toast('页面加载失败，请检查网络后重试')
  } finally {
    clearTimeout(slow)
    endBusy?.()
  }
}

async function makePage(route: string, query: PageQuery, secret: boolean): Promise<Page | undefined> {
  const isFirst = route in firstPages
  const { code, routes, overlayPages } = isFirst ? { code: firstPages } as PageTable : await pageTable()
  const load = code[route]
  if (!load) {
    console.error(routes.has(route) ? 'Page not built yet:' : 'Unknown page:', route)
    toast(routes.has(route) ? '该功能正在建设中' : '页面不存在')
    return
  }
  const { default: component } = await load()
  return {
    id: ++lastId, route, query, secret, component: markRaw(component),
    isOverlay: !isFirst && overlayPages.has(route), isTab: isTabRoute(route),
    moments: { show: new Set(), ready: new Set(), hide: new Set() }, backHooks: new Set(), losses: new Set(),
  }
}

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
  const page = await createPage(route, { ...address.query, ...toQuery(query) }, secret)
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
  const page = (!clear && tabs.get(route)) || (await createPage(route, query, false))
  if (!page || mine !== latest) return false
  // The ways to sign in take turns above what waits for the user.
  const kept = beforeHome.test(route) ? stillCovered() : []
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
  const page = await createPage(route, {}, false)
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
export const isBeforeHome = () => beforeHome.test(topPage()?.route ?? '')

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

// ---- the tab bar ---------------------------------------------------------------------------------

export const tabBar = reactive(tabItems.map(item => ({ ...item, visible: false, badge: '' })))
/** Shows exactly these tab items. */
export const showTabs = (...shown: number[]) => tabBar.forEach((item, index) => (item.visible = shown.includes(index)))
export const setTabBadge = (index: number, badge: string) => void (tabBar[index]!.badge = badge)
onFreshStart(() => tabBar.forEach(item => (item.badge = '')))
/** The tab page on top, or nothing while another page covers the tabs. */
export const currentTab = computed(() => stack.value.filter(page => !page.isOverlay).at(-1))

// ---- the start -----------------------------------------------------------------------------------

/** A page named by the address at the start; it opens above the first home tab. */
let addressed: Address | undefined
/** Who is signed in has no use for a stored link to these. */
const beforeHome = /^pages\/main-platform\/(init|login)\//
/** These act at once on what their query says, which is nothing for a link from outside. */
const closedToLinks = /^pages\/(plus|main-platform\/module\/(permission|webview))\//
const isClosed = (route: string) => beforeHome.test(route) || closedToLinks.test(route)
const addressOf = (page: Page) => (page.secret || isClosed(page.route) ? '#/' : `#${writeAddress(page)}`)

/** The page that a link names, if links may lead there. One with steps up could reach what is closed to them. */
export function linkedPage(hash: string): Address | undefined {
  const address = readAddress(hash)
  return address.route && !address.route.includes('.') && !isClosed(address.route) ? address : undefined
}

/** Opens the launch page; a page named by the address follows once the user is in. */
export async function startWindows(first: PageCode, load: typeof loadTable) {
  firstPages = first
  loadTable = load
  // A link from outside could have a page act on a query that nobody here has chosen: it leads home.
  if (isOwnAddress() || import.meta.env.MODE === 'development') addressed = linkedPage(location.hash)
  startHistory({
    addresses: () => stack.value.map(addressOf),
    back: async steps => !answerNo() && goBack(steps, 'key'),
  })
  document.addEventListener('visibilitychange', () => appInFront(!document.hidden))
  await relaunch(launchPage)
}
