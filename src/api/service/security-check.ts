import { get, postJson } from '@/api/http'
import type { HistoryEntry } from './bpm'
import type { CheckReport, ExecutionReport, MissedDanger, PunishedCheck } from './security-check-approvals'
import type {
  AlarmTest, BeaconPosition, CheckContent, CheckFloor, CheckItemProgress, ContentMark, DangerGroup, DangerPhotos,
  ExecutePlan, HistoryRisk, LocationDetail, OtherItem, Participants, PlanCancellation, PlanChange, PlanConfirmation,
  PlanCount, PlanDanger, PlanPosition, PlanState, SignIn, TestedAlarm,
} from './security-check-records'

export type * from './security-check-approvals'
export type * from './security-check-records'

interface ListQuery<Params = Record<string, string>> {
  pageNo: number
  pageSize: number
  sortField?: string
  sortOrder?: string
  params: Params
}
type Filter = { params: Record<string, string> }

const app = '/api/api-security-duty-app/securityDuty/app/securityCheck'
const plan = `${app}/safetyCheckPlanGenerate`
const report = `${app}/checkPlanExecuteReport`
const core = '/api/api-security-duty-core/securityDuty/core'
const corePlan = `${core}/securityCheck/safetyCheckPlanGenerate`

export const securityCheckApi = {
  // Plans and their state
  getExecutePlansByType: get<ExecutePlan[] | null, [userId: string, state: PlanState]>(
    `${plan}/getExecutePlansByType?inspectedBy={userId}&planStatus={state}`,
  ),
  getExecutePlan: get<ExecutePlan | null, [pkId: string]>(`${plan}/getExecutePlan?pkId={pkId}`),
  getExecutePlanId: get<{ refId: string } | null, [busKey: string]>(`${report}/queryExecutePlanId?pkId={busKey}`),
  confirmExecutePlan: postJson<unknown, [change: PlanConfirmation | Participants]>(`${plan}/updateExecutePlan`),
  applyUpdateExecutePlan: postJson<unknown, [application: PlanChange]>(`${plan}/applyUpdateExecutePlan`),
  cancleExecutePlan: postJson<unknown, [application: PlanCancellation]>(`${plan}/cancleExecutePlan`),
  getCheckHistorysResult: get<HistoryEntry[], [pkId: string]>(`${corePlan}/getCheckHistorysResult?pkId={pkId}`),
  getAllCheckPlanCount: ({ region = '', city = '' }: { region?: string; city?: string } = {}) =>
    planCounts(region, city),
  getAllCheckPlanList: postJson<
    { totalCount: number; data: ExecutePlan[] } | null,
    [query: ListQuery<{ type: '0' | '1'; userId: string; plaza: string; keyWord: string }>]
  >(`${plan}/allCheckPlanList`),
  checkIsAdmin: get<unknown, [account: string]>(`${plan}/checkIsAdmin?userNo={account}`),
  getRiskFillUnit: get<{ unit: string; unitName: string }[] | null, [userId: string]>(
    `${plan}/getRiskFillUnit?useId={userId}`,
  ),
  checkSafeFillUnitRight: postJson<unknown, [unit: { unitId: string }]>(`${plan}/checkFillUnit`, { repeatable: true }),

  // Positions, items and their progress
  getPositionByPlanId: get<PlanPosition[] | null, [planId: string]>(`${plan}/getPositionByPlanId?planId={planId}`),
  getPositionByItem: get<PlanPosition[] | null, [planId: string, checkItem: string]>(
    `${plan}/getPositionByItem?planId={planId}&checkItem={item}`,
  ),
  getCheckItemsByPlanId: get<{ checkItem: string }[] | null, [planId: string]>(
    `${plan}/getCheckItemsByPlanId?planId={planId}`,
  ),
  getCheckItemByPosition: get<CheckItemProgress[] | null, [planId: string, positionType: string]>(
    `${plan}/getCheckItemByPosition?planId={planId}&positionType={type}`,
  ),
  getItemByPosition: get<CheckContent[] | null, [planId: string, positionType: string, checkItem: string]>(
    `${plan}/getItemByPosition?planId={planId}&positionType={type}&checkItem={item}`,
  ),
  /** Without a type or an item their names stay out of the address, too. */
  getSpaceTypeList(projectId: string, spaceType: string, planId: string, checkItem = '') {
    const given = Object.entries({ spaceType, checkItem }).filter(([, value]) => value)
    const path = `${plan}/getSpaceTypeListV3?projectId={projectId}&planId={planId}`
    return get<CheckFloor[] | null>(path + given.map(([name]) => `&${name}={value}`).join(''))(
      projectId, planId, ...given.map(([, value]) => value),
    )
  },
  getSpaceFloorList: get<unknown, [planId: string]>(`${corePlan}/getSpaceFloorList?planId={planId}`),
  getLocationDetail: get<LocationDetail[] | null, [code: string]>(`${plan}/getLocationDetail?code={code}`),
  getHistoryLocation: get<string[] | null, [planId: string, positionType: string, checkItem: string]>(
    `${plan}/getHistoryLocation?planId={planId}&positionType={type}&checkItem={item}`,
  ),
  getLatestRecord: ({ planId, spaceType, positionPath }: { planId: string; spaceType: string; positionPath: string }) =>
    latestRecord(planId, spaceType, positionPath),
  getHistoryRisk: get<HistoryRisk[] | null, [projectId: string, location: string]>(
    `${plan}/getHistoryRisk?planId={projectId}&location={location}`,
  ),
  getBlueToothSpace: postJson<Record<string, BeaconPosition[]> | null, [beacons: { orgId: string; data: string[] }]>(
    `${plan}/getBlueToothSpaceV3`,
  ),
  inspectorsSignSave: postJson<{ id: string }, [signIn: SignIn | { id: string; photo: string; signWay: 'photo' }]>(
    `${plan}/inspectorsSign/save`,
  ),

  // Records of a check, and the dangers found
  saveDanger: postJson<{ id: string }, [danger: PlanDanger | DangerPhotos]>(`${plan}/safetyCheckPlanDanger/save`),
  saveOtherItem: postJson<{ id: string }, [danger: PlanDanger | DangerPhotos]>(
    `${plan}/safetyCheckPlanDanger/saveOtherItem`,
  ),
  saveDangerContent: postJson<unknown, [marks: ContentMark[]]>(`${plan}/safetyCheckContent/saveList`),
  saveOtherItemList: postJson<{ id: string }, [items: [OtherItem]]>(`${plan}/safetyCheckContent/saveOtherItemList`),
  getHiddenDangerClass: get<{ checkItemPointId: string; hiddenDangerClassify: string }[] | null, [className: string]>(
    `${plan}/hiddenDangerClass?className={name}`,
  ),
  getRiskJudgeContent: get<string | null, [hiddenDangerNo: string]>(
    `${plan}/getRiskJudgeContent?hiddenDangerNo={number}`,
  ),
  queryDangerPage: postJson<
    {
      records: {
        riskNo: string
        riskTail: string
        riskLevelName: string
        children:
          { positionType: string; riskAddressCode: string; riskDescribe: string; rectifyUserName: string }[] | null
      }[]
    } | null,
    [query: ListQuery]
  >(`${plan}/queryDangerPage`),
  getNoDutyDanger: postJson<unknown, [pkId: string]>(`${app}/safetyCheckPlanDanger/getList`, pkId => ({ pkId })),
  listContentByPlanIdSortByCheckName: get<unknown, [planId: string, type: string]>(
    `${plan}/safetyCheckContent/listContentByPlanIdSortByCheckName?planId={planId}&type={type}`,
  ),

  // Fire-alarm tests
  getFireAlarms: postJson<
    { pageParam: { totalPages: number }; tableData: TestedAlarm[]; completed: number } | null,
    [query: { pageNo: number; pageSize: number; fireStatus: string; midddleId: string }]
  >(`${plan}/getFireAlarms`),
  checkForFireAlarm: postJson<(AlarmTest & { id: string })[] | null, [filter: Filter]>(
    `${plan}/checkForFireAlarm/queryList`,
  ),
  saveCheckForFireAlarm: postJson<unknown, [test: AlarmTest]>(`${plan}/checkForFireAlarm/save`),

  // Reports, confirmations and signatures
  getPlanExecuteReport: postJson<{ data: CheckReport[] } | null, [query: ListQuery]>(`${report}/query`),
  queryExecute: postJson<ExecutionReport | null, [plan: { refId: string }]>(`${report}/queryExecute`),
  saveSignPic: postJson<
    unknown,
    [signature: { params: { id: string; pkId: string; userId: string; confirmFile: string } }]
  >(`${plan}/saveSignPic`),
  getConfirmContent: get<MissedDanger | null, [pkId: string]>(`${plan}/safetyCheckItemConfirm/get?pkId={pkId}`),
  getConfirmBaseInfo: get<PunishedCheck | null, [dangerId: string]>(`${plan}/getConfirmBaseInfo?dangerId={id}`),
  getCheckPlanDangerBaseInfo: get<PunishedCheck | null, [dangerId: string]>(`${plan}/getBaseInfo?dangerId={id}`),
  getCheckListByDangerId: get<DangerGroup[] | null, [dangerId: string]>(
    `${plan}/getCheckListByDangerId?dangerId={id}`,
  ),
  getCheckListByRisk: get<DangerGroup[] | null, [planId: string]>(`${plan}/getCheckListByRisk?planId={planId}`),
  getCheckListByPlanId: get<DangerGroup[] | null, [planId: string]>(`${plan}/getCheckListByPlanId?planId={planId}`),

  // Dictionaries and constants
  getSecurityCheckDicByType: postJson<{ id: string; busAttr: string }[] | null, [filter: Filter]>(
    `${plan}/safetyCheckDicMaintenance/queryList`,
  ),
  getCheckTypeDict: get<{ checkTypeId: string; checkTypePath: string }[] | null, []>(
    `${core}/danger/mainRisk/getCheckTypeDict`,
  ),
  getCheckTypeCluster: get<
    { checkType: string; checkTypeClusterName: string; checkTypeCluster: string }[] | null,
    []
  >(`${plan}/getCheckTypeCluster`),
  getDicByCheckTypeCluster: postJson<{ checkTypeId: string; checkType: string }[] | null, [filter: Filter]>(
    `${core}/securityCheck/safetyCheckTypeAssociation/queryList`,
  ),
  getConstantManageByKey: get<{ content?: string } | null, [key: string]>(
    '/api/api-construction/construction/core/constantManage/getConstantManageByKey?key={key}',
  ),
}

const planCounts = get<PlanCount[] | null, [region: string, city: string]>(
  `${plan}/allCheckPlan?region={region}&city={city}`,
)
const latestRecord = get<
  { checkTime: string; inspectedByName: string; userNo: string; checkTypeName: string } | null,
  [planId: string, spaceType: string, positionPath: string]
>(`${plan}/getLatestRecord?planId={planId}&spaceType={type}&positionPath={path}`)
