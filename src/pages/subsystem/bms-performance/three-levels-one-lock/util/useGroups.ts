import { storeCloseCheckApi, type TaskGroup } from '@/api/service/store-close-check'
import { usePagedList } from '@/hooks/usePagedList'

/** Groups come whole, without pages, and anew when the user returns from one. */
export function useGroups(type: '1' | '2' | '3') {
  return usePagedList({
    fetch: () => storeCloseCheckApi.queryGroupTaskByStatus({ type }),
    rows: (reply): TaskGroup[] | null => reply,
    more: () => false,
    key: ({ groupId }) => groupId,
    fresh: true,
  })
}
