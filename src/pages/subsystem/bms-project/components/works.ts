import type { ListReply } from '@/api/service/business'
import {
  type FireWork, implementApi, type ImplementQuery, type MachineWork, type RegionRow,
} from '@/api/service/implement'
import type { GridColumn } from '@/components/data-grid/data-grid.vue'
import type { Field, Model } from '@/utils/fields'
import { formatAmount } from '@/utils/numbers'
import { noRegion, regionFields } from './regions'
import type { CardLine } from './searched-rows.vue'

interface Table {
  title: string
  columns: GridColumn[]
}

/** The implementation of one product, as its overview and its list show it. */
export interface Works<Row> {
  title: string
  folder: 'fire-control-implement' | 'mechanical-implement'
  overview: () => Promise<RegionRow[]>
  tables: Table[]
  list: (query: ImplementQuery & { pageNumber: number; pageSize: number }) => Promise<ListReply<Row>>
  lines: CardLine<Row>[]
  /** Filters beside those that all have. */
  fields?: Field[]
  /** The states that stand as tabs above the list, each with the key of its count. */
  states?: { key: string; title: string; count: string }[]
}

const region: GridColumn = { key: 'area', title: '大区', fixed: true, width: 170 }
const columns = (titles: Record<string, string>, format?: GridColumn['format']) => [
  region, ...Object.entries(titles).map(([key, title]) => ({ key, title, width: 190, format })),
]

export const fireWorks: Works<FireWork> = {
  title: '消防设施实施', folder: 'fire-control-implement',
  overview: () => implementApi.getAppProjectViewFireControl({}),
  tables: [
    {
      title: '项目实施统计(单位：个)',
      columns: columns({
        allCount: '项目总数', finishCount: '实施完成总数', runningCount: '实施中总数', unImplCount: '未实施总数',
        stopCount: '暂停实施总数',
      }),
    },
    {
      title: '项目回款统计(单位：元)',
      columns: columns(
        { allTotalMoney: '合同总额', payTotalMoney: '已付款合同额', noPayTotalMoney: '未付款金额' }, formatAmount,
      ),
    },
  ],
  list: implementApi.getProjectInfoListFireControl,
  lines: [
    { label: '项目名称:', value: 'projectName' }, { label: '合同签订日期:', value: 'registerDate' },
    { label: '约定竣工日期:', value: 'agreedCompletionDate' }, { label: 'Koa:', value: 'ksaName' },
  ],
  states: [
    { key: '', title: '全部', count: 'allCount' }, { key: '实施中', title: '实施中', count: 'inProgressCount' },
    { key: '待开始', title: '待实施', count: 'toBeImplementedCount' }, { key: '暂停', title: '暂停实施', count: 'stopCount' },
    { key: '完成', title: '已完成', count: 'finishCount' },
  ],
}

const period = (from?: string, to?: string) => `${from || '--'} 到 ${to || '--'}`
const choiceOf = (key: string, label: string, texts: string[]): Field =>
  ({ key, label, kind: 'choice', options: texts.map(text => ({ value: text, text })) })

export const machineWorks: Works<MachineWork> = {
  title: '智慧机电项目实施', folder: 'mechanical-implement',
  overview: () => implementApi.getAppProjectView({}),
  tables: [
    {
      title: '项目实施统计(单位：个)',
      columns: columns({
        allCount: '总签约数量', finishCount: '已完成数量', runningCount: '实施中数量', unImplCount: '未实施',
      }),
    },
    {
      title: '项目回款统计(单位：个)',
      columns: columns({
        firstPaymentCount: '首付款到账数量', progressPaymentCount: '进度款到账数量', finalPaymentCount: '尾款到账数量',
        qualityGuaranteeCount: '质保金到账数量', postPonePayCount: '超期未付数量',
      }),
    },
  ],
  list: implementApi.getProjectInfoList,
  lines: [
    { label: '项目名称:', value: 'projectName' },
    { label: '计划起止时间:', value: ({ registerDate, agreedCompletionDate }) => period(registerDate, agreedCompletionDate) },
    { label: '实际起止时间:', value: ({ actualBeginDate, actualFinishDate }) => period(actualBeginDate, actualFinishDate) },
    { label: '实施经理A:', value: 'personName' }, { label: '实施进展:', value: 'implementStatus' },
  ],
  fields: [
    choiceOf('implementStatus', '实施进展', ['待实施', '实施中', '暂停', '竣工验收']),
    choiceOf('projectStatus', '项目状态', ['待开始', '实施中', '滞后']),
  ],
}

const days = [
  ['registerDateBegin', '合同签订日期开始'], ['registerDateEnd', '合同签订日期结束'],
  ['agreedCompletionDateBegin', '合同约定竣工日期开始'], ['agreedCompletionDateEnd', '合同约定竣工日期结束'],
] as const
export const workFields = ({ fields = [] }: Pick<Works<never>, 'fields'>): Field[] => [
  ...regionFields('piazza', '门店'),
  ...days.map(([key, label]) => ({ key, label, kind: 'date' as const, min: '2008-01-01' })),
  ...fields,
]
export const noFilters = ({ fields = [] }: Pick<Works<never>, 'fields'>): Model => ({
  ...noRegion('piazza'), ...Object.fromEntries([...days.map(([key]) => key), ...fields.map(({ key }) => key)]
    .map(key => [key, ''])),
})

/** Every key goes out, also of a filter that is not set. */
export const workQuery = (projectName: string, filters: Model, { fields = [] }: Pick<Works<never>, 'fields'>) => ({
  area: filters.area, city: filters.city, plaza: filters.piazza, projectName,
  registerDateBegin: filters.registerDateBegin, registerDateEnd: filters.registerDateEnd, initialPaymentDateBegin: '',
  initialPaymentDateEnd: '', agreedCompletionDateBegin: filters.agreedCompletionDateBegin,
  agreedCompletionDateEnd: filters.agreedCompletionDateEnd,
  ...Object.fromEntries(fields.map(({ key }) => [key, filters[key]])),
})
