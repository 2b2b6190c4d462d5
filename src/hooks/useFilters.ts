import { computed, reactive, ref, watch } from 'vue'
import type { Field, Model } from '@/utils/fields'
import { activeFilters } from './changeField'
import { chooseFilters, type FilterOptions } from './chooseFilters'
import { useSearch } from './useSearch'

/** What the user narrows a list by, as the list itself shows it where nothing is found. */
export interface Narrowing {
  /** As he reads it. */
  active: string[]
  clear(): void
  /** Grows when others hold from now on: for what else they narrow, as a sum above the list, to watch. */
  applied?: number
  /** Changes also with those that hold from the next load on, as a choice taken back, but not as the user types. */
  held?: string
}

interface Searched {
  /** What the search field holds. */
  text: string
}
/** As `<filter-bar>` takes them. */
export interface FilterSet extends Narrowing {
  fields: Field[]
  /** What the user has chosen; bind the search field to `values.text`. */
  values: Searched
  applied: number
  /** How many are set, the search aside. */
  count: number
  /** Has changes hold, and what is typed, which would otherwise wait until the user pauses. */
  apply(changes?: object): void
}
export interface Filters<Values extends object> extends FilterSet {
  values: Values & Searched
  apply(changes?: Partial<Values & Searched>): void
  /** Offers them all in a sheet; false when the user leaves them as they are. */
  choose(options?: FilterOptions<Values & Searched>): Promise<boolean>
}

const search: Field = { key: 'text', label: '关键字' }

/**
 * The filters of a list and its search text; `start` is where they begin and what clearing brings back. `fields` may
 * hold one for `text`, which then stands in the sheet, too. `pause`: how long the user must not have typed; with
 * `Infinity` he says himself when to search. `heedsText`: whether the text filters now.
 */
export function useFilters<Values extends object>(
  fields: Field[] = [], start: Values = {} as Values,
  { pause, heedsText = () => true }: { pause?: number; heedsText?: () => boolean } = {},
) {
  type All = Values & Searched
  const first: All = { text: '', ...start }
  const values = ref({ ...first }) as { value: All }
  const applied = ref(0)
  const typed = useSearch(() => applied.value++, pause, first.text)
  watch(() => values.value.text, text => (typed.text = text), { flush: 'sync' })

  /** Those that differ from the start: what always holds is none that the user has set. */
  const changed = (some: Field[]) => {
    const usual = activeFilters(some, first as Model)
    return activeFilters(some, values.value as Model).filter(text => !usual.includes(text))
  }
  const others = fields.filter(({ key }) => key !== 'text')
  const named = [fields.find(({ key }) => key === 'text') ?? search, ...others]

  function apply(changes: Partial<All> = {}) {
    values.value = { ...values.value, ...changes }
    typed.now()
  }
  return reactive({
    fields, values, applied, apply,
    held: computed(() => JSON.stringify([applied.value, { ...values.value, text: '' }])),
    active: computed(() => changed(heedsText() ? named : others)),
    count: computed(() => changed(others).length),
    clear: () => apply(first),
    async choose(options: FilterOptions<All> = {}) {
      const chosen = await chooseFilters<All>(fields, values.value, { initial: first, ...options })
      if (chosen) apply(chosen)
      return Boolean(chosen)
    },
  }) as unknown as Filters<Values>
}
