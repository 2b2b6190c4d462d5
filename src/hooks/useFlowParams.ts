import type { FlowFlag } from '@/api/service/bpm'
import { usePageQuery } from '@/runtime'

/** What every approval page is opened with. */
export function useFlowParams() {
  const { instId = '', taskId = '', key = '', flag, pkId = '', ccId = '', cpId = '' } = usePageQuery()
  return { instId, taskId, key, flag: (flag || 'APPROVE') as FlowFlag, pkId, ccId, cpId }
}
