import { get, post, postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'

export interface Notice {
  id: string
  title: string
  publishSystemName: string
  publishOrgName: string
  createTime: string
  /** Pictures and attachments, each the JSON text of a list of files. */
  icon: string
  file?: string
  noticeContent?: string
}

export interface NoticeQuery {
  page: number
  pageSize: number
  userId?: string
  /** Only those of one publishing system. */
  publishSystem?: string
}

export interface CrossSysRoute {
  pageCode: string
  pageUrl: string
  pageName: string
}

export interface UserDevice {
  deviceId?: string
  lastLoginTime?: string
  deviceBrand?: string
  deviceModel?: string
  osName?: string
  osVersion?: string
  romName?: string
  romVersion?: string
  org?: string
  [detail: string]: unknown
}

export interface HomePopup {
  id: string
  frequency: 'every' | 'one'
  type: string
  picture: string
}

export interface Banner {
  customBanner: string
  [field: string]: unknown
}

export interface EmployeeStyle {
  name: string
  job: string
  coverImage: string
  contentImage: string
  publicationTime: string
}

export interface RuleDocument {
  id: string
  fileName?: string
  caseName?: string
  name?: string
  releaseTime?: string
  createTime?: string
  /** "1" for a new or changed document. */
  hasUpdateMark?: string
  fileDetail?: string
  file?: string
  textContent?: string
}

export interface SignatureCheck {
  verificationCode: string
  /** JSON text of a list with the picture's stored file. */
  handwriteSignImage: string
  system: string
}

const core = '/api/api-construction/construction/core'

export const commonApi = {
  getNVYNoticePageInfo: postJson<{ records: Notice[]; total: number },
    [query: NoticeQuery]>('/api/api-base-data/baseData/core/noticeManage/getNVYNoticePageInfo'),
  getNoticeInfoById: get<Notice,
    [id: string]>('/api/api-baseData/baseData/core/noticeManage/getNoticeInfoById?noticeId={id}'),
  queryAreaAddress: postJson<{ AREA_CODE_: string; AREA_NAME_: string }[] | null,
    [query: { level: 'provinces' | 'cities' | 'area'; parentCode: string }]>(
    '/api/api-form/form/share/formAddress/queryAreaAddress',
  ),
  getSystemConfigByCode: get<unknown, [key: string]>(`${core}/app/common/getConfig?key={key}`, { quiet: true }),
  saveSystemConfigByCode: postJson<unknown, [config: object]>(`${core}/app/common/saveConfig`),
  getAppCrossSystemRouter: get<CrossSysRoute[], []>(`${core}/appCrossSystemRouter/getInfo`),
  getMenuByCurrUser: get<(string | number)[], []>('/api/api-user/user/core/appGroupMenu/getMenuByCurrUser'),
  getOnline: get<HomePopup | null, []>(`${core}/popManage/getOnline`),
  handwriteSendVerCode: post<unknown, []>(
    '/api/api-system/system/handwrite/handwriteSignLog/handwriteSendVerCode', { repeatable: true },
  ),
  /** Answers the id under which the signature is logged. */
  confirmVerificationCode: postJson<string | null,
    [check: SignatureCheck]>(
    '/api/api-system/system/handwrite/handwriteSignLog/confirmVerificationCode', { repeatable: true },
  ),
  saveUserDevice: postJson<unknown, [device: UserDevice]>(`${core}/userDevice/saveUserDevice`),
  getUserDeviceByUserId: get<UserDevice[], []>(`${core}/userDevice/getUserDeviceByUserId`),
  smsCode: get<unknown,
    [mobile: string, username: string]>('/api/api-uaa/validata/smsCode/{mobile}?username={username}'),
  resetPassword: (form: { username: string; password: string; mobile: string; smsCode: string }) =>
    resetPassword(form.username, form.password, form.mobile, form.smsCode),
  validateMobilel: get<unknown,
    [mobile: string, username: string]>(
    '/api/api-uaa/validata/validateMobile/{mobile}?username={username}', { quiet: true },
  ),
  /** Where users belong; `city` is the id of a city company. */
  getOrgManageByUser: postJson<{ city: string }[] | null,
    [userIds: string[]]>('/api/api-base-data/baseData/core/user/orgManage/getOrgManageByUser'),
  queryEmployeeStyle: post<EmployeeStyle[], []>(`${core}/employeeStyle/queryEmployeeStyle`),
  queryBanner: post<Banner[], []>(`${core}/bannerManage/queryBanner?showType=APP`),
  queryInnovativeCase: postJson<PageReply<RuleDocument>, [query: PageQuery<object>]>(`${core}/innovativeCase/query`),
  queryDataDownload: postJson<PageReply<RuleDocument>, [query: PageQuery<object>]>(`${core}/dataDownload/query`),
}

const resetPassword = get<unknown, [username: string, password: string, mobile: string, smsCode: string]>(
  '/api/api-user/user/org/public/resetPassword'
  + '?username={username}&password={password}&mobile={mobile}&smsCode={smsCode}',
)
