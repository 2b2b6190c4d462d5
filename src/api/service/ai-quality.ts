import { get, postJson } from '@/api/http'
import type { PageQuery } from '@/api/types'

const suggest = '/api/api-ai-quality-core/core/suggest'

/** An issue about a plaza that a business line has to deal with. Codes are texts. */
export interface QualityCase {
  id: string
  suggestCode: string
  /** "1" AI 分派中 to "7" 重复问题. */
  assignStatus: string
  assignStatusName?: string
  lightStatus?: string
  urgencyLevel?: string
  urgencyLevelName?: string
  complaintLevel?: string
  complaintLevelName?: string
  complaintCategory?: string
  complaintCategoryName?: string
  dutyJudge?: string
  dutyJudgeName?: string
  assignLine?: string
  assignLineName?: string
  /** "3" region, "2" city company, "1" plaza. */
  handleLevel?: string
  handleUnit?: string
  handleUnitName?: string
  /** Ids, names and numbers of several people, each joined by commas in the same order. */
  handler?: string
  handlerName?: string
  handlerNo?: string
  cooperateUser?: string
  cooperateUserName?: string
  cooperateUserNo?: string
  region?: string
  regionName?: string
  city?: string
  cityName?: string
  piazza?: string
  piazzaName?: string
  issueDescription?: string
  submitTime?: string
  instStatusName?: string
  /** Why it was sent back last, and why it was assigned last. */
  returnReason?: string
  assignReason?: string
  /** What the user may do with it. */
  isPermissions?: boolean
  /** Attachments, in JSON text of a list. */
  files?: string
  processingResult?: string
  processingDesc?: string
  processingVouchers?: string
}

export const statusCounts = [
  'care', 'total', 'progress', 'man', 'pending', 'processing', 'closed', 'invalid', 'repeats',
] as const
export type StatusCounts = Partial<Record<(typeof statusCounts)[number], number>>

export interface CaseFilter {
  suggestCode: string
  piazza: string
  issueDescription: string
  assignLine: string
  lightStatus: string
  handlerName: string
  handleUnitName: string
  processingTimeLimitStart: string
  processingTimeLimitEnd: string
}

export interface QualityOption {
  value?: string
  descp?: string
  pkId?: string
}
export interface QualityUnit {
  pkId: string
  shortName: string
  regionId?: string
  regionName?: string
  cityId?: string
  cityName?: string
}
export type Assignment = Omit<QualityCase,
  'assignStatus' | 'assignStatusName' | 'isPermissions' | 'files' | 'submitTime' | 'instStatusName'>

export const aiQualityApi = {
  queryAssignStatusTotal: postJson<StatusCounts, [filter: CaseFilter]>(`${suggest}/queryAssignStatusTotal`),
  querySuggestList: postJson<{ data?: QualityCase[]; totalCount?: number } | undefined,
    [query: PageQuery<CaseFilter & { assignStatus: string }>]>(`${suggest}/querySuggestList`),
  get: get<QualityCase | undefined, [pkId: string]>(`${suggest}/get?pkId={pkId}`),
  getInfoBySuggestId: get<unknown, [id: string]>(
    '/api/api-ai-quality-core/core/suggestAssign/getInfoBySuggestId?id={id}',
  ),
  getDictByTypeList: get<Record<string, QualityOption[]>, []>(`${suggest}/public/getDictByTypeList`),
  getOrgByLevel: get<QualityUnit[], [level: string]>(
    '/api/api-base-data/baseData/core/user/orgManage/getOrgByLevel?parentId=66166&businessId=1&level={level}',
  ),
  getHandler: postJson<{ id: string; name: string; account: string }[] | null,
    [place: Pick<QualityCase, 'handleLevel' | 'handleUnit' | 'assignLine' | 'complaintLevel'>]>(
    `${suggest}/getHandler`,
  ),
  assignSuggest: postJson<unknown, [form: Assignment]>(`${suggest}/assignSuggest`),
  addCooperateUser: postJson<unknown,
    [form: Pick<QualityCase, 'id' | 'cooperateUser' | 'cooperateUserName' | 'cooperateUserNo'>]>(
    `${suggest}/addCooperateUser`,
  ),
  closeCase: postJson<unknown,
    [form: Pick<QualityCase, 'id' | 'processingResult' | 'processingDesc' | 'processingVouchers'>]>(
    `${suggest}/closeCase`,
  ),
  returnSuggest: postJson<unknown, [form: Pick<QualityCase, 'id' | 'returnReason'>]>(`${suggest}/returnSuggest`),
}
