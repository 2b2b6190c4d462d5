import dayjs from 'dayjs'
import { watch } from 'vue'
import type { ProjectRecord } from '@/api/service/business'
import { askPage } from '@/runtime'
import { defineForm, type Field, type Model } from '@/utils/fields'
import type { Option } from '@/utils/options'
import { type Address, noAddress, pickAddress, pickPlaza, type Place } from './places'
import { loadWords } from './words'

/** What the form calls a value, and what the service calls it, in the order in which it is sent. */
const keys = [
  ['customerCode', 'CUSTOMER_ID_'], ['areaCode', 'AREA_'], ['areaName', 'AREA_NAME_'], ['cityCode', 'CITY_'],
  ['cityName', 'CITY_NAME_'], ['plazaCode', 'PLAZA_'], ['plazaName', 'PLAZA_NAME_'], ['projectName', 'PROJECT_NAME_'],
  ['intentProject', 'INTENTION_PROJECT_'], ['projectType', 'PROJECT_TYPE_'], ['projectAddress', 'ADDRESS_'],
  ['contactDate', 'CONTACT_DATE_'], ['intentCooperation', 'INTENTION_TYPE_'], ['assistant', 'CONTACTS_'],
  ['assistantPhone', 'PHONE_'], ['assistantJob', 'POST_'], ['decisionMaker', 'CONTACTS_DECISION_'],
  ['decisionMakerPhone', 'PHONE_DECISION_'], ['decisionMakerJob', 'POST_DECISION_'], ['area', 'BUILD_SQUARE_'],
  ['areaAttr', 'BUILD_TYPE_'], ['estimatedAmt', 'PREDICT_AMOUNT_'], ['primaryPerson', 'CONTACTS_PRIMARY_'],
  ['primaryPhone', 'PHONE_PRIMARY_'], ['primaryJob', 'POST_PRIMARY_'], ['projectSource', 'PROJECT_SOURCE_'],
  ['buildCount', 'BUILD_COUNT_'], ['projectScale', 'PROJECT_SCALE_'], ['businessLine', 'BUSINESS_'],
  ['businessLineStr', 'BUSINESS_NAME_'], ['remark', 'REMARK_'],
] as const

type Key = (typeof keys)[number][0] | 'customerName'
/** Codes and amounts stay as they came, numbers or texts. */
export type ProjectForm = Record<Exclude<Key, 'projectAddress'>, string | number> & { projectAddress: Address }

const scales = [[100, '1', '大型项目'], [30, '2', '中型项目'], [10, '3', '小型项目'], [-Infinity, '4', '微型项目']] as const
/** The class of a project by its amount; nothing for what is no number. */
export const scaleOf = (amount: unknown) => {
  const number = Number(amount ?? '')
  return scales.find(([least]) => number >= least)?.[1]
}
const scaleName = (code: unknown) => scales.find(([, scale]) => scale === String(code))?.[2] ?? ''

function addressOf(text: unknown): Address {
  try {
    const parsed: unknown = JSON.parse(String(text))
    return typeof parsed === 'object' && parsed !== null ? { ...noAddress, ...parsed } : noAddress
  } catch {
    return noAddress
  }
}

export function projectForm(record: ProjectRecord = {}): ProjectForm {
  type Values = Record<Key, string | number>
  const values = Object.fromEntries(keys.map(([key, wire]) => [key, record[wire] ?? ''])) as Values
  const scale = record.PREDICT_AMOUNT_ === undefined ? undefined : scaleOf(record.PREDICT_AMOUNT_)
  return {
    ...values, customerCode: String(record.CUS_ID_ ?? ''), customerName: String(record.CUS_NAME_ ?? ''),
    projectAddress: addressOf(record.ADDRESS_), projectScale: scale ?? values.projectScale,
    contactDate: String(record.CONTACT_DATE_ ?? '').slice(0, 10),
  }
}

/** Who brought the project in, by the names of the service. */
export type Recommenders = Record<'SEARCH_MAN_' | 'SEARCH_MAN_NAME_' | 'RECOMMEND_MAN_' | 'RECOMMEND_MAN_NAME_', string>
const pairs = [['SEARCH_MAN_', 'SEARCH_MAN_NAME_'], ['RECOMMEND_MAN_', 'RECOMMEND_MAN_NAME_']] as const
export const recommendersOf = (record: ProjectRecord = {}) => Object.fromEntries(pairs.flatMap(([id, name]) => {
  const isWhole = record[id] && record[name]
  return [[id, isWhole ? String(record[id]) : ''], [name, isWhole ? String(record[name]) : '']]
})) as Recommenders

const recommenderFields = defineForm<Recommenders>([
  ['SEARCH_MAN_', 'SEARCH_MAN_NAME_', '项目推荐人(KoA)'] as const,
  ['RECOMMEND_MAN_', 'RECOMMEND_MAN_NAME_', '项目推荐人(Koa)'] as const,
].map(([key, textKey, label]) =>
  ({ key, textKey, label, kind: 'people', placeholder: label, options: { title: '人员选择', placeholder: '请选择' } })))

