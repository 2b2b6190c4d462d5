import { type Call, refuse, service } from '../service.ts'
import { hoursAgo } from '../time.ts'
import { workLogs } from '../work-logs.ts'

service('/api/jpaas-task-app/task/app/workLog', {
  'POST updateWorkLog'({ user, body }: Call<{ id: string; taskContent: string }>) {
    const log = workLogs.find(({ id, createBy }) => id === body.id && createBy === user.userId)
    if (!log) throw refuse('只能修改本人填写的日志')
    Object.assign(log, { taskContent: body.taskContent, updateTime: hoursAgo() })
  },
})
