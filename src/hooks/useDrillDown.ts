import { reactive, ref } from 'vue'
import { explain } from './submit'

/** One step of the way down: regions, their city companies, their plazas, and what lies there. */
export interface DrillLevel<Row> {
  /** The rows below a chosen unit; all of them for an empty filter. */
  request: (filter: Record<string, string>) => Promise<Row[] | null | undefined>
  /** Under this name the levels below learn which unit was chosen here. */
  key?: string
}

interface ShownLevel<Row> {
  rows: Row[]
  /** The unit that the rows lie below; both change together. */
  above: { id: string; name: string }
  state: 'loading' | 'ready' | 'failed'
}

/**
 * Levels that lie on one page. A choice loads the level below it, then the last one, and counts once its
 * rows have arrived: a failed one changes nothing and can be tapped again, a late one is dropped.
 */
export function useDrillDown<Row>(levels: DrillLevel<Row>[]) {
  const shown = reactive(levels.map(() => ({
    rows: [], above: { id: '', name: '' }, state: 'loading',
  }))) as ShownLevel<Row>[]
  /** Positions of the levels that are unfolded. */
  const opened = ref<number[]>([])
  /** The unit tapped last, while its rows are on their way. */
  const pending = ref('')

  const open = (at: number) => void (opened.value.includes(at) || opened.value.push(at))

  /** Shows all rows of a level, unless a choice comes first. */
  async function loadAll(at: number) {
    const level = shown[at]!
    level.state = 'loading'
    try {
      const rows = (await levels[at]!.request({})) ?? []
      if (!level.above.id) Object.assign(level, { rows, state: 'ready' })
      if (at === 0) open(0)
    } catch (reason) {
      explain(reason)
      if (!level.above.id) level.state = 'failed'
    }
  }

  async function choose(at: number, id: string, name: string) {
    const { key } = levels[at]!
    if (!key || !id || pending.value === id) return
    pending.value = id
    try {
      for (const next of new Set([at + 1, levels.length - 1])) {
        if (shown[next]!.above.id === id) continue
        const rows = (await levels[next]!.request({ [key]: id })) ?? []
        if (pending.value !== id) return
        Object.assign(shown[next]!, { rows, above: { id, name }, state: 'ready' })
        if (next === at + 1) open(next)
      }
    } catch (reason) {
      explain(reason)
    }
    if (pending.value === id) pending.value = ''
  }

  /** Whether the levels below show this unit, or are about to. */
  const isChosen = (at: number, id: string) => Boolean(id) && [pending.value, shown[at + 1]?.above.id].includes(id)

  levels.forEach((_, at) => void loadAll(at))
  return { shown, opened, loadAll, choose, isChosen }
}
