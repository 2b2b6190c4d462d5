import { computed, reactive, type Ref, ref, watch } from 'vue'
import { type CheckContent, securityCheckApi } from '@/api/service/security-check'
import { Refusal } from '@/hooks/submit'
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

  /** The ids of those that he has checked. */
  const marks = ref(new Set<string>())
  /** The classification of the danger found, and the content that it belongs to. */
  const chosen = ref({ id: '', text: '' })
  /** The content in which a classification was chosen last. */
  let last = ''
  /** The only content of a list marks itself: until the user touches it, it goes with its list. */
  const byItself = ref('')
  /** Where he has marked them. */
  let markedAt = place.value

  function clear() {
    byItself.value = ''
    marks.value.clear()
    chosen.value = { id: '', text: '' }
    last = ''
  }
  const mark = (id: string) => void (place.value.name && marks.value.add(id))
  function unmark(id: string) {
    marks.value.delete(id)
    if (chosen.value.id === id) chosen.value = { id: '', text: '' }
  }
  watch(() => contents.value, list => {
    unmark(byItself.value)
    byItself.value = ''
    const [only] = list
    if (!only || list.length > 1 || marks.value.has(only.id)) return
    mark(only.id)
    byItself.value = only.id
  }, { flush: 'sync' })
  // Marks are meant for one position; while there is none, as for a danger without any, they wait.
  watch(place, next => {
    if (!next.name) return
    if (next.name !== markedAt.name) clear()
    markedAt = next
  }, { flush: 'sync' })

  return reactive({
    items, item, contents, marks, chosen, clear,
    reload: () => void round.value++,
    toggle({ id }: CheckContent) {
      byItself.value = ''
      if (marks.value.has(id)) unmark(id)
      else mark(id)
    },
    /** What is to be saved of the marks: it goes on from what all inspectors have checked by now, on whatever phone. */
    async toSave() {
      const present = await securityCheckApi.getItemByPosition(planId, positionType, '')
      const marked = present?.filter(({ id }) => marks.value.has(id)).map(content => markOf(content, markedAt))
      if (marked?.length !== marks.value.size) throw new Refusal('检查内容已变更，请重新打开后检查')
      return marked
    },
    /** One danger at a time: a classification in another content takes the place of the former, with its mark. */
    classify(content: CheckContent, text: string) {
      const { id } = content
      if (!place.value.name) return void toast('请先确定当前位置')
      if (chosen.value.id === id && chosen.value.text === text) return void (chosen.value = { id: '', text: '' })
      byItself.value = ''
      if (last && last !== id) unmark(last)
      mark(id)
      chosen.value = { id, text }
      last = id
    },
    /** What he has marked would be lost. */
    isUnsent: computed(() => [...marks.value].some(id => id !== byItself.value)),
    /** Of all that are listed, once they have arrived. */
    async ids() {
      await contents.need()
      return contents.value.map(({ id }) => id).join()
    },
  })
}
export type Contents = ReturnType<typeof useContents>
