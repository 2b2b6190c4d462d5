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
  /** A task that has gone without a doubt is a colleague's work. */
  const isDone = async () => isInDoubt && (isInDoubt = await isCompleted(taskId))
  return {
    isInDoubt: () => isInDoubt,
    /** For what else is asked before each try. */
    isDone,
    /** Unless a former try has done so. */
    complete: async (opinion: string) => (await isDone())
      || bpmApi.completeTask(plainCompletion(taskId, opinion)).catch((reason: unknown) => {
        isInDoubt = isUnanswered(reason)
        throw reason
      }),
  }
}
