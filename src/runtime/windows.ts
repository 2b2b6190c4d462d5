import builtPages from 'virtual:built-pages'
import {
  type Component, type InjectionKey, type ShallowRef,
  computed, inject, markRaw, nextTick, onBeforeUnmount, onMounted, reactive, shallowReactive, shallowRef, watch,
} from 'vue'
import { type Frame, frameOf, launchPage, routes, tabItems } from '@/pages'
import {
  type Address, type PageQuery, type QueryInput, readAddress, resolveRoute, toQuery, writeAddress,
} from './address'
import { fetchTogether } from './page-code'
import { answerNo, busy, dropDialogs, followPages, toast } from './dialogs'

/** Who asks a page to close: the phone's key, the arrow of the page's bar, or the app's own call. */
export type BackFrom = 'key' | 'bar' | 'app'
type Moment = 'show' | 'ready' | 'hide'

export interface Page {
  id: number
  route: string
  query: PageQuery
  /** Its query holds a token: it stays out of address bar, history and log. */
  secret: boolean
  frame: Frame
  title: ShallowRef<string>
  component: Component
  isTab: boolean
  moments: Record<Moment, Set<() => void>>
  backHooks: Set<(from: BackFrom) => boolean | void>
  update?: (payload?: unknown) => void
}

export const pageKey: InjectionKey<Page> = Symbol('page')
const isTabRoute = (route: string) => tabItems.some(item => item.route === route)

/** The open pages, the top one last. Tab pages stay alive beside it until a relaunch. */
const stack = shallowRef<Page[]>([])
const tabs = shallowReactive(new Map<string, Page>())
const topPage = () => stack.value.at(-1)

export const openPages = computed(() => [...tabs.values(), ...stack.value.filter(page => !page.isTab)])
/** A page is seen while only transparent pages lie above it. */
export const isSeen = (page: Page) => {
  const at = stack.value.indexOf(page)
  return at >= 0 && stack.value.slice(at + 1).every(above => above.frame.overlay)
}
export const pageStack = () => stack.value.map(({ route, query }) => ({ route, query }))

// ---- moments -------------------------------------------------------------------------------------

let inFront = true
let shownPage: Page | undefined

const run = (page: Page, moment: Moment) => [...page.moments[moment]].forEach(hook => hook())

function setShown(page: Page | undefined) {
  if (page === shownPage) return
  const before = shownPage
  shownPage = page
  if (before) run(before, 'hide')
  if (!page) return
  run(page, 'show')
  run(page, 'ready')
  page.moments.ready.clear()
}

export function appInFront(front: boolean) {
  inFront = front
  setShown(inFront ? topPage() : undefined)
}

function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only a page and its components can ask for their page')
  return page
}

function onMoment(moment: Moment, hook: () => void) {
  const page = usePage()
  page.moments[moment].add(hook)
  onBeforeUnmount(() => void page.moments[moment].delete(hook))
  // A component that comes later hears at once what its page has been told already.
  onMounted(() => {
    if (moment === 'hide' || page !== shownPage) return
    if (moment === 'ready') page.moments.ready.delete(hook)
    hook()
  })
}

/** Each time the page comes to the top, the first time included, and when the app returns to the front. */
export const onPageShow = (hook: () => void) => onMoment('show', hook)
/** Once, after the first show. */
export const onPageReady = (hook: () => void) => onMoment('ready', hook)
export const onPageHide = (hook: () => void) => onMoment('hide', hook)
export const onPageUnload = (hook: () => void) => onBeforeUnmount(hook)

/** Asked before the page closes; true keeps it open. The component created last is asked first. */
export function onPageBack(hook: (from: BackFrom) => boolean | void) {
  const page = usePage()
  page.backHooks.add(hook)
  onBeforeUnmount(() => void page.backHooks.delete(hook))
}

export const usePageQuery = (): PageQuery => usePage().query

/** Sets the title of the standard bar. */
export function usePageTitle() {
  const { title } = usePage()
  return (text: string) => void (title.value = text)
}

/** What the page above may call before it leaves, to have this page take over a change. */
export function onPageUpdate(update: (payload?: unknown) => void) {
  usePage().update = update
}
export function updatePageBelow(payload?: unknown) {
  stack.value.at(-2)?.update?.(payload)
}

