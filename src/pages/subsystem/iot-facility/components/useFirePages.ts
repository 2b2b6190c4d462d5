import type { FirePage, FireReply } from '@/api/service/fire-monitor'
import { type PagedListOptions, usePagedList } from '@/hooks/usePagedList'
import { appConfig } from '@/settings'

const size = appConfig.$pageSize
type Reply<Record> = FireReply<FirePage<Record> | null>

interface Options<Record, Row, Query>
  extends Omit<PagedListOptions<Row, Reply<Record>, Query>, 'fetch' | 'rows' | 'total' | 'more' | 'size'> {
  /** The service tells how many there are; otherwise a full page means that more follow. */
  isCounted?: boolean
}

/** A list of the fire service. `rows` may make several lines of a record, or none. */
export const useFirePages = <Record, Row = Record, Query = undefined>(
  fetch: (page: number, rows: number, query: Query) => Promise<Reply<Record>>,
  rows: (records: Record[]) => Row[],
  { isCounted = false, ...options }: Options<Record, Row, Query> = {},
) => usePagedList<Row, Reply<Record>, Query>({
  ...options, size,
  fetch: (page, query) => fetch(page, size, query),
  rows: ({ data }) => rows(data?.tableData ?? []),
  ...(isCounted
    ? { total: ({ data }) => data?.pageParam?.totalRows }
    : { more: ({ data }) => (data?.tableData?.length ?? 0) >= size }),
})
