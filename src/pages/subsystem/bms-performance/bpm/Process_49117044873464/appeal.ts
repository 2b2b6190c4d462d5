import type { Appeal, PunishedItem } from '@/api/service/punish'
import type { DictItem } from '@/api/types'
import { choosePeople } from '@/hooks/choosePeople'
import { defineForm, type Field, type FieldOf, type Model } from '@/utils/fields'
import type { MediaItem } from '@/utils/files'
import { type Option, toOptions } from '@/utils/options'
import { escapeMarkup } from '@/utils/text'

/** The reason that names somebody else; every other one proposes another amount. */
export const otherPerson = '1'

/** Who should be punished in his place. */
export interface PersonChoice {
  person: string
  personName: string
  personNo: string
}
export const noPerson: PersonChoice = { person: '', personName: '', personNo: '' }

export const personField = (field: Omit<FieldOf<PersonChoice>, 'key' | 'kind'>) => ({
  key: 'person', textKey: 'personName', kind: 'ask', ...field,
  async ask(model: Model) {
    const { person: id, personName: title, personNo: userNo } = model as Model & PersonChoice
    const chosen = await choosePeople({ selected: id ? [{ id, title, userNo }] : [] })
    const [item] = chosen?.items ?? []
    return chosen && { person: item?.id ?? '', personName: item?.title ?? '', personNo: item?.userNo ?? '' }
  },
}) as FieldOf<PersonChoice>

/** What the punished person writes; it stays while he looks at the form again. */
export interface AppealDraft extends PersonChoice {
  reason: string
  item: string
  rate: string
  text: string
  photos: MediaItem[]
}
export const emptyDraft = (): AppealDraft => ({ reason: '', item: '', ...noPerson, rate: '', text: '', photos: [] })

const isPersonAppeal = ({ reason }: Model) => reason === otherPerson

export const appealFields = (reasons: Option[], items: PunishedItem[], amounts: Option[]): Field[] =>
  defineForm<AppealDraft>([
    { key: 'reason', label: '申诉原因', kind: 'choice', options: reasons, required: true },
    { key: 'item', label: '处罚事项', kind: 'choice', options: toOptions(items, 'id', 'punishEvent'), required: true },
    personField({ label: '建议责任人', required: true, when: isPersonAppeal }),
    {
      key: 'rate', label: '建议处罚额度', kind: 'choice', options: amounts, required: true,
      when: model => Boolean(model.reason) && !isPersonAppeal(model),
    },
    { key: 'text', label: '申诉理由', kind: 'long', max: 500, required: true },
    { key: 'photos', label: '证明照片', kind: 'photos', props: { limit: 9, isFileOnly: true } },
  ])

/** In the largest unit that leaves a whole number before the point. */
export function sizeText(bytes: number) {
  if (!bytes) return '0B'
  const unit = Math.floor(Math.log(bytes) / Math.log(1024))
  return Number((bytes / 1024 ** unit).toFixed(unit ? 2 : 0)) + [
    'B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB',
  ][unit]!
}

const markupOf = (proposal: string, text: string) =>
  `<view>${escapeMarkup(proposal)}</view><view style="word-break: break-word">申诉理由：${escapeMarkup(text)}</view>`

export function appealOf(
  draft: AppealDraft, reason: DictItem, item: PunishedItem, amount: DictItem | undefined, taskId: string,
): Appeal {
  const { person, personName, personNo, text, photos } = draft
  const proposal = reason.value === otherPerson
    ? {
      adjustContent: markupOf(`建议修改责任人:${personName}`, text),
      changedPerson: person, changedPersonName: personName, changedPersonNo: personNo,
    }
    : { adjustContent: markupOf(`建议调整处罚额度为：${amount!.name}`, text), changedRate: amount!.name }
  return {
    appealReason: reason.sn ?? '', appealReasonName: reason.name,
    file: JSON.stringify(photos.map(photo => ({ ...photo, size: sizeText(photo.size ?? 0) }))), flowTempOpinion: '申诉',
    mergeId: item.id, punishEvent: item.punishEvent, punishFormId: item.formId, punishMoney: item.punishMoney,
    punishTypeName: item.punishTypeName, reason: text, taskId, ...proposal,
  }
}
