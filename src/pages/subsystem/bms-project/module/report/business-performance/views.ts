import { performanceReportApi as api, type ReportParams, type ReportReply } from '@/api/service/performance-report'
import type { GridColumn } from '@/components/data-grid/data-grid.vue'
import { allDataUserNames } from '@/settings'
import { readUser } from '@/utils'
import { formatThousands, getYearRange } from '@/utils/numbers'
import {
  cityColumns, collectionColumns, contractColumns, departmentColumns, monthlyCityColumns, monthlyColumns,
  monthlyContractColumns, monthlyPlazaColumns, plazaColumns, productColumns, productPartColumns, productProfitColumns,
  profitColumns, summaryColumns,
} from './columns'

type Row = Record<string, unknown>
export interface Step {
  view: ViewName
  params: ReportParams
}

export interface View {
  tab: string
  request: (query: Record<string, string | number | undefined>) => Promise<ReportReply | object[] | null>
  columns: GridColumn[] | (() => GridColumn[])
  /** Amounts are in 万元. */
  hasUnit?: boolean
  /** On its side the screen has room for all columns, with their titles on one line. */
  fits?: boolean
  /** Sums above the table; `missing` stands for one that did not come. */
  totals?: { label: string; key: string; missing?: number }[]
  /** Under which name the folded columns are kept. */
  kind?: string
  /** What goes out in place of the parameters. */
  sends?: (params: ReportParams) => ReportParams
  /** Makes the rows that are shown. */
  shows?: (rows: Row[]) => Row[]
  /** Where a tap leads. */
  opens?: (row: Row, column: string | undefined, params: ReportParams) => Step | undefined
  /** It shows one department. */
  isOfDepartment?: boolean
  /** The view to which "返回上一级" leads. */
  above?: (params: ReportParams) => ViewName
}

/** The parameters with some of the row's own codes and names. */
const withRow = (params: ReportParams, row: Row, ...keys: string[]): ReportParams =>
  ({ ...params, ...Object.fromEntries(keys.map(key => [key, row[key] as string])) })
const months = (params: ReportParams) => ({
  ...params, startYearAndMonth: params.startDate?.slice(0, 7), endYearAndMonth: params.endDate?.slice(0, 7),
})
const total = '合计'
const area = ['areaCode', 'areaName']
const city = [...area, 'cityCode', 'cityName']
const plaza = [...city, 'plazaCode', 'plazaName']

const inTenThousands = (value: unknown) => Math.round((Number(value) || 0) / 10_000)
/** An absent amount counts as 0. */
function withSums(rows: Row[]) {
  const amounts = ['amount', 'registerAmt', 'notRegisterAmt']
  const written = (values: Row) => Object.fromEntries(amounts.map(key => [key, formatThousands(values[key])]))
  const rounded = rows.map(row => Object.fromEntries(amounts.map(key => [key, inTenThousands(row[key])])))
  const sums = Object.fromEntries(amounts.map(key => [key, rounded.reduce((sum, row) => sum + row[key]!, 0)]))
  const shown = rows.map((row, at) => ({ ...row, ...written(rounded[at]!) }))
  return rows.length ? [...shown, { index: total, ...written(sums) }] : shown
}

