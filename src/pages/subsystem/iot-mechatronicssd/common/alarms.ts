import type { AlarmFilter, MachineAlarm } from '@/api/service/mechatronics'
import { toDate } from '@/utils/dates'
import { isEmptyValue } from '@/utils/fields'

export const red = '#f25555'
export const orange = '#ff7d0f'
export const green = '#00bd87'

/** By the text of the level. */
const levelColours: Record<string, string | undefined> = { 严重: red, 较重: orange, 一般: green }
export const levelColour = ({ levelName }: Partial<MachineAlarm>) => levelColours[levelName ?? ''] ?? '#6a7280'

/** An alarm is untreated, in hand or over by itself. */
export const stateColour = ({ treatState }: MachineAlarm) => [red, orange, green][Number(treatState) - 1]

export interface ListFilter extends AlarmFilter {
  /** The oldest first. */
  asc?: boolean
}
/** Only what is set is sent; 0 is a value. */
export const filled = ({ asc: _, ...filter }: ListFilter): AlarmFilter =>
  Object.fromEntries(Object.entries(filter).filter(([, value]) => !isEmptyValue(value)))

/** "49:05:09" for two days and an hour. */
export function durationOf({ triggerTime, endTime }: Partial<MachineAlarm>, isOver: boolean): string {
  if (!triggerTime || (isOver && !endTime)) return '-'
  const seconds = toDate(isOver ? endTime : undefined).diff(toDate(triggerTime), 'second')
  if (Number.isNaN(seconds)) return '-'
  const two = (value: number) => String(value).padStart(2, '0')
  const passed = Math.max(0, seconds)
  return `${Math.floor(passed / 3600)}:${two(Math.floor(passed / 60) % 60)}:${two(passed % 60)}`
}
