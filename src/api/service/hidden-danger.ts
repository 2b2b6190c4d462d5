/*
 * Gives the danger reports their types and builds the HTTP calls that file, check, confirm,
 * rectify and count them. A `DangerSubmission` can go first to `aiCheck`, whose reply gives its
 * places their ids and likely duplicates; `getAiCheckRes` takes those ids for the verdict on the
 * photos, `getRiskByIds` loads the dangers that look alike, and `riskFill` files the report. Filed
 * dangers come back as `DangerRecord`, from which the narrower row types are picked. The type
 * arguments of `get` and `postJson` name the reply and the arguments for the compiler; no code
 * here checks a reply against them.
 */
import { get, postJson } from '@/api/http'
import type { DictItem, PageQuery } from '@/api/types'
import { readUser } from '@/utils'
import { bpmApi, type Completion, type WorkItem } from './bpm'

/** What a danger has at each of its places. Ids are texts; "…Name" is what the user reads. */
export interface SubDangerEntry {
  /** Empty until the duplicate check has given it one. */
  id: string
  /**
   * Nothing here derives a name from its code, so whoever changes `controlArea` has to set
   * `controlAreaName` in the same step, or the record shows a name that belongs to another code.
   * The same goes for the pairs below.
   */
  controlArea: string
  controlAreaName: string
  /**
   * Both check replies carry this code, and `DuplicateCheck` requires it while its `id` may be
   * missing. A reply row can thus be matched to its entry by place, provided that no two entries
   * of the report share a code.
   */
  addressCode: string
  addressCodeName: string
  riskLevel: string
  riskLevelName: string
  checkPlanName: string
  riskDescribe: string
  rectifyUser: string
  rectifyUserName: string
  punishType: string
  punishTypeName: string
  riskType: string
  riskTypeName: string
  riskStatic: string
  riskStaticName: string
  monthlyCheck: string
  monthlyCheckName: string
  trainif: string
  trainifName: string
  /**
   * Null is a legal value for this pair, unlike the pairs above, so test it before calling a
   * string method. The key itself must still be present.
   */
  riskBelong: string | null
  riskBelongName: string | null
  /** JSON text of a list of files. */
  images: string
  files: string
  /** Ids of earlier dangers joined by commas: with the same description, with like photos. */
  descRepeatIds?: string
  /**
   * `PhotoCheck` delivers the ids of like photos as `repeatRiskIds`, so they have to be copied
   * under this name; `descRepeatIds` has the same name on both sides.
   */
  imgRepeatIds?: string
  /** 1: goes straight to rectification. */
  isFast?: 1
  /**
   * `merchant` and `merchantRiskId` belong to the single place: the report type omits them but
   * inherits `merchantName`.
   */
  merchant?: string
  merchantName?: string
  merchantRiskId?: string
}

/** A danger report, as it is filed, checked, confirmed and loaded again. */
export interface DangerSubmission extends Omit<SubDangerEntry, 'id' | 'isFast' | 'merchant' | 'merchantRiskId'> {
  /** Of a danger that is corrected. */
  id?: string
  checkUnitType: string
  checkUnitTypeName: string
  checkUnitTypeSub: string
  checkUnitTypeSubName: string
  checkType: string
  checkTypeName: string
  riskTail: string
  riskTailName: string
  riskResume: string
  checkTime: string
  rectifyDeadlineTime: string
  fillTime: string
  fillUnit: string
  fillUnitName: string
  belongUnit: string
  belongUnitName: string
  rectifyUnit: string
  rectifyUnitName: string
  merchantCode: string
  pushExamine: string
  riskSource: string
  riskSourceName: string
  /**
   * The filing calls do not go through `ofTenant`, so the caller sets the tenant where the report
   * needs one.
   */
  tenantId?: string
  /**
   * The report inherits most fields of an entry, so description, level and place exist both at the
   * top and in this list. The types do not make the two agree; code that edits one has to decide
   * about the other.
   */
  subList: SubDangerEntry[]
  checkClassify?: string
  checkClassifyName?: string
  unConfirmId?: string
  unConfirmType?: string
  approvalComment?: string
  /** Completes the task of the danger in the same request. */
  flowObj?: Completion
}

