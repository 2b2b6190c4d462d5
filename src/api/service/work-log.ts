import { postJson } from '@/api/http'
import type { PageQuery, PageReply, Paging } from '@/api/types'

/** What somebody has written on his day, or on his work on a task. */
export interface WorkLog {
  /** Missing where a day has none. */
  id?: string
  /** Often HTML. */
  taskContent?: string
  /** Of the task that it belongs to. */
  taskId?: string
  taskName?: string
  /** The task's name, where the logs of others are read. */
  name?: string
  resumeType?: string
  /** "2": made up the day after. */
  isComplement?: string
  commentNum?: number | string
  createTime?: string
  updateTime?: string
}
export interface LogComment {
  id: string
  content: string
  createBy: string
  createByName?: string
  updateTime?: string
}

const workLog = '/api/jpaas-task-app/task/app/workLog'
const write = <Body>(name: string) => postJson<unknown, [body: Body]>(`${workLog}/${name}`)

export const workLogApi = {
  queryWorkLogPage: postJson<PageReply<WorkLog>, [query: Paging]>(`${workLog}/queryWorkLogPage`),
  saveWorkLog: write<{ taskContent: string }>('saveWorkLog'),
  updateWorkLog: write<{ id: string; taskContent: string; taskId: string }>('updateWorkLog'),
  /** Yesterday's. */
  addComplement: write<{ taskContent: string }>('addComplement'),
  isYesterdayLogFilled: postJson<unknown, []>(`${workLog}/isYesterdayLogFilled`, () => ({})),

  queryLogCommentPage: postJson<PageReply<LogComment>,
    [query: PageQuery<{ refId: string }>]>(`${workLog}/queryLogCommentPage`),
  /** Those that write answer nothing on success. */
  saveLogComment: write<{ content: string; refId: string }>('saveLogComment'),
  updateLogComment: write<{ content: string; id: string }>('updateLogComment'),
  deleteById: postJson<unknown, [id: string]>(`${workLog}/deleteById`, id => ({ id })),
}
