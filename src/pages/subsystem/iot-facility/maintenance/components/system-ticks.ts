import { reactive } from 'vue'
import { openSheet } from '@/runtime'
import SystemSheet from './system-sheet.vue'

export interface SystemOption {
  id: number | string
  label: string
}
/** What is ticked, in the order in which it was; the page keeps it for the next opening. */
export interface SystemTicks {
  ids: SystemOption['id'][]
  isAll: boolean
}
export const newTicks = (ids: SystemTicks['ids'] = []): SystemTicks => reactive({ ids, isAll: false })
export const tickSystems = (ticks: SystemTicks, ids: SystemTicks['ids'], isAll = ticks.isAll) =>
  void Object.assign(ticks, { ids, isAll })

interface SystemChoice {
  title: string
  options: SystemOption[]
  /** Always among them. */
  fixed?: SystemOption['id'][]
  ticks: SystemTicks
}
/** The systems that the user has submitted; nothing when he closes the sheet. */
export const pickSystems = (choice: SystemChoice) =>
  openSheet<SystemOption[]>(SystemSheet, choice, { firm: true })