/** A danger as it is opened for confirmation or correction. */
export type DangerDetail = Partial<Omit<DangerSubmission, 'subList'>> & {
  /**
   * The list can be missing or null, so read it as `detail.subList ?? []`. Its entries may carry
   * `riskResume` and `merchantCode`, which a report holds at the top, and `trainContent`, which no
   * report type has. Every field is optional, so a loaded detail has to be completed before it
   * passes as a `DangerSubmission`.
   */
  subList?: (Partial<SubDangerEntry> & { riskResume?: string; merchantCode?: string; trainContent?: string })[] | null
  cityName?: string
  fillMerchantName?: string
}

/** A danger that has been filed. */
export interface DangerRecord extends Omit<DangerSubmission, 'subList' | 'flowObj'> {
  /**
   * Required here though optional in the report: a new report has no id yet, a filed danger does.
   * An extending interface may narrow a field like this, but not widen it.
   */
  id: string
  fillUser: string
  fillUserName: string
  riskStatus: string
  riskStatusName: string
  lightStatus: LightStatus
  instId: string
  curApproveUser: string
  rectifyStartTime: string
  actualTime: string
  afterImages: string
  afterFiles: string
  rectifyMerchant?: string
  /**
   * Declared again because `DangerSubmission` leaves out the `merchant` of an entry.
   */
  merchant?: string
}
/**
 * The union binds the compiler only. A reply with some other colour would still arrive at run
 * time, so a lookup by colour needs a fallback.
 */
export type LightStatus = 'red' | 'yellow' | 'green' | 'gray'

/** A third-level classification with its judging standard. */
export interface RiskStandard {
  id: string
  gradePath: string
  checkItems: string
  remark: string
  riskType: string
  /** In days. */
  rectificationDeadline: number | string
  wlzwtldfw: string
}

/**
 * `getSelectedRiskStandard` asks by `user` and the same literal type "1" that is saved here, so a
 * change to the literal has to be made in both places.
 */
export interface RiskStandardChoice {
  user: string
  userName: string
  type: '1'
  recordValue: string
  recordValueName: string
}

/** A position as its code or its beacon describes it. */
export interface CodeInfo {
  /**
   * The reply names the address but holds no `addressCode`, so that half of the pair in an entry
   * has to come from elsewhere.
   */
  piazza?: string
  piazzaName?: string
  addressCodeName: string
  controlArea: string
  controlAreaName: string
  /**
   * Number or text, so convert before comparing: `17 === '17'` is false, `Number('17') === 17` is
   * true.
   */
  btMinor?: number | string
}

/**
 * `getUserInfo` replies with a list, so code must cope with no job and with several. `level` may
 * be a number or text; a strict comparison with 2 misses "2".
 */
export interface UserJobRecord {
  /** 1 plaza, 2 city company, 3 region, 4 the safety supervision centre. */
  level: number | string
  job: string
  jobName: string
  city: string
  deptName: string
  orgName: string
}

export interface Position {
  id: string
  name: string
  localId: string
}

/**
 * An unknown area can show in two ways: `getPositionType` may reply null, or with an object that
 * lacks both fields.
 */
export interface PositionType {
  controlArea?: string
  controlAreaName?: string
}

export interface CodePosition {
  id: string
  infos: { projectOrgId: string; projectName: string; projectId: string; fullcodePath: string }
}

export interface DuplicateCheck {
  /**
   * `id` and `descRepeatIds` may be missing, yet `getAiCheckRes` requires both as strings, so rows
   * need a default or a filter before they are passed on.
   */
  subList?: { id?: string; addressCode: string; descRepeatIds?: string }[]
}

/**
 * The verdict on photos may come later than the reply, so the caller may have to ask again. With
 * rows "0", "1" and "", the first two are settled and the third is open. An empty list has no open
 * row either, so a test with `every` passes on it at once.
 */
