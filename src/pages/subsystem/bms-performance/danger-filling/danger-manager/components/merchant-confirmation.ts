import { dangerDictApi, dangerTodoApi } from '@/api/service/hidden-danger'
import { sheetForm } from '@/hooks/usePageForms'
import { dateFormats, toDate } from '@/utils/dates'
import { toOptions } from '@/utils/options'

/** The form that classifies a merchant's danger before it goes to rectification. */
export async function merchantConfirmation(id: string, checkTime?: string) {
  const [classifications, dictionaries] = await Promise.all([
    dangerDictApi.getDicData(['thirdYh']), dangerDictApi.queryBatchDict(['yh_risk_level', 'yh_punish_type']),
  ])
  const day = (days: number) => toDate(checkTime).add(days, 'day').format(dateFormats.day)
  const required = '请填写表单必填项！'
  const start = {
    id, riskTail: '', riskTailName: '', riskLevel: '', riskLevelName: '', comment: '', punishType: '',
    punishTypeName: '', rectifyTime: '',
  }
  return sheetForm(
    '确认隐患',
    start,
    [
      {
        key: 'riskTail',
        textKey: 'riskTailName',
        label: '隐患三级分类',
        kind: 'choice',
        required,
        search: true,
        options: toOptions(classifications?.thirdYh, 'id', 'gradePath'),
      },
      {
        key: 'riskLevel',
        textKey: 'riskLevelName',
        label: '隐患级别',
        kind: 'choice',
        required,
        options: toOptions(dictionaries?.yh_risk_level, 'value', 'name'),
      },
      {
        key: 'punishType',
        textKey: 'punishTypeName',
        label: '考核标签',
        kind: 'choice',
        required,
        options: toOptions(dictionaries?.yh_punish_type, 'value', 'name'),
      },
      {
        key: 'rectifyTime',
        label: '整改截至时间',
        kind: 'date',
        required,
        ...(checkTime ? { min: day(5), max: day(30) } : { min: '2000-01-01', max: '2200-01-31' }),
      },
      { key: 'comment', label: '意见', kind: 'long', max: 200 },
    ],
    dangerTodoApi.confirmMerchantRisk,
    { done: '确认提交', cancel: '返回' },
  )
}
