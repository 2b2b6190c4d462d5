import { get, postJson } from '@/api/http'
import type { Building } from '@/utils/building-modules'

const apiXfFire = '/api/api-xf-fire'

/** The fire service has no `success`: callers look at the code. */
export interface FireReply<Data> {
  code: number
  msg?: string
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

export interface FireAlarm {
  id: string
  fireType: string
  reportStatus: string
  infoType: string
  buildingId: string
  buildingName: string
  picList?: unknown[]
}

export const fireMonitorApi = {
  queryCenter: (params: Record<string, string>) =>
    get<FireReply<unknown>, []>(`${apiXfFire}/base-building-manage/regionSearch?${new URLSearchParams(params)}`)(),
  queryArea: get<FireReply<unknown>, [id: string]>(`${apiXfFire}/base-building-manage/areaSearch/{id}`),
  appFistPageBuildingList: postJson<FireReply<FirePage<Building>>,
    [query: BuildingQuery]>(`${apiXfFire}/monitor-window/appFistPageBuildingList`),
  queryOrgManageByLevel: postJson<FireReply<{ orgId: string; shortName: string }[]>,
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

const alarms = `${apiXfFire}/fireAlarmApp`
const treatmentWindow = get<
  FireReply<FirePage<FireAlarm>>,
  [buildingId: string, fireStatus: string, pageIndex: number, pageRows: number]
>(
  `${alarms}/getFireTreatmentWindow?buildingId={buildingId}&fireStatus={fireStatus}&pageIndex={pageIndex}&pageRows={pageRows}`,
)
const closeAlarms =
  get<FireReply<number>, [id: string, fireType: string]>(`${alarms}/pendingInfo?id={id}&fireType={fireType}`)
const backToNormal = get<FireReply<unknown>, [id: string]>(`${alarms}/backToNormal?id={id}`)
