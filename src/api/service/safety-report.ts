import { get, postJson } from '@/api/http'

export interface SafetyReport {
  pkId: string
  title: string
  /** "1" with the reporter's name, "2" without. */
  reportType: string
  reportMatter: number
  reportMatterName: string
  reportInformation: string
  reportPhoneNumber: string
  reportMatterComment: string
  /** JSON text of a list of files. */
  annex?: string
  createTime: string
}

export interface ReportQuery {
  title: string
  /** Ids joined by commas. */
  reportMatter: string
  sortRule: string
  pageNo: number
  pageSize: number
}

const reports = '/api/api-security-duty-app/securityDuty/app/safetyReport'

export const safetyReportApi = {
  /** Answers the id of the new report. */
  submitSafetyReport: postJson<string,
    [report: Omit<SafetyReport, 'pkId' | 'createTime'>]>(`${reports}/submitSafetyReport`),
  querySafetyReportPage: postJson<{ totalPage?: number; data: SafetyReport[] },
    [query: ReportQuery]>(`${reports}/querySafetyReportPage`),
  getSafetyReport: get<SafetyReport | null, [pkId: string]>(`${reports}/getSafetyReport?pkId={pkId}`),
}
