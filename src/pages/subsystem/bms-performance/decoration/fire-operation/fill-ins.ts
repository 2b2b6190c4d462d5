import type { FireOperationRecord } from '@/api/service/fire-operation'
import type { Field, Model } from '@/utils/fields'
import { type MediaItem, toPreviewFileList } from '@/utils/files'
import { pairsOf } from './people'
import { filesText, severalField } from './permit-fields'
import { isClassA, mobileProblem } from './permit-types'

type Stored = Partial<FireOperationRecord>

/** What the people on site record at one step. */
interface FillIn {
  title: string
  /** Set once the step has been filled in before. */
  mark: keyof FireOperationRecord
  fields: (permit: Stored) => Field[]
  /** What the form holds besides files, out of an earlier filling if there was one. */
  start?: (before: Stored) => Model
  /** Tells the server which step this is. */
  stamp?: Model
}

const files = (kind: 'photos' | 'videos') =>
  (key: keyof FireOperationRecord, label: string, required = true): Field =>
    ({ key, label, kind, required, half: kind === 'photos' })
const photos = files('photos')
const videos = files('videos')
const isFiles = ({ kind }: Field) => kind === 'photos' || kind === 'videos'

const yesNo = ['是', '否'].map(value => ({ value, text: value }))
/** The record may hold it as a number. */
export const asYesNo = (value: unknown) => ({ 1: '是', 0: '否' })[String(value)] ?? String(value)
const isReplaced = ({ isConsistent }: Model) => isConsistent === '否'

export const fillIns: Record<'confirmation' | 'inspection' | 'afterCheck', FillIn> = {
  confirmation: {
    title: '安全确认',
    mark: 'workPersonPostSituation',
    start: ({ isConsistent = '是', workPersonDetectSituation = '否' }) => ({
      isConsistent, workUserName: '', workUserPhoneNumber: '',
      workPersonDetectSituation: asYesNo(workPersonDetectSituation),
    }),
    stamp: { schedule: 'safetyConfirm' },
    fields: () => [
      {
        key: 'isConsistent', label: '现场作业人员与申请一致', kind: 'choice', options: yesNo,
        clears: ['workUserName', 'workUserPhoneNumber'],
      },
      { key: 'workUserName', label: '作业人姓名', max: 50, when: isReplaced, required: '请填写作业人姓名' },
      {
        key: 'workUserPhoneNumber', label: '作业人员手机号', inputmode: 'tel', max: 11, when: isReplaced,
        required: '请填写作业人员手机号', check: mobileProblem,
      },
      photos('workPersonPostSituation', '作业人员持证上岗情况'),
      photos('workUserCert', '作业人证书校验'),
      {
        key: 'workPersonDetectSituation', label: '作业人员有疾病或缺陷', kind: 'choice', options: yesNo,
        required: '请选择作业人员疾病及缺陷情况',
      },
      photos('safetyTrainTeSituation', '作业安全培训、技术交底情况'),
      photos('protectEquipment', '防护用品配置情况'),
      photos('fireFightingEquipment', '消防器材配置情况'),
      photos('workEquipment', '作业设备配置情况'),
      photos('workEnvironment', '作业环境情况'),
      photos('guardianReach', '监护人员到位情况'),
      photos('waringSign', '警示标识设立情况'),
      photos('otherSafetyMeasure', '其他安全措施', false),
    ],
  },
  inspection: {
    title: '作业中巡检',
    mark: 'fireRegionMapping',
    fields: ({ workPermitType }) => [
      photos('fireRegionMapping', '动火区域消控室投屏情况'),
      videos('fireWatchVideo', '商管监火人拍摄动火视频', isClassA(workPermitType)),
      videos('engineeringManagerVideo', '工程经理巡检视频', isClassA(workPermitType)),
    ],
  },
  afterCheck: {
    title: '作业后安全检查',
    mark: 'afterWorkCheck',
    fields: ({ workPermitType }) => [
      photos('afterWorkCheck', '作业后检查记录'),
      photos('afterWorkSecondaryCheck', '作业后二次复核', isClassA(workPermitType)),
    ],
  },
}

export const isFilledIn = ({ mark }: FillIn, permit: Stored) => toPreviewFileList(permit[mark]).length > 0

export const fillInFields = ({ fields }: FillIn, permit: Stored): Field[] => [
  ...fields(permit), severalField('checkUser', '审批人'), severalField('copyUser', '抄送人'),
  { key: 'suggestion', label: '备注', kind: 'long', max: 500 },
]

/** The step's form: empty, or as it was filled in before. */
export function fillInForm(fillIn: FillIn, permit: FireOperationRecord): Model {
  const before: Stored = isFilledIn(fillIn, permit) ? permit : {}
  const filesOf = ({ key }: Field) => [key, toPreviewFileList(before[key as keyof FireOperationRecord])]
  const text = (key: keyof FireOperationRecord) => before[key] ?? ''
  const people = (key: 'checkUser' | 'copyUser') => ({
    [`${key}User`]: pairsOf(text(key), text(`${key}Name`)), [key]: text(key), [`${key}Name`]: text(`${key}Name`),
  })
  return {
    id: permit.id, ...fillIn.start?.(before), ...Object.fromEntries(fillIn.fields(permit).filter(isFiles).map(filesOf)),
    ...fillIn.stamp, ...people('checkUser'), ...people('copyUser'),
    // One for all steps: whoever writes adds to what others have remarked.
    suggestion: permit.suggestion ?? '',
  }
}

/** As it is sent. A worker whom nobody has replaced is the one of the application. */
export const sentFillIn = ({ fields }: FillIn, permit: FireOperationRecord, form: Model): Model =>
  ({
    ...form,
    ...('workUserName' in form && {
      workUserName: form.workUserName || permit.workUserName,
      workUserPhoneNumber: form.workUserPhoneNumber || permit.workUserPhoneNumber,
    }),
    ...Object.fromEntries(fields(permit).filter(isFiles).map(({ key }) => [key, filesText(form[key] as MediaItem[])])),
  })
