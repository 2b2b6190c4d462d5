/*
 * Lets an inspector apply to change or cancel a check plan and carries out what the approver
 * decides. applyFor keeps the application, starts the approval and marks the plan; the approval's
 * functions find the application again by its id, which serves as busKey. While the plan's
 * checkingUpdateOrCancel holds the process id, no second application is accepted, and the decision
 * clears it.
 */
import type { PlanCancellation, PlanChange } from '../src/api/service/security-check.ts'
import { accounts, type Account } from './people.ts'
import { safety } from './processes.ts'
import { type CheckPlan, checkPlanById, checkWays, takesPart } from './security-checks.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { defineApproval, historyOf, startProcess } from './workflow.ts'

/** What an inspector has applied for, and the state that his plan returns to. */
interface Application {
  id: string
  planId: string
  /** None for a cancellation. */
  change?: PlanChange
  reason: string
  approver: string
  /**
   * Has to be kept here because applying overwrites the state on the plan.
   */
  before: CheckPlan['executeCheckStatus']
  instId: string
}
const applications = table<Application>(() => [])
/**
 * Expects an id that exists; the functions below take the result apart without checking.
 */
const found = (id: string) => applications.find(application => application.id === id)!

const code = 'Process_10000000006111'
defineApproval({
  code, name: '检查计划变更/撤销审批', appId: safety,
  // Who has no account here is played by the manager.
  approvers: [busKey => accounts.find(({ userId }) => userId === found(busKey).approver)?.account ?? 'manager'],
  // Without a change only four rows remain, and an empty value is shown as "-".
  blocks(busKey) {
    const { planId, change, reason } = found(busKey)
    const plan = checkPlanById(planId)!
    const way = checkWays.find(({ id }) => id === change?.inspectedWay)?.busAttr
    const rows = [
      ['检查计划', plan.checkPlanName], ['申请事项', change ? '变更计划' : '撤销计划'], ['检查物业', change?.plazaName ?? plan.plazaName],
      ...(change
        ? [
          ['原检查时间', `${plan.executeTimeStart || plan.inspectedTimeSlotStart} 至 ${plan.executeTimeEnd || plan.inspectedTimeSlotEnd}`],
          ['新检查时间', `${change.inspectedTimeSlotStart} 至 ${change.inspectedTimeSlotEnd}`], ['检查方式', way],
          ['参与人', change.participantName ?? plan.participantName],
        ]
        : []),
      ['说明', reason],
    ]
    return [{
      type: 'kv_table', subTitle: '申请内容', rows: rows.map(([key, content]) => ({ key, content: content || '-' })),
    }]
  },
  decided(busKey, isAgreed) {
    const { planId, change, before } = found(busKey)
    const plan = checkPlanById(planId)!
    // Comes first for either outcome, so a refusal needs nothing more. A plan in 'dqd' under
    // cancellation stands at 'cxz', returns to 'dqd' here and goes on to 'ycx' only if agreed.
    Object.assign(plan, { executeCheckStatus: before, checkingUpdateOrCancel: '' })
    if (!isAgreed) return
    if (!change) return void (plan.executeCheckStatus = 'ycx')
    const { plaza, plazaName, inspectedWay, inspectedTimeSlotStart, inspectedTimeSlotEnd } = change
    // Participants left undefined in the change stay those of the plan.
    const { participant = plan.participant, participantName = plan.participantName } = change
    // The execution times follow the new slot only if the plan already had a start; otherwise they
    // stay empty.
    Object.assign(plan, {
      plaza, plazaName, inspectedWay, inspectedTimeSlotStart, inspectedTimeSlotEnd, participant, participantName,
      ...(plan.executeTimeStart && { executeTimeStart: inspectedTimeSlotStart, executeTimeEnd: inspectedTimeSlotEnd }),
    })
  },
})

/**
 * All checks run before anything is written, so a refused application leaves no trace.
 */
export function applyFor(user: Account, application: PlanCancellation, change?: PlanChange) {
  const { id: planId, approvedBy: approver, adjustInstructions: reason } = application
  const plan = checkPlanById(planId)
  if (!plan || !takesPart(plan, user.userId)) throw refuse('您不是该计划的检查人')
  if (plan.checkingUpdateOrCancel) throw refuse('该计划已有申请正在审批')
  if (!['dqd', 'zxz', 'zxzpc'].includes(plan.executeCheckStatus)) throw refuse('该计划已结束，不能再申请')
  const { executeCheckStatus: before } = plan
  const kept: Application = { id: newId(), planId, change, reason, approver, before, instId: '' }
  // Must be in the table before the process starts, since the approver is looked up through it.
  applications.push(kept)
  const subject = `检查计划${change ? '变更' : '撤销'}申请：${plan.checkPlanName}`
  kept.instId = startProcess(code, { subject, starter: user.account, busKey: kept.id }).instId
  // A non-empty process id here is what turns away the next application.
  Object.assign(plan, { executeCheckStatus: change ? 'sqz' : 'cxz', checkingUpdateOrCancel: kept.instId })
}

/** How the latest application for a plan has gone. */
export const applicationHistory = (planId = '') =>
  historyOf(applications.findLast(application => application.planId === planId)?.instId ?? '')
