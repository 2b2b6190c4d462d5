import { bpmApi, type InstanceCopy } from '@/api/service/bpm'
import type { Approval } from '@/hooks/useApprovalPage'
import { toast } from '@/runtime'

/**
 * The work item; one that is open to act on has a task. Says so when there is none. `opened` takes over the
 * task's own instance: what is read must be what is decided, whatever the page was opened with. With `hasRecord`
 * the page shows the record that the instance names, and an item without one has nothing to decide on.
 */
export async function fetchWorkItem(opened: Pick<Approval, 'flag' | 'taskId' | 'instId'>, hasRecord = false) {
  const { flag, taskId, instId } = opened
  const isTask = flag === 'APPROVE'
  try {
    const info = await (isTask ? bpmApi.getTaskInfo(taskId) : bpmApi.getInstDetail(instId))
    if (isTask && !info?.bpmTask) throw new Error('No open task')
    if (hasRecord && !info?.bpmInst?.busKey) throw new Error('No record')
    opened.instId = info?.bpmInst?.instId ?? instId
    return info ?? {}
  } catch (reason) {
    toast('表单获取失败，请稍后重试', { position: 'bottom' })
    throw reason
  }
}

/** Fetches the receipt of a copy and marks it read. */
export async function fetchReceipt(instId: string): Promise<Partial<InstanceCopy>> {
  const receipt: Partial<InstanceCopy> = (await bpmApi.getBpmInstCpByInstId(instId)) ?? {}
  if (receipt.id) bpmApi.updRead({ cpId: receipt.id }).catch(() => {})
  return receipt
}
