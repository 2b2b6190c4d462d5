/*
 * Reads one monthly report on risks piece by piece, each part through its own GET with the same
 * report id. `ofReport` builds all these calls, so they share one path and one nullable reply. A
 * page can load the parts independently, and has to handle null for each.
 */
import { get } from '@/api/http'
import type { LightStatus } from './hidden-danger'

export interface MonthlyReport {
  piazzaName: string
  reportName: string
  timeRange: string
  createTime: string
  dataSource: string
}

/** A signed decimal, with or without a percent sign. */
export type Ratio = number | string | null

/** Four replies share these fields; which one carries which is the service's matter. */
export interface MonthlySummary {
  fillCount?: number
  fillRatio?: Ratio
  rectifyCount?: number
  rectifyRatio?: Ratio
  majorCount?: number
  majorRatio?: Ratio
  redCount?: number
  redRatio?: Ratio
  averageCount?: number
  averageRatio?: Ratio
  year?: number | string
  ratio?: Ratio
  qoqRatio?: Ratio
  list?: ReportedDanger[]
}

export interface ReportedDanger {
  lightStatus: LightStatus
  riskDescribe: string
  rectifyUnitName: string
  rectifyDeadlineTime: string
}

/**
 * Three breakdowns, by level, status and type, each with its own sum. `typeList` may be absent
 * while `typeSum` is still required.
 */
export interface Distribution {
  levelGeneral: number
  levelLarger: number
  levelSerious: number
  levelSum: number
  statusDone: number
  statusOnTime: number
  statusExpireTime: number
  statusSum: number
  typeList?: { name: string; value: number }[]
  typeSum: number
}

export interface MonthTrend {
  month: number | string
  fillCount: number
  rectifyCount: number
  rectifyDays?: number
}

export interface FrequentFinding {
  content: string
  count: number
  ratio: string
}

export interface RankedUser {
  userName: string
  userNo: string
  count: number
  /** Of those who rectify, in days. */
  averageRecDay?: number
}

/**
 * `queryRiskRectifyUser` answers only the `highlightUser` part of this.
 */
export interface Highlights {
  highlightType: FrequentFinding[]
  highlightLocation: FrequentFinding[]
  highlightUser: RankedUser[]
}

const baseUrl = '/api/api-security-duty-app/securityDuty'
/**
 * `{id}` has no dollar sign, so it stays in the text as a placeholder for the report id. `key`
 * changes just the parameter's name: `ofReport('get', 'pkId')` ends in `/get?pkId={id}`.
 */
const ofReport = <Reply>(operation: string, key = 'id') =>
  get<Reply | null, [reportId: string]>(`${baseUrl}/app/danger/riskMonthlyReport/${operation}?${key}={id}`)

export const riskMonthlyReportApi = {
  baseUrl,
  getReportInfo: ofReport<MonthlyReport>('get', 'pkId'),
  queryRiskRectifyUser: ofReport<Pick<Highlights, 'highlightUser'>>('queryRiskRectifyUser'),
  queryRiskHighlight: ofReport<Highlights>('queryRiskHighlight'),
  queryRiskCoreTrend: ofReport<{ list: MonthTrend[] }>('queryRiskCoreTrend'),
  queryRiskCoreDistributio: ofReport<Distribution>('queryRiskCoreDistribution'),
  queryRiskCoreMajorList: ofReport<{ list: ReportedDanger[] }>('queryRiskCoreMajorList'),
  queryRiskCoreRectifyYear: ofReport<MonthlySummary>('queryRiskCoreRectifyYear'),
  queryRiskCoreRectifyRed: ofReport<MonthlySummary>('queryRiskCoreRectifyRed'),
  queryRiskCoreRectify: ofReport<MonthlySummary>('queryRiskCoreRectify'),
  queryRiskCoreFill: ofReport<MonthlySummary>('queryRiskCoreFill'),
}
