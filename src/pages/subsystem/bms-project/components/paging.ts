import type { ListReply } from '@/api/service/business'
import type { KeywordReply } from '@/api/service/price-feedback'
import { useFilters } from '@/hooks/useFilters'
import { type PagedListOptions, usePagedList } from '@/hooks/usePagedList'
import { appConfig } from '@/settings'
import type { Field } from '@/utils/fields'

type Ask<Reply> = (query: never) => Promise<Reply>
type Paging<Row, Reply> = Pick<PagedListOptions<Row, Reply, object>, 'size' | 'rows' | 'total' | 'fetch'>

/** The services of this area page in different ways; each of these makes of a request what a list wants. */
export const byPageNumber = <Row, Reply extends ListReply<Row>>(
  ask: Ask<Reply & ListReply<Row>>, pageSize = appConfig.$pageSize,
): Paging<Row, Reply & ListReply<Row>> => ({
  size: pageSize, rows: reply => reply.list, total: reply => reply.total,
  fetch: (pageNumber, query) => ask({ ...query, pageNumber, pageSize } as never),
})
export const byPageNo = <Row, Reply extends ListReply<Row>>(
  ask: Ask<Reply & ListReply<Row>>,
): Paging<Row, Reply & ListReply<Row>> => ({
  size: appConfig.$pageSize, rows: reply => reply.list, total: reply => reply.total,
  fetch: (pageNo, query) => ask({ ...query, pageNo, pageSize: appConfig.$pageSize } as never),
})
export const byKeyword = <Row>(ask: Ask<KeywordReply<Row>>): Paging<Row, KeywordReply<Row>> => ({
  size: appConfig.$pageSize, rows: reply => reply.data, total: reply => reply.totalCount,
  fetch: (pageNo, params) => ask({ pageNo, pageSize: appConfig.$pageSize, params } as never),
})

interface Options<Row, Reply, Values> extends Pick<PagedListOptions<Row, Reply, object>, 'fresh' | 'after' | 'on'> {
  fields?: Field[]
  start?: Values
}

/**
 * A list with a search field, as `<searched-list>` shows it. `queryOf` makes the query of the search text, which is
 * missing until the user has searched, and of the filters.
 */
export function useSearched<Row, Reply, Values extends object = object>(
  paging: Paging<Row, Reply>, queryOf: (text: string | undefined, values: Values) => object,
  { fields, start, ...options }: Options<Row, Reply, Values> = {},
) {
  const filters = useFilters(fields, start, { pause: Infinity })
  const list = usePagedList({
    ...paging, ...options, filters,
    query: () => queryOf(filters.applied ? filters.values.text : undefined, filters.values as unknown as Values),
  })
  return { list, filters }
}
