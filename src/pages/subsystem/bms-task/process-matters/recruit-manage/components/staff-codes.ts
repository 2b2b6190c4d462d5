import { codeText } from '@/utils/text'

/** The codes of a staff file. */
export const agreements: Record<string, string | undefined> = { 0: '否', 1: '是', 2: '不涉及' }
export const dispatches: Record<string, string | undefined> = { 1: '是', 2: '否' }
const dutyColours: Record<string, string | undefined> = { 1: '#6292fe', 2: '#FB9325', 3: '#EA5757', 4: '#979797' }
export const dutyColour = (status: unknown) => dutyColours[codeText(status)]
