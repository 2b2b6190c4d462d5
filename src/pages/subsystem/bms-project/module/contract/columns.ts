import type { GridColumn } from '@/components/data-grid/data-grid.vue'
import { formatPercent, formatThousands } from '@/utils/numbers'

type Shown = 'amount' | 'percent'
const index: GridColumn = { key: 'index', title: '', width: 60 }
/** Columns after the row's number; amounts stand at the right. */
const columns = (...some: [key: string, title: string, width?: number, shown?: Shown][]): GridColumn[] => [
  index, ...some.map(([key, title, width = 200, shown]): GridColumn => ({
    key, title, width,
    ...(shown === 'amount' && { align: 'right', format: formatThousands }),
    ...(shown === 'percent' && { format: formatPercent }),
  })),
]

export const billColumns = [
  ...columns(
    ['subjectName', '应收账单名称', 260], ['billAmt', '金额(含税)', 200, 'amount'],
    ['billAmtWithoutTax', '金额(不含税)', 200, 'amount'], ['taxRatio', '税率', 120, 'percent'],
    ['transTypeName', '结转', 120],
  ),
  {
    key: 'period', title: '账单期间', width: 400,
    format: (value: unknown) => (Array.isArray(value) ? value.join('-') : ''),
  },
]
export const collectColumns = columns(
  ['collSubjectName', '收款提醒科目', 260], ['collRatio', '收款合同额占比(%)', 280],
  ['collExpectAmt', '应收金额', 200, 'amount'], ['collExpectDate', '应收时间'],
  ['collReceivedAmt', '实收金额', 200, 'amount'], ['collReceivedDate', '收款时间'],
)
export const deviceColumns = columns(
  ['deviceName', '设备合同名称', 260], ['supName', '供应商名称', 260], ['frameYn', '是否框架合同', 220],
  ['signDate', '签订时间'], ['deviceAmt', '合同金额', 200, 'amount'], ['payedAmt', '已支付金额', 200, 'amount'],
)
export const subcontractColumns = columns(
  ['constName', '分包合同名称', 260], ['supName', '分包单位名称', 260], ['standard', '是否标准范本', 220],
  ['signDate', '签订时间'], ['cond', '付款条件'], ['startDate', '工期开始日期'], ['endDate', '工期结束日期'],
  ['totalAmt', '合同金额', 200, 'amount'], ['payedAmt', '已支付金额', 200, 'amount'],
)
/** The service keeps the bill's name under the customer's key, and the customer under that of his number. */
export const contractBillColumns = columns(
  ['cusName', '应收账单名称', 240], ['customerNo', '客户名称', 360], ['projectName', '项目名称', 360],
  ['projectId', '项目编号', 360], ['billId', '账单编号', 240], ['intentionProjectName', '产品类型', 260],
  ['feeTypeName', '费项'], ['billAmt', '应收金额', 200, 'amount'], ['receivedAmt', '收款金额', 200, 'amount'],
  ['receivedTime', '收款时间'],
)
export const numbered = (rows: object[] | undefined) => (rows ?? []).map((row, at) => ({ ...row, index: at + 1 }))
