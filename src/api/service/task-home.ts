import { get, postJson } from '@/api/http'

/** The tasks in progress of one institution, by level. */
export interface InProgress {
  institutionId: string | number
  data?: { levelName: string; count: number }[]
}
export interface Reminder {
  todoCount?: number
  tobeClaimedCount?: number
  tobeFilledCount?: number
}
export interface TodayReport {
  id: string
  name?: string
  userName?: string
  dateTime?: string
  statusName?: string
}
export interface DepartmentCount {
  groupName: string
  groupCount: number
}

const home = '/api/jpaas-task-app/task/app/homePage'

export const taskHomeApi = {
  getInProgressTask: get<InProgress[], []>(`${home}/taskStatistics`),
  getTodoReminder: get<Reminder, [appId: string]>(`${home}/todoReminder?appId={appId}`),
  getTodayReportList: get<TodayReport[], []>(`${home}/todayReportList`),
  getTaskStatistics: get<DepartmentCount[], []>(`${home}/taskCountByGroupId`),
  isNRVQUser: get<unknown, []>('/api/jpaas-task-app/task/app/auth/isNRVQUser'),
  postHomeTaskList: postJson<unknown, [query: object]>(`${home}/taskProgressList`),
  badgeStatistics: get<unknown, []>('/api/jpaas-task/homepage/badgeStatistics'),
  postHomeTaskRole: postJson<{ isAllAuthorizedUser?: boolean }, []>(`${home}/isAllAuthorizedUser`),
}