const views = {
  summary: {
    tab: '1', request: api.getSummaryList, columns: summaryColumns, hasUnit: true, kind: 'summary',
    totals: [
      { label: '营收回款总额(A=B+C)：', key: 'totalAmount', missing: 0 },
      { label: '累计未认款B：', key: 'notRegisterAmount', missing: 0 },
    ],
    opens: (row, _, params) => ({ view: 'city', params: withRow(params, row, 'areaCode') }),
  },
  city: {
    tab: '2', request: api.getCityCompanyList, columns: cityColumns, hasUnit: true, kind: 'city',
    opens: (row, _, params) => ({ view: 'plaza', params: withRow(params, row, 'areaCode', 'cityCode') }),
  },
  plaza: {
    tab: '3', request: api.getSinglePlazaList, columns: plazaColumns, hasUnit: true, kind: 'plaza',
    opens: (row, _, params) =>
      ({ view: 'contract', params: withRow(params, row, 'areaCode', 'cityCode', 'plazaCode') }),
  },
  contract: {
    tab: '3', request: api.getPlazaContractList, kind: 'contract', hasUnit: true,
    columns: () => contractColumns(allDataUserNames.includes(readUser().fullName ?? '')),
  },
  monthly: {
    tab: '6', request: api.getMonthlySummaryList, columns: monthlyColumns, fits: true, kind: 'summaryMonthly',
    opens(row, column, params) {
      if (row.areaName === total) return
      if (column === 'areaName') return { view: 'monthlyCity', params: withRow(params, row, ...area) }
      if (column === 'contCntEffect') return { view: 'monthlyContract', params: withRow(params, row, ...area) }
    },
  },
  monthlyCity: {
    tab: '6', request: api.getMonthlyCityList, columns: monthlyCityColumns, fits: true,
    kind: 'summaryCity', above: () => 'monthly',
    shows: rows => rows.map(row => ({ ...row, cityName: row.cityName || total })),
    opens(row, column, params) {
      if (row.cityName === total) return
      if (column === 'cityName') return { view: 'monthlyPlaza', params: withRow(params, row, ...city) }
      if (column === 'contCntEffect') return { view: 'monthlyContract', params: withRow(params, row, ...city) }
    },
  },
  monthlyPlaza: {
    tab: '6', request: api.getMonthlyPlazaList, columns: monthlyPlazaColumns, fits: true,
    kind: 'plaza', above: () => 'monthlyCity',
    shows: rows => rows.map(row => ({ ...row, plazaName: row.plazaName || total })),
    opens: (row, column, params) => (row.plazaName !== total && column === 'contCntEffect'
      ? { view: 'monthlyContract', params: withRow(params, row, ...plaza) }
      : undefined),
  },
  monthlyContract: {
    tab: '6', request: api.getMonthlyContractList, columns: monthlyContractColumns, kind: 'contract',
    above: ({ plazaCode, cityCode }) => (plazaCode ? 'monthlyPlaza' : cityCode ? 'monthlyCity' : 'monthly'),
  },
  product: { tab: '4', request: api.getProductSummaryList, columns: productColumns, hasUnit: true, kind: 'product' },
  collection: {
    tab: '5', request: api.getCollectionList, columns: collectionColumns, hasUnit: true, shows: withSums,
    sends: ({ startDate = '', endDate = '' }) => ({ transTimeStart: startDate, transTimeEnd: endDate }),
  },
  department: {
    tab: '7', request: api.getBusinessPartList, columns: departmentColumns, fits: true, hasUnit: true,
    totals: [
      { label: '营收回款总额(A=B+C)：', key: 'totalRegisterAmt' }, { label: '累计未认款B：', key: 'totalUnRegisterAmt' },
    ],
    opens: (row, column, params) => (row.businessDepart !== 'T' && column === 'businessDepartName'
      ? { view: 'departmentProduct', params: withRow(params, row, 'businessDepart') }
      : undefined),
  },
  departmentProduct: {
    tab: '7', request: api.getBusinessIntentionProjectList, columns: productPartColumns, fits: true, hasUnit: true,
    isOfDepartment: true,
  },
  profit: {
    tab: '8', request: api.getProfitList, columns: profitColumns, hasUnit: true, sends: months,
    opens: (row, column, params) => (row.businessDepart !== 'T' && column === 'businessDepartName'
      ? { view: 'profitProduct', params: withRow(params, row, 'businessDepart') }
      : undefined),
  },
  profitProduct: {
    tab: '8', request: api.getProfitIntentionProjectList, columns: productProfitColumns, hasUnit: true, sends: months,
    isOfDepartment: true,
  },
} satisfies Record<string, Omit<View, 'opens' | 'above'> & {
  opens?: (row: Row, column: string | undefined, params: ReportParams) =>
    { view: string; params: ReportParams } | undefined
  above?: (params: ReportParams) => string
}>

export type ViewName = keyof typeof views
export const viewOf = (name: ViewName) => views[name] as unknown as View

/** In the order shown, each with the view that it opens. */
export const reportTabs: { key: string; title: string; view: ViewName }[] = [
  { key: '1', title: '总部&大区', view: 'summary' }, { key: '2', title: '城市公司', view: 'city' },
  { key: '3', title: '单店', view: 'plaza' }, { key: '6', title: '月度回款', view: 'monthly' },
  { key: '4', title: '销售汇总', view: 'product' }, { key: '5', title: '收款汇总表', view: 'collection' },
  { key: '7', title: '事业部/产品', view: 'department' }, { key: '8', title: '利润表', view: 'profit' },
]

/** This year until today. */
export function startParams(view: ViewName): ReportParams {
  const { firstDay: startDate, today: endDate } = getYearRange()
  return { startDate, endDate, ...(view === 'product' && { prodType: '0' }) }
}
