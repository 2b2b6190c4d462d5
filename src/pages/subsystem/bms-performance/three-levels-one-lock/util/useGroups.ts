import { storeCloseCheckApi, type TaskGroup } from '@/api/service/store-close-check'
import { usePagedList } from '@/hooks/usePagedList'

/** Groups come whole, without pages. */
export const useGroups = (type: '1' | '2' | '3') => usePagedList({
  fetch: () => storeCloseCheckApi.queryGroupTaskByStatus({ type }),
  rows: (reply): TaskGroup[] | null => reply,
  more: () => false,
})
