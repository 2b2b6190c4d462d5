import { type Component, markRaw } from 'vue'
import { tabItems } from '@/tabs'
import type { PageQuery } from './address'
import { busy, toast } from './dialogs'
import type { Page } from './page'

export type PageCode = Record<string, (() => Promise<{ default: Component }>) | undefined>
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
export function givePages(first: PageCode, load: typeof loadTable) {
  firstPages = first
  loadTable = load
}

export const isTabRoute = (route: string) => tabItems.some(item => item.route === route)

let lastId = 0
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

/** A network that hangs must not keep the user behind the indicator. */
const longestWait = 20_000
const tooLong = () => new Promise<never>((_, reject) => setTimeout(reject, longestWait, new Error('No answer')))

interface PageOptions {
  secret?: boolean
  /** The back key ends the wait for it: the user stays where he is. */
  mayStay?: boolean
}
/** Undefined when he stays, or, after telling him, when there is no such page or its code does not arrive. */
export async function createPage(route: string, query: PageQuery, { secret = false, mayStay }: PageOptions = {}) {
  let slow = 0
  let endBusy: (() => void) | undefined
  const left = new Promise<undefined>(leave => {
    slow = window.setTimeout(() => (endBusy = busy(undefined, mayStay ? () => leave(undefined) : undefined)), 400)
  })
  try {
    return await Promise.race([makePage(route, query, secret), tooLong(), left])
  } catch (error) {
    console.error('Page did not load:', route, error)
    toast('页面加载失败，请检查网络后重试')
  } finally {
    clearTimeout(slow)
    endBusy?.()
  }
}
