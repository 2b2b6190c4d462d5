import { get, postJson } from '@/api/http'
import type { FirePage, FireReply } from './fire-monitor'

/** What waters' and pumps' exceptions have in common. */
interface ExceptionRow {
  id: string
  buildingName: string
  pointCode: string
  pointDesc: string
  exceptionType: string
  reportTime: string
  reportEndTime: string
  /** The unit that has handled it. */
  processor?: string
  processTime?: string
  /** Minutes past the deadline. */
  overTime?: string
}
export interface PumpException extends ExceptionRow {
  devTypeName: string
  deviceNo: string
  expectionStatus: string
  handlingInfo?: string
}
export interface WaterException extends ExceptionRow {
  processResult?: string
}

export interface Pump {
  pointId: string
  deviceTypeName: string
  deviceNo: string
  reportTime: string
  /** 1: powered. */
  outageStatus: number | string
  /** 1: automatic. */
  manualStatus: number | string
  /** 0: standing still. */
  operationStatus: number | string
  /** 1: broken. */
  deviceStatus: number | string
}

/** One or more codes; those that have not changed are missing. */
export interface PumpRecord {
  recodeTime: string
  changeStatus?: string
  devStatus?: string
  powerStatus?: string
  runStatus?: string
}

export interface WaterPoint {
  pointId: string
  pointCode: string
  pointDesc: string
  reportTime: string
  pressureValue: string
  exceptionType?: string
  expectionStatus?: string
  rssi?: string
  status?: string
  /** Of a level point: how high the water stands, holding "water1" to "water3". */
  level?: string
}

export interface WaterValue {
  pressureValue: string
  recordTime: string
}

/** `module`: "0" water, "1" a pump; `method`: "0" handled, "1" postponed. */
export type ExceptionHandling = { id: string; module: '0' | '1' } & (
  | { method: '0'; handlingInfo: string; handleResult?: string; picUrls?: string }
  | { method: '1'; reason: string; day: number | '0'; hour: number | '0' }
)

type PageOf<Row> = FireReply<FirePage<Row> | null>
const pump = '/api/api-xf-fire/pumpApp'
const water = '/api/api-xf-fire/waterPressureApp'
const page = 'pageIndex={pageIndex}&pageRows={pageRows}'

export const waterPumpApi = {
  getPumpException: get<PageOf<PumpException>, [building: string, page: number, rows: number, exceptionStatus: string]>(
    `${pump}/getPumpException?buildingId={buildingId}&${page}&exceptionStatus={exceptionStatus}`,
  ),
  getPumpList: get<PageOf<Pump>, [building: string, page: number, rows: number]>(
    `${pump}/getPumpList?buildingId={buildingId}&${page}`,
  ),
  getOpsRecords: get<PageOf<PumpRecord>, [point: string, page: number, rows: number]>(
    `${pump}/getOpsRecords?pointId={pointId}&${page}`,
  ),
  waterProcessedList: get<
    PageOf<WaterException>, [building: string, processStatus: string, page: number, rows: number]
  >(`${water}/waterProcessedList?buildingId={buildingId}&processStatus={processStatus}&${page}`),
  /** Pressure points. */
  processedList: get<PageOf<WaterPoint>, [building: string, pointDesc: string, page: number, rows: number]>(
    `${water}/processedList?buildingId={buildingId}&pointDesc={pointDesc}&${page}`,
  ),
  /** Level points. */
  waterList: get<PageOf<WaterPoint>, [building: string, page: number, rows: number]>(
    `${water}/waterList?buildingId={buildingId}&${page}`,
  ),
  processedRecords: get<PageOf<WaterValue>, [point: string, page: number, rows: number]>(
    `${water}/processedRecords?pointId={pointId}&${page}`,
  ),
  waterRecord: get<PageOf<WaterValue>, [point: string, page: number, rows: number]>(
    `${water}/waterRecord?pointId={pointId}&${page}`,
  ),
  exceptionHandle: postJson<FireReply<unknown>, [handling: ExceptionHandling]>(`${water}/exceptionHandle`),
}
