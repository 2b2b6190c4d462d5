import type { PermitApplication } from '@/api/service/fire-operation'
import { toDate } from '@/utils/dates'

/** Who approves a permit, in this order. */
const approvers = ['责任部门经理', '门店工程副总', '门店总经理', '城市公司工程物业副总', '城市公司总经理', '大区分管工程物业副总裁']

/** What each permit type asks for. */
const permitTypes = [
  { name: '乙类', isClassA: false, approvers: 3 },
  { name: '甲类其他', isClassA: true, approvers: 3 },
  { name: '甲类不可燃幕墙', isClassA: true, approvers: 4 },
  { name: '禁忌动火(可燃幕墙)', isClassA: true, approvers: 6 },
]
export const isClassA = (type = '') => permitTypes.some(({ name, isClassA }) => isClassA && name === type)

/** What speaks against so many approvers; nothing where the type does not say. */
export function approverProblem(type: string, count: number) {
  const wanted = permitTypes.find(({ name }) => type.includes(name))
  return wanted && wanted.approvers !== count
    ? `作业许可证类型为${wanted.name}审批人需包含：${approvers.slice(0, wanted.approvers).join('、')}`
    : undefined
}

export const mobilePattern = /^1[3456789]\d{9}$/
export const mobileProblem = (number: unknown) => !mobilePattern.test(String(number)) && '请输入正确的手机号'

type Plan = Pick<PermitApplication, 'planWorkStartTime' | 'planWorkEndTime' | 'workPermitType' | 'urgent'>

const longest = 8 * 3600
const isTooLong = ({ planWorkStartTime: start, planWorkEndTime: end }: Plan) =>
  Boolean(start && end) && toDate(end).diff(toDate(start), 'second') > longest
const isReversed = ({ planWorkStartTime: start, planWorkEndTime: end }: Plan) =>
  Boolean(start && end) && toDate(start).isAfter(toDate(end))
const isPast = (time: string) => time !== '' && toDate(time).isBefore(toDate())

export function endProblem(plan: Plan) {
  if (isPast(plan.planWorkEndTime)) return '计划结束时间不能小于当前时间'
  if (isReversed(plan)) return '结束时间应该大于开始时间'
  if (isTooLong(plan)) return '动火时间不得超过8小时'
}

export function startProblem(plan: Plan) {
  const { planWorkStartTime: start, workPermitType, urgent } = plan
  if (isPast(start)) return '计划开始时间不能小于当前时间'
  if (isReversed(plan)) return '结束时间应该大于开始时间'
  if (start && !toDate(start).isAfter(toDate().add(1, 'day'), 'day')) {
    if (workPermitType === '乙类' && urgent === '否') return '默认不加急情况下，计划开始时间应只能选择2日后的时间'
    if (isClassA(workPermitType)) return '甲类动火作业需提前2日申请'
  }
  if (isTooLong(plan)) return '动火时间不得超过8小时'
}
