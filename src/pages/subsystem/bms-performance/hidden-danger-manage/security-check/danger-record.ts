import type { PlanDanger } from '@/api/service/security-check'
import { type MediaItem, toFileRefText } from '@/utils/files'

/** What the user says of a danger that he has found. */
export interface DangerForm {
  description: string
  /** New ones lie on the phone; those that the store check has handed over are stored already. */
  photos: MediaItem[]
}
export const emptyDanger = (): DangerForm => ({ description: '', photos: [] })

/** What a fire test says of an alarm. */
export interface JudgedAlarm {
  /** '' where nothing is wrong. */
  problem: string
  /** What an earlier judgement may have said. */
  former: string[]
}

/** The description without what a test has said, also where the user went on talking or typing in the same line. */
export const takenBack = (description: string, former: string[]) => description.split('\n').flatMap(line => {
  const said = former.find(text => text && line.startsWith(text))
  return said ? line.slice(said.length) || [] : line
}).join('\n')

/** What keeps a danger from being saved; nothing when it is complete, or when there is none. */
export function problemOf({ description, photos }: DangerForm, classification: string) {
  if (!classification) return photos.length || description ? '请选择三项分类！' : ''
  return !photos.length ? '请选择需要上传的照片/视频！' : description ? '' : '请填写隐患描述！'
}

type Found = Pick<
  PlanDanger,
  'checkContentId' | 'checkedUnit' | 'checkedUnitName' | 'positionType' | 'riskAddressCode' | 'refId' | 'riskTail'
>

/** New photos are attached later. */
export const dangerRecord = (found: Found, { description, photos }: DangerForm, isOther = false): PlanDanger => ({
  ...found, deleted: '0', riskDescribe: description, riskImages: toFileRefText(photos),
  riskNo: found.riskTail.split('/')[0]!,
  assessmentLabel: '0', assessmentLabelName: '-', riskLevel: '1', riskLevelName: '一般隐患', riskType: '1',
  riskTypeName: '设施设备', riskItemAttr: isOther ? '-' : '1', riskItemAttrName: isOther ? '-' : '基础项', riskStatic: '否',
  riskStaticId: '0',
})
