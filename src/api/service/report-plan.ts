import { get, postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'

/** A work report that is planned for a day. */
export interface ReportPlan {
  /** Both name the plan: it is read by the one and acted on by the other. */
  id: string
  pkId: string
  name: string
  /** "0" 未开始, "1" 进行中, "2" 已结束, "4" 免报. */
  status: string
  statusName?: string
  /** "agree" once the plan is approved. */
  applicationStatus?: string
  applicationStatusName?: string
  reportLevel?: string
  reportLevelName?: string
  level?: string
  date: string
  /** "HH:mm" */
  dateTime: string
  user?: string
  userName?: string
  joinUser?: string
  joinUserName?: string
  reviewTeam?: string
  reviewTeamName?: string
  /** JSON text of a list. */
  files?: string
  taskid?: string
  groupId?: string
  groupIdName?: string
  approverUser?: string
  approverUserName?: string
  appoverDesc?: string
  /** Of its summary, where a list brings both. */
  reportContext?: string
  reportContextWriteTime?: string
  writeStatus?: string
  score?: number | string
}

/** What somebody has written on a report that was held. */
export interface ReportContext {
  id: string
  reportId: string
  reportName: string
  mainUser: string
  mainUserName?: string
  /** "1" and "2" close it to changes. */
  writeStatus: string
  writeStatusName?: string
  reportDate?: string
  dateTime?: string
  status?: string
  files?: string
  reportContextNo?: string
  reportContext?: string
  reportContextWriteTime?: string
  reportLevel?: string
  reportLevelName?: string
  joinUserName?: string
  reviewTeamName?: string
  isUploadName?: string
}

export interface ReviewTeam {
  id: string
  name: string
}
interface ContextFilter {
  reportName: string
  mainUser: string
  dateStart: string
  dateEnd: string
  writeStatus: string
}

const app = '/api/jpaas-task-app/task/app'
const plan = `${app}/reportPlan`
const plans = (name: string) =>
  postJson<PageReply<ReportPlan>, [query: PageQuery<{ status: string }>]>(`${plan}/${name}`)

export const reportPlanApi = {
  queryToDayReportPlanList: plans('queryToDayReportPlanList'),
  queryTomorrowReportPlanList: plans('queryTomorrowReportPlanList'),
  queryReportPlanById: get<ReportPlan, [id: string]>(`${plan}/queryReportPlanById?pkId={id}`),
  updateReportPlan: postJson<unknown, [plan: Partial<ReportPlan>]>(`${plan}/updateReportPlan`),
  /** "1": it was held; "2": it need not be. */
  finishReportPlan: postJson<unknown, [plan: { pkId: string; finishType: '1' | '2' }]>(`${plan}/finishReportPlan`),
  rereport: get<unknown, [pkId: string]>(`${plan}/rereport?pkId={pkId}`, { repeatable: false }),
  reportNotice: get<unknown, [pkId: string]>(`${plan}/reportNotice?pkId={pkId}`, { repeatable: false }),
  moveReportPlan: postJson<unknown, [place: object]>(`${plan}/moveReportPlan`),
  reviewTeamList: get<ReviewTeam[], []>(`${plan}/reviewTeamList`),
  /** By the names of the states. */
  getTodayPlanCount: get<Record<string, number>, []>(`${plan}/todayPlanCountByStatus`),
  /** By the names of the levels. */
  getTomorrowPlanCount: get<Record<string, number>, []>(`${plan}/tomorrowPlanCountReportLevel`),
  queryReportContext: postJson<PageReply<ReportContext>,
    [query: PageQuery<ContextFilter>]>(`${app}/reportContext/queryReportContextListForAPP`),
  deletePlanById: get<unknown, [pkId: string]>(`${plan}/deletePlanById?pkId={pkId}`, { repeatable: false }),
  saveReportContext: postJson<unknown, [context: Partial<ReportContext>]>(`${app}/reportContext/saveReportContext`),
  getSummaryDetail: get<ReportContext,
    [reportId: string]>(`${app}/reportContext/reportContextDetailByReportId?reportId={reportId}`),
}
