import { bpmApi } from '@/api/service/bpm'
import { explain } from '@/hooks/submit'
import type { Approval } from '@/hooks/useApprovalPage'
import { busy, toast } from '@/runtime'

/** Loads the work item; without it the page offers nothing to act on. */
export async function loadWorkItem(approval: Approval) {
  const endBusy = busy('正在加载...')
  try {
    const isTask = approval.flag === 'APPROVE'
    const info = await (isTask ? bpmApi.getTaskInfo(approval.taskId) : bpmApi.getInstDetail(approval.instId))
    if (isTask && !info?.bpmTask) throw new Error('No open task')
    approval.info = info ?? {}
  } catch {
    toast('表单获取失败，请稍后重试', { position: 'bottom' })
  } finally {
    endBusy()
  }
}

/** Fetches the receipt of a copy and marks it read. */
export async function loadReceipt(approval: Approval) {
  try {
    approval.receipt = (await bpmApi.getBpmInstCpByInstId(approval.instId)) ?? {}
    const { id } = approval.receipt
    if (id) bpmApi.updRead({ cpId: id }).catch(() => {})
  } catch (reason) {
    explain(reason)
  }
}
