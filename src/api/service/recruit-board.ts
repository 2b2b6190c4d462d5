import { postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'
import type { Talent } from './recruit'

/** "3" the posts for interns, "2" those full-time; without it all. */
export interface PostKind {
  positionType?: string
}
export interface Completion {
  totalTarget: number
  hiring: number
  hired: number
  toBeHired: number
  /** Of those who wait, how many have put off their first day. */
  delayedNum: number
  /** "42%" */
  completionRate?: string
}
export interface RecruiterRate {
  userName: string
  completionRate?: string
  internNum: number
  fullTimeNum: number
}
export interface UrgencyRate {
  urgencyLevel: string | number
  hired: number
  total: number
  completionRate?: string
}
export type Counts = Record<string, number | undefined>
/** The first and last day of the recruitment month, and what is to be reached. */
export interface Metrics {
  starDays?: number | string
  endDays?: number | string
  fullTimeNum?: number
  internNum?: number
  internConversion?: number
}
export interface CloseTalent extends Talent {
  communicationTime?: string
}

const board = <Reply, Query = object>(name: string) =>
  postJson<Reply, [query: Query]>(`/api/jpaas-task/task/core/${name}`)

export const recruitDashboardApi = {
  totalRate: board<Completion, PostKind>('dashboard/totalRate'),
  monthlyRate: board<Completion, PostKind>('dashboard/monthlyRate'),
  recruiterCompletionRate: board<RecruiterRate[]>('dashboard/recruiterCompletionRate'),
  statusDistribution: board<Counts>('dashboard/statusDistribution'),
  urgencyStats: board<Counts>('dashboard/urgencyStats'),
  urgencyCompletionRate: board<UrgencyRate[]>('dashboard/urgencyCompletionRate'),
  interviewPassRate: board<Counts>('dashboard/interviewPassRate'),
  pendingOnboardingStats: board<Counts, PostKind>('dashboard/pendingOnboardingStats'),
  externalTalentPoolStats: board<Counts>('dashboard/externalTalentPoolStats'),
  allList: board<Metrics[]>('recruitmentMetrics/allList'),
}

/** Those with whom the recruiters keep close contact. */
export const communicationApi = {
  allListPage: board<PageReply<CloseTalent>, PageQuery<object>>('closeCommunication/allListPage'),
  queryCommunication: board<unknown>('closeCommunication/queryCommunication'),
}
