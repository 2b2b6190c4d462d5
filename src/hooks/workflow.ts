import type { Executor, HistoryEntry, StepOption, TaskInfo } from '@/api/service/bpm'

export interface StepRules {
  finishOptions: StepOption[]
  /** Whether the step offers its finish options: refusing needs it. */
  showOpinion: boolean
  /** The step forbids forwarding. */
  checkDisableForward: boolean
  isCanRefuse: boolean
}

/** What a step allows. Without a configuration nothing is forbidden and nothing offered. */
export function stepRulesOf({ taskConfig, isCanRefuse }: TaskInfo): StepRules {
  if (!taskConfig) return { finishOptions: [], showOpinion: false, checkDisableForward: false, isCanRefuse: true }
  const { multipleType, showOpinion, options, signConfig, switchOptions } = taskConfig
  const isNormal = multipleType === 'normal'
  const finishOptions = (isNormal ? showOpinion && options : signConfig?.options) || []
  return {
    finishOptions,
    showOpinion: isNormal ? finishOptions.length > 0 : Boolean(signConfig?.options),
    checkDisableForward: Boolean(switchOptions?.includes('disableForward')),
    isCanRefuse: Boolean(isCanRefuse),
  }
}

/** The process form as the workflow takes it back: one object, by business object. */
export const formJsonOf = ({ formData }: TaskInfo) =>
  JSON.stringify(Object.fromEntries((formData?.data ?? []).map(({ boAlias, data }) => [boAlias, data])))

/** Who acts at which node; a later word on a node holds. */
export function nodeExecutorsOf({ nodeExecutors }: TaskInfo): Record<string, Executor[]> {
  const named = (nodeExecutors ?? []).flatMap(entry => [
    ...(entry.nodeType === 'UserTask' ? [entry] : []), ...(entry.outcomeNodeUsers ?? []),
  ])
  return Object.fromEntries(
    named.filter(({ executors }) => executors?.length).map(({ nodeId, executors }) => [nodeId, executors!])
  )
}

/** The step that an item is at: its open task, or else the last one of its history. */
export const stepKeyOf = ({ bpmTask, bpmCheckHistories }: TaskInfo) =>
  bpmTask?.key ?? bpmCheckHistories?.at(-1)?.nodeId ?? ''

/** An open step names who must act on it. */
const withExecutors = (entry: HistoryEntry) =>
  (entry.checkStatus === 'UNHAND' && entry.taskExecutors
    ? { ...entry, handlerUserName: entry.taskExecutors.map(({ name }) => name).join(',') }
    : entry)

/** Newest first, unless they are wanted in the order received; `plain` leaves open steps as they come. */
export function shownHistory(entries: unknown, { received = false, plain = false } = {}): HistoryEntry[] {
  const list = Array.isArray(entries) ? (entries as HistoryEntry[]) : []
  const named = plain ? [...list] : list.map(withExecutors)
  return received ? named : named.reverse()
}

/** The completion of a step whose page acts by itself, without the process's form. */
export const plainCompletion = (taskId: string, opinion: string, checkType: 'AGREE' | 'REFUSE' = 'AGREE') =>
  ({
    taskId, checkType, systemHand: false, formJson: '{}', allowSelectExecutor: false, allowSelectGroup: false, opinion,
  })
