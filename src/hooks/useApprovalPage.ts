import { computed, inject, type InjectionKey, provide, reactive } from 'vue'
import {
  bpmApi, type Completion, type FlowButton, type HistoryEntry, type InstanceCopy, type TaskInfo,
} from '@/api/service/bpm'
import { busyWhile, confirm, toast, usePageBelow, usePageReplace } from '@/runtime'
import { filesArrived, isForSubmit, Refusal, submit, tellOnceBack } from './submit'
import { useFlowParams } from './useFlowParams'
import type { Loaded } from './useLoad'
import { stepRulesOf, type StepRules } from './workflow'

/** The opinion of an approver, and whom he forwards the item to. */
export interface Opinion {
  msg: string
  /** Accounts, joined by commas. */
  copyUser: string
  relInsts: string
}

/** What a process adds to the workflow shell; everything may be left out. */
export interface ApprovalStep {
  /**
   * What is decided on, once it is on the page: nobody decides before he has it before his eyes, and his opinion stands
   * below it only then.
   */
  shows?: () => Loaded<unknown>[] | undefined
  /** Runs before a completion: a text tells the user what is missing and stops it, false stops it silently. */
  check?: (isRefusal: boolean) => unknown
  /** Saves the step's data after the check; false stops the completion, `{ formJson }` replaces the form's. */
  save?: (isRefusal: boolean) => unknown
  /** Told when saving fails without a message of its own. */
  failed?: string
  /** Buttons that the process adds to the bar. */
  press?: (button: FlowButton, opinion: Opinion) => void
  /** Buttons of the process in place of approval and refusal, at the steps for which this answers a list. */
  actions?: () => StepAction[] | undefined
  /** Name of the button that opens the rest of them. */
  menu?: string
}

export interface StepAction {
  name: string
  run: () => unknown
  isDanger?: boolean
}

/** An approval page while it is open: what it was opened with, its work item, and what the user writes. */
export interface Approval extends ReturnType<typeof useFlowParams> {
  step: ApprovalStep
  /** Undefined until the item has loaded. */
  info?: TaskInfo
  /** The newest entry first. */
  history: HistoryEntry[]
  rules: StepRules
  opinion: Opinion
  /** Tells the list below, and puts the result in place of the page. */
  finish: (told?: string) => Promise<boolean>
  /** The user's own receipt of a copy … */
  receipt: Partial<InstanceCopy>
  /** … and his answer to it. */
  answer: string
}

const approvalKey: InjectionKey<Approval> = Symbol('approval')

/**
 * Makes the calling page an approval page: `<workflow-shell>` in it loads the work item and acts on it.
 * A page that completes its task itself calls `completeStep`; the usual ones leave that to the shell's bar.
 */
export function useApprovalPage(step: ApprovalStep = {}): Approval {
  const replace = usePageReplace()
  const updateBelow = usePageBelow()
  function finish(told = '流程审批成功') {
    updateBelow()
    return replace('pages/main-platform/module/bpm/result', { msg: told })
  }
  const approval: Approval = reactive({
    ...useFlowParams(),
    step,
    info: undefined,
    history: [],
    rules: computed(() => stepRulesOf(approval.info ?? {})),
    opinion: { msg: '', copyUser: '', relInsts: '[]' },
    finish,
    receipt: {},
    answer: '',
  }) as Approval
  provide(approvalKey, approval)
  return approval
}

/** For the parts of the shell. */
export const useApproval = () => inject(approvalKey)!

/**
 * Checks, saves and completes in one go: one at a time from the tap until the last request has ended.
 * On success the result page takes the place of this one.
 */
export async function completeStep({ step, finish }: Approval, body: Completion): Promise<boolean> {
  if (!(await filesArrived()) || !(await isSeen(step))) return false
  const isRefusal = body.checkType === 'REFUSE'
  return submit('提交中...', async () => {
    // Who refuses what never came has nothing to fill in.
    const saved = isRefusal && unseen(step).length ? undefined : await save(step, isRefusal)
    const { formJson = body.formJson } = (saved ?? {}) as { formJson?: string }
    return bpmApi.completeTask({ ...body, formJson })
  }, { then: () => finish() })
}

/** What is decided on, and isn't there. */
const unseen = ({ shows }: ApprovalStep) => (shows?.() ?? []).filter(({ isReady }) => !isReady)

/**
 * Whether the user decides on what he has seen. A tap that was quicker counts as none; where something doesn't come at
 * another try either, as when it has been deleted, he is asked.
 */
export async function isSeen(step: ApprovalStep): Promise<boolean> {
  const missing = unseen(step)
  if (!missing.length) return true
  // Also where one fails the others may still come.
  const ended = await busyWhile(() => Promise.allSettled(missing.map(load => load.need())))
  const failed = ended.find(one => one.status === 'rejected')
  if (!failed || missing.some(({ isReady }) => isReady)) {
    toast('请先查看审批信息')
    return false
  }
  const reason: unknown = failed.reason
  tellOnceBack(reason)
  return reason instanceof Refusal && confirm('看不到审批信息，仍要继续吗？', { title: reason.message })
}

async function save(step: ApprovalStep, isRefusal: boolean) {
  const missing = await step.check?.(isRefusal)
  if (typeof missing === 'string' && missing) throw new Refusal(missing)
  if (missing === false) throw new Refusal('')
  try {
    const saved = await step.save?.(isRefusal)
    if (saved === false) throw new Refusal('')
    return saved
  } catch (reason) {
    if (step.failed && !(reason instanceof Refusal) && !isForSubmit(reason)) throw new Refusal(step.failed)
    throw reason
  }
}
