/*
 * Carries plans for reporting on tasks from application to written summary, in two tables joined
 * by the plan's id. planReport stores a plan and starts an approval whose busKey is that id; the
 * verdict comes back through decided. Once approved, notifyReporter moves the plan to '1', and
 * finishPlan closes it as '2' and opens a summary for its owner, or waives it as '4'. writeSummary
 * then fills that summary, once. planRecord and summaryRecord read both tables and add the names
 * of codes when an answer is built.
 */
import type { ReportContext, ReportPlan, ReviewTeam } from '../src/api/service/report-plan.ts'
import type { TaskReport } from '../src/api/service/task.ts'
import { nameOf } from './dictionaries.ts'
import type { Account } from './people.ts'
import { fileRefs } from './pictures.ts'
import { refuse } from './service.ts'
import { newId, seeding, table } from './store.ts'
import { timeText } from './time.ts'
import { approverAccount, taskApp, taskEnding, type TaskRow, tasks } from './tasks.ts'
import { defineApproval, startProcess } from './workflow.ts'

export const reviewTeams: ReviewTeam[] = [
  { id: '1', name: '安全评审小组' }, { id: '2', name: '工程评审小组' }, { id: '3', name: '运营评审小组' },
]
/**
 * A plan goes from '0' to '1' to '2', or from either of the first two to '4'; putOff leads back to
 * '0'. openPlan builds its refusals from these texts.
 */
const planStates: Record<string, string> = { 0: '未开始', 1: '进行中', 2: '已结束', 4: '免报' }

/** As it is kept: the names of its codes and its summary come with the answer. */
type PlanRow = Omit<ReportPlan, 'statusName' | 'applicationStatusName' | 'writeStatus'>
export const reportPlans = table<PlanRow>(() => [])
/** What the owners of reports have yet to write, or have written. */
interface SummaryRow extends Pick<
  ReportContext, 'id' | 'reportId' | 'mainUser' | 'writeStatus' | 'reportContextNo' | 'reportContext'
  | 'reportContextWriteTime'
> {
  score?: number
}
export const reportContexts = table<SummaryRow>(() => [])

/**
 * Cut to the day, so that it can be compared with a plan's date as a string.
 */
const today = () => timeText().slice(0, 10)
/** Who has not written it by the end of the day is late. */
const writeStatusOf = ({ reportId, writeStatus }: SummaryRow) =>
  (writeStatus === '0' && planById(reportId)!.date < today() ? '3' : writeStatus)

export function planRecord(plan: PlanRow): ReportPlan {
  // There is no summary until the report has been held; the fields taken from it then stay
  // undefined.
  const summary = reportContexts.find(({ reportId }) => reportId === plan.id)
  const { reportContext, reportContextWriteTime, score } = summary ?? {}
  return {
    ...plan, statusName: planStates[plan.status], reportContext, reportContextWriteTime, score,
    writeStatus: summary && writeStatusOf(summary),
    applicationStatusName: { agree: '审批通过', refuse: '已驳回' }[plan.applicationStatus ?? ''] ?? '审批中',
  }
}
/**
 * The score is taken out before the spread, so this answer lacks it, while planRecord passes it
 * on. The plan has to exist still: summaries are made for plans in status '2', and dropPlan
 * refuses to remove those.
 */
export function summaryRecord({ score: _, ...summary }: SummaryRow): ReportContext {
  const { name, userName, date, dateTime, status, files, reportLevel, reportLevelName, joinUserName, reviewTeamName } =
    planById(summary.reportId)!
  // Goes after the spread below, so that a derived '3' replaces the stored '0'. The '3' itself is
  // not written to the table.
  const writeStatus = writeStatusOf(summary)
  return {
    ...summary, writeStatus, writeStatusName: nameOf('Report_write_status', writeStatus), reportName: name,
    mainUserName: userName, reportDate: date, dateTime, status, files, reportLevel, reportLevelName, joinUserName,
    reviewTeamName, isUploadName: files ? '已上传' : '',
  }
}
export const plansOf = (date: string) => reportPlans.filter(plan => plan.date === date)

const approval = 'Process_task_report'
export const taskProcesses = [taskEnding, approval]
const planById = (id?: string) => reportPlans.find(plan => plan.id === id)
defineApproval({
  code: approval, name: '汇报计划审批', appId: taskApp,
  approvers: [busKey => approverAccount(planById(busKey)?.approverUser)],
  blocks(busKey) {
    // The plan may be gone by now: dropPlan does not look at the approval, so a process can
    // outlive its plan. Hence the optional reads here and the check in decided.
    const plan = planById(busKey)
    return [{ type: 'kv_table', subTitle: '汇报计划', rows: [
      { key: '汇报名称', content: plan?.name }, { key: '汇报人', content: plan?.userName },
      { key: '汇报时间', content: `${plan?.date} ${plan?.dateTime}` }, { key: '申请描述', content: plan?.appoverDesc },
    ] }]
  },
  // Leaves the plan's status alone; notifyReporter is the step that asks for 'agree' before moving
  // it on.
  decided(busKey, isAgreed) {
    const plan = planById(busKey)
    if (plan) plan.applicationStatus = isAgreed ? 'agree' : 'refuse'
  },
})

/**
 * The fields after the spread win over those of the report, so a new plan starts at '0' with its
 * approval running. id and pkId hold the same value.
 */
