import dayjs from 'dayjs'
import type { FireOperationPlace, FireOperationRecord } from '@/api/service/fire-operation'
import { fireOperationApi } from '@/api/service/fire-operation'
import type { DictItem } from '@/api/types'
import type { PickerItem } from '@/hooks/choosePeople'
import { pickOption } from '@/hooks/pick'
import { busyWhile } from '@/runtime'
import { readUser, shortAccount } from '@/utils'
import { defineForm, type Field, isEmptyValue, type Model } from '@/utils/fields'
import { type MediaItem, toPreviewFileList } from '@/utils/files'
import { toOptions } from '@/utils/options'
import { pairsOf, peopleOf, roleFields, severalFromGroup } from './people'
import { filesText, severalField } from './permit-fields'
import { approverProblem, endProblem, mobileProblem, startProblem } from './permit-types'

/** What the form chooses from. */
export interface Sources {
  plazas: { id: string; name: string }[]
  dictionaries: Record<string, DictItem[] | undefined>
  isForbidden: () => boolean
}

const shop = { shop: '', shops: '', shopName: '' }
const space = { snap: '', snapCode: '', snapName: '' }
const place = Object.keys({ ...shop, ...space }) as (keyof typeof shop | keyof typeof space)[]
const several = ['checkUser', 'copyUser', 'fireWatch', 'cityCheck', 'rehgionCheck'] as const
type People = Partial<PickerItem>[] | ''

const empty = {
  fillUnit: '', type: '', workPermitType: '', urgent: '', projectName: '', ...shop, ...space,
  workUnit: '', workPlace: '', workReason: '', workUserName: '', workUserPhoneNumber: '', workProve: [] as MediaItem[],
  guardianName: '', guardianPhoneNumber: '', planWorkStartTime: '', planWorkEndTime: '',
  riskAnalysis: '', riskAnalysisContext: '', oaRepostLink: '',
  checkUser: '', checkUserName: '', checkUserUser: '' as People,
  copyUser: '', copyUserName: '', copyUserUser: '' as People,
  ...peopleOf({}), fireWatchUser: '' as People, cityCheckUser: '' as People, rehgionCheckUser: '' as People,
  fireWatchExamPassData: [] as MediaItem[], suggestion: '',
}
export type Application = typeof empty

/** A new application starts with what most of them say. */
export const newApplication = ({ plazas: [plaza], dictionaries }: Sources): Application => ({
  ...empty, fillUnit: plaza?.name ?? '', type: dictionaries.type?.[0]?.value ?? '',
  workPermitType: dictionaries.work_permit_type?.[0]?.value ?? '', urgent: dictionaries.urgent?.[1]?.value ?? '',
})

export function storedApplication(record: FireOperationRecord): Application {
  const texts = Object.fromEntries(Object.entries(record).map(([key, value]) => [key, value ?? '']))
  return {
    ...empty, ...texts, workProve: toPreviewFileList(record.workProve),
    fireWatchExamPassData: toPreviewFileList(record.fireWatchExamPassData),
    ...Object.fromEntries(several.map(key => [`${key}User`, pairsOf(record[key] ?? '', record[`${key}Name`] ?? '')])),
  }
}

export function sentApplication(form: Application) {
  const { userId = '', fullName = '', ...user } = readUser()
  return {
    ...form, riskAnalysisArray: form.riskAnalysis.split(',').filter(Boolean), workProve: filesText(form.workProve),
    fireWatchExamPassData: filesText(form.fireWatchExamPassData),
    fillUser: userId, fillUserName: `${fullName}(${shortAccount(user)})`,
  }
}

export const titleOf = ({ shopName, workPermitType, planWorkStartTime: start }: Application) =>
  `${shopName}${workPermitType}动火作业${start && dayjs(start).format('YYYY-MM-DD HH:mm')}`

// ---- fields -------------------------------------------------------------------------------------------------

const isShop = ({ type }: Model) => type === '商户'
const isSpace = ({ type }: Model) => type === '公区'

async function choosePlace(model: Model, { plazas }: Sources) {
  const orgId = plazas.find(({ name }) => name === model.fillUnit)?.id ?? ''
  const decorationType = isShop(model) ? '0' : '1'
  const reply = await busyWhile(() => fireOperationApi.getFireOperationPlaces({
    pageIndex: 1, pageSize: 9999, params: { orgId, decorationType },
  }), '加载中')
  const options = toOptions(reply?.data, 'id', 'localName').map(option => ({ ...option, hint: option.record!.localId }))
  const chosen = await pickOption<FireOperationPlace>(options, undefined, { title: '选择地点', search: true })
  if (!chosen?.record) return
  const { id, merchantId, localId, localName } = chosen.record
  return isShop(model)
    ? { shop: merchantId ?? '', shops: localId, shopName: localName }
    : { snap: id, snapCode: localId, snapName: localName }
}

const phone = (key: 'workUserPhoneNumber' | 'guardianPhoneNumber', label: string, note: Field['note']) =>
  ({ key, label, inputmode: 'tel' as const, max: 11, note })
/** Whoever is named should have a number, though the application may go without. */
const numberNote = (key: string, owner = '', label = '') => (model: Model) =>
  (isEmptyValue(model[key]) ? !isEmptyValue(model[owner]) && `请填写${label}` : mobileProblem(model[key]))

interface Section {
  title: string
  fields: Field[]
}
const role = (key: 'fireWatch' | 'cityCheck' | 'rehgionCheck', label: string) =>
  roleFields(key, severalFromGroup, { phone: { note: numberNote(`${key}PhoneNumber`, key, label) } })
