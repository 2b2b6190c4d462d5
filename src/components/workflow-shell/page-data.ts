import { computed, inject, type InjectionKey, provide, reactive, type Reactive } from 'vue'
import { bpmApi, type FlowFlag, type InstanceCopy, type TaskInfo } from '@/api/service/bpm'
import { explain } from '@/hooks/submit'
import type { Opinion } from '@/hooks/useApprovalPage'
import { busy, toast } from '@/runtime'
import { stepRulesOf, type StepRules } from '@/hooks/workflow'

/** What the parts of an approval page share. */
export interface PageData {
  flag: FlowFlag
  /** Undefined until the item has loaded. */
  TaskInfo?: TaskInfo
  rules: StepRules
  panelValue: Opinion
  /** The user's own receipt of a copy. */
  ccObj: Partial<InstanceCopy>
  ccmsg: string
}

const pageDataKey: InjectionKey<Reactive<PageData>> = Symbol('pageData')
export const usePageData = () => inject(pageDataKey)!

export function providePageData(flag: FlowFlag): PageData {
  const pageData: Reactive<PageData> = reactive({
    flag,
    TaskInfo: undefined,
    rules: computed(() => stepRulesOf(pageData.TaskInfo ?? {})),
    panelValue: { msg: '', copyUser: '', relInsts: '[]' },
    ccObj: {},
    ccmsg: '',
  }) as Reactive<PageData>
  provide(pageDataKey, pageData)
  return pageData
}

/** Loads the work item; the record, or nothing after telling the user. */
export async function loadWorkItem(pageData: PageData, instId: string, taskId: string): Promise<TaskInfo | undefined> {
  const endBusy = busy('正在加载...')
  try {
    const isTask = pageData.flag === 'APPROVE'
    const info = await (isTask ? bpmApi.getTaskInfo(taskId) : bpmApi.getInstDetail(instId))
    if (isTask && !info?.bpmTask) throw new Error('No open task')
    return (pageData.TaskInfo = info ?? {})
  } catch {
    toast('表单获取失败，请稍后重试', { position: 'bottom' })
  } finally {
    endBusy()
  }
}

/** Fetches the receipt of a copy and marks it read. */
export async function loadReceipt(pageData: PageData, instId: string) {
  try {
    pageData.ccObj = (await bpmApi.getBpmInstCpByInstId(instId)) ?? {}
    const { id } = pageData.ccObj
    if (id) bpmApi.updRead({ cpId: id }).catch(() => {})
  } catch (reason) {
    explain(reason)
  }
}
