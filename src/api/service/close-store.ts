import { postJson } from '@/api/http'

const close = '/api/api-project-app/project/app/close'

/** An order to install closing devices in a shop. */
export interface CloseStoreWorkOrder {
  id: string
  businessName: string
  planTime?: string
  plazaName?: string
  num?: number
  createTime?: string
  buildTime?: string
  /** "0": accepted. */
  isPass?: string | number
}
export interface WorkOrderInfo extends Record<string, unknown> {
  id?: string
  /** The product's code: what must be filled in depends on it. */
  intentionProject?: string | number
  deviceId?: string
  /** JSON text of the photos. */
  buildContent?: string
}
export interface ImplementerInfo {
  userId?: string
  userName?: string
  userNo?: string
  position?: string
  certificateName?: string
  /** JSON text of the photos. */
  certificate?: string
  /** "0" waits, "1" passed, "2" turned down. */
  audtiStatus?: string | number
  trainSituation?: string | number
  rycTrainSituation?: string | number
}

/** The closing devices' part of `implementApi`. */
export const closeStoreApi = {
  closeStoreInfo: postJson<ImplementerInfo | null, [query: { userId?: string }]>(`${close}/info`),
  saveCloseStoreInfo: postJson<unknown, [form: ImplementerInfo]>(`${close}/save-Implementerx`),
  getCloseStoreList: postJson<{ list?: CloseStoreWorkOrder[]; popAudit?: string | number } | null, [query: {
    executeStatus: string; userId?: string; businessName: string; pageNo: number; pageSize: number
  }]>(`${close}/get-list`),
  /** Anything but true is a refusal. */
  commitCloseStore: postJson<true | { message?: string } | null, [form: object]>(`${close}/commit`),
  receiveCloseStore: postJson<unknown, [order: { id: string; userId?: string; userName?: string }]>(`${close}/receive`),
  checkCloseStore: postJson<unknown, [order: object]>(`${close}/check`),
  cancelRequest: postJson<unknown, [order: { id: string }]>(`${close}/withdraw`),
  accessPointList: postJson<{ list?: string[] } | null, [query: { deviceId: string }]>(`${close}/accessPointList`),
  workOrderInfo: postJson<WorkOrderInfo | null, [query: { id: string }]>(`${close}/detailInfo`),
  refresh: postJson<{ deviceState?: string } | null, [form: object]>(`${close}/refresh`),
  equipList: postJson<{ list?: string[] } | null, [query: { id: string }]>(`${close}/equipList`),
}
