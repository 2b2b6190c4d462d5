import type { Code, MerchantTask } from '@/api/service/store-close-check'
import { asset } from '@/runtime'

export interface Status {
  value: string
  text: string
  background: string
  colour: string
}
const status = (value: string, text: string, background: string, colour: string): Status =>
  ({ value, text, background, colour })
const green = ['#E5F9F2', '#00BC88'] as const
const blue = ['#EAF2FF', '#3173F7'] as const
const amber = ['#FFF8E2', '#FFAD07'] as const

/** In the order in which filters offer them. */
export const statuses = [
  status('4', '待领取', '#F5F5F5', '#333'), status('3', '进行中', ...blue), status('5', '待审核', ...amber),
  status('1', '已完成', ...green), status('2', '已退回', '#FDEDEE', '#E35963'), status('0', '已代查', ...green),
  status('8', '已报备', ...blue), status('7', '逾期未完', ...blue), status('6', '逾期完成', ...green),
  status('9', '已完未审', ...amber),
]
/** Only the overview knows the last one. */
const worked = statuses.slice(0, -1)
export const statusOptions = (all = false) =>
  [{ value: '', text: '全部' }, ...(all ? statuses : worked).map(({ value, text }) => ({ value, text }))]
/** Nothing for a code that the page does not know. */
export const statusOf = (code: Code | undefined, all = false) =>
  (all ? statuses : worked).find(({ value }) => value === String(code))

/** Codes are compared as texts: an empty one is no 0. */
export const isOneOf = (code: Code | undefined, ...codes: string[]) => codes.includes(String(code))
const isSet = (code: Code | undefined) => code !== undefined && code !== null && code !== '' && code !== 0
/** What the user reads as the state of a shop's check. */
export const shownStatus = ({ taskStatus, taskStatus_merchant }: Partial<MerchantTask>) =>
  isSet(taskStatus_merchant) ? taskStatus_merchant : taskStatus
/** Done by somebody, in time or late. */
export const isDone = (code: Code | undefined) => isOneOf(code, '0', '1', '6')
export const isGroupDone = (code: Code | undefined) => isOneOf(code, '1', '6')

const isWaiting = ({ taskStatus_merchant }: MerchantTask) => isOneOf(taskStatus_merchant, '4')
/** Those that wait to be claimed change places among themselves, the longest wait first. */
export function inOrder(tasks: MerchantTask[] | null | undefined): MerchantTask[] {
  const waiting = (tasks ?? []).filter(isWaiting)
    .sort((one, other) => Number(other.waitForDrawTime ?? 0) - Number(one.waitForDrawTime ?? 0))
  return (tasks ?? []).map(task => (isWaiting(task) ? waiting.shift()! : task))
}

/** Whole percent. */
export const percentOf = (finished: number, all: number) => (all > 0 ? Math.floor((finished * 100) / all) : 0)

const pictures = 'common/img/bms-performance/three-levels-one-lock'
const lights: Record<string, [picture: string, text: string]> = { 1: ['redLight', '红灯'], 2: ['yellowLight', '黄灯'] }
const lightOf = (code: Code | undefined) => lights[String(code)] ?? ['greenLight', '绿灯']
export const lightPicture = (code: Code | undefined) => asset(`${pictures}/${lightOf(code)[0]}.png`)
export const lightText = (code: Code | undefined) => lightOf(code)[1]
export const lightOptions = ['', '1', '2', '3'].map(value => ({ value, text: value ? lightText(value) : '全部' }))
