import { computed, reactive, ref } from 'vue'
import { grantedTabs, type Right } from '@/utils/permissions'

export interface Tab {
  title: string
  right?: Right
}

/** The tabs that the user may see, and the one he is in: the first of them at the start. */
export function useTabs<One extends Tab>(all: One[]) {
  const items = computed(() => grantedTabs(all))
  const at = ref(0)
  return reactive({
    items, at,
    current: computed(() => items.value[at.value] as One | undefined),
    choose: (index: number) => void (at.value = index),
  })
}
