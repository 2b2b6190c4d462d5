import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { approverProblem, endProblem, startProblem } from './permit-types'

beforeAll(() => void vi.useFakeTimers({ now: new Date('2026-12-22T15:00:00') }))
afterAll(() => void vi.useRealTimers())

const late = '默认不加急情况下，计划开始时间应只能选择2日后的时间'
const early = '甲类动火作业需提前2日申请'
const long = '动火时间不得超过8小时'

test.each<[type: string, urgent: string, start: string, end: string, atStart?: string, atEnd?: string]>([
  ['乙类', '否', '12-23 23:59', '12-24 01:00', late],
  ['乙类', '否', '12-24 00:00', '12-24 08:00'],
  ['乙类', '是', '12-22 16:00', '12-22 18:00'],
  ['甲类其他', '是', '12-23 23:59', '12-24 01:00', early],
  ['甲类不可燃幕墙', '', '12-24 00:00', '12-24 08:01', long, long],
  ['别的', '否', '12-22 16:00', '12-22 18:00'],
  ['乙类', '是', '12-22 14:59', '12-22 14:58', '计划开始时间不能小于当前时间', '计划结束时间不能小于当前时间'],
  ['乙类', '否', '12-26 10:00', '12-26 09:00', '结束时间应该大于开始时间', '结束时间应该大于开始时间'],
])('%s, urgent %s, from %s to %s', (workPermitType, urgent, start, end, atStart, atEnd) => {
  const plan = { workPermitType, urgent, planWorkStartTime: `2026-${start}`, planWorkEndTime: `2026-${end}` }
  expect([startProblem(plan), endProblem(plan)]).toEqual([atStart, atEnd])
})

test('each permit type names its approvers', () => {
  expect([['乙类', 3], ['甲类其他', 3], ['甲类不可燃幕墙', 4], ['禁忌动火(可燃幕墙)', 6], ['别的', 1]].map(
    ([type, count]) => approverProblem(type as string, count as number),
  )).toEqual([undefined, undefined, undefined, undefined, undefined])
  expect(approverProblem('禁忌动火(可燃幕墙)', 5)).toBe(
    '作业许可证类型为禁忌动火(可燃幕墙)审批人需包含：责任部门经理、门店工程副总、门店总经理、城市公司工程物业副总、城市公司总经理、大区分管工程物业副总裁',
  )
})
