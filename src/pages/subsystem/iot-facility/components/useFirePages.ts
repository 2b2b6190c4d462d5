import type { FirePage, FireReply } from '@/api/service/fire-monitor'
import { usePagedList } from '@/hooks/usePagedList'
import { appConfig } from '@/settings'

const size = appConfig.$pageSize

/**
 * A list of the fire service that says nothing of its length: a full page means that more follow. `rows` may make
 * several lines of a record, or none.
 */
export const useFirePages = <Record, Row = Record>(
  fetch: (page: number, rows: number) => Promise<FireReply<FirePage<Record> | null>>,
  rows: (records: Record[]) => Row[],
  more: { on?: () => unknown; lazy?: boolean; fresh?: boolean } = {},
) => usePagedList({
  fetch: page => fetch(page, size),
  rows: ({ data }) => rows(data?.tableData ?? []),
  more: ({ data }) => (data?.tableData?.length ?? 0) >= size,
  ...more,
})