function planOf(report: TaskReport): PlanRow {
  const id = newId()
  return {
    ...report, id, pkId: id, status: '0', applicationStatus: 'running', level: report.reportLevel,
    reportLevelName: nameOf('REPORT_LEVE_TYPE', report.reportLevel), files: '',
  }
}
export function planReport({ account }: Account, report: TaskReport) {
  const plan = planOf(report)
  // Stored before the process starts, because the approver and the blocks are looked up through
  // planById.
  reportPlans.unshift(plan)
  startProcess(approval, { subject: `汇报计划：${plan.name}`, starter: account, busKey: plan.id })
}

// ---- the day of a report, and what is written on it ------------------------------------------------------

const summaryOf = ({ id: reportId, user: mainUser = '' }: PlanRow): SummaryRow => ({
  id: newId(), reportId, mainUser, writeStatus: '0', reportContextNo: '', reportContext: '', reportContextWriteTime: '',
})

function findPlan(id?: string) {
  const plan = planById(id)
  if (!plan) throw refuse('汇报计划不存在或已删除')
  return plan
}
/** One that is yet to be held. */
function openPlan(id?: string, states = ['0', '1']) {
  // Throws for an unknown id as well as for a status outside the list. By default '0' and '1'
  // pass, while '2' and '4' are refused.
  const plan = findPlan(id)
  if (!states.includes(plan.status)) throw refuse(`该汇报${planStates[plan.status]}，不能进行此操作`)
  return plan
}
export function notifyReporter(id?: string) {
  const plan = openPlan(id, ['0'])
  if (plan.applicationStatus !== 'agree') throw refuse('审批中，无法进行通知')
  plan.status = '1'
}
export function finishPlan(id: string, isHeld: boolean) {
  // undefined brings in openPlan's default: only a report in progress can be held, but one not yet
  // started can be waived too.
  const plan = openPlan(id, isHeld ? ['1'] : undefined)
  plan.status = isHeld ? '2' : '4'
  // A held report gets one summary: its status is '2' by now, so a second call is refused above.
  if (isHeld) reportContexts.unshift(summaryOf(plan))
}
/**
 * Goes back to '0' even from '1', so the reporter has to be notified again before the report can
 * be held. The approval stays as it was.
 */
export const putOff = (id?: string) => void Object.assign(openPlan(id), { status: '0', date: timeText(1).slice(0, 10) })
/**
 * openPlan throws for an unknown id, so indexOf finds its plan; a -1 would make splice remove the
 * last one.
 */
export const dropPlan = (id?: string) => void reportPlans.splice(reportPlans.indexOf(openPlan(id)), 1)

export function writeSummary({ userId }: Account, { id, reportContext = '', reportContextNo }: Partial<ReportContext>) {
  const summary = reportContexts.find(one => one.id === id)
  if (!summary) throw refuse('汇报纪要不存在')
  if (summary.mainUser !== userId) throw refuse('只能填写自己的汇报纪要')
  // Tests the stored status, where a late summary is still '0'. It can therefore be written after
  // its day, and is then marked '2' instead of '1'.
  if (['1', '2'].includes(summary.writeStatus)) throw refuse('汇报纪要已填报，不能修改')
  const writeStatus = planById(summary.reportId)!.date < today() ? '2' : '1'
  Object.assign(summary, { reportContext, reportContextNo, writeStatus, reportContextWriteTime: timeText() })
}

/** When they are due, and what has become of them: all have been approved. */
const days: [day: number, status: string, isWritten?: boolean][] = [
  [-6, '2', true], [0, '1'], [0, '0'], [1, '0'], [-13, '2', true], [0, '2'], [1, '0'], [-6, '2'], [0, '4'],
]
const seeded = (task: TaskRow, at: number): PlanRow => {
  // at must stay below days.length, which the slice in the seeding ensures. The hour runs from 9
  // to 16: at 7 gives 16:30, at 8 gives 09:30 again.
  const [day, status, isWritten] = days[at]!
  const team = reviewTeams[at % reviewTeams.length]!
  const { joinUser, joinUserName } = task.nodeList[0] ?? {}
  // What follows the spread replaces planOf's defaults, so these plans count as approved without a
  // process having been started.
  const plan: PlanRow = {
    ...planOf({
      taskid: task.id, name: `${task.name}进展汇报`, appoverDesc: '汇报阶段成果', reportLevel: task.level,
      date: timeText(day).slice(0, 10), dateTime: `${String(9 + (at % 8)).padStart(2, '0')}:30`, reviewTeam: team.id,
      reviewTeamName: team.name, groupId: task.groupId, groupIdName: task.groupIdName!, user: task.userId,
      userName: task.userIdName, joinUser, joinUserName, approverUser: task.approver,
      approverUserName: task.approverName,
    }),
    applicationStatus: 'agree', status, files: at % 2 ? fileRefs('document', '阶段汇报.pdf') : '',
  }
  // [-6, '2'] gets an unwritten summary, shown as '3' because its day is past; that of [0, '2']
  // still shows '0' today. Written ones score 86 + at, so the fifth entry gets 90.
  if (status === '2') reportContexts.push({
    ...summaryOf(plan), ...(isWritten && {
      writeStatus: '1', reportContextNo: `JY${2_000_000 + at}`, score: 86 + at,
      reportContext: '排查已全部完成，整改过半；采购周期较长的两项延后一周，评审小组同意。',
      reportContextWriteTime: timeText(day),
    }),
  })
  return plan
}
seeding(() => {
  // With fewer than nine such tasks there are fewer plans, and the tail of days goes unused.
  const running = tasks.filter(({ taskStatus }) => taskStatus === '3')
  reportPlans.push(...running.slice(0, days.length).map(seeded))
})
