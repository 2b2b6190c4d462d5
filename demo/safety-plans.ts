/*
 * Holds the safety plans of the safety centre and the plazas and takes them through an approval by
 * manager and then admin. planOf fills the table for the units of planUnits. A process finds its
 * plan by busKey, the plan's id, and decided writes the verdict into the plan's state. The seeding
 * then plays through approvals for the plans that are not RUNNING, so that their processes fit the
 * state they were given.
 */
import type { SafetyPlan } from '../src/api/service/safety-plan.ts'
import { type Member, members, plazas, type Unit, unitById } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { safety } from './processes.ts'
import { newId, seeding, table } from './store.ts'
import { endOf, startOf, timeText } from './time.ts'
import { completeTask, dateInstance, defineApproval, startProcess, tasks } from './workflow.ts'

export interface Plan extends Omit<SafetyPlan, 'nodeStatus' | 'light'> {
  /** The plaza, or the safety centre of the headquarters. */
  unitId: string
  fillUser: string
  state: 'RUNNING' | 'WAITING' | 'FINISHED'
}
export const safetyCentre = '1602000000000000001'
export const planUnits = (): Unit[] => [unitById(safetyCentre)!, ...plazas()]

const subjects = [
  '冬季消防安全专项检查', '春节前用电安全排查', '餐饮商户燃气设施月度巡检', '应急预案桌面推演及全员疏散演练（含夜间闭店后无预警演练一次，覆盖全部主力店）', '特种设备年检计划', '防汛物资盘点',
]
const planOf = (unit: Unit, filler: Pick<Member, 'userId' | 'fullName'>, n: number): Plan => {
  // due and state are read at the same position, n % 7, so change them together: position 2 is a
  // RUNNING plan three days past its end. A FINISHED one was done two days early for even n, two
  // days late for odd n.
  const due = [-20, 2, -3, 6, -11, 15, 0][n % 7]!
  const state = (['FINISHED', 'RUNNING', 'RUNNING', 'WAITING', 'FINISHED', 'RUNNING', 'WAITING'] as const)[n % 7]!
  const subject = `${Number(timeText(due).slice(5, 7))}月${subjects[n % subjects.length]}`
  return {
    id: newId(), taskName: subject, unitId: unit.id, fillUser: filler.userId, fillUserName: filler.fullName,
    fillDeptName: unit.name, planType: n % 2 ? '月度计划' : '专项计划', state, instId: '',
    startTime: startOf(timeText(due - 14)), endTime: endOf(timeText(due)),
    finishTime: state === 'FINISHED' ? timeText(due + (n % 2 ? 2 : -2)) : '',
    content: `由${unit.name}组织实施“${subject}”，逐项留存照片，问题录入隐患系统并跟踪销项。`,
    summary: state === 'RUNNING' ? '' : '已按计划完成全部检查项目，发现问题3项，已整改2项。', annex: '[]',
  }
}

export const plans = table<Plan>(() => planUnits().flatMap((unit, at) => {
  // The safety centre and the first plaza are filled in by fixed accounts, the other plazas by
  // their first two members.
  const [first, second] = at < 2
    ? [at ? accounts[1]! : accounts[0]!, accounts[2]!]
    : members.filter(({ unitId }) => unitId === unit.id)
  // Adding at shifts the cycle, so that units differ: unit 2 gets positions 2, 3 and 4, which are
  // RUNNING, WAITING and FINISHED. The second person takes each third plan from n = 0, except at
  // the safety centre.
  return Array.from(
    { length: at < 2 ? 14 : 3 }, (_, n) => planOf(unit, (n % 3 || !second || !at ? first : second)!, n + at),
  )
}))
export const planById = (id = '') => plans.find(plan => plan.id === id)

const approval = 'Process_safety_plan'
defineApproval({
  code: approval, name: '安全计划审批', appId: safety, approvers: ['manager', 'admin'],
  blocks(busKey) {
    const plan = planById(busKey)
    return plan ? [{ type: 'kv_table', subTitle: '计划信息', rows: [
      { key: '计划名称', content: plan.taskName }, { key: '填报单位', content: plan.fillDeptName },
      { key: '截止时间', content: plan.endTime }, { key: '完成情况', content: plan.summary },
    ] }] : []
  },
  decided(busKey, isAgreed) {
    const plan = planById(busKey)
    // A refusal makes the plan RUNNING again; finishTime is written on agreement only.
    if (plan) Object.assign(plan, isAgreed ? { state: 'FINISHED', finishTime: timeText() } : { state: 'RUNNING' })
  },
})

const [admin, manager] = accounts as [Account, Account]
/** What has been filled in is on its way through the approval, or has passed it. */
seeding(() => {
  for (const [at, plan] of plans.filter(({ state }) => state !== 'RUNNING').entries()) {
    const instance = startProcess(approval, {
      subject: `安全计划：${plan.taskName}`, busKey: plan.id,
      starter: accounts.find(({ userId }) => userId === plan.fillUser)?.account ?? 'worker',
    })
    plan.instId = instance.instId
    // Read before the approvals: the last one runs decided, which sets finishTime to the present
    // moment, so the seeded time is put back below.
    const { state, finishTime } = plan
    // A WAITING plan stops before admin's step, or before manager's where at is a multiple of 5,
    // so both have open tasks. tasks.at(-1) relies on the newest task being last.
    if (state !== 'WAITING' || at % 5) {
      completeTask(manager, { taskId: tasks.at(-1)!.taskId, opinion: '情况属实，同意' })
    }
    if (state !== 'WAITING') {
      completeTask(admin, { taskId: tasks.at(-1)!.taskId, opinion: '同意' })
      plan.finishTime = finishTime
    }
    dateInstance(instance, () => timeText(-at - 40))
  }
})
