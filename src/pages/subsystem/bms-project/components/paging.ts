import { useFilters } from '@/hooks/useFilters'
import { type PagedListOptions, usePagedList } from '@/hooks/usePagedList'
import { appConfig } from '@/settings'
import type { Field } from '@/utils/fields'

/** The rows of a page and the number of all, under the names that the services of this area have for them. */
interface AnyPage<Row> {
  list?: Row[]
  data?: Row[]
  total?: number
  totalCount?: number
}
type Paging<Row, Reply> = Pick<PagedListOptions<Row, Reply, object>, 'size' | 'rows' | 'total' | 'fetch'>

/** Makes of a request what a list wants; `name` is what its service calls the page that is asked for. */
export const byPage = <Row, Reply extends AnyPage<Row>>(
  name: 'pageNumber' | 'pageNo' | 'page', ask: (query: never) => Promise<Reply & AnyPage<Row>>,
  pageSize = appConfig.$pageSize,
): Paging<Row, Reply & AnyPage<Row>> => ({
  size: pageSize, rows: reply => reply.list ?? reply.data, total: reply => reply.total ?? reply.totalCount,
  fetch: (page, query) => ask({ ...query, [name]: page, pageSize } as never),
})

interface Options<Row, Reply, Values> extends Pick<PagedListOptions<Row, Reply, object>, 'after' | 'on'> {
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
