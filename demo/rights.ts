import type { Account } from './people.ts'

/** Permission codes by area; an account holds whole areas. */
const areas = {
  danger: ['dangerFilling', 'dangerManager'],
  dangerStatistics: ['importantDangerStatistics', 'dangerCheat'],
  fire: [
    'firePendingList', 'firePendingFillingList', 'fireCompletedList', 'fireDealingList', 'fireRunPhotoFeedback',
    'fireRunFeedbackList', 'fireRunDealingList',
  ],
  water: [
    'waterAbnormalPendingList', 'waterAbnormalProcessedList', 'waterAbnormaldealing', 'waterPressList',
    'waterLevelList',
  ],
  pump: [
    'waterPumpAbnormalPendingList', 'waterPumpAbnormalProcessedList', 'waterPumpAbnormaldealing', 'waterPumpList',
    'water_b_unusual_finish_detail',
  ],
  building: [
    'building', 'buildingInfo', 'buildingInfoEdit', 'buildingPointsAdministration', 'buildingPointsList',
    'buildingToBeCompletedList', 'buildinglinkageList', 'buildingRegulatoryList',
  ],
  merchant: [
    'merchantClose', 'merchantEquipmentAbnormality', 'merchantAllEquipment', 'storeOpeningAbnormality',
    'kitchenAllEquipment', 'kitchenEquipmentAbnormality', 'kitchenEquipmentAlarm',
  ],
  maintenance: [
    'maintenanceTestPlanList', 'maintenanceCheckPlan', 'maintenanceReport', 'maintenanceTestPlanMaintenance',
    'maintenanceContractList', 'maintenanceOverdueList', 'maintenanceContracAdd',
    'maintenanceSceneAppointment', 'maintenanceSceneDetail', 'maintenanceSceneTest', 'maintenanceLinkageAppointment',
    'maintenanceLinkageDetail', 'maintenanceTemporaryAppointment', 'maintenanceTemporaryDetail',
  ],
  attendance: ['attendance'],
}
type Area = keyof typeof areas
const all = Object.keys(areas) as Area[]

const areasOf: Record<string, Area[]> = {
  admin: all,
  manager: all,
  worker: ['danger', 'fire', 'water', 'pump', 'building'],
  '13900000000': ['fire', 'water', 'pump', 'building', 'merchant', 'maintenance', 'attendance'],
}

export const rightsOf = ({ account }: Account) => (areasOf[account] ?? []).flatMap(area => areas[area])
