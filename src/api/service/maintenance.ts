import { get, postJson } from '@/api/http'
import type { PageQuery, Paging } from '@/api/types'
import { fireAlarmTestApi } from './fire-alarm-test'
import { faultApi, type Team } from './fault'
import { type BuildingQuery, fireMonitorApi, type FireReply } from './fire-monitor'

const apiXfFire = '/api/api-xf-fire'
const applications = `${apiXfFire}/appointmentApply`
const scopeTests = `${apiXfFire}/maintenanceScopeTest`
const siteChecks = `${apiXfFire}/wbCheckApply`
const contracts = `${apiXfFire}/wb-contract`

/** `scheduling`: the kinds of plan. */
export const plans = { test: 0, check: 1, linkage: 2, temporary: 3 } as const
/** Numbers and their texts alike, as pages hand them on. */
type Scheduling = number | string

/** A building in a plan's period: "YYYY-MM", or a year. */
export interface PlanOf {
  buildingId: string
  effectiveTime: string
  scheduling: Scheduling
}
interface Points {
  /** Done. */
  maintenancePoint?: number | string
  /** In all. */
  pointNum?: number | string
}

// ---- booked tests ---------------------------------------------------------------------------------

export interface Appointment extends Points {
  id: string
  /** The booked span. */
  startTime?: string
  endTime?: string
  /** The month of the plan. */
  effectiveTime?: string
  /** Nothing or 1 waits for review, 2 approved, 3 rejected, 4 lapsed. */
  applicationStatus?: number
  /** 1 not started, 2 in test mode, 3 paused, 4 ended. */
  maintenanceStart?: number
  /** Minutes that it takes. */
  timeLeft?: number
  /** All systems that it tests. */
  fireproofSysName?: string
}
export interface BuildingPlan extends Points {
  buildingId: string
  buildingName: string
  /** What is left to book in the month, as in "9:30:00". */
  time?: string
  appointmentApplyVoList?: Appointment[] | null
}

export interface SiteCheck {
  id: string
  startTime?: string
  endTime?: string
  /** 1 checks, 2 covers everything. */
  modeType?: number
  /** 0 not reviewed, 1 approved, 2 rejected. */
  applyStatus?: number
  /** 0 not entered, 1 running, 2 ended. */
  checkStatus?: number
  maintenanceStart?: number
}
export interface SiteCheckBuilding {
  buildingId: string
  buildingName: string
  wbCheckApplyVoList?: SiteCheck[] | null
}

interface PlanQuery {
  effectiveTime: string
  buildingName: string
  scheduling: 0 | 1
}
interface BookingQuery extends Paging {
  params: {
    effectiveTime: string
    buildingName: string
    scheduling?: Scheduling
    format: ''
    jurisdiction: ''
    regional: ''
  }
}

/** How much may be booked in a month, in words. */
export interface TimeLimit {
  planLink: string
  planTemp: string
}
export interface TestApplication extends PlanOf {
  startDate: string
  endDate: string
  fireproofSysIdList: (string | number)[]
}
export type AppointmentApplication = PlanOf & {
  startDate: string
  endDate: string
  fireproofSysId: string | number
} & ({ deviceTypeCodeList: string[] } | { scopeTestIdList: string[]; loopCount: number })
export interface SiteCheckApplication {
  buildingId: string
  buildingName: string
  effectiveTime: string
  endTime: string
  modeType: string
  startTime: string
}

// ---- systems and their points ---------------------------------------------------------------------

export interface PlanSystem {
  id: string | number
  fireproofSysId: string | number
  fireproofSysName: string
}
/** What of a system can be tested: all devices of a type, or single loops. */
export interface ContentGroup {
  deviceTypeName: string
  deviceTypeCode: string
  scopeTestVoList?: { scopeTestId: string; scopeTestName: string }[] | null
}
export interface TestedSystem {
  fireproofSysName: string
  finishCt: number
  totalCt: number
  scopeTestVoList?: TestedLoop[] | null
}
export interface TestedLoop extends Points {
  scopeTestId: string
  scopeTestName: string
}
export interface TestedPoint {
  id: string
  devicePointNum?: string
  floorName: string
  pointDesc: string
  deviceType: string
  /** 0: not yet. */
  maintenanceStatus?: number
  /** How often in the year. */
  total?: number
}

