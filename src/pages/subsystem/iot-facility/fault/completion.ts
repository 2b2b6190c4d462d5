import type { RepairDevice } from '@/api/service/fault'

/** How a repair was completed, as it is being typed. */
export interface CompletionDraft {
  comment: string
  devices: Required<RepairDevice>[]
}
export const emptyDevice = (): Required<RepairDevice> => ({ devName: '', devCount: '', devPrice: '' })
export const emptyCompletion = (): CompletionDraft => ({ comment: '', devices: [] })
