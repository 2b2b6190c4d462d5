import type { PageQuery, PageReply } from '@/api/types'
import { type PagedListOptions, usePagedList } from '@/hooks/usePagedList'
import { appConfig } from '@/settings'

interface Options<Row> extends Pick<PagedListOptions<Row, PageReply<Row>, object>,
  'filters' | 'on' | 'lazy' | 'byHand' | 'shows' | 'key' | 'after'> {
  /** Loads again whenever the page is shown again; so does every list of the area unless it says no. */
  fresh?: boolean
}

/**
 * A list of the task area from a method of its api: `useAreaList(taskApi.queryMyTaskList, () => ({ … }))`. The params
 * are copied at each reload. `<area-list>` shows it.
 */
export function useAreaList<Row, Params extends object>(
  ask: (query: PageQuery<Params>) => Promise<PageReply<Row>>, params: () => Params,
  { after, fresh = true, ...options }: Options<Row> = {},
) {
  /** The server may deal out other pages than were asked for; another tab begins as the first did. */
  let pageSize = appConfig.$pageSize
  let tab = options.on?.()
  return usePagedList<Row, PageReply<Row>, Params>({
    ...options, fresh, query: params,
    fetch(pageNo, params) {
      const now = options.on?.()
      if (now !== tab) pageSize = appConfig.$pageSize
      tab = now
      return ask({ pageNo, pageSize, params })
    },
    rows: reply => reply?.data, more: (reply, page) => page < Number(reply?.totalPage ?? 0),
    after(reply, page) {
      pageSize = Number(reply?.pageSize) || pageSize
      after?.(reply, page)
    },
  } as PagedListOptions<Row, PageReply<Row>, Params>)
}
