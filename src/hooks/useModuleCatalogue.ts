import { computed, ref, watch } from 'vue'
import { homeApi } from '@/api/service/home'
import { categoriesOf, type ModuleEntry, readSelection, saveSelection, updateSelection } from '@/catalogue/modules'
import { useLoad } from './useLoad'

/** The module catalogue by category, with the user's own selection in front. */
export function useModuleCatalogue() {
  const selection = ref<ModuleEntry[]>(readSelection())
  function select(entries: ModuleEntry[]) {
    selection.value = entries
    saveSelection(entries)
  }

  const catalogue = useLoad<ModuleEntry[]>(async () => (await homeApi.getDataByList())?.data, [], { lazy: true })
  watch(() => catalogue.value, rows => select(updateSelection(readSelection(), rows)))

  /** Another page may have changed the selection meanwhile. */
  function refresh() {
    selection.value = readSelection()
    return catalogue.reload()
  }
  return {
    selection, select, catalogue, refresh, categories: computed(() => categoriesOf(selection.value, catalogue.value)),
  }
}
