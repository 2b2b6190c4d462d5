import { ref, watch } from 'vue'
import { fireMonitorApi } from '@/api/service/fire-monitor'
import { useTicked } from '@/hooks/useTicked'
import { onAppEvent, onPageBack, onPageUpdate } from '@/runtime'
import { useFirePages } from '../components/useFirePages'
import { listed } from './listed-alarm'

interface Options {
  buildingId: string
  /** Which alarms; another choice starts the list anew. */
  state: () => string
  /** The next page comes when the user scrolls to the end, and ends the batch. */
  endsBatch?: boolean
}

/** The alarms of a building, of which several may be ticked and handled at once. */
export function useAlarmList({ buildingId, state, endsBatch = false }: Options) {
  const isBatch = ref(false)
  const list = useFirePages((pageIndex, pageRows) => {
    const isNext = pageIndex > 1 && list.rows.length <= (pageIndex - 1) * pageRows
    if (endsBatch && isNext) isBatch.value = false
    return fireMonitorApi.getFireTreatmentWindow({ buildingId, fireStatus: state(), pageIndex, pageRows })
  }, alarms => alarms.map(listed), {
    isCounted: true, key: ({ id }) => id, on: state, lazy: !state(), byHand: endsBatch, fresh: true,
  })
  const ticked = useTicked(() => list.rows, ({ id }) => id)
  watch(state, ticked.clear)
  /** Some have been handled, here or above. */
  function renew() {
    endBatch()
    list.renew()
  }
  onPageUpdate(renew)
  // The form that filed them may have been opened from a page above.
  onAppEvent<string>('fireAlarmHandled', ids =>
    list.rows.some(({ id }) => ids.split(',').includes(id)) && renew())

  function endBatch() {
    isBatch.value = false
    ticked.clear()
  }
  onPageBack(from => {
    if (from === 'app' || !isBatch.value) return
    endBatch()
    return true
  })
  return { list, ticked, isBatch, endBatch, renew }
}
