import type { ReportParams } from '@/api/service/performance-report'
import { projectCommonApi } from '@/api/service/business'
import { defineForm, type Field, type Model } from '@/utils/fields'
import { getYearRange } from '@/utils/numbers'
import { noRegion, regionFields } from '../../../components/regions'

const options = (texts: Record<string, string>) => Object.entries(texts).map(([value, text]) => ({ value, text }))
const boxes = (key: string, label: string, texts: Record<string, string>) =>
  ({ key, label, kind: 'boxes' as const, multiple: true, options: options(texts) })
const sides = { 0: '内部项目', 1: '外部项目' }

const period: Field = {
  key: 'startDate', endKey: 'endDate', label: '日期', kind: 'range', keeps: true, periods: [
    '本月', '近三月', '近30天', '本年', '一月', '二月', '三月', '四月', '五月', '六月', '七月', '八月', '九月', '十月', '十一月', '十二月',
  ],
}
const classes: Field = {
  ...boxes('allProjectTypes', '产品类型', { 0: '全品类产品', 1: '服务类产品', 2: '物联网产品', 3: '业务管理产品' }), all: '0',
}
const projectTypes: Field = boxes('projectTypes', '项目类型', sides)
const products: Field[] = [
  { key: 'preparatoryPeriod', label: '筹备期设置系统类型', kind: 'boxes', options: options(sides), keeps: true },
  boxes('serviceProducts', '服务类产品', {
    5: '安全咨询服务', 6: '安全托管服务', 9: '安全检查服务', 11: '安全培训服务', 16: '保险代理服务', 17: '减损服务',
  }),
  boxes('internetProducts', '物联网产品', {
    1: '智慧消防设施系统', 8: '智慧机电系统', 10: '智慧能源系统', 12: '消安一体化系统', 13: '智慧停车管理系统',
  }),
  boxes('businessProducts', '业务管理产品', {
    2: '智慧安全培训系统', 3: '智慧安全履职系统', 4: '安全巡检系统', 7: '智慧经营系统', 14: '工程管理信息化', 15: '物业管理信息化',
  }),
]
const department: Field = {
  key: 'businessDepart', textKey: 'businessDepartName', label: '事业部', kind: 'choice',
  source: async () => options((await projectCommonApi.getDictByKey({ dictKey: 'businessDepart' })) ?? {}),
}

/** What a tab can be narrowed by. */
export const fieldsOf = (tab: string): Field[] => defineForm<Model>([
  period,
  ...(tab === '4' ? [classes, projectTypes] : ['6', '7', '8'].includes(tab) ? [] : [projectTypes, ...products]),
  ...(tab === '7' ? regionFields('plaza', '广场') : []), ...(tab === '8' ? [department] : []),
])

const boxKeys = [
  'allProjectTypes', 'projectTypes', 'preparatoryPeriod', 'serviceProducts', 'internetProducts', 'businessProducts',
]
/** The period and the places begin anew with each tab, ticked boxes stay. */
export function startFilter(former: Model = {}): Model {
  const { firstDay: startDate, today: endDate } = getYearRange()
  return {
    ...Object.fromEntries(boxKeys.map(key => [key, former[key] ?? ''])), startDate, endDate, ...noRegion('plaza'),
    businessDepart: '', businessDepartName: '',
  }
}

const chosen = (value: unknown) => (value ? String(value) : undefined)
/** As the report takes it; what is not chosen takes a former value away. */
export function paramsOf(filter: Model, tab: string): ReportParams {
  const types = String(filter.allProjectTypes ?? '')
  return {
    projectSource: chosen(filter.projectTypes), startDate: chosen(filter.startDate), endDate: chosen(filter.endDate),
    area: chosen(filter.area), city: chosen(filter.city), plaza: chosen(filter.plaza),
    businessDepart: chosen(filter.businessDepart),
    ...(tab === '4'
      ? { prodType: !types || types.startsWith('0') ? '0' : types }
      : {
          prodTypeSub: chosen(['serviceProducts', 'internetProducts', 'businessProducts']
            .map(key => filter[key]).filter(Boolean).join(',')),
        }),
  }
}
