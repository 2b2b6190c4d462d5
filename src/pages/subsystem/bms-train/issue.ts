import type { TrainEmployee } from '@/api/service/train'
import { Refusal } from '@/hooks/submit'
import type { MediaItem } from '@/utils/files'
import type { Option } from '@/utils/options'
import { bracketed, joined } from '@/utils/text'
import { photoKinds } from './practice'

/** What is missing in the fire training of a shop's staff. */
export interface Issue {
  /** "1" staff not entered, "2" entered as another type, "3" photos that fail. */
  kind: string
  /** The types of those not entered, and their names as the user writes them. */
  types: string[]
  names: string
  people: TrainEmployee[]
  /** Which photos fail, as they are ticked … */
  portrait: string
  practice: string
  /** … and in the order in which they were. */
  photoKinds: string[]
  /** Photos from the records of those people. */
  related: RelatedPhoto[]
  photos: MediaItem[]
}
export interface RelatedPhoto extends MediaItem {
  fileId: string
  fileName: string
  userId: string
  photoKind: string
}

export const portraitKind = 'touxiang'
/** Who has been entered as another type is shown by his portrait. */
export const emptyIssue = (kind: string): Issue => ({
  kind, types: [], names: '', people: [], portrait: kind === '2' ? portraitKind : '', practice: '',
  photoKinds: kind === '2' ? [portraitKind] : [], related: [], photos: [],
})

export const nameAndType = ({ userName, userTypeStr }: Pick<TrainEmployee, 'userName' | 'userTypeStr'>) =>
  joined([userName, bracketed(userTypeStr, '()')])

/** Whatever people write between names, also a new line; a space belongs to a name. */
const separators = /[\n#,|./\\;'<>?:"\-+=_()（）、，？!！*}{【】\][]/
const nameOf = (kind: string) =>
  (kind === portraitKind ? '人员头像' : `${photoKinds.find(({ key }) => key === kind)?.name}实操`)

const sentences: Record<string, (issue: Issue, types: Option[]) => string> = {
  1({ types, names }, options) {
    const chosen = options.filter(({ value }) => types.includes(String(value)))
    if (!chosen.length) throw new Refusal('请选择员工类型！')
    const people = names.split(separators).map(name => name.trim()).filter(Boolean)
    if (!people.length) throw new Refusal('请填写人员姓名！')
    return `，人员未录入${chosen.map(({ text }) => `“${text}”类型，`).join('')}共${people.length}人，${people.join('、')}。`
  },
  2: ({ people }) => `，类型录入错误${listed(people)}`,
  3({ people, photoKinds: kinds }) {
    const who = listed(people)
    if (!kinds.length) throw new Refusal('请选择头像或者实操！')
    return `${kinds.map(kind => `，照片-“${nameOf(kind)}”不合格`).join('')}，共${who}`
  },
}
function listed(people: TrainEmployee[]) {
  if (!people.length) throw new Refusal('请选择人员！')
  return `${people.length}人，${people.map(({ userName }) => userName).join('、')}。`
}

/** The issue as a danger, for the security check; refuses one that lacks something. */
export function dangerOf(issue: Issue, merchantName: string, types: Option[]) {
  const riskDescribe = merchantName + sentences[issue.kind]!(issue, types)
  const images = [
    ...issue.photos.map(({ fileId, fileName }) => ({ fileId, fileName })),
    ...issue.related.map(({ fileId, fileName, userId, photoKind }) => ({
      fileId, fileName,
      ...(issue.kind === '3' && { id: photoKind === portraitKind ? portraitKind : photoKind + userId }),
    })),
  ]
  if (issue.kind !== '1' && !images.length) throw new Refusal('请上传照片！')
  return { images, riskDescribe }
}
