import type { ReportContext, ReportPlan, ReviewTeam } from '../src/api/service/report-plan.ts'
import type { TaskReport } from '../src/api/service/task.ts'
import { nameOf } from './dictionaries.ts'
import type { Account } from './people.ts'
import { newId, seeding, table } from './store.ts'
import { timeText } from './time.ts'
import { approverAccount, taskApp, taskEnding, type TaskRow, tasks } from './tasks.ts'
import { defineApproval, startProcess } from './workflow.ts'

export const reviewTeams: ReviewTeam[] = [
  { id: '1', name: '安全评审小组' }, { id: '2', name: '工程评审小组' }, { id: '3', name: '运营评审小组' },
]
const planStates: Record<string, string> = { 0: '未开始', 1: '进行中', 2: '已结束', 4: '免报' }

/** As it is kept: the names of its codes come with the answer. */
type PlanRow = Omit<ReportPlan, 'statusName' | 'applicationStatusName'>
export const reportPlans = table<PlanRow>(() => [])
/** What the owners of reports have yet to write, or have written. */
export const reportContexts = table<ReportContext>(() => [])

export const planRecord = (plan: PlanRow): ReportPlan => ({
  ...plan, statusName: planStates[plan.status],
  applicationStatusName: { agree: '审批通过', refuse: '已驳回' }[plan.applicationStatus ?? ''] ?? '审批中',
})
export const plansOf = (date: string) => reportPlans.filter(plan => plan.date === date)

const approval = 'Process_task_report'
export const taskProcesses = [taskEnding, approval]
const planById = (id: string) => reportPlans.find(plan => plan.id === id)
defineApproval({
  code: approval, name: '汇报计划审批', appId: taskApp,
  approvers: [busKey => approverAccount(planById(busKey)?.approverUser)],
  blocks(busKey) {
    const plan = planById(busKey)
    return [{ type: 'kv_table', subTitle: '汇报计划', rows: [
      { key: '汇报名称', content: plan?.name }, { key: '汇报人', content: plan?.userName },
      { key: '汇报时间', content: `${plan?.date} ${plan?.dateTime}` }, { key: '申请描述', content: plan?.appoverDesc },
    ] }]
  },
  decided(busKey, isAgreed) {
    const plan = planById(busKey)
    if (plan) plan.applicationStatus = isAgreed ? 'agree' : 'refuse'
  },
})

function planOf(report: TaskReport): PlanRow {
  const id = newId()
  return {
    ...report, id, pkId: id, status: '0', applicationStatus: 'running', level: report.reportLevel,
    reportLevelName: nameOf('REPORT_LEVE_TYPE', report.reportLevel), files: '',
  }
}
export function planReport({ account }: Account, report: TaskReport) {
  const plan = planOf(report)
  reportPlans.unshift(plan)
  startProcess(approval, { subject: `汇报计划：${plan.name}`, starter: account, busKey: plan.id })
}

/** Some have been held, some are due today and tomorrow: all have been approved. */
const seeded = (task: TaskRow, at: number): PlanRow => {
  const days = [-6, 0, 0, 1, -13, 0, 1][at % 7]!
  const isHeld = days < 0
  const team = reviewTeams[at % reviewTeams.length]!
  return {
    ...planOf({
      taskid: task.id, name: `${task.name}进展汇报`, appoverDesc: '汇报阶段成果', reportLevel: task.level,
      date: timeText(days).slice(0, 10), dateTime: `${String(9 + (at % 8)).padStart(2, '0')}:30`, reviewTeam: team.id,
      reviewTeamName: team.name, groupId: task.groupId, groupIdName: task.groupIdName!, user: task.userId,
      userName: task.userIdName, approverUser: task.approver, approverUserName: task.approverName,
    }),
    applicationStatus: 'agree', status: isHeld ? '2' : days ? '0' : ['0', '1', '4'][at % 3]!,
    ...(isHeld && {
      reportContext: '排查已全部完成，整改过半；采购周期较长的两项延后一周，评审小组同意。',
      reportContextWriteTime: timeText(days + 1),
    }),
  }
}
seeding(() => void reportPlans.push(...tasks.filter(({ taskStatus }) => taskStatus === '3').slice(0, 9).map(seeded)))
