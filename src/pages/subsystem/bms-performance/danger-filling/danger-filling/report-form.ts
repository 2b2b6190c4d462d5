import type { DangerDetail, DangerSubmission, RiskStandard, SubDangerEntry } from '@/api/service/hidden-danger'
import { dateFormats, timeText, toDate } from '@/utils/dates'
import { type Field, isEmptyValue } from '@/utils/fields'
import { type MediaItem, toFileRefText, toPreviewFileList } from '@/utils/files'

/** What a danger has at each of its places. */
export const emptyPlace = () => ({
  id: '', addressCode: '', addressCodeName: '', controlArea: '', controlAreaName: '', riskDescribe: '', riskLevel: '',
  riskLevelName: '',
  rectifyUser: '', rectifyUserName: '', riskType: '', riskTypeName: '', checkPlanName: '', punishType: '',
  punishTypeName: '',
  riskStatic: '0', riskStaticName: '否', trainif: '0', trainifName: '否', images: [] as MediaItem[],
  files: [] as MediaItem[],
})
export type PlaceForm = ReturnType<typeof emptyPlace>

/** The whole report; the fields of its place stand beside those of the danger. */
export const emptyForm = () => ({
  ...emptyPlace(),
  checkUnitType: '', checkUnitTypeName: '', checkUnitTypeSub: '', checkUnitTypeSubName: '', checkType: '',
  checkTypeName: '',
  riskTail: '', riskTailName: '', riskResume: '', checkTime: today(), fillTime: today(), rectifyDeadlineTime: '',
  fillUnit: '', fillUnitName: '', belongUnit: '', belongUnitName: '', rectifyUnit: '', rectifyUnitName: '',
  merchantName: '', merchantCode: '',
  /** Only of a danger found at several places. */
  places: [] as PlaceForm[],
})
export type ReportForm = ReturnType<typeof emptyForm>

/** A place that is added to a danger found at several. */
export const addedPlace = (riskDescribe: string): PlaceForm => ({
  ...emptyPlace(),
  riskDescribe,
  riskLevel: '1',
  riskLevelName: '一般隐患',
  punishType: 'Default',
  punishTypeName: '--',
  riskType: '1',
  riskTypeName: '设备设施',
  trainif: '1',
  trainifName: '是',
})

/** What the next report does not take over from the one just filed. */
export const clearedDanger = () => ({
  riskTail: '', riskTailName: '', riskResume: '', rectifyDeadlineTime: '', riskDescribe: '', rectifyUser: '',
  rectifyUserName: '', images: [], files: [],
})
export const noPosition = { addressCode: '', addressCodeName: '', controlArea: '', controlAreaName: '' }

const today = () => toDate().format(dateFormats.day)
const day = (time?: string) => timeText(time, dateFormats.day)
const filledOf = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !isEmptyValue(value))) as Partial<T>
/** What a loaded record says of the fields of a form. */
const takenInto = <T extends object>(form: T, record: object) =>
  filledOf(Object.fromEntries(Object.entries(record).filter(([key]) => key in form))) as Partial<T>

const loadedPlace = (place: Partial<SubDangerEntry>): PlaceForm =>
  ({
    ...emptyPlace(), ...takenInto(emptyPlace(), place), images: toPreviewFileList(place.images),
    files: toPreviewFileList(place.files),
  })

/** The form with a loaded danger laid over what a new report starts with. */
export function withLoaded(form: ReportForm, { subList, ...danger }: DangerDetail): ReportForm {
  const first = subList?.[0] ?? {}
  // Whether it is static, trained or tagged is said of each place.
  const {
    punishType: _p,
    punishTypeName: _pn,
    riskStatic: _s,
    riskStaticName: _sn,
    trainif: _t,
    trainifName: _tn,
    ...main
  } = danger
  return {
    ...form, ...takenInto(form, main), ...takenInto(form, first),
    ...filledOf({
      // The danger's own words go before those of its first place.
      riskLevel: danger.riskLevel, riskLevelName: danger.riskLevelName,
      riskResume: danger.riskResume, checkPlanName: danger.checkPlanName,
      checkTime: day(danger.checkTime), fillTime: danger.fillTime, rectifyDeadlineTime: day(danger.rectifyDeadlineTime),
    }),
    images: toPreviewFileList(first.images), files: toPreviewFileList(first.files),
    places: subList && subList.length > 1 ? subList.map(loadedPlace) : [],
  }
}

