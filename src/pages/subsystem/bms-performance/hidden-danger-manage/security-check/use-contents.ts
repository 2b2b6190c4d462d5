import { computed, reactive, type Ref, ref, watch } from 'vue'
import { type CheckContent, type ContentMark, securityCheckApi } from '@/api/service/security-check'
import { useLoad } from '@/hooks/useLoad'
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
  /** The user has marked something himself. */
  const isTouched = ref(false)

  function clear() {
    isTouched.value = false
    marks.value.clear()
    chosen.value = { id: '', text: '' }
    last = ''
  }
  const mark = (content: CheckContent) => {
    if (place.value.name && !marks.value.has(content.id)) marks.value.set(content.id, markOf(content, place.value))
  }
  function unmark(id: string) {
    marks.value.delete(id)
    if (chosen.value.id === id) chosen.value = { id: '', text: '' }
  }
  watch(() => contents.value, list => {
    clear()
    if (list.length === 1) mark(list[0]!)
  }, { flush: 'sync' })

  return reactive({
    items, item, contents, marks, chosen, clear,
    /** At another position, or after a submission: what was marked was meant for the former. */
    reload: () => void round.value++,
    toggle(content: CheckContent) {
      isTouched.value = true
      if (marks.value.has(content.id)) unmark(content.id)
      else mark(content)
    },
    /** One danger at a time: a classification in another content takes the place of the former, with its mark. */
    classify(content: CheckContent, text: string) {
      const { id } = content
      if (!place.value.name) return
      if (chosen.value.id === id && chosen.value.text === text) return void (chosen.value = { id: '', text: '' })
      isTouched.value = true
      if (last && last !== id) unmark(last)
      mark(content)
      chosen.value = { id, text }
      last = id
    },
    /** What he has marked would be lost. */
    isUnsent: computed(() => isTouched.value && marks.value.size > 0),
    /** Of all that are listed, once they have arrived. */
    async ids() {
      await contents.ended()
      return contents.value.map(({ id }) => id).join()
    },
  })
}
export type Contents = ReturnType<typeof useContents>