export interface PhotoCheck {
  riskId: string
  /**
   * The request of `getAiCheckRes` has no address, but the reply does, which lets a verdict be
   * matched to its place in the report.
   */
  addressCode: string
  /** "0" new, "1" like those of `repeatRiskIds`; anything else: not decided yet. */
  photoIsRepeat: string
  repeatRiskIds?: string
}

/**
 * `getRiskByIds` wants an array, whereas the repeat ids are kept as one text. Splitting "12,15" at
 * the comma gives two ids, but splitting an empty text gives one empty id, so filter that out
 * first.
 */
export type SimilarDanger = Pick<
  DangerRecord,
  'id' | 'addressCodeName' | 'controlAreaName' | 'riskDescribe' | 'images' | 'fillUserName' | 'fillTime'
>

/** The rows of one page and the number of all. */
export interface DangerPage<Row> {
  data: Row[]
  /**
   * With a count of 45 and pages of 20 there are three pages, the last with 5 rows. Comparing the
   * rows loaded so far with this number finds the end even if the last page is full, as with 40 of
   * 40.
   */
  count: number
}

/**
 * One shape serves regions, cities and plazas, so what `areaId` identifies depends on the call
 * that returned the row. The city call narrows by `belongRegionId`, the plaza call by
 * `belongCityId`.
 */
export interface UnitStatistics {
  areaId: string
  areaName: string
  count: number
  waitSpecialMajorNum: number
  specialMajorNum: number
  majorANum: number
  majorBNum: number
  waitMajorANum: number
  waitMajorBNum: number
}

export interface RiskLevelTotals {
  majorRiskANumber: number
  majorRiskBNumber: number
  unchangedMajorRiskANumber: number
  unchangedMajorRiskBNumber: number
}

export interface CategoryCount {
  /** The category: a month, or the name of a region or a city company. */
  month: string
  allNum: number
}

export interface FakeDangerCounts {
  /** Suspected fakes. */
  likeList: CategoryCount[]
  /**
   * The two lists are independent in the type, which promises neither equal length nor equal
   * order. Pair their entries by `month`, not by index.
   */
  fakerList: CategoryCount[]
}

/**
 * The row has no `id`, so it can neither be opened with `getRiskDetailById` nor serve as its own
 * list key.
 */
export type MajorDanger = Pick<
  DangerRecord,
  | 'riskDescribe'
  | 'fillUnitName'
  | 'belongUnitName'
  | 'rectifyUnitName'
  | 'fillTime'
  | 'rectifyDeadlineTime'
  | 'riskLevelName'
  | 'riskStatusName'
>

const fill = '/api/api-security-duty-app/securityDuty/app/danger/riskFill'
const todo = '/api/api-security-duty-app/securityDuty/app/danger/riskTodo'
/**
 * Ends in `riskFill` like `fill` but belongs to another service, so an endpoint cannot be moved
 * between the two by swapping the constant.
 */
const core = '/api/api-security-duty-core/securityDuty/danger/riskFill'

/**
 * The user is read when a body is built, not when the module loads, so a later login counts for
 * the next request. `body` is spread last and therefore wins: a body with its own `tenantId` keeps
 * it, even if that value is undefined.
 */
const ofTenant = <Body extends object>(body: Body) => ({ tenantId: readUser().tenantId, ...body })

/**
 * A name in braces in a path marks the place of an argument. The second parameter of `postJson` is
 * either a function that builds the body, as for `compartmentsByProjectId`, or options;
 * `repeatable: true` marks the two posted checks, `aiCheck` and `rectifyCheck`. Arguments typed as
 * plain `object`, as for `riskDelay`, accept any object, so the compiler will not notice a wrong
 * field there.
 */
