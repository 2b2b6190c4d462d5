import { computed, reactive, ref, watch } from 'vue'
import { grantedTabs, type Right } from '@/utils/permissions'

export interface Tab {
  title: string
  right?: Right
}

/**
 * The tabs that the user may see, and the one he is in: the first of them at the start. He stays there when rights
 * that come late bring others.
 */
export function useTabs<One extends Tab>(all: One[]) {
  const items = computed(() => grantedTabs(all))
  const title = ref<string>()
  const choose = (index: number) => void (title.value = items.value[index]?.title)
  watch(items, found => title.value === undefined && found.length && choose(0), { immediate: true, flush: 'sync' })
  const at = computed(() => Math.max(0, items.value.findIndex(one => one.title === title.value)))
  return reactive({ items, at, current: computed(() => items.value[at.value] as One | undefined), choose })
}
