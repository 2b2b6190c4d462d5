import { storeCloseCheckApi, type TaskGroup } from '@/api/service/store-close-check'
import { usePagedList } from '@/hooks/usePagedList'
import { onPageShow } from '@/runtime'

/** Groups come whole, without pages, and anew when the user returns from one. */
export function useGroups(type: '1' | '2' | '3') {
  const list = usePagedList({
    fetch: () => storeCloseCheckApi.queryGroupTaskByStatus({ type }),
    rows: (reply): TaskGroup[] | null => reply,
    more: () => false,
  })
  onPageShow(() => list.reload({ quiet: true }))
  return list
}
