import type { GridColumn } from '@/components/data-grid/data-grid.vue'
import { formatAmount, formatPercent, formatTenThousands } from '@/utils/numbers'

/** How a value is written: yuan as 万元 in three ways, yuan as it is, a ratio, or as it comes. */
const formats = {
  W: (value: unknown) => formatAmount(formatTenThousands(value)),
  W1: (value: unknown) => formatAmount(formatTenThousands(value, 1)),
  T: (value: unknown) => String(formatTenThousands(value)),
  Y: formatAmount,
  P: formatPercent,
}
type Column = [key: string, title: string, format?: keyof typeof formats, width?: number]

/** The running number and what the row is about stay at the edge; the others may be folded where that is kept. */
const table = (name: [key: string, title: string, width?: number], columns: Column[], folds = false): GridColumn[] => [
  { key: 'index', title: '序号', width: 80, fixed: true },
  { key: name[0], title: name[1], width: name[2] ?? 170, fixed: true },
  ...columns.map(([key, title, format, width = 170]) =>
    ({ key, title, width, folds, ...(format && { format: formats[format] }) })),
]

const region: Column[] = [
  ['contAmtTotal', '合同总额', 'W'], ['contAmtEffect', '有效\n合同额', 'W'], ['targetAmt', '年度目标', 'W'],
  ['targetRatio', '目标\n完成率', 'P'], ['receivedAmt', '回款额', 'W'], ['receivedRatio', '回款率', 'P'],
  ['registerAmt', '已认款额', 'W'], ['registerAmtAvg', '单店平均\n认款额', 'W'],
  ['receivedAmtAvg', '单店平均\n回款额(元)', 'Y', 200], ['contAmtEffectAvg', '单店平均\n合同额', 'W'],
  ['lastWeekContAmt', '近一周新增\n合同额', 'W1'],
]
export const summaryColumns = table(['areaName', '总部&大区'], [
  ...region.slice(0, 2), ['contAmtEffectExpect', '预计有效\n合同额', 'W'], ...region.slice(2),
], true)
export const cityColumns = table(['cityName', '城市公司'], region, true)
export const plazaColumns = table(['plazaName', '广场', 200], [
  ['contAmtTotal', '合同总额', 'W'], ['contAmtEffect', '有效\n合同额', 'W'], ['receivedAmt', '回款额', 'W'],
  ['receivedRatio', '回款率', 'P'], ['registerAmt', '已认款额', 'W'], ['registerAmtAvg', '平均每份\n认款额(元)', 'Y', 200],
  ['lastWeekContAmt', '近一周新增\n合同额', 'W1'],
], true)

const contract: Column[] = [
  ['cusName', '客户名称', undefined, 260], ['intentionProjectName', '产品', undefined, 220], ['registerDate', '签订时间'],
  ['contAmt', '合同额', 'T'], ['firstAmt', '首付款', 'T'], ['secondAmt', '进度款', 'T'], ['thirdAmt', '尾款', 'T'],
  ['recvAmt', '回款额', 'T'], ['recvRatio', '回款率', 'P'], ['unPayedAmt', '未付款额', 'T'], ['stock', '库存', 'T'],
]
const costs: Column[] = [
  ['totalCostAmt', '总成本', 'T'], ['constAmt', '施工成本', 'T'], ['deviceAmt', '设备成本', 'T'],
  ['softCostAmt', '软件成本', 'T'], ['saleAmt', '销售费用', 'T'], ['mngAmt', '管理费用', 'T'], ['tax', '税金', 'T'],
  ['profitAmt', '利润', 'T'], ['profitRatio', '利润率', 'P'],
]
export const contractColumns = (seesAll: boolean) =>
  table(['projectName', '项目名称', 260], seesAll ? [...contract, ...costs] : contract, true)

export const productColumns = table(['intentionProjectName', '产品', 220], [
  ['totalMoney', '合同总额', 'T'], ['contAmtTW', '本周\n合同额', 'T'], ['contAmtLW', '上周\n合同额', 'T'],
  ['contAmtDiff', '环比增减', 'T'], ['recvAmt', '回款额', 'T'], ['recvRatio', '回款率', 'P'],
  ['unPayedAmt', '未付款额', 'T'], ['totalCostAmt', '总成本', 'T'], ['profitRatio', '利润率', 'P'],
], true)

/** Each row's figure is rounded by itself, and so adds up to the last row. */
export const collectionColumns: GridColumn[] = [
  { key: 'index', title: '序号', width: 100 }, { key: 'accountsName', title: '收款公司', width: 440 },
  { key: 'accounts', title: '收款银行账号', width: 320 }, { key: 'amount', title: '累计收款金额', width: 280 },
  { key: 'registerAmt', title: '已认款金额', width: 260 }, { key: 'notRegisterAmt', title: '未认款金额', width: 260 },
]

/** The contracts below them are in yuan, so that each amount names its unit. */
const monthly: Column[] = [
  ['contCntEffect', '有效\n合同数'], ['contAmtEffect', '有效合同额\n(万元)', 'W'], ['receivedAmt', '回款额\n(万元)', 'W'],
  ['receivedRatio', '回款率', 'P'], ['profitAmt', '利润\n(万元)', 'W'], ['profitRatio', '利润率', 'P'],
]
export const monthlyColumns = table(['areaName', '大区'], monthly, true)
export const monthlyCityColumns = table(['cityName', '城市公司'], monthly, true)
export const monthlyPlazaColumns = table(['plazaName', '广场', 200], monthly, true)
export const monthlyContractColumns = table(['projectName', '项目名称', 260], [
  ['cusName', '客户名称', undefined, 260], ['contAmt', '合同额(元)', 'Y', 200],
  ['receivedAmt', '回款额(元)', 'Y', 200], ['profitAmt', '利润(元)', 'Y', 200],
], true)

const department: Column[] = [
  ['targetAmt', '年度目标', 'W'], ['effectContAmt', '有效\n合同额', 'W'], ['targetRatio', '目标\n完成率', 'P'],
  ['targetRatioOffset', '完成率\n偏差', 'P'], ['receivedAmt', '回款额', 'W'], ['receivedRatio', '回款率', 'P'],
  ['registerAmt', '已认款额', 'W'],
]
export const departmentColumns = table(['businessDepartName', '事业部', 200], department)
export const productPartColumns = table(['intentionProjectName', '产品', 220], department)

const profit: Column[] = [
  ['realRegisterAmt', '实际\n回款', 'W'], ['realProjectCostAmt', '实际\n项目成本', 'W'],
  ['realManageCostAmt', '实际\n管理费用', 'W'], ['realProfitAmt', '实际\n利润', 'W'], ['realProfitRatio', '实际\n利润率', 'P'],
  ['targetRegisterAmtYear', '目标\n回款', 'W'], ['targetProjectCostAmtYear', '目标\n项目成本', 'W'],
  ['targetManageCostAmtYear', '目标\n管理费用', 'W'], ['targetProfitAmtYear', '目标\n利润', 'W'],
  ['targetProfitRatioYear', '目标\n利润率', 'P'], ['offsetRegisterAmt', '回款\n偏差', 'P'],
  ['offsetProjectCostAmt', '项目成本\n偏差', 'P'], ['offsetManageCostAmt', '管理费用\n偏差', 'P'],
  ['offsetProfitAmt', '利润\n偏差', 'P'], ['offsetProfitRatio', '利润率\n偏差', 'P'],
]
export const profitColumns = table(['businessDepartName', '事业部', 200], profit)
export const productProfitColumns = table(['intentionProjectName', '产品', 220], profit)
