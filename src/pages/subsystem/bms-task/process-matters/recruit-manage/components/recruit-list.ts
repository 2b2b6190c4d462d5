import type { PageQuery, PageReply } from '@/api/types'
import { onAppEvent, useIsOnTop } from '@/runtime'
import { useAreaList } from '../../../components/area-list'

/**
 * A list of people in recruitment. Their cards emit "goDetail", which every such list hears, also a covered one: only
 * the one that the user sees opens them.
 */
export function useRecruitList<Row, Params extends object>(
  ask: (query: PageQuery<Params>) => Promise<PageReply<Row>>, params: () => Params, open: (row: Row) => unknown,
  options: Parameters<typeof useAreaList<Row, Params>>[2] = {},
) {
  const isOnTop = useIsOnTop()
  const list = useAreaList(ask, params, options)
  onAppEvent('refresh', list.renew)
  onAppEvent('refreshRecruitList', list.renew)
  onAppEvent<Row>('goDetail', row => void (isOnTop() && open(row)))
  return list
}
