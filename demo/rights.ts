/*
 * Records which account holds which permission codes, and refuses requests that lack one. grant
 * fills held, first for the accounts below as soon as the module loads; rightsOf reads it, and
 * demand throws when the code is not among the result. Rights only grow here: no function takes a
 * code away.
 */
import type { Account } from './people.ts'
import { refuse } from './service.ts'

const held: Record<string, Set<string>> = {}

/** Gives permission codes to accounts; headquarters hold all. */
export function grant(codes: string[], ...to: string[]) {
  // 'admin' joins each call, so it ends up with every code granted to anybody. The Set absorbs
  // codes granted twice.
  for (const account of ['admin', ...to]) codes.forEach(code => (held[account] ??= new Set()).add(code))
}
/**
 * Builds a new array, so callers cannot change held through it. An account without grants gets an
 * empty one, and demand then refuses it any code.
 */
export const rightsOf = ({ account }: Account) => [...(held[account] ?? [])]
/** Stops a request of somebody who lacks a right. */
export function demand(user: Account, code: string, refusal = '您没有该操作的权限') {
  if (!rightsOf(user).includes(code)) throw refuse(refusal)
}

const areas = {
  danger: ['dangerFilling', 'dangerManager'],
  dangerStatistics: ['importantDangerStatistics', 'dangerCheat'],
  fire: [
    'firePendingList', 'firePendingFillingList', 'fireCompletedList', 'fireRunPhotoFeedback', 'fireRunFeedbackList',
    'firePictureList',
  ],
  fireHandling: ['fireDealingList', 'fireRunDealingList'],
  water: [
    'waterAbnormalPendingList', 'waterAbnormalProcessedList', 'waterAbnormaldealing', 'waterPressList',
    'waterLevelList',
  ],
  pump: [
    'waterPumpAbnormalPendingList', 'waterPumpAbnormalProcessedList', 'waterPumpAbnormaldealing', 'waterPumpList',
    'water_b_unusual_finish_detail',
  ],
  building: [
    'building', 'buildingInfo', 'buildingPointsAdministration', 'buildingPointsList',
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
  buildingEdit: ['buildingInfoEdit'],
  attendance: ['attendance'],
}

// Takes all areas, so one added above reaches manager and admin by itself, while other accounts
// need it named in a grant below. dangerStatistics is named in neither of those.
grant(Object.values(areas).flat(), 'manager')
const { danger, fire, fireHandling, water, pump, building, buildingEdit, merchant, maintenance, attendance } = areas
grant([danger, fire, fireHandling, water, pump, building].flat(), 'worker')
grant([fire, water, pump, building, buildingEdit, merchant, maintenance, attendance].flat(), '13900000000')
