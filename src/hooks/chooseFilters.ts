import FilterSheet from '@/components/filter-sheet/filter-sheet.vue'
import { openSheet } from '@/runtime'
import type { Field, Model } from '@/utils/fields'

export interface FilterOptions<Filters> {
  /** What the left button brings back; without it, everything is emptied. */
  initial?: Filters
  title?: string
  /** Texts of the two buttons. */
  again?: string
  done?: string
  /** What the left button brings back holds at once; otherwise the user confirms it. */
  atOnce?: boolean
  /** Hears of each choice at once, before the user confirms them. */
  changed?: (filters: Filters) => void
}

/** Opens the filters of a list; their new record, or nothing when the user leaves them as they are. */
export const chooseFilters = <Filters extends object>(
  fields: Field[], value: Filters, options: FilterOptions<Filters> = {},
) => openSheet<Filters>(FilterSheet, { fields, value: value as Model, ...options })
