import type { DangerRecord } from '@/api/service/hidden-danger'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'

const rows = (...pairs: [label: string, value: keyof DangerRecord][]): RecordRow[] =>
  pairs.map(([label, value]) => ({ label, value }))

export const basicRows = rows(
  ['检测单位类型', 'checkClassifyName'], ['隐患分类', 'riskTailName'], ['隐患简述', 'riskResume'], ['提报时间', 'fillTime'],
  ['检查时间', 'checkTime'],
  ['要求整改日期', 'rectifyDeadlineTime'], ['填报单位', 'fillUnitName'], ['所在单位', 'belongUnitName'], ['整改单位', 'rectifyUnitName'],
  ['检查类型', 'checkTypeName'],
  ['隐患级别', 'riskLevelName'], ['填报人', 'fillUserName'], ['整改开始时间', 'rectifyStartTime'], ['检查计划名称', 'checkPlanName'],
  ['隐患描述', 'riskDescribe'],
).map(row => ({ ...row, lead: row.value === 'riskDescribe' }))
export const detailRows = rows(
  ['部位类型', 'controlAreaName'], ['具体部位', 'addressCodeName'], ['整改责任人', 'rectifyUserName'], ['考核标签', 'punishTypeName'],
  ['隐患类别', 'riskTypeName'],
  ['是否静态隐患', 'riskStaticName'], ['是否本月专项', 'monthlyCheckName'], ['整改完成时间', 'actualTime'], ['商户名称', 'merchantName'],
)
