import type { CardMark } from '@/components/row-card/row-card.vue'
import { codeText } from '@/utils/text'

const meetingStates: Record<string, CardMark | undefined> = {
  1: ['未开始', '#276EF4'], 2: ['进行中', '#FA8C16'], 3: ['已结束', '#72757F'], 4: ['已取消', '#CF1322'],
}
const summaryStates: Record<string, string | undefined> = { 0: '未填报', 1: '已填报' }

/** No tag for a code that is none. */
export const meetingMarks = (code: unknown) => [meetingStates[codeText(code)]].filter(mark => mark !== undefined)
export const summaryName = (code: unknown) => summaryStates[codeText(code)] ?? ''
