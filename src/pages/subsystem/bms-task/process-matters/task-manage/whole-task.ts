import { taskApi } from '@/api/service/task'
import { send } from '@/hooks/submit'

/** A task with its nodes. The service answers nothing for one that is gone. */
export const wholeTask = (id: string) =>
  send(() => taskApi.getTaskDetail(id), task => Boolean(task) || '任务不存在或已删除')
