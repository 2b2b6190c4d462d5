/*
 * Lists and counts scheduled safety tasks and fetches single ones. One filter serves both the
 * paged list and its counts, while totals by unit take a narrower query with a level and
 * companies.
 */
import { get, postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'

/** Its own plans, or those of the units below. */
export type PlanSide = 'mine' | 'manage'

export interface SafetyPlan {
  id: string
  taskName: string
  /** In words; "填报中" while it is being filled in. */
  nodeStatus: string
  fillDeptName: string
  fillUserName: string
  startTime: string
  endTime: string
  /** How it stands to its due date. */
  light?: 'red' | 'yellow' | 'green' | 'gray'
  planType?: string
  content?: string
  summary?: string
  annex?: string
  finishTime?: string
  /** Its approval. */
  instId?: string
}

/**
 * Any count may be missing and the whole reply may be null, so fall back to 0 at both levels.
 */
export interface PlanCounts {
  unfilled?: number
  yellowLight?: number
  redLight?: number
  due?: number
  waiting?: number
  finished?: number
  overFinished?: number
}

/**
 * Guard a share of finished plans against an empty unit: 0 / 0 is NaN.
 */
export interface UnitPlans {
  /** "0": its plans are listed at once. */
  type: string
  unit: string
  unitName: string
  total: number
  unfinished: number
  redLight: number
  finished: number
}

/**
 * Pass the same conditions to `getPlanListForApp` and `getPlanListStatistic`, or the counts will
 * describe another selection than the list. `type` is a `PlanSide` here, unlike the `type` of
 * `UnitPlans`.
 */
export interface PlanFilter {
  type: PlanSide
  taskName: string
  startTime: string
  endTime: string
  nodeStatus?: string
  nodeFinishStatus?: string
  customSelect?: string
  fillDept?: string
  fillUser?: string
  orderBy?: string
}

const plans = '/api/api-security-duty-app/securityDuty/app/scheduledTask'

export const safetyPlanApi = {
  getPlanListForApp: postJson<PageReply<SafetyPlan>,
    [query: PageQuery<PlanFilter>]>(`${plans}/getPlanListForApp`),
  getMaxLevelForApp: get<number | null, []>(`${plans}/queryMaxLevelForApp`),
  getPlanListForAppStatistic: postJson<UnitPlans[],
    [query: { type: PlanSide; level: string; areaCompany: string; cityCompany: string }]>(
    `${plans}/getPlanListForAppStatistic`,
  ),
  getPlanListStatistic: postJson<PlanCounts | null, [query: PageQuery<PlanFilter>]>(`${plans}/getPlanListStatistic`),
  getScheduleTaskById: get<SafetyPlan | null, [pkId: string]>(`${plans}/get?pkId={pkId}`),
}
