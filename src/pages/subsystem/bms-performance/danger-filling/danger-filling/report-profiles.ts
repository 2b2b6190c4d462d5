import {
  type DangerDetail, dangerDictApi, type DangerSubmission, hiddenDangerApi, type UserJobRecord,
} from '@/api/service/hidden-danger'
import { pickOption } from '@/hooks/pick'
import { askPage, busyWhile, isLeft } from '@/runtime'
import { dateFormats, toDate } from '@/utils/dates'
import { type Option, toOptions } from '@/utils/options'
import type { Classification, ReportForm } from './report-form'

/** The lists that a report chooses from. */
export interface ReportOptions {
  /** With their sub-kinds. */
  kinds: Option[]
  checkTypes: Option[]
  levels: Option[]
  categories: Option[]
  tags: Option[]
  statics: Option[]
  trainings: Option[]
  /** Classifications, where they are chosen from a list. */
  standards: Option[]
}

/** A report that is about to go out, with what it was made of. */
export interface Outgoing {
  form: ReportForm
  options: ReportOptions
  /** Of the plaza. */
  positions: () => Promise<Option[]>
  /** The danger that was opened; undefined for a new one. */
  loaded?: DangerDetail
}

/** In what the two report pages differ. */
export interface ReportProfile {
  route: string
  /** The jobs that count; the last one decides what a report starts with. */
  jobs: (all: UserJobRecord[]) => UserJobRecord[]
  /** The level of a user without a job. */
  noLevel: number
  /** The checking unit of the levels 1 to 4, by a word of its name. */
  kindWords: string[]
  /** The same for its sub-kind, where the organisation does not decide. */
  subKindWords: string[]
  /** The kind and its sub-kind are chosen apart. */
  hasSubKind: boolean
  /** What must be filled in, in the order in which it is asked for. */
  required: (keyof ReportForm)[]
  leavesOutCategory?: string
  /** A new report says nothing of category and tag until the user does. */
  presetsLess?: boolean
  loadStandards: () => Promise<Option[]>
  classify: (form: ReportForm, options: ReportOptions) => Promise<Classification | undefined>
  deadlineFrom: 'checkTime' | 'fillTime'
  /** Completes what goes out. */
  toBody: (report: DangerSubmission, from: Outgoing) => Promise<DangerSubmission>
  /** A host's `validateForm` tests the form; otherwise it passes, and `confirm` tests it. */
  validatesForHost: boolean
  tellsFailedCheck: boolean
}

const folder = 'pages/subsystem/bms-performance/danger-filling/danger-filling'

export const currentProfile: ReportProfile = {
  route: `${folder}/danger-filling-v2`,
  jobs: all => [...all].sort((one, other) => Number(one.level) - Number(other.level)),
  noLevel: 0,
  kindWords: ['门店自查', '城市公司检查', '大区检查', '安全监督管理中心'],
  subKindWords: [],
  hasSubKind: false,
  required: [
    'checkUnitType', 'checkType', 'riskTail', 'checkTime', 'rectifyDeadlineTime', 'fillUnit', 'belongUnit',
    'rectifyUnit', 'riskDescribe', 'addressCode', 'riskLevel',
  ],
  loadStandards: async () => [],
  classify: ({ riskTail, riskTailName }) =>
    askPage<Classification>(
      `${folder}/components/RiskStandardList`, { riskTail, riskTailName }, { ok: 'update-riskTail' },
    ),
  deadlineFrom: 'checkTime',
  toBody: async report => report,
  validatesForHost: false,
  tellsFailedCheck: true,
}

export const firstProfile: ReportProfile = {
  route: `${folder}/danger-filling`,
  jobs: all => all.slice(0, 1),
  noLevel: 1,
  kindWords: ['门店', '城市公司', '大区', '安全监督管理中心'],
  subKindWords: ['门店', '', '', '安全监督管理中心'],
  hasSubKind: true,
  required: [
    'checkUnitType', 'checkUnitTypeSub', 'riskTail', 'riskResume', 'checkTime', 'rectifyDeadlineTime', 'fillUnit',
    'belongUnit', 'rectifyUnit', 'checkType',
    'riskDescribe', 'addressCode', 'riskLevel', 'riskType', 'riskStatic',
  ],
  leavesOutCategory: '品质问题',
  presetsLess: true,
  loadStandards: async () =>
    toOptions((await dangerDictApi.getDicData(['thirdYh', 'controlPart']))?.thirdYh, 'id', 'gradePath'),
  classify: chooseFromList,
  deadlineFrom: 'fillTime',
  toBody: withPositions,
  validatesForHost: true,
  tellsFailedCheck: false,
}

async function chooseFromList(
  { riskTail }: ReportForm,
  { standards }: ReportOptions,
): Promise<Classification | undefined> {
  const chosen = await pickOption(standards, riskTail, { title: '隐患三级分类', search: true })
  if (!chosen) return
  const standard = await busyWhile(() => hiddenDangerApi.getRiskTypeByThree(String(chosen.value)))
    .catch((reason: unknown) => {
      if (isLeft(reason)) throw reason
      return null
    })
  return {
    riskTail: String(chosen.value), riskTailName: chosen.text, rectificationDeadline: standard?.rectificationDeadline,
    riskType: standard?.riskType,
  }
}

/** The first page's service also reads where each choice stands in its list. */
async function withPositions(report: DangerSubmission, { form, options, positions, loaded }: Outgoing) {
  const at = (list: Option[], value: string) => list.findIndex(option => String(option.value) === value)
  const kind = options.kinds[at(options.kinds, form.checkUnitType)]
  return Object.assign(report, {
    checkTime: `${form.checkTime} 0:00:00`,
    fillTime: toDate(loaded && form.fillTime).format(dateFormats.second),
    ...(loaded?.riskSource && { riskSource: loaded.riskSource, riskSourceName: loaded.riskSourceName }),
    trainContent: loaded?.subList?.[0]?.trainContent ?? '', controlPart: '',
    checkUnitTypeIndex: [at(options.kinds, form.checkUnitType)],
    checkUnitTypeSubIndex: [at(kind?.children ?? [], form.checkUnitTypeSub)],
    checkTypeIndex: [at(options.checkTypes, form.checkType)], riskTailIndex: [at(options.standards, form.riskTail)],
    riskTypeIndex: [at(options.categories, form.riskType)], riskLevelIndex: [at(options.levels, form.riskLevel)],
    riskStaticIndex: [at(options.statics, form.riskStatic)], trainifIndex: [at(options.trainings, form.trainif)],
    punishTypeIndex: [at(options.tags, form.punishType)], addressCodeIndex: at(await positions(), form.addressCode),
    monthlyCheckIndex: [0], pushExamineIndex: [0], riskSourceIndex: [0], riskBelongIndex: [1],
  })
}
