import { postJson } from '@/api/http'
import type { OpenCloseTime } from '@/utils'

/** Services send codes as texts or as numbers. */
export type Code = string | number | null

/** One night's closing of shops that belong together, as lists show it. */
export interface TaskGroup {
  id: string
  groupId: string
  groupName: string
  piazzaName: string
  beginTime: string
  endTime: string
  /** Shops, and how many of them are done. */
  allPoint: number
  finishedPoint: number
  /** "1": the checker picks the shops himself. */
  isSpotCheck?: string
}

/** The closing check of one shop, as lists show it. */
export interface MerchantTask {
  taskId: string
  merchantName: string
  merchantDesc?: string
  lightStatus: Code
  taskStatus: Code
  /** Once set, the state that the user reads. */
  taskStatus_merchant?: Code
  waitForDrawTime?: number
  /** 1: to be signed in at first. */
  isSign?: Code
  /** "3": the shop's power is checked before a submission. */
  taskFlowType?: Code
  /** 1: the merchant wants to close later, as the next five say. */
  isPostPone?: Code
  postponeCloseTime?: string
  number?: Code
  managerName?: string
  phone?: string
  reason?: string
  /** "1" or "2": the merchant asks for help. */
  assistStatus?: Code
  assistDesc?: string
}

export interface GroupDetail {
  detailList: MerchantTask[]
  taskGroupStatus: Code
  groupName: string
  finishedPoint: number
  /** The plaza, of a random check. */
  piazza?: string
}

export interface OverviewGroup {
  groupId: string
  groupName: string
  taskClaimUserName: string
  taskGroupStatus: Code
  finishedPoint: number
  allPoint: number
  detailList: MerchantTask[]
}
export interface TaskOverview {
  currentDate: string
  casinoCloseDate: string
  businessCloseDate: string
  finishCountPortal: number
  allCountPortal: number
  groupNameMap: Record<string, string>
  list: OverviewGroup[] | null
}

export interface GroupCounts {
  /** Groups to claim, the user's open ones, his done ones. */
  typeCount1: Code
  typeCount2: Code
  typeCount3: Code
}

/** What is checked at a shop. */
export interface ControlItem {
  controlItemId: string
  controlItemsName: string
  code: string
  sort: number
  checkMethod: string
  checkDesc: string
  institutionRequirements: string
  /** JSON text of a list of files. */
  examplePhotos: string
  /** The light codes for which the checker, and the merchant, must photograph it. */
  photo: string
  photo_merchant: string
  isExists: string
  isException: string
  exceptionReason: string
  /** An abnormal point that has been reported for it. */
  riskExceptionReason?: string
  riskFile?: string
  /** The merchant's photos: addresses in one text, or JSON text of a list of files. */
  fileUrl: string
  file: string
}

interface Closing {
  merchantName: string
  merchantLightStatus: Code
  /** 1: photos are asked for at random. */
  randomPhoto: Code
  /** "1": the merchant checks himself, and the checker judges that. */
  isApproval: Code
  planEndTime: string
  storeManager: string
  closeStorePersonName: string
}
export interface MerchantCheck extends Closing {
  merchantId: string
  taskStatus: Code
  taskStatus_merchant: Code
  exceptionInfo?: { exceptionReason: string } | null
  /** Ids joined by commas. */
  storeManagerUserId: string
  closeStorePersonUserId: string
  detailList: ControlItem[] | null
}

/** An item of a finished check. */
export interface FinishedItem {
  controlItemsName: string
  institutionRequirements: string
  isException: Code
  exceptionReason: string
  /** "0": no such device, according to the merchant and to the checker. */
  isExists: string
  isExistsSg: string
  merchantFileUrl: string
  fileUrl: string
  file: string
}
export interface FinishedCheck extends Closing {
  storeManagerId: string
  closeStorePersonId: string
  taskOptionList: FinishedItem[] | null
}

