import type { DayModels, Handover } from '@/api/service/mechatronics'
import { codeText } from '@/utils/text'

/** Whether all handovers of a day were received, by "YYYYMMDD"; a day without one is missing. */
export function receivedDays(records: Handover[]) {
  const days = new Map<string, boolean>()
  for (const { handoverTime, handoverState } of records) {
    const day = codeText(handoverTime).slice(0, 8)
    if (day.length === 8) days.set(day, handoverState === '1' && days.get(day) !== false)
  }
  return days
}
/** The modes of each day of a year. */
export const modelsByDay = (item: Record<string, DayModels[] | null | undefined>) =>
  new Map(Object.values(item).flatMap(days => days ?? []).map(({ date, controlModel }) =>
    [codeText(date), controlModel ?? []]))
