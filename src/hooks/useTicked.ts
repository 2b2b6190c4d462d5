import { computed, reactive, ref } from 'vue'

/**
 * The rows that the user has ticked, by their ids: a list that loads, grows or is filtered keeps them.
 * `rows` are those on the screen, which "all" ticks and `chosen` answers.
 */
export function useTicked<Row>(rows: () => Row[], idOf: (row: Row) => string | number) {
  const ids = ref(new Set<string | number>())
  const all = computed(() => rows().length > 0 && rows().every(row => ids.value.has(idOf(row))))
  return reactive({
    ids,
    has: (row: Row) => ids.value.has(idOf(row)),
    toggle(row: Row) {
      if (!ids.value.delete(idOf(row))) ids.value.add(idOf(row))
    },
    all,
    toggleAll: () => void (ids.value = new Set(all.value ? [] : rows().map(idOf))),
    clear: () => ids.value.clear(),
    chosen: computed(() => rows().filter(row => ids.value.has(idOf(row)))),
  })
}
