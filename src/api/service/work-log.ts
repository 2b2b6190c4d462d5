import { postJson } from '@/api/http'

const workLog = '/api/jpaas-task-app/task/app/workLog'

export const workLogApi = {
  updateWorkLog: postJson<unknown,
    [log: { id: string; taskContent: string; taskId: string }]>(`${workLog}/updateWorkLog`),
}