export const hiddenDangerApi = {
  // Filing and the duplicate check
  riskFill: postJson<unknown, [report: DangerSubmission]>(`${fill}/saveMainSubRisk`),
  aiCheck: postJson<DuplicateCheck, [report: DangerSubmission]>(`${fill}/aiCheck`, { repeatable: true }),
  getAiCheckRes: postJson<PhotoCheck[], [checks: { id: string; descRepeatIds: string }[]]>(`${fill}/getAiCheckRes`),
  getRiskByIds: postJson<SimilarDanger[], [ids: string[]]>(`${fill}/getRiskByIds`),

  // What a report starts with
  getUserInfo: get<UserJobRecord[], [level?: number]>(`${fill}/getUserInfo?level={level}`),
  getDefaultFillUnit: postJson<{ org?: string; orgName?: string } | null, []>(`${fill}/queryFillUnit`),
  getDefaultCheckType: get<unknown, [fillUnitId: string]>(`${fill}/getCheckType?fillUnitId={id}`),
  getCheckTypeDetail: get<{ code?: string; content?: string } | null,
    [checkTypeId: string]>(`${fill}/getCheckTypeDetail?checkTypeId={id}`),
  getSuperRectifyUnit: get<{ city?: string } | null,
    [rectifyUnit: string]>(`${core}/getSuperRectifyUnit?RectifyUnit={id}`),
  getSuperUnitId: get<{ superUnitId?: string } | null, [riskId: string]>(`${core}/getSuperUnitId?riskId={id}`),

  // Positions and their codes
  compartmentsByProjectId: postJson<Position[],
    [projectId: string]>(`${fill}/compartmentsByProjectId`, projectId => ofTenant({ projectId })),
  getPositionType: get<PositionType | null, [addressCode: string]>(`${fill}/getPositionType?addressCode={id}`),
  getMerchantPositionByQRCode: get<CodePosition[], [code: string]>(`${fill}/getMerchantPositionByQRCode?code={code}`),
  getCodeInfoByCodeNum: get<CodeInfo | null, [code: string]>(`${fill}/getCodeInfoByCodeNum?codeNum={code}`),
  getPositionAndType: postJson<CodeInfo[], [beacons: { orgId: string; data: string[] }]>(`${fill}/getPositionAndType`),

  // Classifications
  getRiskStandardList: postJson<
    DangerPage<RiskStandard>,
    [query: { pageNo: number; pageSize: number; id: string; checkItems: string; gradePath: string }]
  >(`${fill}/getRiskStandardList`),
  getRiskTypeByThree: get<
    Pick<RiskStandard, 'id' | 'gradePath' | 'rectificationDeadline' | 'riskType'> | null,
    [id: string]
  >(`${fill}/getRiskTypeByThree?id={id}`),
  getSelectedRiskStandard: postJson<
    DangerPage<RiskStandardChoice>,
    [query: PageQuery<{ user: string; type: '1' }>]
  >(`${fill}/getSelectedRiskStandard`),
  saveSelectedRiskStandard: postJson<unknown, [choice: RiskStandardChoice]>(`${fill}/saveSelectedRiskStandard`),

  // A danger in its rectification
  getRiskDetailById: get<DangerRecord, [id: string]>(`${fill}/getRiskDetailById?id={id}`),
  rectifyCheck: postJson<unknown, [danger: Pick<DangerRecord, 'id' | 'belongUnit' | 'rectifyUnit'>]>(
    `${fill}/rectifyCheck`, { repeatable: true },
  ),
  afterRectifyDeal: postJson<
    unknown,
    [
      result: {
        id: string
        /**
         * This field and the two after it have the names and text types of `DangerRecord`, so a
         * list of pictures has to be turned into text before it is sent.
         */
        actualTime: string
        afterImages: string
        afterFiles: string
        opinion: string
        taskId: string
      },
    ]
  >(`${fill}/afterRectifyDeal`),
  rectifyRisk: postJson<unknown, [danger: object]>(`${fill}/rectifyRisk`),
  riskDelay: postJson<unknown, [delay: object]>(`${todo}/RiskDelay`),
  riskTransfer: postJson<unknown, [transfer: object]>(`${todo}/RiskTransfer`),
  riskAppeal: postJson<unknown, [appeal: object]>(`${todo}/RiskAppeal`),
  getApprovelDetail: postJson<{ id?: string } | null,
    [query: { riskId: string; type: 'appeal' }]>(`${todo}/getApprovelDetail`),
  appealSecondApprovel: postJson<unknown, [judgement: object]>(`${todo}/appealSecondApprovel`),
  getMerchantPage: postJson<
    { data: { id: string; merchantName: string }[] },
    [query: { page: number; pageSize: number; params: object }]
  >(`${todo}/getMerchantPage`),
  transferMerchant: postJson<
    unknown,
    [transfer: { id: string; merchant: string; merchantName: string; transferReason: string }]
  >(`${todo}/transferMerchant`),
  getProjectPage: postJson<{ id: string; name: string }[], [query: { tenantId?: string; name: string }]>(
    '/api/api-security-duty-core/restApi/space/getProjectPage',
  ),

  // Statistics
  getRiskLevelData: postJson<RiskLevelTotals, []>(`${fill}/getRiskLevelData`),
  getRiskTrend: postJson<CategoryCount[] | null, []>(`${fill}/getRiskTrend`),
  getAppRiskList: postJson<DangerPage<MajorDanger>, [query: PageQuery]>(`${fill}/getAppRiskList`),
  getAppRegionRiskStatisticsList: postJson<UnitStatistics[],
    [filter: object]>(`${fill}/getAppRegionRiskStatisticsList`),
  getAppCityRiskStatisticsList: postJson<UnitStatistics[],
    [filter: { belongRegionId?: string }]>(`${fill}/getAppCityRiskStatisticsList`),
  getAppPiazzaRiskStatisticsList: postJson<UnitStatistics[],
    [filter: { belongCityId?: string }]>(`${fill}/getAppPiazzaRiskStatisticsList`),
  getRepeatRiskEveryMonth: postJson<FakeDangerCounts,
    [filter: { year: string | number }]>(`${fill}/getRepeatRiskEveryMonth`),
  getRepeatRiskForWholeYear: postJson<FakeDangerCounts,
    [filter: { year: string | number }]>(`${fill}/getRepeatRiskForWholeYear`),
  getRepeatRiskByRegion: postJson<FakeDangerCounts,
    [filter: { year: string | number }]>(`${fill}/getRepeatRiskByRegion`),
  getRepeatRiskByCity: postJson<FakeDangerCounts, [filter: { year: string | number }]>(`${fill}/getRepeatRiskByCity`),
}

