import type { ExecutePlan } from './security-check-records'

/** The plan behind a punishment, and who answers for it. */
export type PunishedCheck = Pick<
  ExecutePlan,
  | 'inspectedTimeSlotStart'
  | 'inspectedTimeSlotEnd'
  | 'inspectedType'
  | 'checkTypeCluster'
  | 'inspectedWay'
  | 'inspectedByName'
  | 'plazaName'
> & { rectifyPositionName: string; rectifyUserName: string }

/** A danger that a check should have found. */
export interface MissedDanger {
  positionType: string
  location: string
  inspectedType: string
  checkTypeCluster: string
  checkPlanName: string
  checkItem: string
  isDanger: string
  dangerDescribe: string
  checkUserName: string
  checkTime: string
  assessmentLabelName: string
  isFind: string
  inspectedTimeSlotStart: string
  inspectedWay: string
}

/** The letter to the plaza that was checked. */
export interface CheckReport {
  id: string
  reportName: string
  /** The plan. */
  refId: string
  inspectedDept: string
  inspectedByName: string
  inspectedTimeStart: string
  inspectedTimeEnd: string
  checkedUnitName: string
  contentScopeName?: string | null
  inspectedType: string
  inspectedWay: string
  /** JSON text: a list with one record of levels and their numbers of dangers. */
  dangerLevelCount: string
  /** JSON text of names. */
  dangerDept: string
  dangerDeptCount: number
  dangerPostCount: number
  safetyItemMajorCount: number
  safetyItemCount: number
  lastRectifyDate: string
  inspectedUnitName: string
  reportCreateDate: string
  editorDeptFullName: string
  editorByName: string
  /** These are JSON texts of people. */
  approvedByName: string
  contactByName: string
  copyByName: string
}

/** Who signs a check's list of dangers; all JSON texts of lists. */
export interface ExecutionReport {
  id: string
  refId: string
  approvedByName: string
  confirmFile: string
  managerConfirmFile: string
}
