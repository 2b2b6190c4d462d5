import { get, postJson } from '@/api/http'
import type { Building } from '@/catalogue/building-modules'

const apiXfFire = '/api/api-xf-fire'

/** The fire service has no `success`: its replies arrive whole, and a code other than 200 rejects. */
export interface FireReply<Data> {
  code: number
  message?: string
  data: Data
}
export interface FirePage<Row> {
  tableData: Row[]
  pageParam: { totalRows: number }
  totalCount?: number
}

export interface BuildingQuery {
  pageIndex: number
  pageRows: number
  module: string
  buildingName: string
  /** Only below this organisation. */
  level?: number
  parentId?: string
}

export interface PendingCounts {
  fire: number
  fault: number
  water: number
  pump: number
}

/** One alarm. What is not known yet is the empty text. */
export interface FireAlarm {
  /** Several alarms that are handled together stand as one record, with their ids joined by commas. */
  id: string
  buildingId: string
  buildingName: string
  /** "0" a fire alarm, "6" a warning. */
  infoType: string
  /** `fireTypes` names them. */
  fireType: string
  /** "1" once its report is filled in. */
  reportStatus: string
  pointCode: string
  pointDesc: string
  devTypeName: string
  deviceName: string
  zoneName: string
  /** Points of the zone. */
  pointNums: number | string
  reportTimes: number
  firstTime: string
  /** Empty for an alarm that has come once. */
  lastTime: string
  /** Who verified it on the spot, and what he found: "0" false, "1" a test, "2" a fire. */
  checkUser: string
  checkUserPost: string
  checkerId: string
  checkFireType: string
  uploadTime: string
  picList?: FirePhoto[]
  /** Seconds from the alarm to the first photo. */
  checkTime: number | string
  executor: string
  executeTime: string
  fillInTime: string
  snapName: string
  emergencyKeyName: string
  feedBackTime: string
}
export interface FirePhoto {
  path: string
  /** 0 shows the device, anything else the place. */
  checkType: number | string
}

const alarms = `${apiXfFire}/fireAlarmApp`
const treatmentWindow = get<
  FireReply<FirePage<FireAlarm>>, [buildingId: string, fireStatus: string, pageIndex: number, pageRows: number]
>(
  `${alarms}/getFireTreatmentWindow?buildingId={buildingId}&fireStatus={fireStatus}&pageIndex={pageIndex}&pageRows={pageRows}`,
)
const closeAlarms = get<FireReply<number>, [id: string, fireType: string]>(
  `${alarms}/pendingInfo?id={id}&fireType={fireType}`, { repeatable: false },
)
const backToNormal = get<FireReply<unknown>, [id: string]>(`${alarms}/backToNormal?id={id}`, { repeatable: false })

export const fireMonitorApi = {
  queryCenter: (params: Record<string, string>) =>
    get<FireReply<unknown>, []>(`${apiXfFire}/base-building-manage/regionSearch?${new URLSearchParams(params)}`)(),
  queryArea: get<FireReply<unknown>, [id: string]>(`${apiXfFire}/base-building-manage/areaSearch/{id}`),
  appFistPageBuildingList: postJson<FireReply<FirePage<Building>>,
    [query: BuildingQuery]>(`${apiXfFire}/monitor-window/appFistPageBuildingList`),
  /** Answers the list itself. */
  queryOrgManageByLevel: postJson<{ orgId: string; shortName: string }[],
    [query: { level: number; parentId: string }]>(`${apiXfFire}/os-user/queryOrgManageByLevel`),
  getFireTreatmentWindow: ({
    buildingId, fireStatus, pageIndex, pageRows,
  }: { buildingId: string; fireStatus: string; pageIndex: number; pageRows: number }) =>
    treatmentWindow(buildingId, fireStatus, pageIndex, pageRows),
  /** `fireType`: "0" false alarm, "1" test, "2" confirmed fire; several ids are joined by commas. */
  pendingInfo: ({ id, fireType }: { id: string; fireType: string }) => closeAlarms(id, fireType),
  postFireWarningDeal: ({ id }: { id: string }) => backToNormal(id),
  appFistPageStatistic: get<FireReply<PendingCounts>, []>(`${apiXfFire}/monitor-window/appFistPageStatistic`),
}
