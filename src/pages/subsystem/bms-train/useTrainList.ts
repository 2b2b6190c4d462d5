import type { TrainPageQuery, TrainPageReply } from '@/api/service/train'
import type { Narrowing } from '@/hooks/useFilters'
import { usePagedList } from '@/hooks/usePagedList'

interface TrainListOptions<Row> {
  filters?: Narrowing
  lazy?: boolean
  on?: () => unknown
  after?: (reply: TrainPageReply<Row> | undefined) => void
}

/** A list of the training service, which counts pages and wants to hear how many it has named. */
export function useTrainList<Row, Params>(
  ask: (query: TrainPageQuery<Params>) => Promise<TrainPageReply<Row> | undefined>, query: () => Params,
  { after, ...options }: TrainListOptions<Row> = {},
) {
  const pageSize = 10
  let totalPage = 0
  return usePagedList({
    ...options, query, size: pageSize,
    fetch: (pageNo, params) => ask({ pageNo, pageSize, totalPage: pageNo > 1 ? totalPage : 0, params }),
    rows: reply => reply?.data,
    // An empty list has no pages at all.
    more: (reply, page) => page < Number(reply?.totalPage ?? 0),
    after(reply) {
      totalPage = reply?.totalPage ?? 0
      after?.(reply)
    },
  })
}
