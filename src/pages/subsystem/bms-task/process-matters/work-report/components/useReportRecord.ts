import { Refusal } from '@/api/http'
import { explain, send } from '@/hooks/submit'
import { type Loaded, useLoad } from '@/hooks/useLoad'
import { usePageClose } from '@/runtime'

/**
 * What a page of a report is about. Where the server has none, its reason is read, and the page closes. It stays when
 * the server merely stumbles, which another try may mend, and once it has shown its record, whatever a later load says:
 * somebody may be writing there.
 */
export function useReportRecord<One extends { id?: string; reportId?: string; message?: string }>(
  ask: () => Promise<One>,
) {
  const close = usePageClose()
  const record: Loaded<One | undefined> = useLoad(async () => {
    try {
      return await send(ask, one => Boolean(one?.id || one?.reportId) || one?.message || '汇报不存在或已删除')
    } catch (reason) {
      // A failure has been told by then; an answer without a record has not.
      if (reason instanceof Refusal && !reason.isTold && !record.isReady) {
        explain(reason)
        setTimeout(close, 1500)
      }
      throw reason
    }
  }, undefined, { fresh: true, retry: true })
  return record
}
