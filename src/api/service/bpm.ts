import { get, post, postJson } from '@/api/http'

/** Why a work item is open: to act on it, to read it, or as a copy to answer. */
export type FlowFlag = 'APPROVE' | 'DETIAL' | 'COPY'

export interface Executor {
  id?: string
  name: string
  account?: string
}

export interface InstanceCopy {
  id?: string
  fullName: string
  isRead?: 'YES' | 'NO'
  isReply?: 'YES' | 'NO'
  replyContent?: string
}

/** One step of an instance's history. */
export interface HistoryEntry {
  hisId: string
  nodeId: string
  nodeName: string
  /** "UNHAND" while the step is open. */
  checkStatus: string
  jumpTypeName: string
  handlerUserName: string
  taskExecutors?: Executor[]
  /** The whole path of his department. */
  handleDepFull?: string
  /** When the step began … */
  createTime?: string
  /** … and when it was done. */
  completeTime?: string
  remark?: string
  bpmInstCpList?: InstanceCopy[]
}

export interface WorkItem {
  id: string
  subject: string
  createTime: string
  createByName?: string
  fromUser?: string
  taskExecutors?: Executor[]
  /** The application that owns the process. */
  appId?: string
  /** Process code, colon, version. */
  actDefId: string
  key?: string
  nodeId?: string
  instId: string
  taskId?: string
  /** The business record behind the process. */
  pkId?: string
  allowMobile?: string
  billNo?: string
  instCp?: { id: string; isReply: 'YES' | 'NO' }
}

export interface StepOption {
  value: string
  text: string
}

export interface TaskConfig {
  /** "normal" for one approver, anything else for several. */
  multipleType?: string
  showOpinion?: boolean
  options?: StepOption[]
  signConfig?: { options?: StepOption[] }
  switchOptions?: string | string[]
  buttons?: FlowButton[]
}

export interface FlowButton {
  id: string
  name: string
  type?: string
}

interface NodeExecutors {
  nodeType?: string
  nodeId: string
  executors?: Executor[]
  outcomeNodeUsers?: { nodeId: string; executors?: Executor[] }[]
}

/** The workflow's record of a work item. */
export interface TaskInfo {
  bpmInst?: { instId: string; busKey: string; subject?: string }
  /** Only while the item has an open task of the user's. */
  bpmTask?: {
    taskId: string; key: string; name: string; assignee?: string; busKey?: string; createTime?: string
  }
  bpmCheckHistories?: HistoryEntry[]
  taskConfig?: TaskConfig
  isCanRefuse?: boolean
  formData?: { data?: { boAlias: string; data: unknown }[] }
  nodeExecutors?: NodeExecutors[] | null
}

export interface ListQuery {
  pageNo: number
  pageSize: number
  params?: Record<string, string>
}

export interface ListResult<Row = WorkItem> {
  data: Row[]
  totalCount: number
}

export interface Completion {
  taskId?: string
  checkType: 'AGREE' | 'REFUSE'
  opinion?: string
  formJson: string
  copyUserAccounts?: string
  msgTypes?: string
  relInsts?: string
  nodeExecutors?: Record<string, Executor[]>
  [option: string]: unknown
}

export interface OaForm {
  h5MobileUrl?: string
  /** JSON text of the blocks to show. */
  info?: string
}

const bpm = '/api/api-bpm/bpm/core'
const oa = '/api/api-quorvethoa/quorveth/oa/otherFlowMain'

export const bpmApi = {
  getMyTasks: postJson<ListResult, [query: ListQuery]>(`${bpm}/bpmTask/myTasks`),
  getMyApproved: postJson<ListResult, [query: ListQuery]>(`${bpm}/bpmCheckHistory/getMyApproved`),
  getMyTransOutTask: postJson<unknown, [query: object]>(`${bpm}/bpmTaskTransfer/getMyTransOutTask`),
  getBpmnXmlFromParam: postJson<unknown, [query: object]>(`${bpm}/bpmImage/getBpmnXmlFromParam`),
  getBpmnImageNodeInfo: postJson<unknown, [query: object]>(`${bpm}/bpmImage/getBpmnImageNodeInfo`),
  getCheckHistorys: get<HistoryEntry[],
    [instId: string]>(`${bpm}/bpmCheckHistory/getCheckHistorys?instId={instId}&isReadCc=1`),
  getTaskInfo: get<TaskInfo | null, [taskId: string]>(`${bpm}/bpmTask/getTaskInfo?taskId={taskId}`),
  completeTask: postJson<unknown, [completion: Completion]>(`${bpm}/bpmTask/completeTask`),
  getInstDetail: get<TaskInfo | null, [instId: string]>(`${bpm}/bpmInst/getInstDetail?instId={instId}`),
  myBpmInsts: postJson<ListResult,
    [query: ListQuery]>(`${bpm}/bpmInst/myBpmInsts`, query => ({
    params: { 'Q_i.STATUS__S_NEQ': 'DRAFTED' }, ...query,
  })),
  getMyApprovedInsts: postJson<ListResult, [query: ListQuery]>(`${bpm}/bpmInst/getMyApprovedInsts`),
  myRecevieTurn: postJson<ListResult, [query: ListQuery]>(`${bpm}/bpmInstCc/myRecevieTurn`),
  getToDoJSON: postJson<OaForm | null, [item: { instId?: string; taskId?: string; type?: string }]>(`${oa}/getToDo`),
  getCc: postJson<OaForm | null, [copy: { cpId: string; type: string; ccId: string }]>(`${oa}/getCc`),
  getBpmInstCpByInstId: get<InstanceCopy | null,
    [instId: string]>(`${bpm}/bpmInstCc/getBpmInstCpByInstId?instId={instId}`),
  replyCc: postJson<unknown, [reply: { cpId?: string; replyContent: string }]>(`${bpm}/bpmInstCc/replyCc`),
  updRead: post<unknown, [copy: { cpId: string }]>(`${bpm}/bpmInstCc/updRead`),
  myUnhandledTaskAndCp: postJson<{ unHandTaskNum?: number; unHandCpNum?: number } | null,
    []>(`${bpm}/bpmTask/myUnhandledTaskAndCp`, () => ({ isMobile: 'true' })),
}
