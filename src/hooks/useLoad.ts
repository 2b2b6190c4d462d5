import { nextTick, onBeforeUnmount, reactive, toRaw, watch } from 'vue'
import { onAppEvent, onPageShow, usePage } from '@/runtime'
import { useSpending } from './spending'
import { lackOf, onceBack, whyOf } from './submit'

export interface Loaded<T> {
  value: T
  isLoading: boolean
  /** A value has arrived from the present source. */
  isReady: boolean
  isFailed: boolean
  /** Why it failed, for the user. */
  why: string
  /** It offers no action: it is out of date after one, or has just come in place of another value. */
  isSpent: boolean
  /** Answers whether it succeeded. */
  reload: () => Promise<boolean>
  /** The same after an action: the page offers none again while the value is spent. */
  renew: () => Promise<boolean>
  /** Done when no load is under way, however it ended: for a submission that needs the value. */
  ended: () => Promise<void>
  /** For an action that can't do without the value: waits for it, with another try after a failure, or throws why. */
  need: () => Promise<void>
}

interface LoadOptions<T, Source> {
  /** Runs after each value that arrived and is the newest: for what else follows from it. */
  after?: (value: T) => void
  /** Loads anew when it changes; the load gets it. */
  on?: () => Source
  /** The value stays until that of the other source has come, and when it does not come. */
  keeps?: boolean
  /** Loads only while this holds. */
  when?: (source: Source) => boolean
  /** Loads only when told to, as on every show of the page. */
  lazy?: boolean
  /** After a failure, loads again when the page is next shown. */
  retry?: boolean
  /**
   * Loads again whenever the page is shown again, a list on it is pulled, or nobody knows whether what was sent from it
   * was done.
   */
  fresh?: boolean
}

/**
 * A value that loads at creation and whenever its source changes. It stays when a reload fails, falls
 * back to `initial` when another source is asked for unless it "keeps" it, and never takes a late reply.
 */
export function useLoad<T, Source = undefined>(
  load: (source: Source) => Promise<T | null | undefined>,
  initial: T,
  options: LoadOptions<T, Source> = {},
) {
  let turn = 0
  let underWay = Promise.resolve(true)
  let failure: unknown
  const loaded = reactive({
    value: initial, isLoading: false, isReady: false, isFailed: false, isSpent: false, why: '', ended, need,
    reload: () => (underWay = reload()),
    renew() {
      spend()
      return loaded.reload()
    },
  }) as Loaded<T>
  const spend = useSpending(loaded)
  const isAnother = (value: unknown) => JSON.stringify(toRaw(loaded).value) !== JSON.stringify(value)

  async function ended() {
    for (let awaited; awaited !== underWay;) await (awaited = underWay)
  }

  async function need() {
    if (loaded.isFailed) void loaded.reload()
    await ended()
    if (loaded.isFailed) throw lackOf(failure)
  }

  async function reload(): Promise<boolean> {
    const mine = ++turn
    const source = options.on?.() as Source
    if (options.when && !options.when(source)) {
      loaded.isLoading = false
      return true
    }
    Object.assign(loaded, { isLoading: true, isFailed: false })
    try {
      const value = (await load(source)) ?? initial
      if (mine !== turn) return true
      if (loaded.isSpent || (loaded.isReady && isAnother(value))) spend(true)
      Object.assign(loaded, { value, isReady: true })
      options.after?.(loaded.value)
    } catch (reason) {
      if (mine !== turn) return true
      failure = reason
      Object.assign(loaded, { isFailed: true, why: whyOf(reason) })
      onceBack(reason, () => mine === turn && loaded.reload())
    } finally {
      if (mine === turn) loaded.isLoading = false
    }
    return !loaded.isFailed
  }

  if (options.on) {
    watch(options.on, () => {
      if (!options.keeps) Object.assign(loaded, { value: initial, isReady: false })
      void loaded.reload()
    })
  }
  if (!options.lazy) void loaded.reload()
  if (options.retry || options.fresh) onPageShow(async () => {
    // What the page changes as it is shown may have started another load.
    await nextTick()
    if (loaded.isFailed || (options.fresh && loaded.isReady && !loaded.isLoading)) void loaded.reload()
  })
  if (options.fresh) {
    const { id } = usePage()
    for (const event of ['pagePulled', 'pageDoubted'])
      onAppEvent<number>(event, page => page === id && !loaded.isLoading && void loaded.reload())
  }
  onBeforeUnmount(() => turn++)
  return loaded
}