/** What a check plan or a report asks for, and how much of it is there. */
export interface PlanItem {
  id: string
  fireproofSysName: string
  maintenanceContent: string
  finishedPhoto: number | string
  photographBig: number | string
}

// ---- contracts ------------------------------------------------------------------------------------

export interface MaintenanceContract {
  buildId: string
  buildName: string
  ownerName: string
  ownerPhone: string
  partybName: string
  partybPhone: string
  partyId?: string
  province: string
  city: string
  area: string
  addressDetail?: string
  startTime: string
  endTime: string
  contractConfigs: { configCode: string | number }[]
  wbCount: number
}
export interface StoredContract extends MaintenanceContract {
  id: string
  createTime: string
}

// ---- the requests ---------------------------------------------------------------------------------

const limit = get<TimeLimit | null, []>(`${applications}/getTimeLimit`)
const limitOf = get<TimeLimit | null, [buildingId: string]>(`${applications}/getTimeLimit?buildingId={buildingId}`)
const checkApply = get<string | number | null, [buildingId: string]>(`${applications}/checkApply?buildingId={buildingId}`)
const updateStatus =
  postJson<unknown, [state: { id: string; maintenanceStart: number }]>(`${applications}/updateStatus`)
const pointsOfLoop =
  get<TestedPoint[] | null, [id: string]>(`${scopeTests}/getWebScopeTestPoint?scopeTestId={scopeTestId}`)
const pointsOfItem = postJson<TestedPoint[] | null, [id: string, body: object]>(`${scopeTests}/getScopeTestPoint/{id}`)
const photosOf =
  postJson<{ photoAddress: string }[] | null, [id: string, item: PlanItem]>(
    `${apiXfFire}/maintenance-details/selectPhotos?detailId={id}`,
  )
const openBuilding = get<unknown, [buildingId: string]>(`${siteChecks}/getOpenBuilding/{buildingId}`)

interface OfTest {
  appointmentApplyId: string
}
const countPoints = postJson<{ pointNum?: number; maintenanceNum?: number } | null, [id: string, test: OfTest]>(
  `${scopeTests}/getPointNum/{id}`,
)
const systemsOf = postJson<{ id: number; fireproofSysName: string }[] | null, [id: string, test: OfTest]>(
  `${scopeTests}/getTestFireproofSysName/{id}`,
)
const devicesOf = postJson<TestedPoint[] | { data?: TestedPoint[] } | null, [id: string, name: string, body: object]>(
  `${scopeTests}/getTestDeviceInfo/{id}?fireproofSysName={fireproofSysName}`,
)