// ---- lists of the danger manager, and dangers that await confirmation ------------------------------

export type ListedDanger = Pick<
  DangerRecord,
  | 'id'
  | 'riskDescribe'
  | 'riskLevelName'
  | 'riskStatusName'
  | 'lightStatus'
  | 'rectifyDeadlineTime'
  | 'rectifyUnitName'
  | 'rectifyUserName'
  | 'fillUserName'
>

/** With the keys by which its task opens. */
export type TodoDanger = ListedDanger & Omit<WorkItem, 'subject' | 'createTime'>

/**
 * These texts are values of the data, not labels: the first means submitted by a merchant, the
 * second by business management. Translating them would break comparisons with `type`.
 */
export type UnconfirmedType = '商户提交隐患' | '商管提交隐患'

/**
 * `type` tells which group of optional fields to expect, but this is no discriminated union, so
 * the compiler does not narrow them. Code for both kinds needs a fallback, such as `riskDescribe
 * ?? describe` and `rectifyDeadlineTime ?? rectifyDate`.
 */
export interface UnconfirmedDanger {
  id: string
  type: UnconfirmedType
  taskId: string
  fillUserName: string
  rectifyUnitName: string
  /** Of a merchant's danger … */
  riskDescribe?: string
  rectifyDeadlineTime?: string
  merchantName?: string
  /** … and of business management's. */
  describe?: string
  rectifyDate?: string
  pointName?: string
}

/**
 * Much smaller than a `DangerSubmission`, and named differently: the deadline is `rectifyTime`
 * here and `rectifyDeadlineTime` in a report.
 */
export interface MerchantDangerConfirmation {
  id: string
  riskTail: string
  riskTailName: string
  riskLevel: string
  riskLevelName: string
  comment: string
  punishType: string
  punishTypeName: string
  /** A day. */
  rectifyTime: string
}

/**
 * Has to stand below `hiddenDangerApi`, whose `getRiskDetailById` it reads while the module loads;
 * above it, that access would throw. `riskClose` changes data through a GET and is therefore
 * marked as not repeatable. A report that carries `flowObj` completes its task itself, so
 * `completeTask` is for the cases without one.
 */
