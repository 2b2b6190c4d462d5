import type { TaskLog } from '../src/api/service/task.ts'
import type { LogComment } from '../src/api/service/work-log.ts'
import { accounts } from './people.ts'
import { newId, table } from './store.ts'
import { hoursAgo } from './time.ts'

/** What somebody has written on his day, or on his work on a task. */
export interface WorkLog extends TaskLog {
  createBy: string
  /** '' for one that belongs to no task. */
  taskId: string
  taskName: string
  resumeType: string
  /** "2": made up the day after. */
  isComplement: string
}

export const taskLogType = '任务日志'

type Author = { userId: string; fullName: string }
export const logOf = (author: Author, taskContent: string, more: Partial<WorkLog> = {}): WorkLog => ({
  id: newId(), createBy: author.userId, createByName: author.fullName, taskContent, taskId: '', taskName: '',
  resumeType: '工作日志', isComplement: '1', createTime: hoursAgo(), updateTime: '', ...more,
})

const days = [
  '完成B1层消防泵房日常巡检，压力正常；更换3层走道应急照明灯具2只。',
  '配合维保单位测试2层喷淋末端试水装置，用时18分钟，联动正常。',
  '整理本周隐患整改资料，跟进3家餐饮商户油烟管道清洗。',
]
/** The newest first. */
export const workLogs = table<WorkLog>(() => days.flatMap((text, back) =>
  accounts.slice(0, 3).map(author => logOf(author, text, { createTime: hoursAgo(24 * (back + 1) + 2) }))))

/** What managers say to a log, the newest first. */
export const logComments = table<LogComment & { refId: string }>(() => [])

/** Somebody's logs by the day that they are about, each with the number of its comments. */
export const logsOf = (userId: string) => workLogs.filter(({ createBy }) => createBy === userId)
  .sort((one, other) => other.createTime.localeCompare(one.createTime))
  .map(log => ({ ...log, commentNum: logComments.filter(({ refId }) => refId === log.id).length }))
