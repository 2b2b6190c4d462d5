import { openPage, storage, toast } from '@/runtime'
import { hasMenuAuth } from '@/utils/permissions'

export interface Building {
  buildingId: string
  buildingName: string
  /** Pending items of the module that a list is about. */
  count?: number
}

interface BuildingModule {
  /** How the list of buildings names the module whose pending items it counts. */
  module: string
  /** What those items are called. */
  label?: string
  /** Buildings are listed without the sum of these items … */
  noSum?: boolean
  /** … or without any count. */
  noCounts?: boolean
  /** The module's page for one building. */
  page: string
  /** Any one of these codes will do. */
  rights?: string[]
  /** The page reads the building from this key. */
  storedAs?: string
}

/** The modules of the fire facilities, each of which is about one building. */
export const buildingModules: Record<string, BuildingModule> = {
  fire: {
    module: '0', label: '今日待处理火警', page: 'fire-alarm/index',
    rights: ['firePendingList', 'firePendingFillingList', 'fireCompletedList'],
  },
  fault: { module: '1', label: '今日待处理故障', page: 'fault/index' },
  water: {
    module: '2', label: '今日待处理异常', page: 'water/index',
    rights: ['waterAbnormalPendingList', 'waterAbnormalProcessedList', 'waterPressList', 'waterLevelList'],
  },
  pump: {
    module: '3', label: '今日待处理异常', page: 'water-pump/index',
    rights: ['waterPumpAbnormalPendingList', 'waterPumpAbnormalProcessedList', 'waterPumpList'],
  },
  failurePending: { module: '4', label: '今日待处理故障', page: 'fault/index' },
  building: { module: '4', noCounts: true, page: 'architecture/index', rights: ['building'] },
  run_some: {
    module: '5', label: '当前待反馈', noSum: true, page: 'fire-alarm/run-some',
    rights: ['fireRunPhotoFeedback', 'fireRunFeedbackList'],
  },
  merchant: {
    module: '5', label: '今日待处理异常报警', page: 'merchant/index',
    rights: ['merchantClose', 'merchantEquipmentAbnormality', 'merchantAllEquipment'], storedAs: 'merchant',
  },
  kitchen: {
    module: '6', page: 'merchant-manage/kitchen',
    rights: ['kitchenAllEquipment', 'kitchenEquipmentAbnormality', 'kitchenEquipmentAlarm'], storedAs: 'kitchen',
  },
  // Nobody counts the records of these for all buildings.
  Linkage: {
    module: '0', noSum: true, page: 'linkage-info/linkage', rights: ['buildinglinkageList'], storedAs: 'linkInfo',
  },
  Supervision: {
    module: '3', noSum: true, page: 'info/supervision', rights: ['buildingRegulatoryList'], storedAs: 'linkInfo',
  },
}

/** Opens a module's page for one building, if the user may see it. */
export function openBuildingModule(type: string, building: Building) {
  const target = buildingModules[type]
  if (!target) return
  if (!hasMenuAuth(target.rights)) return toast('联系管理员配置权限菜单')
  if (target.storedAs) storage.set(target.storedAs, building)
  return openPage(`pages/subsystem/iot-facility/${target.page}`, {
    id: building.buildingId, name: building.buildingName,
  })
}
