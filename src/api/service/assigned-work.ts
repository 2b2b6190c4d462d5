import { postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'
import type { ReportContext } from './report-plan'
import type { Task } from './task'

/** Work that a manager hands out. Ids and names of several people or cycles stand joined by commas. */
export interface AssignedWork {
  id: string
  /** "1": a task that is reported on, reviewed and evaluated; "0": work that is planned. */
  type: '0' | '1'
  taskName: string
  taskContent: string
  status: string
  statusName?: string
  /** Who closes it out. */
  eliminationUser?: string
  eliminationUserName?: string
  joinUser?: string
  joinUserName?: string
  /** "1": on a day; "2": in cycles. */
  reportRequire?: string
  reportRequireName?: string
  reportDateAppointed?: string
  reportDateCycle?: string
  reportDateCycleName?: string
  createBy?: string
  createByName?: string
  createTime?: string
  updateTime?: string
  resultName?: string
  /** With the whole item: the tasks and reports below it. */
  wtaskList?: Task[]
  reportPlanList?: ReportContext[]
}

/** What is saved; a draft that is submitted goes by `pkId` in place of `id`. */
export type AssignedWorkBody = Partial<AssignedWork> & { oriManagerId: string; pkId?: string }

/** '' stands for a filter that is not set. */
export interface AssignedWorkFilter {
  Q_TYPE__S_EQ: string
  Q_TASK_NAME__S_LK: string
  Q_ELIMINATION_USER__S_EQ: string
  Q_STATUS__S_EQ: string
  Q_LIGHT__S_EQ: string
  Q_CREATE_TIME__S_GE: string
  Q_CREATE_TIME__S_LE: string
}

const work = '/api/jpaas-task-app/task/app/assignedWork'
const save = (name: string) => postJson<unknown, [work: AssignedWorkBody]>(`${work}/${name}`)

export const assignedWorkApi = {
  getAssignedWorkPage: postJson<PageReply<AssignedWork>,
    [query: PageQuery<AssignedWorkFilter>]>(`${work}/getAssignedWorkPage`),
  deleteAssignedWork: postJson<unknown, [id: string]>(`${work}/deleteAssignedWork`, id => ({ id })),
  saveAssignedWorkDraft: save('saveAssignedWorkDraft'),
  submitAssignedWork: save('submitAssignedWork'),
  updateAssignedWork: save('updateAssignedWork'),
  getAssignedWorkDetail: postJson<AssignedWork, [id: string]>(`${work}/getAssignedWorkDetail`, id => ({ id })),
  /** "4": it passes; "5": it does not. */
  reviewAssignedWork: postJson<unknown, [review: { id: string; status: string }]>(`${work}/reviewAssignedWork`),
  evaluateAssignedWork: postJson<unknown, [evaluation: { id: string; result: string }]>(`${work}/evaluateAssignedWork`),
}
