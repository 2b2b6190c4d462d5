import { get, postJson } from '@/api/http'

/** A flag or a code: the service writes them as texts and as numbers. */
type Flag = string | number

/** Up to three fire-on and two person-away detectors hang on one module. */
export interface Detectors {
  dhJoinSignalOne?: Flag
  dhJoinSignalTwo?: Flag
  dhJoinSignalThree?: Flag
  lrJoinSignalOne?: Flag
  lrJoinSignalTwo?: Flag
}

export interface KitchenPoint extends Detectors {
  id: string
  hostId: string
  did: string
  /** "1" for a main host, else a channel of one. */
  hostType: string
  devTypeCode: string
  devTypeName?: string
  pointNumber?: string
  position?: string
  merchantName?: string
  reportTime?: string
  onlineState?: Flag
  signalLevel?: string
  batteryStatus?: Flag
  outageStatus?: string
  alarmStatus?: string
  /** "1" or "2": how the alarm-time test stands. */
  testButton?: string
  dhlrJoinSignal?: Flag
  dhDetectionSignalOne?: Flag
  dhDetectionSignalTwo?: Flag
  dhDetectionSignalThree?: Flag
  lrDetectionSignalOne?: Flag
  lrDetectionSignalTwo?: Flag
  rqAlarmSignal?: Flag
  rqOutageSignal?: Flag
  rqFaultState?: Flag
  rqFaultText?: string
  czmActionSignal?: Flag
  czmOutageSignal?: Flag
  czmFaultState?: Flag
  czmFaultText?: string
  dhlrAlarmSignal?: Flag
  outDhlrAlarmSignal?: Flag
  dhlrOutageSignal?: Flag
  dhlrFaultState?: Flag
  dhlrFaultText?: string
}

export interface KitchenPointQuery {
  pageNumber: number
  pageSize: number
  buildIngId: string
  vekBuilding: string
  floorId: string
  midMerchantName: string
  midMerchantTypeCode: string
  devTypeCode: string
  pointNumber: string
}

export interface KitchenMerchant {
  merchantId: string
  merchantName: string
  merchantTypeCode: string
  merchantTypeName: string
  merchantCode: string
}

/** What the check of a host finds, for the host itself and each of its channels. */
export interface KitchenCheckRecord extends Detectors {
  hostId: string
  hostType: Flag
  czmJoinSignal: Flag
  rqAlarmJoinSignal: Flag
  dhlrJoinSignal: Flag
}

const fire = '/api/api-xf-fire'
const kitchen = `${fire}/fire/kitchenMonitor`
type Points = { list?: KitchenPoint[] | null } | null

export const kitchenMonitorApi = {
  getVekBuildingInfo: postJson<Record<string, string> | null, [buildingId: string]>(
    `${kitchen}/getVekBuildingInfo`, buildingId => ({ buildingId }),
  ),
  getMerchantByBuildIng: postJson<
    KitchenMerchant[] | null, [query: { buildingId: string; midMerchantTypeCode: string }]
  >(`${kitchen}/getMerchantByBuildIng`),
  getFloorsByBuildingId: get<
    { floor: number; type: { id: string; name: string }[] | null }[] | null, [buildingId: string]
  >(`${fire}/base-building-floor/getFloors/{buildingId}`),
  queryAlarmPointList: postJson<Points, [query: KitchenPointQuery]>(`${kitchen}/queryAlarmPointList`),
  selectCodeTypeList: postJson<{ code: string; name: string }[] | null, [codeType: string]>(
    `${fire}/fire/metadate-code/selectCodeTypeList`, codeType => ({ codeType }),
  ),
  queryExceptionPointList: postJson<Points, [query: KitchenPointQuery]>(`${kitchen}/queryExceptionPointList`),
  getPointList: postJson<Points, [query: KitchenPointQuery]>(`${kitchen}/getPointList`),
  sendCommand: postJson<
    KitchenCheckRecord[] | null, [command: { hostId: string; commandType: string; buildingId: string }]
  >(`${fire}/kitchenDeviceOrderLog/sendCommand`),
  addBasePointInfo: postJson<{ msg?: string } | null, [host: object]>(`${fire}/fire/kitchenSignA/addBasePointInfo`),
  sendUpdateAlarmTimeCommand: postJson<unknown, [command: {
    hostId: string; hostType: string; pointId: string; testFlag: '1' | '2'
  }]>(`${fire}/kitchenDeviceOrderLog/sendUpdateAlarmTimeCommand`),
}
