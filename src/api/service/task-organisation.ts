import { get, postJson } from '@/api/http'
import type { DictItem } from '@/api/types'

export interface Department {
  pkId: string
  name: string
  children?: Department[]
}
export interface UserDepartment {
  groupId: string
  fullName: string
}

const departments = get<Department | Department[], []>(
  '/api/jpaas-task/task/core/postAuthorized/deptTree?groupKey=RWX01516604181',
)

/** The dictionaries of the task area, and whom it knows. */
export const taskOrgApi = {
  getDic: get<DictItem[], [key: string]>('/api/api-system/system/core/sysDic/listByKey?key={key}'),
  getUserDep: get<UserDepartment[],
    [userId: string]>('/api/jpaas-task-app/task/app/organizationalStructure/getOsGroupListByUserId?userId={userId}'),
  getIsTargetUser: get<unknown,
    [groupCode: string]>('/api/jpaas-task/task/core/interviewInfo/isTargetUser?groupCode={groupCode}'),
  /** The codes of what the user may see of a person's file. */
  fieldAuthorizeList: get<string[], []>('/api/api-task/task/core/employeeFieldAuthorize/fieldAuthorizeList'),
  /** The root, whose children are the first departments: the service answers it alone or in a list. */
  getDeptTree: async (): Promise<Department | undefined> => [await departments()].flat()[0],
  getPosition: get<unknown[], [parentId: string]>('/api/api-task/task/core/osgroup/position?parentId={parentId}'),
}

export const taskAuthApi = {
  postIsLeaderOrManager: postJson<{ isAllAuthorizedUser?: boolean }, []>(
    '/api/jpaas-task-app/task/app/auth/isAllAuthorizedUser', () => ({}),
  ),
}
