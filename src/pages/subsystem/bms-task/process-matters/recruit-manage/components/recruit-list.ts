import type { PageQuery, PageReply } from '@/api/types'
import { dialogs, onAppEvent, usePage } from '@/runtime'
import { useAreaList } from '../../../components/area-list'

/**
 * A list of people in recruitment. Their cards emit "goDetail", which every such list hears, also a covered one: only
 * the one that the user sees opens them.
 */
export function useRecruitList<Row, Params extends object>(
  ask: (query: PageQuery<Params>) => Promise<PageReply<Row>>, params: () => Params, open: (row: Row) => unknown,
  options: Parameters<typeof useAreaList<Row, Params>>[2] = {},
) {
  const { id } = usePage()
  const isSeen = () => dialogs.page === id
  const list = useAreaList(ask, params, options)
  onAppEvent('refresh', list.renew)
  onAppEvent('refreshRecruitList', list.renew)
  onAppEvent<Row>('goDetail', row => void (isSeen() && open(row)))
  return list
}
