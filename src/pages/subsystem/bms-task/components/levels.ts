import { asset } from '@/runtime'
import { codeText } from '@/utils/text'

const levels = {
  3: { name: '甲', picture: 'leveljia', colour: '#EA5757' },
  2: { name: '乙', picture: 'levelyi', colour: '#FE8511' },
  1: { name: '丙', picture: 'levelbing', colour: '#276EF4' },
}
const known = (code: unknown) => levels[codeText(code) as unknown as keyof typeof levels] as
  | (typeof levels)[keyof typeof levels]
  | undefined

/** Of tasks and reports, by code; whatever is none of them looks like 丙. */
export const levelOf = (code: unknown) => known(code) ?? levels[1]
/** '' for a code that is none. */
export const levelName = (code: unknown) => known(code)?.name ?? ''
export const levelPicture = (code: unknown) => asset(`common/img/bms-task/${levelOf(code).picture}.png`)
/** The highest first. */
export const levelOptions = [3, 2, 1].map(code => ({ value: String(code), text: levelName(code) }))
