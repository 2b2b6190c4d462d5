import { computed, ref } from 'vue'
import { homeApi } from '@/api/service/home'
import { categoriesOf, type ModuleEntry, readSelection, saveSelection, updateSelection } from '@/utils/modules'
import { useLoad } from './useLoad'

/** The module catalogue by category, with the user's own selection in front. */
export function useModuleCatalogue() {
  const selection = ref<ModuleEntry[]>(readSelection())
  const catalogue = useLoad<ModuleEntry[]>(async () => {
    const rows = (await homeApi.getDataByList())?.data ?? []
    select(updateSelection(readSelection(), rows))
    return rows
  }, [], { lazy: true })

  function select(entries: ModuleEntry[]) {
    selection.value = entries
    saveSelection(entries)
  }
  /** Another page may have changed the selection meanwhile. */
  function refresh() {
    selection.value = readSelection()
    return catalogue.reload()
  }
  return { selection, select, catalogue, refresh, categories: computed(() => categoriesOf(selection.value, catalogue.value)) }
}
