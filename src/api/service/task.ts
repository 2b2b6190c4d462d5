import { postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'
import type { ReportPlan } from './report-plan'

/** Ids and names of several people stand joined by commas. */
export interface TaskNode {
  id?: string
  nodeName: string
  user: string
  userName: string
  joinUser?: string
  joinUserName?: string
  nodeTimeStart: string
  nodeTimeEnd: string
  /** In days, both ends counted. */
  duration: number
  standard: string
}

export interface Task {
  id: string
  name: string
  /** "2": made in the app; "4": one without nodes, whose two texts say what is to be done and when it is done. */
  taskCategory: string
  taskCategoryName?: string
  /** "3" 甲, "2" 乙, "1" 丙. */
  level: string
  levelName?: string
  taskStatus: string
  taskStatusName?: string
  userId: string
  userIdName?: string
  nodeUserName?: string
  groupId: string
  groupIdName?: string
  taskClass: string
  taskClassName?: string
  objectClass: string
  objectClassName?: string
  presidentAssign: string
  startDate?: string
  endDate?: string
  approver?: string
  approverName?: string
  leader?: string
  leaderName?: string
  solututuinToTheProplem?: string
  expectations?: string
  approverDescription?: string
  /** In percent. */
  process?: number | string
  nodeList?: TaskNode[]
}

/** What a task is made of; a changed one goes back whole. */
export type TaskBody = Partial<Task> & { nodeList: TaskNode[] }

/** '' stands for a filter that is not set. */
export interface TaskFilter {
  name: string
  status: string
  startTime: string
  endTime: string
  userId: string
  groupId: string
  level: string
}
export interface InstitutionFilter {
  Q_INSTITUTION_ID__S_EQ: string
  Q_LEVEL__S_EQ: string
}

/** What somebody has written on his work on a task. */
export interface TaskLog {
  id: string
  createByName: string
  createTime: string
  updateTime?: string
  taskContent: string
  process?: number | string
}

export interface TaskReport {
  taskid: string
  name: string
  appoverDesc: string
  reportLevel: string
  date: string
  /** "HH:mm" */
  dateTime: string
  reviewTeam: string
  reviewTeamName: string
  groupId: string
  groupIdName: string
  user?: string
  userName?: string
  joinUser?: string
  joinUserName?: string
  approverUser?: string
  approverUserName?: string
}

/** A choice as a record of one entry: its id, and its name. */
type Choice = Record<string, string>
interface Duty {
  dutyUser: string
  dutyGroup: string
}
interface Application {
  pkId: string
  approverDescription: string
}

const task = '/api/jpaas-task-app/task/app/task'
const tasks = <Params = TaskFilter>(name: string) => postJson<PageReply<Task>, [query: PageQuery<Params>]>(`${task}/${name}`)

export const taskApi = {
  queryBrowseTaskList: tasks('queryBrowseTaskList'),
  queryMyTaskList: tasks('queryMyTaskList'),
  queryInvolvedTaskList: tasks('queryInvolvedTaskList'),
  queryOthersTaskList: tasks('queryOthersTaskList'),
  queryInstitutionTaskList: tasks<InstitutionFilter>('queryInstitutionTaskList'),
  getTaskDetail: postJson<Task, [id: string]>(`${task}/getTaskDetail`, id => ({ id })),
  claimTask: postJson<unknown, [query: { taskId: string }]>(`${task}/claimTask`),
  applyTaskComplete: postJson<unknown, [application: Application]>(`${task}/applyTaskComplete`),
  applyTaskClose: postJson<unknown, [application: Application]>(`${task}/applyTaskClose`),
  getTaskRecordPage: postJson<PageReply<TaskLog>,
    [query: PageQuery<{ Q_TASK_ID__S_EQ: string }>]>(`${task}/getTaskRecordPage`),
  getTaskReportPage: postJson<PageReply<ReportPlan>, [query: PageQuery<{ taskId: string }>]>(`${task}/getTaskReportPage`),
  createTemporaryTask: postJson<unknown, [task: TaskBody]>(`${task}/createTemporaryTask`),
  updateTemporaryTask: postJson<unknown, [task: TaskBody]>(`${task}/updateTemporaryTask`),
  getTaskClassList: postJson<Choice[], [duty: Duty]>(`${task}/getTaskClassList`),
  getTaskObjectList: postJson<Choice[], [duty: Duty & { dutyType: string }]>(`${task}/getTaskObjectList`),
  getTaskLogPage: postJson<PageReply<TaskLog>,
    [query: PageQuery<{ Q_TASK_ID__S_EQ: string }>]>(`${task}/getTaskLogPage`),
  saveTaskLog: postJson<unknown, [log: { process: number; taskContent: string; taskId: string }]>(`${task}/saveTaskLog`),
  saveTaskReport: postJson<unknown, [report: TaskReport]>(`${task}/saveTaskReport`),
}
