/*
 * Puts the temperature rules into words: codes are looked up by their position in a list, and the
 * conditions of a rule are joined into one line.
 */
import type { TemperatureRule } from '@/api/service/energy'

const words = {
  type: ['全部', '制冷季', '制热季', '过渡季'],
  highOrLow: ['全部', '高温', '低温'],
  floorType: ['全部', '楼层', '主力店', '楼层单点'],
  alarmLevel: ['全部', '黄灯', '红灯'],
}
export type RuleField = keyof typeof words
/**
 * A missing code becomes -1 and so 未知. Left as null, it would turn into 0 and read 全部.
 */
export const ruleWord = (field: RuleField, code: unknown) => words[field][Number(code ?? -1)] ?? '未知'

const signs: Record<string, string | undefined> = { eq: '=', gt: '>', lt: '<', egt: '≥', elt: '≤' }
/** Any one of its conditions raises the alarm. */
export function ruleText({ alarmLevel, ruleDetailVoList }: TemperatureRule) {
  if (!ruleDetailVoList?.length) return '-'
  // An operator that isn't in `signs` is written as it came.
  const conditions = ruleDetailVoList.map(({ ruleLogical, tempData, temDuration }) =>
    `${signs[ruleLogical] ?? ruleLogical}${tempData}℃ 持续${temDuration}min`)
  return `${ruleWord('alarmLevel', alarmLevel)}:${conditions.join(';或者')};`
}
