import { computed, reactive, type Ref, ref, watch } from 'vue'
import { type CheckContent, type ContentMark, securityCheckApi } from '@/api/service/security-check'
import { useLoad } from '@/hooks/useLoad'
import { toast } from '@/runtime'
import type { CheckPlace } from './check-place'
import { markOf } from './content-marks'

export const allItems = '1'

/** What is checked at the positions of one type, and what the user has marked at the present one. */
export function useContents(planId: string, positionType: string, place: Ref<CheckPlace>) {
  const when = () => positionType !== ''
  const items = useLoad(async () => {
    const found = await securityCheckApi.getCheckItemByPosition(planId, positionType)
    return [...new Set(found?.map(({ checkItem }) => checkItem))].filter(name => name !== '其他')
  }, [], { when, retry: true })
  const item = ref(allItems)
  const round = ref(0)
  const contents = useLoad(async () => {
    const found =
      await securityCheckApi.getItemByPosition(planId, positionType, item.value === allItems ? '' : item.value)
    return found?.filter(({ checkItem }) => checkItem !== '其他')
  }, [], { when, on: () => `${item.value} ${round.value}`, retry: true })

  /** By the contents' ids, in the order in which they were made. */
  const marks = ref(new Map<string, ContentMark>())
  /** The classification of the danger found, and the content that it belongs to. */
  const chosen = ref({ id: '', text: '' })
  /** The content in which a classification was chosen last. */
  let last = ''
  /** The only content of a list marks itself: until the user touches it, it goes with its list. */
  const byItself = ref('')
  let markedAt = ''

  function clear() {
    byItself.value = ''
    marks.value.clear()
    chosen.value = { id: '', text: '' }
    last = ''
  }
  function mark(content: CheckContent) {
    if (!place.value.name) return
    markedAt = place.value.name
    marks.value.set(content.id, markOf(content, place.value))
  }
  function unmark(id: string) {
    marks.value.delete(id)
    if (chosen.value.id === id) chosen.value = { id: '', text: '' }
  }
  watch(() => contents.value, list => {
    unmark(byItself.value)
    byItself.value = ''
    // What he has marked takes along the progress that others have made since.
    list.filter(({ id }) => marks.value.has(id)).forEach(mark)
    const [only] = list
    if (!only || list.length > 1 || marks.value.has(only.id)) return
    mark(only)
    byItself.value = only.id
  }, { flush: 'sync' })
  // Marks are meant for one position; while there is none, as for a danger without any, they wait.
  watch(() => place.value.name, name => name && name !== markedAt && clear(), { flush: 'sync' })

  return reactive({
    items, item, contents, marks, chosen, clear,
    reload: () => void round.value++,
    toggle(content: CheckContent) {
      byItself.value = ''
      if (marks.value.has(content.id)) unmark(content.id)
      else mark(content)
    },
    /** One danger at a time: a classification in another content takes the place of the former, with its mark. */
    classify(content: CheckContent, text: string) {
      const { id } = content
      if (!place.value.name) return void toast('请先确定当前位置')
      if (chosen.value.id === id && chosen.value.text === text) return void (chosen.value = { id: '', text: '' })
      byItself.value = ''
      if (last && last !== id) unmark(last)
      mark(content)
      chosen.value = { id, text }
      last = id
    },
    /** What he has marked would be lost. */
    isUnsent: computed(() => [...marks.value.keys()].some(id => id !== byItself.value)),
    /** Of all that are listed, once they have arrived. */
    async ids() {
      await contents.need()
      return contents.value.map(({ id }) => id).join()
    },
  })
}
export type Contents = ReturnType<typeof useContents>
