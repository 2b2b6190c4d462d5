/*
 * Finds groups, people, organisations and projects for pickers and filters. userPickerApi searches
 * the user service, where small functions turn plain arguments into the bodies it expects; orgApi
 * asks the base data service. Organisations by level can be asked for in two ways that treat
 * absent filters differently: getOrgByLevel leaves them out, while getOrgByLevelOfParent and
 * getOrgByLevelName send them empty. Two lookups add the tenant of the current user, read when the
 * request is made.
 */
import { get, postJson } from '@/api/http'
import { readUser } from '@/utils'

export interface Group {
  groupId: string
  name: string
  fullPath?: string
  /** 1 for a group without children. */
  isLeaf?: number
  deptName?: string
}

export interface Person {
  userId: string
  fullName: string
  sex?: string
  userNo?: string
  deptName?: string
  positionName?: string
  mobile?: string
}

export interface CommonGroup {
  id: string
  type: string
  userGroupName: string
}

export interface Organisation {
  orgId: string
  shortName: string
  pkId?: string
  projectId?: string
  isLeaf?: number
  level?: number
  parentId?: string
  unitName?: string
}

/**
 * By these types only `pkId` and `name` are certain to be there; either spelling of the project id
 * may be missing.
 */
export interface Project {
  projcetId?: string
  projectId?: string
  pkId: string
  name: string
  unitName?: string
}

/**
 * Some lists come inside `data`, others as bare arrays: getGroupListByDimId is wrapped,
 * getByParentId is not, so the two can't be read alike.
 */
interface Wrapped<Row> {
  data: Row[]
}

const users = '/api/api-user/user/org'
const baseData = '/api/api-base-data/baseData'

/**
 * Arguments left out get defaults: dimension '1' for getGroupListByDimId, an empty `setOrgId` for
 * getUser and getGroup. getAllUserByGroupId asks for page 1 with 9999 rows, so that a single
 * request stands for the whole group.
 */
export const userPickerApi = {
  getGroupListByDimId: postJson<Wrapped<Group>,
    [dimId?: string]>(`${users}/osGroup/getGroupListByDimId`, (dimId = '1') => ({ dimId })),
  getByParentId: get<Group[], [parentId: string]>(`${users}/osGroup/getByParentId?parentId={parentId}`),
  getAllUserByGroupId: postJson<Wrapped<Person>,
    [groupId: string]>(`${users}/osUser/getAllUserByGroupId`, groupId => ({
    pageNo: 1, pageSize: 9999, params: { groupId, dim: 1, status: '1' },
  })),
  getUser: postJson<Person[],
    [text: string, orgId?: string]>(`${users}/osUser/getUser`, (val, setOrgId = '') => ({
    val, setOrgId, scope: { orgconfig: '' }, status: '1',
  })),
  getGroup: postJson<Group[],
    [text: string, orgId?: string]>(`${users}/osGroup/getGroup`, (val, setOrgId = '') => ({
    val, setOrgId, scope: { orgconfig: 'sepDim', dimId: '1' },
  })),
  getUsersByIdlist: postJson<Person[], [ids: string[]]>(`${users}/osUser/getUsersByIdlist`),
  getGroupByIdList: postJson<Group[], [ids: string[]]>(`${users}/osGroup/getGroupByIdList`),
  getListByTypeForUserGroup: postJson<CommonGroup[],
    [type: string]>(`${users}/osCommonUserGroup/getList`, type => ({ type })),
  getAllUserByCommonGroupId: postJson<Wrapped<Person>,
    [type: string, groupId: string]>(
    `${users}/osUser/getAllUserByCommonGroupId`, (type, groupId) => ({ params: { type, groupId } }),
  ),
}

/**
 * Null and undefined both mean that a filter is absent. An empty text is a value, which
 * getOrgByLevel still sends.
 */
interface OrgFilter {
  businessId?: string | null
  parentId?: string | null
  level?: number | string | null
}

/**
 * The arguments go by position, in the order of the placeholders, so the tuple and the URL must be
 * changed together.
 */
const orgByLevel = get<Organisation[], [
  businessId: string, parentId: string, level: string | number,
]>(`${baseData}/core/user/orgManage/getOrgByLevel?businessId={businessId}&parentId={parentId}&level={level}`)
const orgByLevelName = get<Organisation[], [
  businessId: string, level: string | number, name: string,
]>(`${baseData}/core/user/orgManage/getOrgByLevelName?businessId={businessId}&level={level}&name={name}`)

/**
 * In getDwdUserList the filter is spread after the user's tenant, so a `tenantId` in the filter
 * wins, even one that is present but undefined.
 */
export const orgApi = {
  /** Sends only the filters that are there. */
  getOrgByLevel(filter: OrgFilter) {
    // Other properties of the object are dropped by name, so a larger object may be passed. {
    // title: 'A', level: 3, businessId: '', parentId: null } leaves level and businessId.
    const sent = Object.entries(filter)
      .filter(
        ([name, value]) => ['businessId', 'parentId', 'level'].includes(name) && value !== undefined && value !== null
      )
    // The parameters vary from call to call, so the URL is built here and requested at once,
    // without placeholders. Names and values are encoded one by one before joining, which keeps an
    // `&` or `=` within a value from splitting it; the example above ends in
    // `?level=3&businessId=`.
    return get<Organisation[], []>(`${baseData}/core/user/orgManage/getOrgByLevel?${sent.map(pair => pair.map(part => encodeURIComponent(part!)).join('=')).join('&')}`)()
  },
  // `??` replaces only null and undefined, so level 0 is sent as 0 and not as an empty text.
  getOrgByLevelOfParent: ({ businessId, parentId, level }: OrgFilter = {}) =>
    orgByLevel(businessId ?? '', parentId ?? '', level ?? ''),
  getOrgByLevelName: ({ businessId, name, level }: OrgFilter & { name?: string } = {}) =>
    orgByLevelName(businessId ?? '', level ?? '', name ?? ''),
  getOrgManageInfoById: get<Organisation | null,
    [orgId: string]>(`${baseData}/core/user/orgManage/getOrgManageInfoById?orgId={orgId}`),
  getOrgIdByCurrentUser: postJson<string | number | null, []>(`${baseData}/core/user/orgManage/getOrgIdByCurrentUser`),
  getByIdList: postJson<Organisation[], [orgIds: string[]]>(`${baseData}/core/dwdOrg/getByIdList`),
  getSpaceProjectListByIds: postJson<Project[], [projectIds: string[]]>(`${baseData}/space/info/getProjectListByIds`),
  getSpaceProjectList: postJson<Project[],
    [name: string]>(`${baseData}/space/info/getProjectList`, name => ({ name, tenantId: readUser().tenantId })),
  getDwdUserList: postJson<Person[],
    [filter: { orgId?: string; fullName?: string; tenantId?: string }]>(
    `${baseData}/core/dwdUser/getUserList`, filter => ({ tenantId: readUser().tenantId, ...filter }),
  ),
  getDwdUserByIdList: postJson<Person[], [ids: string[]]>(`${baseData}/core/dwdUser/getUserByIdList`),
}
