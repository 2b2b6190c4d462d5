import { inject, type InjectionKey, provide } from 'vue'
import { bpmApi, type Completion, type FlowButton } from '@/api/service/bpm'
import { replacePage } from '@/runtime'
import { Refusal, send, submit } from './submit'

/** The opinion of an approver, and whom he forwards the item to. */
export interface Opinion {
  msg: string
  /** Accounts, joined by commas. */
  copyUser: string
  relInsts: string
}

export interface ApprovalPage {
  /** Runs before a completion: a text tells the user what is missing and stops it, false stops it silently. */
  check?: (isRefusal: boolean) => unknown
  /** Saves the step's data once the check has passed; false stops the completion. A text replaces the form's JSON. */
  save?: (isRefusal: boolean) => unknown
  /** Told when saving fails without a message of its own. */
  failed?: string
  /** Buttons that the process adds to the bar. */
  press?: (button: FlowButton, opinion: Opinion) => void
}

const approvalKey: InjectionKey<ApprovalPage> = Symbol('approval')

export const finishApproval = (msg = '流程审批成功') => replacePage('pages/main-platform/module/bpm/result', { msg })

/**
 * What an approval page adds to the workflow shell around it. A page that completes its task itself
 * calls `complete`; the usual ones leave that to the shell's bar.
 */
export function useApprovalPage(page: ApprovalPage = {}) {
  provide(approvalKey, page)
}

/**
 * Checks, saves and completes in one go: one at a time from the tap until the last request has ended.
 * On success the result page takes the place of this one.
 */
export function completeStep(page: ApprovalPage, body: Completion): Promise<boolean> {
  const isRefusal = body.checkType === 'REFUSE'
  return submit('提交中...', async () => {
    const missing = await page.check?.(isRefusal)
    if (typeof missing === 'string' && missing) throw new Refusal(missing)
    if (missing === false) throw new Refusal('')
    const saved = await save(page, isRefusal)
    const formJson = typeof saved === 'string' && saved ? saved : body.formJson
    return send(() => bpmApi.completeTask({ ...body, formJson }))
  }, { then: () => finishApproval() })
}

async function save(page: ApprovalPage, isRefusal: boolean) {
  try {
    const saved = await page.save?.(isRefusal)
    if (saved === false) throw new Refusal('')
    return saved
  } catch (reason) {
    if (page.failed && !(reason instanceof Refusal)) throw new Refusal(page.failed)
    throw reason
  }
}

export const useApproval = () => inject(approvalKey, {})
