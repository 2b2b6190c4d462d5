/*
 * Searches the staff of a plaza or of one merchant in it, and loads the figures that go with them.
 * Filters are copied into `searched` when a search starts, the list reads its query from there,
 * and each page that arrives passes it on to `arrived`, which sets off the figures. So rows, later
 * pages and figures share one query while the user edits the filters.
 */
import { ref, watch } from 'vue'
import { type EmployeeQuery, trainApi } from '@/api/service/train'
import { useFilters } from '@/hooks/useFilters'
import { useLoad } from '@/hooks/useLoad'
import { askPage } from '@/runtime'
import { defineForm } from '@/utils/fields'
import { useEmployees } from '../useEmployees'
import { type Given, hasPlaza } from './plaza'

/** The staff of one merchant, or of the whole plaza. */
export function useStaff(given: Given) {
  const { projectId = '', projectName = '', merchantId = '', merchantName = '' } = given
  const nobodys = { merchantId: '', merchantName: '' }
  const filters = useFilters(defineForm<typeof nobodys>([{
    key: 'merchantId', textKey: 'merchantName', label: '商户', kind: 'ask', clearable: true,
    ask: async () => (hasPlaza(given) ? askPage<typeof nobodys>(
      'pages/subsystem/bms-train/merchant-list/merchant-list', { projectId }, { ok: 'merchantSelectUpdate' },
    ) : undefined),
  }]), nobodys)
  // Applied before the watcher is set up, so the shop given at the start fills the filter without
  // a search.
  filters.apply({ merchantId, merchantName })

  const now = (): Required<EmployeeQuery> => {
    const { text, merchantId: id, merchantName: name } = filters.values
    return { projectId, projectName, merchantId: id, merchantName: name, fullName: text.trim() }
  }
  /** What the rows were searched with; the filters go on changing. */
  const searched = ref(now())
  /** The same with each page that has come: the figures follow it. */
  const arrived = ref<EmployeeQuery>()
  const count = ref<number>()
  const staff = useEmployees(() => searched.value, {
    filters, lazy: true,
    after(reply) {
      count.value = reply?.totalCount
      // A new object each time, so the figures are loaded again even if the query is the same as
      // before.
      arrived.value = { ...searched.value }
    },
  })
  // `when` holds the request back until a first page has come, which is also why `query` can't be
  // undefined here.
  const counts = useLoad(query => trainApi.queryPracticalReserveCount(query!), undefined, {
    on: () => arrived.value, when: Boolean,
  })
  function search() {
    if (!hasPlaza(given)) return
    // Has to come before the reload, which would otherwise ask with the former filters.
    searched.value = now()
    void staff.list.reload({ clear: true })
  }
  watch(() => filters.applied, search)
  return { ...staff, filters, searched, count, counts, search }
}