/** What only makes sense side by side. */
export const projectGroups = [
  ['AREA_', 'AREA_NAME_', 'CITY_', 'CITY_NAME_', 'PLAZA_', 'PLAZA_NAME_'], ['PREDICT_AMOUNT_', 'PROJECT_SCALE_'],
]
export function projectBody(form: ProjectForm, people: Recommenders, words: Option[][]): ProjectRecord {
  const business = words[5]?.find(({ value }) => String(value) === String(form.businessLine))
  const values: Partial<Record<Key, string | number | undefined>> = {
    ...form, projectAddress: JSON.stringify(form.projectAddress), contactDate: form.contactDate || undefined,
    businessLineStr: business?.text ?? form.businessLineStr,
  }
  return {
    ...Object.fromEntries(keys.map(([key, wire]) => [wire, values[key]])),
    ...Object.fromEntries(pairs.filter(([id]) => people[id]).flat().map(key => [key, people[key]])),
  }
}

/** The class follows the amount; what is no number leaves it as it was. */
export const followAmount = (project: () => ProjectForm | undefined) =>
  watch(() => project()?.estimatedAmt, (amount, former) => {
    const scale = former === undefined ? undefined : scaleOf(amount)
    if (scale) project()!.projectScale = scale
  })

export const loadProjectWords = () => loadWords([
  'M_SysTemType', 'M_ProjectType', 'M_IntentionType', 'M_BuildType', 'project_source', 'bussinessClassify',
])

/** The steps that ask for a project; `ownCustomer`: the customer comes from an earlier one. */
export const projectSteps = (words: Option[][], ownCustomer = false) => [
  { key: 'project', name: '项目信息', fields: projectFields(words, ownCustomer) },
  { key: 'people', name: '推荐人员', heading: '项目相关人员', fields: recommenderFields },
]

function projectFields(
  [products = [], types = [], cooperations = [], buildings = [], sources = [], lines = []]: Option[][],
  ownCustomer: boolean,
): Field[] {
  return defineForm<ProjectForm>([
    ...(ownCustomer ? [] : [{
      key: 'customerCode', textKey: 'customerName', label: '客户', kind: 'ask', required: '请选择客户',
      format: (_: unknown, { customerName }: Model) => String(customerName),
      ask: () =>
        askPage<Model>('pages/subsystem/bms-project/module/project/selectCustomer', {}, { ok: 'selectCustomer' }),
    } as const]),
    {
      key: 'plazaCode', textKey: 'plazaName', label: '所属广场', kind: 'ask', required: true,
      format: (_, { areaName, cityName, plazaName }) => [areaName, cityName, plazaName].filter(Boolean).join(' / '),
      ask: async model => (await pickPlaza(model as unknown as Place)) as Model | undefined,
    },
    { key: 'projectName', label: '项目名称', required: true },
    { key: 'intentProject', label: '意向系统', kind: 'choice', options: products, search: true, required: true },
    { key: 'projectType', label: '项目类型', kind: 'choice', options: types, required: true },
    {
      key: 'projectAddress', label: '项目地址', kind: 'ask',
      format: (_, { projectAddress }) => {
        const { province, city, county } = projectAddress as Address
        return [...new Set([province, city, county])].join('')
      },
      async ask() {
        const projectAddress = await pickAddress()
        return projectAddress && { projectAddress }
      },
    },
    { key: 'contactDate', label: '首次联系时间', kind: 'date', max: dayjs().format('YYYY-MM-DD'), required: true },
    { key: 'intentCooperation', label: '意向合作方式', kind: 'choice', options: cooperations },
    { key: 'assistant', label: '客户对接人', required: true },
    { key: 'assistantPhone', label: '对接人电话', inputmode: 'tel', required: true },
    { key: 'assistantJob', label: '对接人职务' },
    { key: 'decisionMaker', label: '客户决策人' },
    { key: 'decisionMakerPhone', label: '决策人电话', inputmode: 'tel' },
    { key: 'decisionMakerJob', label: '决策人职务' },
    { key: 'primaryPerson', label: '主要联系人' },
    { key: 'primaryPhone', label: '主要联系人电话', inputmode: 'tel' },
    { key: 'primaryJob', label: '主要联系人职务' },
    { key: 'area', label: '建筑面积', inputmode: 'decimal', unit: '㎡' },
    { key: 'areaAttr', label: '建筑类型', kind: 'choice', options: buildings },
    { key: 'buildCount', label: '楼栋数量', inputmode: 'numeric' },
    { key: 'estimatedAmt', label: '预计金额', inputmode: 'decimal', unit: '万元' },
    { key: 'projectScale', label: '项目规模', kind: 'read', format: scaleName },
    { key: 'projectSource', label: '项目来源', kind: 'choice', options: sources },
    { key: 'businessLine', textKey: 'businessLineStr', label: '业务分类', kind: 'choice', options: lines },
    { key: 'remark', label: '备注', kind: 'long', max: 500 },
  ])
}