export const maintenanceApi = {
  getTimeLimit: ({ buildingId = '' } = {}, whole = true) => (whole ? limit() : limitOf(buildingId)),
  checkApply: ({ buildingId }: { buildingId: string }) => checkApply(buildingId),
  insert: postJson<unknown, [application: AppointmentApplication]>(`${applications}/insert`),
  insertTestApply: postJson<unknown, [application: TestApplication]>(`${applications}/insertTestApply`),
  updateStatus,
  apUpdateStatus: updateStatus,

  /** Without paging the whole list, for sums; otherwise a page. */
  getMaintenancePlan: postJson<BuildingPlan[] | { records?: BuildingPlan[] } | null,
    [query: PlanQuery & Partial<Paging>]>(`${apiXfFire}/maintenancePlan/selectMaintenancePlan`),
  selectMaintenanceCheckPlan: postJson<{ maintenancePlans?: BuildingPlan[]; totalFinishRate?: number } | null,
    [query: PlanQuery & Partial<Paging>]>(`${apiXfFire}/maintenancePlan/selectMaintenanceCheckPlan`),
  getAppTestPlanPage: postJson<{ data?: BuildingPlan[] } | null, [query: BookingQuery]>(
    `${apiXfFire}/maintenancePlan/getAppTestPlanPage`,
  ),
  getMaintenanceReport: postJson<
    { records?: { buildingId: string; buildingName: string; maintenanceName?: string }[] } | null,
    [query: { effectiveTime: string; buildingName: string } & Paging]
  >(`${apiXfFire}/maintenanceReport/getMaintenanceReport`),
  getMaintenanceReportDetails: postJson<{ planDetailsVos?: PlanItem[] | null }[] | null, [plan: PlanOf]>(
    `${apiXfFire}/maintenanceReport/getMaintenanceReportDetails`,
  ),

  getMaintenanceConfig: get<Omit<PlanSystem, 'id'>[] | null, []>(`${apiXfFire}/maintenanceConfig/getMaintenanceConfig`),
  getMaintenanceSysByParam: postJson<{ maintenancePlanSysVos?: PlanSystem[] } | null, [plan: PlanOf]>(
    `${apiXfFire}/maintenanceConfig/getMaintenanceSysByParam`,
  ),
  getScopeTest: postJson<ContentGroup[] | null, [system: PlanOf & { fireproofSysId: string | number }]>(
    `${scopeTests}/getScopeTest`,
  ),
  getScopeTestDetails: postJson<TestedSystem[] | null, [plan: PlanOf & { appointmentApplyId?: string }]>(
    `${scopeTests}/getScopeTestDetails`,
  ),
  getWebScopeTestPoint: ({ scopeTestId }: { scopeTestId: string }) => pointsOfLoop(scopeTestId),
  getScopeTestPoint: ({ id }: { id: string }) => pointsOfItem(id, {}),
  getPointNum: (test: OfTest) => countPoints(test.appointmentApplyId, test),
  getTestFireproofSysName: (test: OfTest) => systemsOf(test.appointmentApplyId, test),
  getTestDeviceInfo: (system: OfTest & { fireproofSysName: string }) =>
    devicesOf(system.appointmentApplyId, system.fireproofSysName, system),

  getMaintenanceDetails: postJson<{ planDetailsVos?: PlanItem[] | null } | null,
    [system: PlanOf & { fireproofSysId: string | number }]>(`${apiXfFire}/maintenance-details/getMaintenanceDetails`),
  selectPhotos: (item: PlanItem) => photosOf(item.id, item),
  /** The address goes out as it is: the server takes `time` and `isScale` of it for parameters of their own. */
  maintenanceUpload: ({ url, detailId }: { url: string; detailId: string }) =>
    postJson<boolean | null, [body: object]>(
      `${apiXfFire}/maintenance-details/upload?url=${url}&detailId=${detailId}`,
    )({}),

  getWbCheckApplyPage: postJson<{ data?: SiteCheckBuilding[] } | null, [query: BookingQuery]>(
    `${siteChecks}/getWbCheckApplyPage`,
  ),
  wbUpdateStatus: postJson<unknown, [state: { id: string; checkStatus: number }]>(`${siteChecks}/updateStatus`),
  getOpenBuilding: ({ buildingId }: { buildingId: string }) => openBuilding(buildingId),
  wbApply: postJson<unknown, [application: SiteCheckApplication]>(`${siteChecks}/apply`),

  contractList: postJson<{ data?: StoredContract[] } | null,
    [query: PageQuery<{ buildName: string; isExpire: string }>]>(`${contracts}/contractList`),
  getContractInfoById: postJson<StoredContract | null, [contract: { id: string }]>(`${contracts}/getContractInfoById`),
  relateInfo: get<{ id: string; buildingName: string }[] | null, []>(`${contracts}/relateInfoNew`),
  queryWbTeamList: postJson<{ id: string; wbTeamName: string }[] | null, [query: { isBlockList: '0' }]>(
    `${apiXfFire}/wb-team/queryWbTeamList`,
  ),
  /** 2: one for this building is being made. */
  judgeContract: postJson<number | null, [contract: MaintenanceContract]>(
    `${contracts}/judgeContract`, { repeatable: true },
  ),
  addWbContract: postJson<unknown, [contract: MaintenanceContract]>(`${contracts}/addWbContract`),
  update: postJson<unknown, [contract: MaintenanceContract]>(`${contracts}/update`),

  // Those of the fault pages, too.
  findSgTeamInfoById: fireAlarmTestApi.findSgTeamInfoById,
  findWbTeamInfoByBuildId: get<FireReply<Team[]>, []>(`${apiXfFire}/faultApp/findWbTeamInfoByBuildId`),
  appFistPageBuildingList: (query?: BuildingQuery) => fireMonitorApi.appFistPageBuildingList(query as BuildingQuery),
  getRepair: faultApi.getRepair,
}
