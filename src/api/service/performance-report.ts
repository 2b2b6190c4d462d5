/*
 * Offers one request for each report table, all posted to the same report path with the query as
 * the body and all answered in the same loose shape.
 */
import { postJson } from '@/api/http'

/** What a table is asked for: the period, what the filter says, and the codes of the rows tapped on the way. */
export type ReportParams = Record<string, string | undefined>
/**
 * Wider than ReportParams by numbers, so such parameters can be sent together with numeric ones.
 */
type Query = Record<string, string | number | undefined>

export interface ReportReply {
  list?: object[]
  total?: number
  /**
   * Further keys are typed unknown, so a sum has to be checked or converted before use.
   */
  [sum: string]: unknown
}
/**
 * The name becomes the last part of the path. A reply may be an object with `list`, a bare array
 * or null, and callers must tell the three apart.
 */
const line = (name: string) =>
  postJson<ReportReply | object[] | null, [query: Query]>(`/api/api-project-app/project/app/report/${name}`)

export const performanceReportApi = {
  getSummaryList: line('getSummaryList'),
  getCityCompanyList: line('getCityCompanyList'),
  getSinglePlazaList: line('getSinglePlazaList'),
  getPlazaContractList: line('getPlazaContractList'),
  getProductSummaryList: line('getProductSummaryList'),
  getCollectionList: line('getCollectionList'),
  getMonthlySummaryList: line('getMonthlySummaryList'),
  getMonthlyCityList: line('getMonthlyCityList'),
  getMonthlyPlazaList: line('getMonthlyPlazaList'),
  getMonthlyContractList: line('getMonthlyContractList'),
  getBusinessPartList: line('getBusinessPartList'),
  getBusinessIntentionProjectList: line('getBusinessIntentionProjectList'),
  getProfitList: line('getProfitList'),
  getProfitIntentionProjectList: line('getProfitIntentionProjectList'),
}