/** What a check has found at an item, as it was sent. */
export interface EarlierResult {
  code: string
  isExists: string
  isException: string
  exceptionReason: string
  fileUrl: string
  file: string
}
export interface ItemResult {
  controlItemsId: string
  controlItemsName: string
  checkMethod: string
  isException: string
  exceptionReason: string
  isExists: string
  /** Addresses joined by "&&". */
  fileUrl: string
}
export interface CheckSubmission {
  taskId: string
  audit: 'SUBMIT' | 'RETURN' | 'AGREE'
  optionList: ItemResult[]
  randomPhoto: Code
  firstPhotoTime: string
}

export interface ShopPower {
  /** "1": a distribution box still has power; which one. */
  outageStatus: Code
  pointDesc: string
  /** "1": so has a device that does not run by night. */
  closeStoreBStatus: Code
  closeStoreBDesc: string
}

/** An abnormal point, and who puts it right until when. */
export interface RiskPoint {
  spaceId: string
  fullPath: string
  taskId: string
  merchantId: string
  taskControlItems: string
  taskControlItemsName: string
  dutyDepId: string
  dutyDepName: string
  dutyPerson: string
  dutyPersonName: string
  lastDate: string
  files: string
  exceptionReason: string
}

/** `type`: "1" by photo, "2" by code. */
interface SignIn {
  type: '1' | '2'
  taskId: string
  code: string
  fileUrl: string
}
export type RandomSignIn =
  { groupId: string; merchantId: string; piazza: string; listCount: number } &
  ({ type: '1'; fileUrl: string } | { type: '2'; code: string })
/** The id of the new task, alone or with something that the user should know first. */
export type RandomSignInReply = string | { msg: string; taskId: string } | null

export interface RecentMerchant {
  id: string
  merchantId: string
  merchantName: string
  merchantDesc: string
  lightStatus: Code
  floorName: string
  /** The last random check, and who made it. */
  taskClaimTime: string
  taskClaimUserName: string
}
interface RecentQuery {
  piazza: string
  pageNumber: number
  pageSize: number
  lightStatus: string
  floorName: string
  merchantName: string
}
export interface RecentMerchants {
  list: RecentMerchant[]
  total: number
  floorNameList: string[]
}

export interface HelpItem {
  id: string
  title: string
  answer: string
  hotValue: Code
}

export interface DoneTaskReport {
  id: string
  reportingReason: string
  reportingFile: string
  reportingIsFile: '0' | '1'
  reportingType: number
  reportingTypeName: string
}

const app = '/api/api-security-duty-app/securityDuty/app/sgys'
const applet = '/api/api-security-duty-applet/securityDuty/applet/sgys/merchantTask'
type OfTask = [task: { taskId: string }]
type OfGroup = [group: { groupId: string }]
type OfMerchant = [merchant: { merchantId: string }]
type Nothing = [none: Record<string, never>]