// ---- classification ------------------------------------------------------------------------------------

/** What the choice of a classification brings with it. */
export interface Classification {
  riskTail: string
  riskTailName: string
  /** In days. */
  rectificationDeadline?: RiskStandard['rectificationDeadline']
  riskType?: string
  riskTypeName?: string
}

export const classified = (standard: Classification, from: string, isQuick: boolean) => ({
  riskTail: standard.riskTail, riskTailName: standard.riskTailName,
  riskResume: standard.riskTailName.split('/').at(-1)!,
  ...(standard.rectificationDeadline !== undefined && {
    rectifyDeadlineTime: toDate(from)
      .add(isQuick ? 1 : Number(standard.rectificationDeadline) || 0, 'day').format(dateFormats.day),
  }),
})

// ---- rules ---------------------------------------------------------------------------------------------

const daysBetween = (from: string, to: string) => toDate(to).startOf('day').diff(toDate(from).startOf('day'), 'day')
export const shortestDeadline = 5
export const longestDeadline = 30

/** A condition, what the user is told where it does not hold, and the field to look at. */
type ReportRule = [holds: unknown, text: string, key: string]

/** What each of several places must say. */
export const neededAtPlace = [
  'controlAreaName', 'addressCodeName', 'riskLevelName', 'riskDescribe', 'rectifyUserName', 'riskTypeName',
  'riskStaticName',
] as const

/** The first thing that keeps the report from going out. `places` are those that must be complete. */
export function firstProblem(form: ReportForm, required: Field[], places: PlaceForm[], isQuick: boolean) {
  const days = daysBetween(form.checkTime, form.rectifyDeadlineTime)
  const hasArrived = (kind: 'images' | 'files') =>
    [form, ...form.places].every(place => place[kind].every(({ status }) => status !== 'error'))
  const rules: ReportRule[] = [
    ...required.map(({ key, required: text }): ReportRule => [
      !isEmptyValue(form[key as keyof ReportForm]), text as string, key,
    ]),
    [
      isQuick || (days >= shortestDeadline && days <= longestDeadline), '整改截至时间需在检查时间+5天至+30天之间！',
      'rectifyDeadlineTime',
    ],
    // Of several places each has a rectifier of its own.
    [
      form.places.length > 1 || form.fillUnit !== form.rectifyUnit || form.rectifyUser, '填报单位与整改单位为同一单位时，整改责任人必填！',
      'rectifyUser',
    ],
    [places.every(place => neededAtPlace.every(key => !isEmptyValue(place[key]))), '子隐患信息有缺失，请补充完必填信息后再提交！', ''],
    [hasArrived('images'), '有照片尚未上传成功，请稍候或点击重试', 'images'],
    [hasArrived('files'), '有附件尚未上传成功，请稍候或点击重试', 'files'],
  ]
  const [, text, key] = rules.find(([holds]) => !holds) ?? []
  return text ? { text, key: key! } : undefined
}

// ---- what goes out ---------------------------------------------------------------------------------------

const fixed = { monthlyCheck: 'basic', monthlyCheckName: '基础项' }
const owners = {
  business: { riskBelong: 'businessRisk', riskBelongName: '商管隐患' },
  merchant: { riskBelong: 'merchantRisk', riskBelongName: '商户隐患' },
}
const fileText = (files: MediaItem[]) => (files.length ? toFileRefText(files) : '')

/** `id`: of the danger that was opened, '' for a new one. */
export function submissionOf(
  { places, id: _, ...form }: ReportForm,
  id: string,
  isMerchants: boolean,
): DangerSubmission {
  const owner = isMerchants ? owners.merchant : owners.business
  const entryOf = (place: PlaceForm): SubDangerEntry => {
    const own =
      Object.fromEntries(Object.keys(emptyPlace()).map(key => [key, place[key as keyof PlaceForm]])) as PlaceForm
    return { ...own, ...fixed, ...owner, images: fileText(place.images), files: fileText(place.files) }
  }
  const subList = places.length > 1 ? places.map(entryOf) : [entryOf({ ...form, id })]
  const { id: _id, ...first } = subList[0]!
  return {
    ...form, ...first,
    checkTime: `${form.checkTime} 00:00:00`, fillTime: `${today()} 00:00:00`,
    rectifyDeadlineTime: `${form.rectifyDeadlineTime} 23:59:59`,
    pushExamine: '', riskSource: 'securityDutySystem', riskSourceName: '履职系统', subList,
  }
}
