import { silently } from '@/api/http'
import { bpmApi } from '@/api/service/bpm'
import { isUnanswered, Refusal } from './submit'
import { plainCompletion } from './workflow'

/** Whether a task has gone: an overloaded server, whose word is a refusal, too, doesn't know. */
const isCompleted = (taskId: string) => silently(() => bpmApi.getTaskInfo(taskId)).then(
  info => !info?.bpmTask,
  (reason: unknown) => {
    if (reason instanceof Refusal && (reason.data as { statusCode?: number } | null)?.statusCode !== 503) return true
    throw reason
  },
)

/** For a task whose completion other requests follow: it can't be completed again, and its answer may get lost. */
export function useCompletion(taskId: string) {
  let isInDoubt = false
  return {
    isInDoubt: () => isInDoubt,
    /** To be asked before each try. A task that has gone without a doubt is a colleague's work. */
    isDone: async () => isInDoubt && (isInDoubt = await isCompleted(taskId)),
    complete: (opinion: string) => bpmApi.completeTask(plainCompletion(taskId, opinion)).catch((reason: unknown) => {
      isInDoubt = isUnanswered(reason)
      throw reason
    }),
  }
}
