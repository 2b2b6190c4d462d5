import { get, postJson } from '@/api/http'
import type { FirePage, FireReply } from './fire-monitor'

/** A store's power monitor, or an exception that it has raised. */
export interface CloseStoreRecord {
  id: string
  buildId: string
  pointId: string
  devTypeName: string
  merchantCode: string
  merchantName: string
  phone?: string
  reportTime?: string
  expectionType?: number | string
  /** What the merchant sells. */
  typeName?: string
  /** One code, or several joined by commas. */
  deviceStatus?: string
  deviceStatusFora?: string
  electricalStatus?: string
  faultStatus?: string
  alarmStatus?: string
  loopType?: string
  businessStatus?: string
  merchantState?: string
  /** Of a feedback that was given. */
  picUrls?: string
  runResult?: string
  runTime?: number | string
}

export interface PowerReading {
  msgTime: string
  electricalValue: number | string
  electricalType: number
}
export interface StatusReading {
  time: string
  outageStatus: number
  faultStatus: number
  electricalStatus: number
  deviceStatus: number
}

export interface ExceptionQuery {
  buildingId: string
  type: string
  status: number
  keyWord: string
  pageIndex: number
  pageRows: number
}

const store = '/api/api-xf-fire/fire/close-store'
const exceptions = get<
  FireReply<FirePage<CloseStoreRecord> | null>,
  [building: string, type: string, status: number, keyWord: string, page: number, rows: number]
>(
  `${store}/getExceptionListForApp?buildingId={buildingId}&type={type}&status={status}&keyWord={keyWord}` +
  '&pageIndex={pageIndex}&pageRows={pageRows}',
)
interface Evidence {
  id: string
  /** Three addresses joined by commas. */
  picUrls: string
}

export const closeStoreMonitorApi = {
  getExceptionListForApp: ({ buildingId, type, status, keyWord, pageIndex, pageRows }: ExceptionQuery) =>
    exceptions(buildingId, type, status, keyWord, pageIndex, pageRows),
  getPointListForApp: postJson<FireReply<CloseStoreRecord[] | null>, [query: {
    buildId: string; pageNo: number; pageSize: number; midMerchantName: string; midMerchantTypeCode: string
  }]>(`${store}/getPointListForAppNew`),
  updateException: postJson<unknown, [handling: { id: string; method: '0'; handlingInfo: string }]>(
    `${store}/updateException`,
  ),
  updateExceptionNew: postJson<FireReply<unknown>, [handling: Evidence & { method: '0'; handlingInfo: string }]>(
    `${store}/updateExceptionNew`,
  ),
  /** The whole window at once. */
  queryCloseStoreStatusHistoryData: postJson<StatusReading[] | null, [query: {
    endTime: string; beginTime: string; id: string; buildId: string
  }]>(`${store}/queryCloseStoreStatusHistoryData`),
  getCloseInfluxConstantDataLimit: postJson<FireReply<PowerReading[] | null>, [query: {
    pageNo: number; pageSize: number
    params: { endTime: string; beginTime: string; pointId: string; buildingId: string }
  }]>(`${store}/v5/getCloseInfluxConstantData`),
  pointFeedback: postJson<unknown, [feedback: Evidence & { runResult: string; runTime: string }]>(
    `${store}/pointFeedback`,
  ),
}
