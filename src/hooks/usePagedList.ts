import { nextTick, onBeforeUnmount, reactive, shallowRef, watch } from 'vue'
import { silently } from '@/api/http'
import { events, onAppEvent, onPageHide, onPageShow, usePage } from '@/runtime'
import { useSpending } from './spending'
import { explain, lackOf, onceBack, whyOf } from './submit'
import type { Narrowing } from './useFilters'

export interface PagedListOptions<Row, Reply, Query> {
  /** A reply that is nothing is an empty list. */
  fetch: (page: number, query: Query) => Promise<Reply>
  /** What is asked for; copied at each reload, so that later pages use that of the first. */
  query?: () => Query
  /**
   * Of `useFilters`. Where nothing is found the user may clear them. Others load the list anew, unless it is lazy or
   * sends no `query`.
   */
  filters?: Narrowing
  rows: (reply: Reply) => Row[] | null | undefined
  /** What tells that more follow: the number of all rows … */
  total?: (reply: Reply) => number | string | null | undefined
  /** … or a rule of the list's own. Without either, a full page does. */
  more?: (reply: Reply, page: number, rows: Row[]) => boolean
  /** Rows a page. */
  size?: number
  /**
   * Which rows are shown, where the phone filters, at once when what it reads changes: whether more follow is judged
   * by those that arrived.
   */
  shows?: (row: Row, query: Query) => boolean
  /**
   * The next page comes only when the user himself scrolls to the end, as where a load clears what he has ticked, or
   * only when he taps there.
   */
  byHand?: boolean | 'tap'
  /** Each page holds all rows up to its end, as where the size grows. */
  replace?: boolean
  /**
   * Tells rows apart: what a page repeats of those before it is dropped, unless the key is a list. A row that has only
   * changed can be tapped at once, as by its `id`. Where parts of a row have buttons of their own, the key names them.
   */
  key?: (row: Row) => unknown
  /** Starts the list anew when it changes: a tab, a kind. Its rows go at once. */
  on?: () => unknown
  /** Loads only when told to; a function: while that holds, as until a right arrives. */
  lazy?: boolean | (() => boolean)
  /**
   * Loads again whenever the page is shown again, or nobody knows whether what was sent from it was done, and keeps the
   * user's place: what he has handled is gone.
   */
  fresh?: boolean
  /** Where an earlier visit ended: as many pages, or at once the rows that it kept. */
  start?: { pages: number; rows?: Row[] }
  /** Runs after each page that arrived, also one that is nothing. */
  after?: (reply: Reply | undefined, page: number) => void
}

/** What `<paged-list>` shows. */
export interface PagedList<Row> {
  rows: Row[]
  isLoading: boolean
  isRefreshing: boolean
  /** The last page asked for did not arrive; it is asked for again. */
  isFailed: boolean
  /** A reload did not arrive: the rows are those of before. */
  isStale: boolean
  /** No row can be tapped: they are out of date after an action, or others have just taken their places. */
  isSpent: boolean
  /** Why, for the user. */
  why: string
  hasMore: boolean
  /** The first page has arrived. */
  isReady: boolean
  byHand: boolean | 'tap'
  filters?: Narrowing
  /**
   * Starts anew at page 1; the rows stay until it arrives, unless `clear` is set. `pull`: the user has
   * pulled. `keep`: asks for as many pages as are shown, so that who comes back finds his place, and for what was
   * asked last, unless other filters hold by now: what he is typing changes nothing. `quiet`: the same by a timer,
   * which shows no mark, tells of no failure, waits for what is under way and gives way to a load of the user's.
   */
  reload: (options?: { clear?: boolean; pull?: boolean; keep?: boolean; quiet?: boolean }) => Promise<void>
  loadMore: () => Promise<void>
  /**
   * After an action on a row: loads all that is on display again, behind the page, and keeps the user's place. Nobody
   * waits for it; until it has arrived the rows can't be tapped.
   */
  renew: () => void
  /**
   * For an action that judges by the rows: waits for those under way, with another try after a failure, or throws why
   * they did not come.
   */
  need: () => Promise<void>
}