export const storeCloseCheckApi = {
  queryAllViewTask: postJson(`${app}/portalTask/queryAllViewTask`),
  queryAllGroupViewTask: postJson<TaskOverview | null,
    [query: { groupId: string; taskStatus: string; merchantName: string }]>(`${app}/portalTask/queryAllGroupViewTask`),
  /** "1": to claim, "2": the user's open groups, "3": his done ones. */
  queryGroupTaskByStatus: postJson<TaskGroup[] | null,
    [query: { type: '1' | '2' | '3' }]>(`${app}/portalTask/queryGroupTaskByStatus`),
  drowDownTask: postJson(`${app}/merchantTask/drowDownTask`),
  /** Ids joined by commas. */
  drowDownTaskBatch: postJson<unknown, OfGroup>(`${app}/merchantTask/drowDownTaskBatch`),
  cancelMyTask: postJson<unknown, OfGroup>(`${app}/merchantTask/cancelMyTask`),
  queryTaskMasterByGroup: postJson(`${app}/portalTask/queryTaskMasterByGroup`),
  queryTaskListByGroup: postJson<GroupDetail | null,
    [query: { groupId: string; merchantName: string; taskStatus: string }]>(`${app}/portalTask/queryTaskListByGroup`),
  checkMerchantTask: postJson<MerchantCheck | null, OfTask>(`${app}/merchantTask/checkMerchantTask`),
  abnormalReportMerchantTask: postJson<unknown,
    [report: { taskId: string; exceptionReason: string; exceptionDescription: string }]>(
    `${app}/merchantTask/abnormalReportMerchantTask`,
  ),
  submitItemTask: postJson<{ code?: number } | null,
    [check: CheckSubmission]>(`${app}/merchantTask/submitItemTask`),
  signInTask: postJson<unknown, [signIn: SignIn]>(`${app}/appSgysCheckInRecord/signInTask`),
  queryPoint: postJson<{ spaceId: string; fullPath: string } | null, OfMerchant>(`${app}/riskPoint/queryPoint`),
  saveRiskPoint: postJson<{ dataId?: string } | null, [point: RiskPoint]>(`${app}/riskPoint/saveRiskPoint`),
  queryRiskPoint: postJson(`${app}/riskPoint/queryRiskPoint`),
  checkCloseStore: postJson<ShopPower | null, OfMerchant>(`${applet}/checkCloseStore`, { repeatable: true }),
  /** Has the shop's devices tell their state afresh. */
  sendCommandByMerchantId: postJson<unknown, OfMerchant>(`${applet}/sendCommandByMerchantId`, { repeatable: true }),
  submitTask: postJson<unknown, OfGroup>(`${app}/merchantTask/submitTask`),
  reportTask: postJson<{ success?: boolean } | null, [report: DoneTaskReport]>(`${app}/taskGroup/reportTask`),
  queryTaskApprovalHistory: postJson<EarlierResult[] | null, OfTask>(`${app}/merchantTask/queryTaskApprovalHistory`),
  queryGroupTaskCountByStatus: postJson<GroupCounts | null, Nothing>(`${app}/portalTask/queryGroupTaskCountByStatus`),
  assistDeal: postJson<{ desc: string } | null, OfTask>(`${app}/merchantTask/assistDeal`),
  getUserPlaza: postJson(`${app}/common/queryUserList`),
  /** Whether the user may see all groups. */
  verifyPurview: postJson<(GroupCounts & { flag: boolean }) | null, Nothing>(`${app}/portalTask/verifyPurview`),
  queryHelpList: postJson<Record<string, HelpItem[]> | null, [query: { keyName: string }]>(`${app}/help/queryHelpList`),
  hotCount: postJson<unknown, [item: { id: string }]>(`${app}/help/hotCount`),
  getSignTask: postJson<{ taskId: string } | null,
    [scanned: { code: string; groupId: string }]>(`${app}/appSgysCheckInRecord/getSignTask`),
  /** Enciphered. */
  getPhoneNum: postJson<{ phoneEncrypt?: string } | null,
    [person: { NoKoUserId: string }]>(`${app}/merchantTask/getPhoneNum`),
  randomSignInTask: postJson<RandomSignInReply, [signIn: RandomSignIn]>(`${app}/randomTask/randomSignInTask`),
  queryRandomTaskListByGroup: postJson<GroupDetail | null, OfGroup>(`${app}/randomTask/queryRandomTaskListByGroup`),
  queryMerchantList: postJson(`${app}/randomTask/queryMerchantList`),
  checkForExist: postJson(`${app}/randomTask/checkForExist`),
  submitRandomTask: postJson<unknown, OfGroup>(`${app}/randomTask/submitRandomTask`),
  addSignInTask: postJson(`${app}/randomTask/addSignInTask`),
  queryRecentTask: postJson<RecentMerchants | null, [query: RecentQuery]>(`${app}/randomTask/queryRecentTask`),
  queryPortalTaskDetail: postJson<FinishedCheck | null, OfTask>(`${app}/merchantTask/queryPortalTaskDetail`),
  getOpenTime: postJson<OpenCloseTime | null, []>(`${app}/portalTask/getOpenTime`),
  /** Logs what is about to be submitted: nothing is by this. */
  errorRecord: postJson<unknown, [record: { message: string }]>(`${applet}/errorRecord`, { repeatable: true }),
}
