/*
 * Answers the app's requests about work report plans and the summaries written of them, from
 * shared demo tables. Plan lists and counts start from one day's plans, today's or tomorrow's,
 * turned into records and then filtered, counted or paged. Requests that change a plan pass a
 * guard on the user's rights before they reach the plan functions. Summaries are filtered and
 * sorted as finished records, while saving one is handed on together with the user.
 */
import type { ReportContext } from '../../src/api/service/report-plan.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { dictionaries } from '../dictionaries.ts'
import {
  dropPlan, finishPlan, notifyReporter, planRecord, plansOf, putOff, reportContexts, reportPlans, summaryRecord,
  writeSummary,
} from '../report-plans.ts'
import { grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { timeText } from '../time.ts'
import { isAllAuthorised, pageReply } from './tasks.ts'

grant(['WorkReportToday', 'WorkReportTomorrow', 'WorkReportSummary'], 'manager', 'worker')

/**
 * The first ten characters of the time text are its date, and that date picks the plans. Times
 * sort as text, so the order relies on their parts being padded alike.
 */
const plansIn = (days: number) => plansOf(timeText(days).slice(0, 10)).map(planRecord)
  .sort((one, other) => one.dateTime.localeCompare(other.dateTime))
/**
 * The total is passed in rather than summed, so a plan whose name is not listed still counts in
 * it: 5 plans, of which 2 and 1 carry listed names, give 总数 5.
 */
const countsOf = (names: string[], count: (name: string) => number, total: number) =>
  ({ 总数: total, ...Object.fromEntries(names.map(name => [name, count(name)])) })

/** What is done to a plan, by those who may. */
const act = (run: (call: Call) => void) => (call: Call) => {
  // Refusing before the call leaves the plan untouched. What run returns is dropped, so these
  // requests answer without data.
  if (!isAllAuthorised(call.user)) throw refuse('您没有该操作的权限')
  run(call)
}

// Both list requests carry a field called status, but tomorrow's compares it with the level of a
// plan, not with its state. An empty value keeps all plans of that day.
service('/api/jpaas-task-app/task/app/reportPlan', {
  'POST queryToDayReportPlanList': ({ body }: Call<PageQuery<{ status: string }>>) =>
    pageReply(plansIn(0).filter(({ status }) => !body.params.status || status === body.params.status), body),
  'POST queryTomorrowReportPlanList': ({ body }: Call<PageQuery<{ status: string }>>) =>
    pageReply(plansIn(1).filter(({ level }) => !body.params.status || level === body.params.status), body),
  'GET todayPlanCountByStatus'() {
    const plans = plansIn(0)
    const count = (name: string) => plans.filter(({ statusName }) => statusName === name).length
    return countsOf(['未开始', '进行中', '已结束', '免报'], count, plans.length)
  },
  'GET tomorrowPlanCountReportLevel'() {
    const plans = plansIn(1)
    const count = (name: string) => plans.filter(({ reportLevelName }) => reportLevelName === name).length
    return countsOf(dictionaries.REPORT_LEVE_TYPE!.map(({ name }) => name), count, plans.length)
  },
  'GET queryReportPlanById'({ query }) {
    // An unknown id gets a message in place of the record, not a refusal, so the caller has to
    // tell the two replies apart.
    const plan = reportPlans.find(({ id }) => id === query.pkId)
    return plan ? planRecord(plan) : { message: '汇报计划不存在或已删除' }
  },
  'GET reportNotice': act(({ query }) => notifyReporter(query.pkId)),
  'GET rereport': act(({ query }) => putOff(query.pkId)),
  'GET deletePlanById': act(({ query }) => dropPlan(query.pkId)),
  'POST finishReportPlan': act(({ body }) => finishPlan(String(body.pkId), body.finishType === '1')),
})

interface SummaryFilter {
  reportName: string
  mainUser: string
  dateStart: string
  dateEnd: string
  writeStatus: string
}
/**
 * Dates are compared as text, and both bounds belong to the range. mainUser may hold several ids
 * joined by commas, of which one has to match. An empty field sets no condition.
 */
const holds = ({ reportName, mainUser, dateStart, dateEnd, writeStatus }: SummaryFilter) => (one: ReportContext) =>
  one.reportName.includes(reportName) && (!mainUser || mainUser.split(',').includes(one.mainUser))
  && (!dateStart || one.reportDate! >= dateStart) && (!dateEnd || one.reportDate! <= dateEnd)
  && (!writeStatus || one.writeStatus === writeStatus)
/**
 * The other record stands first in the comparison, which turns the order round: the date decides,
 * then the time within one date.
 */
const newestFirst = (one: ReportContext, other: ReportContext) =>
  `${other.reportDate} ${other.dateTime}`.localeCompare(`${one.reportDate} ${one.dateTime}`)

service('/api/jpaas-task-app/task/app/reportContext', {
  'POST queryReportContextListForAPP': ({ body }: Call<PageQuery<SummaryFilter>>) =>
    pageReply(reportContexts.map(summaryRecord).filter(holds(body.params)).sort(newestFirst), body),
  'GET reportContextDetailByReportId'({ query }) {
    const summary = reportContexts.find(({ reportId }) => reportId === query.reportId)
    return summary ? summaryRecord(summary) : { message: '该汇报暂无纪要' }
  },
  'POST saveReportContext': ({ user, body }: Call<Partial<ReportContext>>) => writeSummary(user, body),
})
