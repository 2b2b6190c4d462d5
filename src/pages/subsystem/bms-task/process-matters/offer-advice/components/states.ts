import type { CardMark } from '@/components/row-card/row-card.vue'
import { codeText } from '@/utils/text'

const colours: Record<string, string | undefined> = {
  已完成: '#00bd87', 处理中: '#00a0f7', 审核中: '#9f55ff', 逾期完成: '#ff7d0f', 待接收: '#ffac00',
}
/** How far a suggestion has come, by the name of its state. */
export const dealColour = (name: unknown) => colours[codeText(name)] ?? '#333333'

export const adoptions = [
  { code: '2', name: '已采纳', colour: '#00bd87' }, { code: '3', name: '不采纳', colour: '#72757f' },
  { code: '1', name: '待研讨', colour: '#ff7d0f' },
]
/** None for one that nobody has judged yet. */
export const adoptionMarks = (code: unknown): CardMark[] =>
  adoptions.filter(one => one.code === codeText(code)).map(({ name, colour }) => [name, colour])