/**
 * Rows that come in pages. The page number moves only when its page has arrived, the newest reload
 * wins, and every mark ends in every case.
 */
export function usePagedList<Row, Reply, Query = undefined>(options: PagedListOptions<Row, Reply, Query>) {
  const { size = 10 } = options
  const pageId = usePage().id
  let page = 0
  /** How many pages the last reload asked for. */
  let wantedPages = 1
  let query: Query
  /** Which filters held when it was made. */
  let heldThen: string | undefined
  /** The filters, as a text, that the rows were asked for with. */
  let asked: string | undefined
  /** All that arrived; `list.rows` are those shown. */
  const arrivedRows = shallowRef<Row[]>([])
  /** Counts the reloads: a page that belongs to an earlier one is dropped. */
  let turn = 0

  const list = reactive({
    rows: [], isLoading: false, isRefreshing: false, isFailed: false, isStale: false, isSpent: false, why: '',
    hasMore: true, isReady: false, byHand: options.byHand ?? false, filters: options.filters,
    reload, loadMore, renew, need,
  }) as PagedList<Row>
  const spend = useSpending(list)
  /** What has changed within a row is no danger to who taps it. */
  const placesOf = (rows: Row[]) => JSON.stringify(rows.map(row => options.key?.(row) || idOf(row)))

  let underWay = Promise.resolve()
  let isWaiting = false
  let failure: unknown
  /** Pages in a row, asked for and shown together. */
  const load = (first: number, last = first, quiet = false) => (underWay = take(first, last, quiet))
  async function take(first: number, last: number, quiet: boolean) {
    const mine = turn
    const isReload = first === 1
    isWaiting = true
    let rows = isReload ? [] : arrivedRows.value
    if (!quiet) Object.assign(list, { isLoading: true, isFailed: false })
    try {
      let wanted = (options.replace ? last : first) - 1
      const pages = Array.from({ length: last - wanted }, (_, at) => wanted + at + 1)
      const ask = () => Promise.all(pages.map(page => options.fetch(page, query)))
      // Why a reload failed stands above the rows: a message would cover that of what has just been done.
      const replies = await (quiet || (isReload && list.rows.length) ? silently(ask) : ask())
      if (mine !== turn) return
      for (const reply of replies) {
        wanted++
        const arrived = (isNothing(reply) ? undefined : options.rows(reply)) ?? []
        rows = options.replace ? arrived : [...rows, ...newBelow(rows, arrived)]
        list.hasMore = followsMore(reply, wanted, arrived)
        options.after?.(reply ?? undefined, wanted)
        if (!list.hasMore) break
      }
      page = wanted
      asked = JSON.stringify(query)
      const former = arrivedRows.value
      const haveMoved = () => list.isFailed || placesOf(former) !== placesOf(rows.slice(0, former.length))
      if (isReload && (list.isSpent || haveMoved())) spend(true)
      arrivedRows.value = rows
      Object.assign(list, { isReady: true, isFailed: false })
    } catch (reason) {
      if (mine !== turn || quiet) return
      // The note that says so moves the rows.
      if (isReload && !list.isSpent) spend(true)
      failure = reason
      Object.assign(list, { isFailed: true, isStale: isReload, why: whyOf(reason) })
      onceBack(reason, () => mine === turn && load(first, last))
      // Rows that other filters have found would pass for what these find.
      if (JSON.stringify(query) !== asked) arrivedRows.value = []
      if (!isReload) explain(reason)
    } finally {
      if (mine === turn) isWaiting = list.isLoading = list.isRefreshing = false
    }
  }

  /** Where rows have come on top meanwhile, a page begins with those that ended the one before. */
  function newBelow(rows: Row[], arrived: Row[]) {
    const keys = new Set(rows.map(row => options.key?.(row)))
    return arrived.filter(row => !options.key?.(row) || !keys.has(options.key(row)))
  }

  function followsMore(reply: Reply, wanted: number, rows: Row[]) {
    if (isNothing(reply)) return false
    if (options.more) return options.more(reply, wanted, rows)
    if (options.total) return rows.length > 0 && wanted * size < Number(options.total(reply) ?? 0)
    return rows.length >= (options.replace ? wanted * size : size)
  }

  /** A copy: the form behind it goes on changing. Answers it as a text. */
  function takeQuery() {
    query = plain(options.query?.()) as Query
    heldThen = options.filters?.held
    return JSON.stringify(query)
  }

  function reload(
    { clear = false, pull = false, quiet = false, keep = quiet }: Parameters<PagedList<Row>['reload']>[0] = {},
  ) {
    if (quiet && isWaiting) return Promise.resolve()
    // The user wants all that he sees anew, also the figures beside the rows.
    if (pull) events.emit('pagePulled', pageId)
    turn++
    list.isRefreshing = pull
    const last = (wantedPages = keep ? page || wantedPages : 1)
    if (!quiet) {
      page = 0
      list.hasMore = true
    }
    if (!keep || !list.isReady || heldThen !== options.filters?.held) takeQuery()
    if (clear) {
      arrivedRows.value = []
      list.isReady = false
    }
    return load(1, last, quiet)
  }

  function loadMore() {
    if (list.isLoading || !list.hasMore) return Promise.resolve()
    turn++ // a timer's reload gives way
    // After a reload that failed, all that it was to bring.
    return load(page + 1, page ? page + 1 : wantedPages)
  }

  function renew() {
    spend()
    void reload({ keep: true })
  }

  async function need() {
    if (list.isFailed) void reload({ keep: true })
    for (let awaited; awaited !== underWay;) await (awaited = underWay)
    if (list.isFailed) throw lackOf(failure)
  }

  function whenShownAgain() {
    let wasHidden = false
    onPageHide(() => (wasHidden = true))
    onPageShow(async () => {
      if (!wasHidden || !turn) return
      wasHidden = false
      const before = turn
      // What the page changes as it is shown may start a load of its own.
      await nextTick()
      // A renewal under way brings all that this would.
      if (turn === before && !(list.isSpent && list.isLoading)) void reload({ keep: true })
    })
    onAppEvent<number>('pageDoubted', page => page === pageId && turn && void reload({ keep: true }))
  }

  const { shows = () => true } = options
  watch(() => arrivedRows.value.filter(row => shows(row, query)), rows => (list.rows = rows), { flush: 'sync' })
  const { on = () => undefined, filters } = options
  const isLazy = () => (typeof options.lazy === 'function' ? options.lazy() : options.lazy)
  const applied = () => !isLazy() && options.query && filters?.applied
  watch([on, applied], ([now], [before]) => void reload({ clear: now !== before }))
  const { start } = options
  wantedPages = start?.pages ?? 1
  if (start?.rows) {
    page = start.pages
    asked = takeQuery()
    arrivedRows.value = start.rows
    Object.assign(list, { isReady: true, hasMore: start.rows.length >= page * size })
  } else if (!isLazy()) void reload({ keep: Boolean(start) })
  if (options.fresh) whenShownAgain()
  onBeforeUnmount(() => turn++)
  return list
}

/** What tells a row apart where the list doesn't say. Rows that it lists within itself have places, too. */
function idOf(row: unknown) {
  const { id, ...more } = (row ?? {}) as { id?: unknown }
  const within = Object.values(more).filter(Array.isArray) as ({ id?: unknown } | null)[][]
  return id ? [id, within.map(rows => rows.flatMap(one => one?.id ?? []))] : row
}
const isNothing = (reply: unknown) => reply === undefined || reply === null
const plain = (value: unknown): unknown => (value === undefined ? value : JSON.parse(JSON.stringify(value)))
