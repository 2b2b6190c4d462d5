import { get, postJson } from '@/api/http'

const service = '/api/energy-app-manage/app'

export interface ReportPeriod {
  orgId: string
  startTime: string
  endTime: string
}
export interface ReportQuery extends ReportPeriod {
  /** 0 monthly, 1 quarterly, 2 yearly. */
  reportType: string
  /** -1 for all. */
  status: string
}
export interface ReportRow {
  id: string
  name: string
  /** 0 not filled in, 1 saved, 2 under review, 3 rejected, 4 approved. */
  status: number
  orgId: string
}

/** Of the electricity or the water of a report: what was entered, with the address of a picture. */
export interface ReportTotals {
  total?: string | number | null
  totalCost?: string | number | null
  filpath?: string | null
}
export interface ReportItem {
  itemName: string
  realEnergyData?: number | null
  /** Changes in per cent: against a year before, against the period before. */
  sameRatio?: number | null
  ringRatio?: number | null
  controlData?: number | null
  energyRatioControl?: number | null
}
export interface ReportPoint {
  date?: string | null
  realEnergyData?: number | null
  controlData?: number | null
  targetData?: number | null
  inDoorTemp?: number | null
  outDoorTemp?: number | null
}
/** Figures of the public areas. */
export type ReportSummary = Partial<Record<
  'publicGW' | 'publicEnergy' | 'lowerThanGW' | 'syncUp' | 'publicSingle' | 'microclimateZone' | 'publicCumulativeGw'
  | 'publicCumulativeEnergy' | 'totalBranchRatio', number | null
>>
/** Travels as text; what the app does not know of it goes back as it came. */
export interface ReportDocument {
  energyGw?: {
    itemEnergy?: ReportItem[] | null
    dayEnergy?: ReportPoint[] | null
    /** The analysis that the user writes. */
    monthSummary?: string | null
    /** Why the report was rejected. */
    remark?: string | null
  } | null
  summary?: ReportSummary | null
  elecTotal?: ReportTotals | null
  waterTotal?: ReportTotals | null
}

const period = 'orgId={orgId}&startTime={startTime}&endTime={endTime}'

export const energyReportApi = {
  getEnvironmentalCrl: get<{ inDoorTemp?: number | null; outDoorTemp?: number | null } | null, [query: ReportPeriod]>(
    `${service}/temperature/queryTemperature?${period}`,
  ),
  getReporHometSum: get<number | null, [query: ReportPeriod & { reportType: string }]>(
    `${service}/report/countReport?${period}&reportType={reportType}`,
  ),
  getReportList: get<ReportRow[] | null, [query: ReportQuery]>(
    `${service}/report/queryReportList?${period}&reportType={reportType}&status={status}`,
  ),
  getReportInfo: (row: ReportRow & { reportType: string }) => reportDetail(row.id, row.orgId, row.reportType),
  witeReportData: postJson<unknown, [report: { id: string; reportData: string; status: number }]>(
    `${service}/report/saveReport`,
  ),
}
const reportDetail = get<{ reportData?: string | null; hasAllReports?: boolean } | null, [string, string, string]>(
  `${service}/report/reportDetail?reportId={id}&orgId={orgId}&reportType={reportType}`,
)
