import type { ListReply } from '@/api/service/business'
import { appConfig } from '@/settings'

type Ask<Reply> = (query: never) => Promise<Reply>

const size = appConfig.$pageSize
const listed = <Row>(reply: ListReply<Row>) => reply.list

/**
 * The services of this area page in different ways. Each of these makes of a request what `usePagedList` wants; its
 * `query` holds the search text, which is left out until the user has searched.
 */
export const byPageNumber = <Row>(ask: Ask<ListReply<Row>>, pageSize = size) => ({
  size: pageSize, rows: listed<Row>, total: (reply: ListReply<Row>) => reply.total,
  fetch: (pageNumber: number, query: object) => ask({ pageNumber, pageSize, ...query } as never),
})
