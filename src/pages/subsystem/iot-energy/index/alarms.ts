import type { EnergyAlarm } from '@/api/service/energy-board'
import { openSheet } from '@/runtime'
import AlarmSheet from './components/alarm-sheet.vue'

export const categoryNames: Record<string, string | undefined> = {
  0: '温度异常报警', 1: '能耗异常报警', 2: '数据质量报警',
}
export const stateNames: Record<string, string | undefined> = { 1: '未修复', 2: '已修复', 3: '已过期' }

/** Shows the details of an alarm; answers whether the user has confirmed them. */
export const openAlarm = async (alarm: EnergyAlarm) => Boolean(await openSheet<boolean>(AlarmSheet, { alarm }))
