/*
 * Searches the merchants of a plaza by name and code and opens the one chosen. Filter values flow
 * into the query trimmed, and each reply updates the total. Applying the filters starts a search
 * from the first page, but without a plaza the user only gets a message.
 */
import { ref, watch } from 'vue'
import { type TrainMerchant, trainApi } from '@/api/service/train'
import { useFilters } from '@/hooks/useFilters'
import { openPage } from '@/runtime'
import { defineForm } from '@/utils/fields'
import { useTrainList } from '../useTrainList'
import { type Given, hasPlaza } from './plaza'

/** The merchants of the plaza. */
export function useShops(given: Given) {
  const { projectId = '', projectName = '', name: text = '', merchantCode = '' } = given
  const filters = useFilters(defineForm([{ key: 'merchantCode', label: '商户编号' }]), { merchantCode: '' })
  // Runs before the watcher below exists, so the values given at the start do not set off a
  // search; the first one has to come from a call of `search`.
  filters.apply({ text, merchantCode })

  const count = ref<number>()
  const list = useTrainList(trainApi.merchantPage, () => ({
    projectId, projectName, merchantCode: filters.values.merchantCode.trim(), name: filters.values.text.trim(),
  }), { filters, lazy: true, after: reply => (count.value = reply?.totalCount) })
  const search = () => void (hasPlaza(given) && list.reload({ clear: true }))
  watch(() => filters.applied, search)

  const open = (merchant: TrainMerchant) =>
    openPage('pages/subsystem/bms-train/shop-check-detail/shop-check-detail', { data: JSON.stringify(merchant) })
  return { filters, list, count, search, open }
}
