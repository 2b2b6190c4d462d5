import { type Component, inject, type InjectionKey, onBeforeUnmount, onMounted } from 'vue'
import type { PageQuery } from './address'

/** Who asks a page to close: the phone's key, the arrow of the page's bar, or the app's own call. */
export type BackFrom = 'key' | 'bar' | 'app'
type Moment = 'show' | 'ready' | 'hide'

export interface Page {
  id: number
  route: string
  query: PageQuery
  /** Its query holds a token: it stays out of address bar, history and log. */
  secret: boolean
  /** It lets the page below show through. */
  isOverlay: boolean
  component: Component
  isTab: boolean
  moments: Record<Moment, Set<() => void>>
  backHooks: Set<(from: BackFrom) => boolean | void>
  update?: (payload?: unknown) => void
}

/** The page that a component belongs to; a sheet belongs to the page that it was opened from. */
export const pageKey: InjectionKey<Page> = Symbol('page')

export function usePage(): Page {
  const page = inject(pageKey)
  if (!page) throw new Error('Only a page and its components can ask for their page')
  return page
}

let shownPage: Page | undefined

/** One that fails keeps neither the others nor the next page from going on. */
function run(page: Page, moment: Moment) {
  for (const hook of [...page.moments[moment]]) {
    try {
      hook()
    } catch (error) {
      console.error(`Failed at "${moment}" of`, page.route, error)
    }
  }
}

/** Tells the former page that it is covered, and this one that it is seen. */
export function setShown(page: Page | undefined) {
  if (page === shownPage) return
  const before = shownPage
  shownPage = page
  if (before) run(before, 'hide')
  if (!page) return
  run(page, 'show')
  run(page, 'ready')
  page.moments.ready.clear()
}
export const isShown = (page: Page | undefined) => page === shownPage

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

/** What the page above may call before it leaves, to have this page take over a change. */
export function onPageUpdate(update: (payload?: unknown) => void) {
  usePage().update = update
}
