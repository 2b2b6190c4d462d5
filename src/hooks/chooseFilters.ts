import FilterSheet from '@/components/filter-sheet/filter-sheet.vue'
import { openSheet } from '@/runtime'
import type { Field, Model } from '@/utils/fields'

/** Opens the filters of a list; their new record, or nothing when the user leaves them as they are. */
export const chooseFilters =
  <Filters extends object>(fields: Field[], value: Filters, options: { initial?: Filters; title?: string } = {}) =>
    openSheet<Filters>(FilterSheet, { fields, value: value as Model, ...options })
