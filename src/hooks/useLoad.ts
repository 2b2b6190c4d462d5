import { onBeforeUnmount, reactive, watch } from 'vue'
import { onPageShow } from '@/runtime'
import { explain } from './submit'

export interface Loaded<T> {
  value: T
  isLoading: boolean
  isFailed: boolean
  reload: () => Promise<void>
}

interface LoadOptions<Source> {
  /** Loads anew when it changes; the load gets it. */
  on?: () => Source
  /** Loads only while this holds. */
  when?: (source: Source) => boolean
  /** Loads only when told to, as on every show of the page. */
  lazy?: boolean
  /** After a failure, loads again when the page is next shown. */
  retry?: boolean
  /** Tells the user of a failure that the client kept quiet about: for what the page cannot do without. */
  tell?: boolean
}

/**
 * A value that loads at creation and whenever its source changes. It stays when a reload fails, falls
 * back to `initial` when another source is asked for, and never takes a late reply.
 */
export function useLoad<T, Source = undefined>(
  load: (source: Source) => Promise<T | null | undefined>,
  initial: T,
  options: LoadOptions<Source> = {},
) {
  let turn = 0
  const loaded = reactive({ value: initial, isLoading: false, isFailed: false, reload }) as Loaded<T>

  async function reload() {
    const mine = ++turn
    const source = options.on?.() as Source
    if (options.when && !options.when(source)) return void (loaded.isLoading = false)
    Object.assign(loaded, { isLoading: true, isFailed: false })
    try {
      const value = await load(source)
      if (mine === turn) loaded.value = value ?? initial
    } catch (reason) {
      if (mine !== turn) return
      loaded.isFailed = true
      if (options.tell) explain(reason)
    } finally {
      if (mine === turn) loaded.isLoading = false
    }
  }

  if (options.on) {
    watch(options.on, () => {
      loaded.value = initial
      void reload()
    })
  }
  if (!options.lazy) void reload()
  if (options.retry) onPageShow(() => void (loaded.isFailed && reload()))
  onBeforeUnmount(() => turn++)
  return loaded
}
