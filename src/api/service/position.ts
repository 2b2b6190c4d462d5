import { get, postJson } from '@/api/http'

/** Who holds a post. Each level above it stands under a key of its own, its name under that key and "Name". */
export interface UserPosition {
  id: string
  userName?: string
  userNo?: string
  /** "2" in post; whatever else has left. */
  status?: string | number | null
  positionName?: string
  position?: string
  org?: string
  orgName?: string
  dept?: string
  deptName?: string
  /** The names from the group down to the post, joined by "-". */
  fullPath?: string
}
export interface Organisation {
  id: string
  name: string
}
/** Of a department the posts, of whatever lies above it the next level. */
export interface OrgLevel {
  org?: Organisation[] | null
  user?: UserPosition[] | null
}
export interface Job {
  id: string
  jobName: string
  keyIs?: string
  keyIsName?: string
}
export interface Post {
  job?: string
  jobName?: string
  keyIs?: string
  keyIsName?: string
  user?: string
  userName?: string
  userNo?: string
  positionName?: string
  sn?: number | string | null
}
/** What is chosen goes out as JSON text of its `label` and `value`. */
export interface PositionForm {
  ID_: string
  ORG: string
  DEPT: string
  JOB: string
  KEY_IS_: string
  USER_: string
  USER_NO: string
  POSITION_NAME_: string
  SN: number
}

const users = '/api/api-base-data/baseData/core/user'

export const positionApi = {
  getTreeByParentId:
    get<OrgLevel | null, [parentId: string]>(`${users}/orgManage/getTreeByParentId?parentId={parentId}`),
  /** Rejects where the user may not. */
  canOperatePosition: get<unknown, [dept: string]>(`${users}/position/canOperate?dept={dept}`),
  getPositionByIds: get<Post[] | null, [id: string]>(`${users}/position/getByIds?ids={id}`),
  searchUserPositionByKey:
    postJson<UserPosition[] | null, [{ key: string }]>(`${users}/userPosition/searchUserPositionByKey`),
  /** `orgId`: where people are chosen from. With another `isEdit` than "1" job and name of the post are fixed. */
  queryUserPositionByUserId: postJson<{ orgId?: string; isEdit?: string | number } | null,
    [{ positionId: string }]>(`${users}/userPosition/queryUserPositionByUserId`),
  queryJob: postJson<Job[] | null, [{ tenantId?: string; deptId: string }]>(`${users}/job/queryJob`),
  savePosition: postJson<unknown, [PositionForm]>(`${users}/position/savePosition`),
  delPosition: postJson<unknown, [{ ID_: string }]>(`${users}/position/delPosition`),
}