/** The people named for the work. */
export const peopleSection: Section = { title: '监火与复核', fields: [
  ...role('fireWatch', '商管监火人手机号'), { key: 'fireWatchExamPassData', label: '监火人考试合格证明', kind: 'photos' },
  ...role('cityCheck', '城市公司复核人手机号'), ...role('rehgionCheck', '大区复核人手机号'),
] }

export function applicationSections(sources: Sources): Section[] {
  const dictionary = (key: string) => toOptions(sources.dictionaries[key], 'value', 'name')
  const ask = (model: Model) => choosePlace(model, sources)
  const section = (title: string, fields: Parameters<typeof defineForm<Application>>[0]) =>
    ({ title, fields: defineForm<Application>(fields) })
  return [
    section('动火申请', [
      {
        key: 'fillUnit', label: '所属广场', kind: 'choice', options: toOptions(sources.plazas, 'name', 'name'),
        clears: place, note: () => sources.isForbidden() && '该广场幕墙不可动火',
      },
      { key: 'type', label: '类别', kind: 'choice', options: dictionary('type'), clears: place, required: true },
      {
        key: 'workPermitType', label: '作业许可证类型', kind: 'choice', options: dictionary('work_permit_type'),
        required: true,
      },
      {
        key: 'urgent', label: '是否加急', kind: 'choice', options: dictionary('urgent'),
        required: ({ workPermitType }) => workPermitType === '乙类',
      },
      { key: 'shopName', label: '商铺名称', kind: 'ask', ask, when: isShop, required: true },
      { key: 'shops', label: '商铺号', kind: 'read', when: isShop },
      { key: 'snapName', label: '公区名称', kind: 'ask', ask, when: isSpace, required: true },
      { key: 'snapCode', label: '管理单元编码', kind: 'read', when: isSpace },
      { key: 'projectName', label: '项目名称', kind: 'read', empty: '选定地点或开始时间后自动生成' },
    ]),
    section('作业内容', [
      { key: 'workUnit', label: '作业单位', max: 100, required: true },
      { key: 'workPlace', label: '作业地点', max: 100, required: true },
      { key: 'workReason', label: '作业事由', kind: 'long', max: 500, required: true },
      {
        key: 'planWorkStartTime', label: '计划开始时间', kind: 'date', unit: 'minute', required: true,
        note: model => startProblem(model as Application),
      },
      {
        key: 'planWorkEndTime', label: '计划结束时间', kind: 'date', unit: 'minute', required: true,
        note: model => endProblem(model as Application),
      },
    ]),
    section('作业人员', [
      { key: 'workUserName', label: '作业人员姓名', max: 50, required: true },
      { ...phone('workUserPhoneNumber', '作业人员手机号', numberNote('workUserPhoneNumber')), required: true },
      { key: 'workProve', label: '作业资格证', kind: 'photos', required: true },
      { key: 'guardianName', label: '监护人员姓名', max: 50 },
      phone('guardianPhoneNumber', '监护人员手机号', numberNote('guardianPhoneNumber', 'guardianName', '监护人员手机号')),
    ]),
    section('风险分析', [
      { key: 'riskAnalysis', label: '风险分析', kind: 'choices', options: dictionary('risk_analysis'), required: true },
      { key: 'riskAnalysisContext', label: '风险说明', kind: 'long', max: 500 },
      { key: 'oaRepostLink', label: 'OA报告链接', max: 500 },
    ]),
    section('审批', [
      severalField('checkUser', '审批人', true), severalField('copyUser', '抄送人'),
      { key: 'suggestion', label: '备注', kind: 'long', max: 500 },
    ]),
    peopleSection,
  ]
}

// ---- checks -------------------------------------------------------------------------------------------------

/** What keeps an application from its approvers, the first failure only; the key leads to its field. */
export function applicationProblem(form: Application): { key: string; text: string } | undefined {
  /** Some are filled in by the choice of the place. */
  const fieldOf = (key: keyof Application) =>
    (['projectName', 'shops', 'snapCode'].includes(key) ? isSpace(form) ? 'snapName' : 'shopName' : key)
  const missing = (key: keyof Application, text: string) => isEmptyValue(form[key]) && { key: fieldOf(key), text }
  const wrong = (key: keyof Application, text: string | false | undefined) => text && { key, text }
  const approvers = form.checkUser.split(',').filter(Boolean).length
  return [
    missing('projectName', '请填写项目名称'), missing('type', '请选择类别'), missing('workPermitType', '请选择作业许可证类型'),
    missing('workUnit', '请填写作业单位'), missing('workPlace', '请填写作业地点'),
    isShop(form) && (missing('shops', '请填写商铺号') || missing('shopName', '请填写商铺名称')),
    isSpace(form) && (missing('snapCode', '请填写管理单元编码') || missing('snapName', '请填写公区名称')),
    missing('workReason', '请填写作业事由'), missing('workUserName', '请填写作业人员姓名'),
    missing('workUserPhoneNumber', '请填写作业人员手机号'),
    wrong('workUserPhoneNumber', mobileProblem(form.workUserPhoneNumber)),
    missing('workProve', '请上传作业资格证'), missing('planWorkStartTime', '请选择计划作业开始时间'),
    missing('planWorkEndTime', '请选择计划作业结束时间'), missing('riskAnalysis', '请选择风险分析'),
    form.workPermitType === '乙类' && missing('urgent', '请选择是否加急'),
    wrong('planWorkEndTime', endProblem(form)), wrong('planWorkStartTime', startProblem(form)),
    missing('checkUser', '请填写审批人'), wrong('checkUser', approverProblem(form.workPermitType, approvers)),
  ].find(problem => typeof problem === 'object')
}
