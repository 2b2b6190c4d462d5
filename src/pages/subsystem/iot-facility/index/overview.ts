import { monitorOf } from '@/catalogue/fire-monitors'
import { storage } from '@/runtime'

/** What one page of the overview is about, and for which unit. */
export interface Overview {
  type: 'index' | 'supervise' | 'device' | 'maintenance'
  /** "fire" or "fault", the kind of device, or "maintenance". */
  active: string
  level: string
  orgKey: string
  orgName: string
  /** "0" what is under way, "2" what is over. */
  fireType: string
}

export const route = 'pages/subsystem/iot-facility/index/index'

export function titleOf({ type, active }: Overview) {
  if (type === 'maintenance') return '维保统计'
  if (type === 'device') return monitorOf(active)?.name ?? '智慧消防'
  return (type === 'supervise' && { fire: '火警监管', fault: '故障监管' }[active]) || '智慧消防'
}

// ---- what the pages share ------------------------------------------------------------------------------

export interface Region { regionId: string; regionName: string }
const regionsKey = '$iot-facility-index-region-list'
/** In the order in which the group's figures last came. */
export const readRegions = () => (storage.get(regionsKey) || []) as Region[]
export const keepRegions = (regions: Region[]) => storage.set(regionsKey, regions)

const fireTypeKey = '$iot-facility-index-fire-type-key'
export const readFireType = () => String(storage.get(fireTypeKey) || '0')
export const keepFireType = (fireType: string) => storage.set(fireTypeKey, fireType)