/** Closes the calling page, wherever it lies by then, and only it: for "go back" after a wait. */
export function usePageClose() {
  const page = usePage()
  return () => {
    if (page === topPage()) return void goBack()
    if (stack.value.includes(page) && !page.isTab) settle(stack.value.filter(other => other !== page))
  }
}

// ---- opening and closing -------------------------------------------------------------------------

let lastId = 0
type LoadedPage = { default: Component }
/** A network that hangs must not keep the user behind the indicator. */
const longestWait = 20_000
const tooLong = () => new Promise<never>((_, reject) => setTimeout(reject, longestWait, new Error('No answer')))

/** Undefined, after telling the user, when there is no such page or its code does not arrive. */
async function createPage(route: string, query: PageQuery, secret: boolean): Promise<Page | undefined> {
  const load = (builtPages as Record<string, () => Promise<LoadedPage>>)[route]
  if (!load) {
    console.error(routes.has(route) ? 'Page not built yet:' : 'Unknown page:', route)
    toast(routes.has(route) ? '该功能正在建设中' : '页面不存在')
    return
  }
  let endBusy: (() => void) | undefined
  const slow = setTimeout(() => (endBusy = busy()), 400)
  fetchTogether(route)
  try {
    const { default: component } = await Promise.race([load(), tooLong()])
    return {
      id: ++lastId, route, query, secret, component: markRaw(component),
      frame: frameOf(route), title: shallowRef(frameOf(route).bar ?? ''), isTab: isTabRoute(route),
      moments: { show: new Set(), ready: new Set(), hide: new Set() }, backHooks: new Set(),
    }
  } catch (error) {
    console.error('Page did not load:', route, error)
    toast('页面加载失败，请检查网络后重试')
  } finally {
    clearTimeout(slow)
    endBusy?.()
  }
}

/** Makes `pages` the stack and waits until its top page is set up and hears events. */
async function settle(pages: Page[]) {
  if (shownPage !== pages.at(-1)) setShown(undefined)
  stack.value = pages
  followPages(pages.map(({ id }) => id))
  follow()
  await nextTick()
  if (inFront) setShown(topPage())
}

interface OpenOptions {
  secret?: boolean
  /** Called once, when the page has closed and its unload hooks have run. */
  onClose?: () => void
}

function whenClosed(page: Page, run: () => void) {
  const stop = watch(stack, pages => {
    if (pages.includes(page)) return
    stop()
    run()
  }, { flush: 'post' })
}

async function present(
  to: string,
  query: QueryInput,
  { secret = false, onClose }: OpenOptions,
  place: (page: Page) => Page[],
) {
  const opener = topPage()
  const address = readAddress(to)
  const route = resolveRoute(address.route, opener?.route)
  if (isTabRoute(route)) return switchTab(route)
  const page = await createPage(route, { ...address.query, ...toQuery(query) }, secret)
  // The user has tapped twice or gone elsewhere while the page was loading.
  if (!page || opener !== topPage()) return false
  const settled = settle(place(page))
  if (onClose) whenClosed(page, onClose)
  await settled
  return true
}

/** Opens a page above the current one; done when it is set up. False: it could not be opened. */
export const openPage = (route: string, query: QueryInput = {}, options: OpenOptions = {}) =>
  present(route, query, options, page => [...stack.value, page])

/** Opens a page in place of the current one. */
export const replacePage = (route: string, query: QueryInput = {}, options: OpenOptions = {}) =>
  present(route, query, options, page => [...stack.value.slice(0, -1), page])

/** The latest start of a tab or a relaunch: an earlier one that loads longer gives way. */
let latest = 0

async function start(route: string, query: PageQuery, clear: boolean): Promise<boolean> {
  const mine = ++latest
  const page = (!clear && tabs.get(route)) || (await createPage(route, query, false))
  if (!page || mine !== latest) return false
  dropDialogs()
  if (clear) tabs.clear()
  if (page.isTab) tabs.set(route, page)
  await settle([page])
  // Only the launch page may pass an addressed page on to the home tab.
  const wanted = page.isTab ? addressed : undefined
  if (route !== launchPage) addressed = undefined
  if (wanted) await openPage(wanted.route, wanted.query)
  return true
}

