import { type Component, inject, type InjectionKey, onBeforeUnmount, onMounted } from 'vue'
import type { PageQuery } from './address'
import { busy, confirm, dialogs, dropQuestions, unsay } from './dialogs'

/** Who has a page close: the phone's key, the arrow or a button on the page, or the app, since its work is done. */
export type BackFrom = 'key' | 'bar' | 'app'
type Moment = 'show' | 'ready' | 'hide'

/** What would be lost with a page. */
export interface Loss {
  /** What the user is asked before, nothing while there is none to lose; true: about what he has typed. */
  text: () => string | boolean | undefined
  /**
   * Stores it without a question. Where that rejects, he has been told why, and the page stays, each time anew: what he
   * may leave undone does not reject.
   */
  store?: () => Promise<unknown>
  confirmText?: string
  cancelText?: string
}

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
  losses: Set<Loss>
  /** What was sent from it last got no answer: it may have been done. */
  isInDoubt?: boolean
  /** As its bar says. */
  title?: string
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

// ---- what would be lost ------------------------------------------------------------------------

const lossesOf = (pages: Page[]) => pages.flatMap(({ losses }) => [...losses]).filter(({ text }) => text())
export const wouldLose = (pages: Page[]) => lossesOf(pages).length > 0

/** What takes longer is asked about. */
const longestStore = 4000

/**
 * Whether pages may go, on whatever way the user has taken: what can be stored is waited for, and he is asked about the
 * rest. `told` is what he has just been told: the question's title.
 */
export async function mayGo(pages: Page[], told = ''): Promise<boolean> {
  const storing = lossesOf(pages).flatMap(({ store }) => (store ? [store()] : []))
  if (storing.length) {
    // One answer for all: who has tapped several results need not go back once for each that fails.
    const hasFailed = Promise.allSettled(storing).then(all => all.some(({ status }) => status === 'rejected'))
    const tooLong = new Promise<false>(resolve => setTimeout(resolve, longestStore, false))
    const endBusy = busy('正在保存...')
    const mustStay = await Promise.race([hasFailed, tooLong])
    endBusy()
    if (mustStay) return false
  }
  const losses = lossesOf(pages)
  const loss = losses.findLast(({ text }) => text() !== true) ?? losses[0]
  const holder = loss && pages.find(page => page.losses.has(loss))
  if (!holder) return true
  // He may have to sign in meanwhile: then his pages wait for him.
  if (pages.every(({ id }) => id !== dialogs.page)) return false
  // The way that he has taken last counts, as when he taps one message after the other.
  dropQuestions()
  if (told) unsay(told)
  const { confirmText = '仍然离开', cancelText = '留下' } = loss
  const text = loss.text()
  const typed = holder.isInDoubt ? '没有收到答复，可能已经提交，确定离开吗？' : '填写的内容尚未保存，确定离开吗？'
  // Of a page that he doesn't see he reads which one it is.
  const title = told || (holder.id !== dialogs.page && holder.title)
  return confirm(typeof text === 'string' ? text : typed, { confirmText, cancelText, ...(title && { title }) })
}

/** What is being sent belongs to the page on top until it has ended. */
export function holdPage(sent: Promise<boolean>): Promise<boolean> {
  const losses = shownPage?.losses
  const loss: Loss = {
    text: () => '刚才的操作尚未保存，确定离开吗？',
    async store() {
      if (!(await sent)) throw new Error('Not stored')
    },
  }
  losses?.add(loss)
  return sent.finally(() => losses?.delete(loss))
}

export const usePageQuery = (): PageQuery => usePage().query

/** What the page above may call before it leaves, to have this page take over a change. */
export function onPageUpdate(update: (payload?: unknown) => void) {
  usePage().update = update
}
