import { reactive } from 'vue'
import { useLoad } from '@/hooks/useLoad'

type DueCounts = Record<string, number | undefined>
export interface DueFilter {
  key: string
  text: string
  /** Where its number stands in the counts. */
  count: string
}
/** One of the two halves of a unit's list, with the filters by due date that belong to it. */
export interface Segment {
  key: string
  text: string
  filters: DueFilter[]
}

/**
 * Which half is shown, and which filter: each half keeps its own. With `always` the first one holds until another is
 * chosen; otherwise there is none at first, and a second tap takes it back.
 * `count` asks how many each filter would show.
 */
export function useDueStates(segments: Segment[], always: boolean, count: () => Promise<DueCounts>) {
  const states = reactive({
    segments, segment: segments[0]!.key,
    chosen: Object.fromEntries(segments.map(({ key, filters }) => [key, always ? filters[0]!.key : ''])),
    /** The former ones stay where they can't be had. */
    counts: useLoad<DueCounts>(count, {}, { lazy: true }),
    show: (segment: string) => void (states.segment = segment),
    filter: () => states.chosen[states.segment]!,
    choose(key: string) {
      states.chosen[states.segment] = !always && states.filter() === key ? '' : key
    },
  })
  return states
}
export type DueStates = ReturnType<typeof useDueStates>