/** Closes everything, tabs included, and starts anew with this page. */
export function relaunch(to: string, query: QueryInput = {}): Promise<boolean> {
  const address = readAddress(to)
  return start(resolveRoute(address.route), { ...address.query, ...toQuery(query) }, true)
}

/** Shows a tab page and closes all pages above the tabs. */
export const switchTab = (to: string): Promise<boolean> => start(readAddress(to).route, {}, false)

/**
 * Closes pages: a number of them, or down to the nearest open page of a route (else as far as possible).
 * False when the top page keeps itself open.
 */
export async function goBack(to: number | string = 1, from: BackFrom = 'app'): Promise<boolean> {
  const pages = stack.value
  const keeps = [...(topPage()?.backHooks ?? [])].reverse().some(hook => hook(from) === true)
  if (keeps) return false
  const target = typeof to === 'number'
    ? pages.length - 1 - to
    : pages.slice(0, -1).findLastIndex(page => page.route === resolveRoute(to))
  if (pages.length > 1) await settle(pages.slice(0, Math.max(target, 0) + 1))
  return true
}

// ---- the tab bar ---------------------------------------------------------------------------------

export const tabBar = reactive(tabItems.map(item => ({ ...item, visible: false, badge: '' })))
/** Shows exactly these tab items. */
export const showTabs = (...shown: number[]) => tabBar.forEach((item, index) => (item.visible = shown.includes(index)))
export const setTabBadge = (index: number, badge: string) => void (tabBar[index]!.badge = badge)
/** The tab page on top, or nothing while another page covers the tabs. */
export const currentTab = computed(() => stack.value.filter(page => !page.frame.overlay).at(-1))

// ---- the browser's history follows the stack -----------------------------------------------------

/** A page named by the address at the start; it opens above the first home tab. */
let addressed: Address | undefined
/** Who is signed in has no use for a stored link to these. */
const beforeHome = /^pages\/main-platform\/(init|login)\//
let travelling = 0
let attempts = 0
/** Until then a step that was thought lost may still arrive; it is nobody's key. */
let doubtfulUntil = 0

// Below the first page lies an entry of its own, so that the key reaches that page, too.
const depthNow = () => (history.state as { depth?: number } | null)?.depth ?? 0
const addressOf = (page: Page) => (page.secret || page.route === launchPage ? '#/' : `#${writeAddress(page)}`)

/** A web page shown inside the app adds entries of its own: a step over one ends without an event here. */
let hasFrameEntries = false

function travel(steps: number) {
  travelling = window.setTimeout(() => {
    doubtfulUntil = Date.now() + 1000
    arrived()
  }, hasFrameEntries ? 300 : 3000)
  history.go(steps)
}

function arrived() {
  clearTimeout(travelling)
  travelling = 0
  follow()
}

function follow() {
  const wanted = stack.value.length
  hasFrameEntries ||= document.querySelector('iframe') !== null
  if (travelling || !wanted) return
  if (depthNow() > wanted && ++attempts < 20) return travel(wanted - depthNow())
  attempts = 0
  for (let depth = depthNow() + 1; depth <= wanted; depth++) {
    history.pushState({ depth }, '', addressOf(stack.value[depth - 1]!))
  }
  history.replaceState({ depth: wanted }, '', addressOf(topPage()!))
}

async function onHistory({ state }: PopStateEvent) {
  if (travelling || Date.now() < doubtfulUntil) return arrived()
  const top = stack.value.length
  if (!state) {
    // Typed into the address bar: start again from there.
    history.replaceState({ depth: top + 1 }, '')
    return location.reload()
  }
  const { depth } = state as { depth: number }
  if (depth >= top) return follow() // forward leads to pages that are closed
  if (answerNo() || !(await goBack(top - depth, 'key'))) return travel(top - depth)
  if (top === 1) history.back() // the first page lets the user leave
}

/** Opens the launch page; a page named by the address follows once the user is in. */
export async function startWindows() {
  const address = readAddress(location.hash)
  if (routes.has(address.route) && !beforeHome.test(address.route)) addressed = address
  if (!history.state) history.replaceState({ depth: 0 }, '')
  addEventListener('popstate', event => void onHistory(event))
  document.addEventListener('visibilitychange', () => appInFront(!document.hidden))
  await relaunch(launchPage)
}
