import { postJson } from '@/api/http'
import { dangerDictApi } from './hidden-danger'
import { type Person, userPickerApi } from './organisation'

/** Who is named for the work. */
export type Role = 'leader' | 'fireWatch' | 'cityCheck' | 'rehgionCheck'
/** A person with a role: user id (several joined by commas), name, mobile number and position. */
export type RoleFields<Of extends Role = Role> =
  Record<Of | `${Of}Name` | `${Of}PhoneNumber` | `${Of}Duty`, string>

/** Several people joined by commas: ids and, in the same order, names. */
type People<Key extends string> = Record<Key | `${Key}Name`, string>

/** What each step adds in files: JSON text of a list. */
export type PermitFiles = Record<
  | 'workProve' | 'fireWatchExamPassData'
  | 'workPersonPostSituation' | 'workUserCert' | 'safetyTrainTeSituation' | 'protectEquipment' | 'fireFightingEquipment'
  | 'workEquipment' | 'workEnvironment' | 'guardianReach' | 'waringSign' | 'otherSafetyMeasure'
  | 'fireRegionMapping' | 'fireWatchVideo' | 'engineeringManagerVideo'
  | 'afterWorkCheck' | 'afterWorkSecondaryCheck',
  string
>

/** What an application says of the work. */
export interface PermitApplication extends RoleFields, People<'checkUser'>, People<'copyUser'> {
  /** The plaza's name. */
  fillUnit: string
  fillUser: string
  fillUserName: string
  projectName: string
  type: string
  workPermitType: string
  urgent: string
  workUnit: string
  workPlace: string
  workReason: string
  /** A merchant, the shop's number and its name … */
  shop: string
  shops: string
  shopName: string
  /** … or a space, its code and its name. */
  snap: string
  snapCode: string
  snapName: string
  workUserName: string
  workUserPhoneNumber: string
  guardianName: string
  guardianPhoneNumber: string
  planWorkStartTime: string
  planWorkEndTime: string
  /** Joined by commas. */
  riskAnalysis: string
  riskAnalysisContext: string
  oaRepostLink: string
  suggestion: string
}

/** A hot-work permit, from the application to the last check; also the key of its process. */
export interface FireOperationRecord extends PermitApplication, PermitFiles {
  id: string
  instId: string
  /** "0" a draft. */
  status: string
  /** "1" while the user may still edit the application. */
  isEdit: string
  /** The plaza's id. */
  piazza: string
  /** "是": the worker on site is the one who was applied for. */
  isConsistent: string
  workPersonDetectSituation: string
}
/** Some fields of one; lists that a form works with travel along. */
export type PermitChange = Partial<FireOperationRecord> & Record<string, unknown>

/** Where hot work may take place. */
export interface FireOperationPlace {
  id: string
  merchantId?: string
  /** Number of the shop or code of the space. */
  localId: string
  localName: string
}

export interface PermitQuery {
  projectName: string
  workPermitType: string
  startTime: string
  endTime: string
  fillUserName: string
  fillUtil: string
  page: string
  pageSize: string
  /** "1" all, "2" those that the user answers for, "3" those that he has applied for. */
  type: string
}

/** Regions, their city companies and their plazas. */
export interface PlazaTree {
  name: string
  children?: PlazaTree[]
}

const api = '/api/api-security-duty-core/securityDuty/core/decoration/fireOperation'
const byId = (id: string) => ({ id })

export const fireOperationApi = {
  getFireOperationInfo: postJson<FireOperationRecord | null, [permit: { id: string }]>(`${api}/getFireOperationInfo`),
  getFireOperationStage: postJson<string | null, [id: string]>(`${api}/getFireOperationStage`, byId),
  updateFireOperation: postJson<unknown, [change: PermitChange]>(`${api}/updateFireOperation`),
  submitFireOperation: postJson<unknown, [application: PermitChange]>(`${api}/submitFireOperation`),
  resubmitFireOperation: postJson<unknown, [application: PermitChange]>(`${api}/resubmitFireOperation`),
  getFireOperationPlaces: postJson<
    { data?: FireOperationPlace[] } | null,
    [query: { pageIndex: number; pageSize: number; params: { orgId: string; decorationType: '0' | '1' } }]
  >(`${api}/getFireOperationPlaces`),
  isTabuFirePlaza: postJson<string | null, [plazaId: string]>(`${api}/isTabuFirePlaza`, byId),
  getTabuFirePlazaTree: postJson<PlazaTree[] | null, []>(`${api}/getTabuFirePlazaTree`),
  getPlazaUsers: postJson<Person[] | null, [plaza: { piazzaId: string }]>(`${api}/getPlazaUsers`),
  getFireOperationPage: postJson<{ records?: FireOperationRecord[] } | null,
    [query: PermitQuery]>(`${api}/getFireOperationPage`),
  getFireOperationCounts: postJson<Record<'total' | 'manage' | 'apply', number> | null,
    []>(`${api}/getFireOperationCounts`),
  getTransferPermission: postJson<{ isPermission?: boolean; type?: string | number } | null, [id: string]>(
    `${api}/getTransferPermission`, byId,
  ),
  closeFireOperation: postJson<unknown, [id: string]>(`${api}/closeFireOperation`, byId),
  getUserOrgs: dangerDictApi.queryKDUserInfo,
  getUserMobiles: userPickerApi.getUsersByIdlist,
}
