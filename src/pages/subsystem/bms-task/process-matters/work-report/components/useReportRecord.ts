import { Refusal } from '@/api/http'
import { explain, send } from '@/hooks/submit'
import { useLoad } from '@/hooks/useLoad'
import { usePageClose } from '@/runtime'

/** What a page of a report is about. Where the server has none, its reason is read, and the page closes. */
export function useReportRecord<One extends { id?: string; reportId?: string }>(ask: () => Promise<One>) {
  const close = usePageClose()
  return useLoad(async () => {
    try {
      return await send(ask, record => Boolean(record?.id || record?.reportId) || '汇报不存在或已删除')
    } catch (reason) {
      if (reason instanceof Refusal) {
        explain(reason)
        setTimeout(close, 1500)
      }
      throw reason
    }
  }, undefined, { fresh: true, retry: true })
}
