import type { PendingCounts } from '@/api/service/fire-monitor'
import { buildingModules } from '@/catalogue/building-modules'
import type { Right } from '@/utils/permissions'

/** A function of the fire facilities on a home page. */
export interface FireHomeEntry {
  name: string
  /** Its picture in `iot-facility/index`. */
  icon: string
  /** Below `pages/subsystem/iot-facility`. */
  page: string
  /** The building module that it leads to. */
  type?: string
  /** Which pending items it counts, and their colour. */
  counts?: keyof PendingCounts
  color?: string
  right?: Right
  /** Opens it in another way. */
  open?: () => unknown
  /** It is about the user and not about his only building. */
  isPersonal?: boolean
}

/** These begin with the choice of a building. */
const about = (type: string, name: string, icon: string, more: Partial<FireHomeEntry> = {}): FireHomeEntry =>
  ({ name, icon, type, page: 'building-screening/building-screening', right: buildingModules[type]!.rights, ...more })
const rightsOf = (...types: string[]) => types.flatMap(type => buildingModules[type]!.rights ?? [])

export const commonEntries: FireHomeEntry[] = [
  about('fire', '火警管理', 'hjgl', { counts: 'fire', color: '#e5322d', right: rightsOf('fire', 'run_some') }),
  about('fault', '故障管理', 'gzgl', { counts: 'fault', color: '#c2620a' }),
  about('water', '水压监测', 'syjc', { counts: 'water', color: '#2160e6' }),
  about('pump', '水泵监测', 'sbjc', { counts: 'pump', color: '#0f8a5f' }),
  { name: '维保管理', icon: 'wbgl', page: 'maintenance/index', right: [
    'maintenanceTestPlanList', 'maintenanceCheckPlan', 'maintenanceReport', 'maintenanceContractList',
  ] },
  { name: '商户管理', icon: 'shgl', page: 'merchant-manage/index', right: rightsOf('merchant', 'kitchen') },
]

export const otherEntries: FireHomeEntry[] = [
  about('building', '建筑信息', 'jzxx'),
  about('Linkage', '联动信息', 'ldxx'),
  about('Supervision', '监管信息', 'jgxx'),
  { name: '考勤打卡', icon: 'kqdk', page: 'attendance/index' },
  { name: '岗位认证', icon: 'gwrz', page: 'job-certification/index' },
]
