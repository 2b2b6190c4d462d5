import type { TableConfig } from '@/components/custom-table/custom-table.vue'
import { fileRowsOf, rowsOf } from './report-rows'

// ---- rows ------------------------------------------------------------------------------------------

export const contentRows = [
  ...rowsOf([
    ['填报人', 'userName'], ['填报时间', 'createTime'], ['事件概述', 'eventSummary'], ['所在单位', 'piazzaName'],
    ['发生时间', 'happenTime'],
    ['处理时间', 'handleTime'], ['事件类型', 'eventTypeName'], ['事件类型细化', 'eventTypeDetailName'], ['事发部位', 'shopName'],
    ['事件要素', 'partNames'], ['事故损失方', 'lossUnitName'],
  ]),
  { label: '负面舆情', value: ({ negativeNew }: Record<string, unknown>) => (String(negativeNew) === '1' ? '有舆论' : '不存在') },
  ...rowsOf([
    ['事件概况', 'eventOverview'], ['原因分析', 'reason'], ['预估死亡人数', 'deathTool'], ['预估重伤人数', 'seriouslyTool'],
    ['预估轻伤人数', 'minorTool'], ['直接经济损失', 'economicLoss'], ['损失介绍', 'lossSummary'],
  ]),
  ...fileRowsOf([['图片', 'images'], ['附件', 'files']]),
]

export const surveyRows = [
  { label: '调查人', value: 'surveyUserName' }, { label: '调查时间', value: 'handleTime' },
  ...rowsOf([['事件概述', 'eventOverview']]),
  ...fileRowsOf([['现场平面图', 'localImage'], ['事发照片', 'eventImage'], ['事发视频', 'localVideo']]),
  ...rowsOf([['事件原因', 'reason'], ['损失', 'lossSummary']]),
]

export const reviewRows = rowsOf([
  ['完善制度', 'improveInstitution'], ['通报培训', 'trainBullentin'], ['专项整治', 'specialRemedition'], ['其他', 'other'],
])

export const governmentRows = [
  ...rowsOf([['政府调查单位', 'surveyUnit'], ['政府调查结束时间', 'surveyEndTime']], '无'),
  { label: '政府调查是否结束', value: ({ surveyEnd }: Record<string, unknown>) => (String(surveyEnd) === '1' ? '是' : '否') },
  ...fileRowsOf([['政府调查相关附件', 'files']], '无'),
]

export const supplementRows = fileRowsOf([['签确处罚单', 'offlineFiles'], ['相关图片', 'otherImages'], ['相关附件', 'otherFiles']])

// ---- tables ------------------------------------------------------------------------------------------

type Row = Record<string, unknown>
export interface ColumnSet {
  label: TableConfig['label']
  /** How cells are written whose value is a code. */
  written?: Record<string, (value: unknown, index: number) => unknown>
}
const table = (columns: [label: string, key: string, col: number][], written?: ColumnSet['written']): ColumnSet =>
  ({ label: columns.map(([label, key, col]) => ({ label, key, col })), written })

const index = (_: unknown, at: number) => at + 1
const isYes = (yes: string) => (value: unknown) => (String(value) === yes ? '是' : '否')
/** A number is a part of the pay; anything else is a text. */
const percent = (value: unknown) => (/^\s*[-+]?\d/.test(String(value ?? '')) ? `${String(value)}%` : value)

export const nonPerformances = table([
  ['序号', 'index', 2], ['隐患级别', 'YH_LV__display', 2], ['三大隐患分解', 'THIRD_HD_TAIL_NAME', 2], ['描述', 'DESCRIBE_', 6],
], { index })
export const internalUnits = table([
  ['责任单位', 'dutyUnitName', 2], ['责任性质', 'dutyCategoryName', 1], ['是否扣分', 'deductedIf', 1], ['扣费值', 'deductedScore', 2],
  ['是否处罚', 'punishIf', 1], ['处罚依据', 'punishBasis', 1], ['处罚建议', 'punishSuggestion', 4],
], { deductedIf: isYes('1'), punishIf: isYes('1') })
export const externalUnits = table([
  ['责任单位', 'dutyUnit', 2], ['承建项目', 'dutyProject', 1], ['责任', 'dutyDesc', 3], ['处罚依据', 'punishBasis', 2],
  ['处罚建议', 'punishSuggestion', 2], ['处罚执行单位', 'yh_square_unit', 2],
])
export const personsResponsible = table([
  ['责任单位', 'DUTY_BELONG__NAME', 1], ['责任人', 'DUTY_USER__NAME', 1], ['职务', 'DUTY_POSITION__NAME', 1],
  ['责任性质', 'DUTY_CATEGORY__NAME', 1], ['未履职问题', 'DESCRIBE_', 4], ['隐患级别', 'YH_LV__NAME', 1],
  ['处罚依据', 'PUNISH_BASIS_', 1],
  ['处罚建议', 'WAGE_PUNISH_', 1], ['处罚类型', 'PUNISH_TYPE__NAME', 1],
], { WAGE_PUNISH_: percent })
export const rewards = table([
  ['判定条件', 'EVENT_JUDGE__NAME', 7], ['是否满足判定条件', 'SUFFICE_CONDITION_', 3], ['奖励人', 'REWARDS_USER__NAME', 3],
  ['奖励内容', 'REWARDS_MEASURE__NAME', 3],
], { SUFFICE_CONDITION_: isYes('true') })

export const timeline = table([['序号', 'index', 1], ['时间', 'bjTime', 4], ['具体内容', 'summary', 4]], { index })
export const relatedProblems = table([['未履职详情', 'describe', 5], ['隐患级别', 'riskLevelName', 2]])
export const punishments = table([
  ['序号', 'index', 1], ['分类', 'eventRelationTypeName', 1], ['未履职描述', 'describe', 5], ['隐患级别', 'yhLvName', 1],
  ['责任单位', 'dutyBelongName', 2], ['责任分类', 'dutyCategoryName', 1], ['责任岗位', 'dutyPositionName', 1],
  ['责任人', 'dutyUserName', 1],
  ['扣减当月基本工资比例', 'wagePunish', 2],
], { index, wagePunish: value => `${String(value || 0)}%` })

/** How many there are, in all and by level in the order in which each first occurs. */
export function summaryOf(name: string, rows: Row[]) {
  const counts = new Map<string, number>()
  for (const row of rows) {
    const level = String(row.YH_LV__display ?? '')
    counts.set(level, (counts.get(level) ?? 0) + 1)
  }
  const levels = [...counts].map(([level, count]) => `, ${level}${count}项`)
  return `${name}：（合计${rows.length}项${levels.join('')}）`
}
