import { postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'
import type { ReportPlan } from './report-plan'
import type { Task } from './task'
import type { WorkLog } from './work-log'

/** A department or somebody in it. */
export interface OrgNode {
  /** Of a person his user id. */
  key: string
  title: string
  children?: OrgNode[]
  /** "2" and "3" are kinds of trainees. */
  isIntern?: string
  parentId?: string
  /** "YES", or "NO" for a part-time post; named as the service spells it. */
  isMainPostion?: string
}

/** One post of one person. */
export interface PersonPost {
  userId: string
  userNo: string
  userName: string
  /** The post's name. */
  alias?: string
  groupName?: string
  isMainPostion?: string
  /** His staff file, or his archive as a trainee. */
  EMPLOYEE_ID_?: string
  INTERN_ID_?: string
}
export type FoundPerson = Pick<PersonPost, 'userId' | 'userNo' | 'userName'>

export interface Appraisal {
  id: string
  assessmentName: string
  /** 1 by week, 2 by month. */
  type: number | string
  totalScore?: number | string
  cycle?: string
  centerScore?: number | string
  rewardPunishmentScore?: number | string
  /** "2": the score of rewards and punishments counts. */
  instStatus?: string
  groupRank?: number | string
  companyRank?: number | string
}
export interface RewardRecord {
  id: string
  itemName: string
  /** 1 reward, 2 punishment. */
  rewardType: number | string
  performanceCoefficient?: number | string
  reason?: string
  penaltyDefinition?: number | string
  penaltyDefinitionUnit?: string
  effectiveDate?: string
}
export interface ClockRecord {
  id: string
  clockDate: string
  className?: string
  clockOnTime?: string
  clockOffTime?: string
  clockStatus?: string
  clockAddress?: string
}

interface Period {
  userId: string
  startTime: string
  endTime: string
}
interface AppraisalFilter {
  userId: string
  type: string
  month: string
  year: string
  instStatus: string
}
interface RewardFilter {
  userId: string
  instStatus: string
}
export interface ClockFilter {
  userCode: string
  clockDateStart: string
  clockDateEnd: string
}
/** Clock records count their pages under another name. */
interface ClockQuery extends ClockFilter {
  pageNum: number
  pageSize: number
}

const profile = '/api/jpaas-task-app/task/app/orgProfile'
const pages = <Row, Params>(name: string) => postJson<PageReply<Row>, [query: PageQuery<Params>]>(`${profile}/${name}`)

/** Who is who, and what is kept about a person. */
export const orgProfileApi = {
  getOrgUserTree: postJson<OrgNode[], [query: { userType: string; userName: string }]>(`${profile}/getOrgUserTree`),
  postUserInfo: pages<PersonPost, { userName: string } | { userId: string }>('postUserInfo'),
  getHistoryData: postJson<FoundPerson[], []>(`${profile}/getHistoryData`, () => ({})),
  addHistory: postJson<unknown, [person: FoundPerson]>(`${profile}/addHistory`),
  /** Answers nothing once the history is empty. */
  deleteHistory: postJson<unknown, []>(`${profile}/deleteHistory`, () => ({})),
  postEmployeeLog: pages<WorkLog, Period & { taskContent: string }>('postEmployeeLog'),
  postResponsibilityTask: pages<Task, { userId: string; type: string }>('postResponsibilityTask'),
  postReportContext: pages<ReportPlan, Period>('postReportContext'),
  avgScore: postJson<{ averageData?: number | string }, [query: PageQuery<AppraisalFilter>]>(`${profile}/avgScore`),
  listArchivePage: pages<Appraisal, AppraisalFilter>('listArchivePage'),
  rewardPunishsummary: postJson<{ rewardTotal?: number; punishmentTotal?: number },
    [query: PageQuery<RewardFilter>]>(`${profile}/rewardPunishsummary`),
  recordListPage: pages<RewardRecord, RewardFilter & { rewardType: string }>('recordListPage'),
  avgWorkHours: postJson<{ avgDuration?: number | string }, [query: ClockQuery]>(`${profile}/avgWorkHours`),
  getAttendance: postJson<PageReply<ClockRecord>, [query: ClockQuery]>(`${profile}/getAttendance`),
}