export const dangerTodoApi = {
  getRiskTodo: postJson<DangerPage<TodoDanger>,
    [query: { pageNo: number; pageSize: number; riskDescribe: string }]>(`${fill}/getRiskTodo`),
  getAppSubRiskList: postJson<DangerPage<ListedDanger>, [query: PageQuery]>(`${fill}/getAppSubRiskList`),
  getAppUnconfirmedRiskList: postJson<DangerPage<UnconfirmedDanger>,
    [query: PageQuery]>(`${fill}/getAppUnconfirmedRiskList`),
  getRiskDetailById: hiddenDangerApi.getRiskDetailById,
  getBusManageRiskDetail: get<DangerDetail, [id: string]>(`${fill}/getBusManageRiskDetail?id={id}`),
  getUnconfirmRiskDetail: get<DangerDetail, [id: string]>(`${fill}/getUnconfirmRiskDetail?id={id}`),
  getMainSubDetail: get<DangerDetail, [id: string]>(`${fill}/getMainSubDetail?subId={id}`),
  riskClose: get<unknown, [unConfirmId: string]>(`${fill}/riskClose?unConfirmId={id}`, { repeatable: false }),
  saveMainSubRiskByBusiness: postJson<unknown, [report: DangerSubmission]>(`${fill}/saveMainSubRiskByBusiness`),
  saveMainSubRiskByMerchant: postJson<unknown, [report: DangerSubmission]>(`${fill}/saveMainSubRiskByMerchant`),
  updateMainSubRisk: postJson<unknown, [report: DangerSubmission]>(`${fill}/updateMainSubRisk`),
  confirmMerchantRisk: postJson<unknown, [confirmation: MerchantDangerConfirmation]>(`${fill}/confirmMerchantRisk`),
  rejectMainSubRisk: postJson<unknown, [rejection: { id: string; rejectReason: string }]>(`${fill}/reject`),
  getRejectReason: get<{ id: string; reason: string }[], []>(`${fill}/getRejectReason`),
  completeTask: bpmApi.completeTask,
}

// ---- dictionaries ----------------------------------------------------------------------------------

export interface CoreUserRecord {
  level: number | string
  org: string
  orgName: string
  positionName: string
  userName: string
}

/**
 * The calls that send a tenant wrap their argument in `ofTenant`, which also turns a bare list of
 * keys into an object. `queryBatchDict` may reply null or lack a key, so read it as `reply?.[key]
 * ?? []`.
 */
export const dangerDictApi = {
  getTreeByKey: get<DictItem[], [key: string]>('/api/api-system/system/core/sysDic/treeByKey?key={key}'),
  queryBatchDict: postJson<Record<string, DictItem[] | undefined> | null, [keys: string[]]>(
    `${fill}/queryBatchDict`,
    dictKeys => ofTenant({ dictKeys }),
  ),
  queryKDUserInfo: get<CoreUserRecord[], [userId: string]>(
    '/api/api-security-duty-core/restApi/user/queryKDUserInfo?userId={id}',
  ),
  getDicData: postJson<
    { thirdYh?: { id: string; gradePath: string }[]; controlPart?: { id: string; positionName: string }[] } | null,
    [keys: string[]]
  >(`${fill}/taskTmpDict`, dictKeys => ofTenant({ dictKeys })),
  queryUnitTypeSub: postJson<{ name: string; dicId: string }[], [parentId: string | number]>(
    `${fill}/queryUnitTypeSub`,
    parentId => ofTenant({ parentId }),
  ),
  getCheckTypeDict: get<{ checkTypeId: string; checkTypePath: string }[], []>(`${fill}/getCheckTypeDict`),
  getMenusByAppKey: get<{ user: { userId: string; fullName: string } },
    []>('/api/api-system/system/core/sysMenu/getMenusByAppKey?appKey=security_duty'),
  getCheckHistorys: get<unknown,
    [instId: string]>('/api/api-bpm/bpm/core/bpmCheckHistory/getCheckHistorys?instId={id}'),
}
