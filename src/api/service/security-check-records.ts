// ---- plans -------------------------------------------------------------------------------------------

/** Waiting, running (on the phone, at the desk), changing, being cancelled, done, cancelled, not started. */
export type PlanState = 'dqd' | 'zxz' | 'zxzpc' | 'sqz' | 'cxz' | 'ywc' | 'ycx' | 'wks'

/** A plan of a security check as it is carried out. People are ids and names joined by commas. */
export interface ExecutePlan {
  id: string
  /** The key that `getExecutePlan` and its history are asked by. */
  pkId: string
  checkPlanName: string
  plaza: string
  plazaName: string
  regionName: string
  cityName: string
  executeCheckStatus: PlanState
  /** Filled while an application to change or cancel the plan is under approval. */
  checkingUpdateOrCancel?: string
  checkTypeCluster: string
  /** Its check type … */
  inspectedType: string
  /** … and check way; the latter's name is added by `my-check`. */
  inspectedWay: string
  inspectedWayName?: string
  inspectedBy: string
  inspectedByName: string
  participant?: string
  participantName?: string
  inspectedTimeSlotStart: string
  inspectedTimeSlotEnd: string
  executeTimeStart?: string
  executeTimeEnd?: string
  /** A percentage. */
  checkProcess?: string
  /** In the lists of all plans: "1" when the user takes part. */
  addToCheckStatus?: string
}

export interface PlanConfirmation {
  id: string
  executeTimeStart: string
  executeTimeEnd: string
  adjustInstructions: string
  dangerUnit: string
  dangerUnitName: string
  participant?: string
  participantName?: string
}
export type Participants = { id: string; participant: string; participantName: string }

/** An application to cancel a plan … */
export interface PlanCancellation {
  id: string
  inspectedWay: string
  checkedUnit: string
  checkedUnitName: string
  adjustInstructions: string
  approvedBy: string
  /** JSON text of one `{ id, name }`. */
  approvedByName: string
}
/** … or to change it. */
export interface PlanChange extends PlanCancellation {
  plaza: string
  plazaName: string
  inspectedTimeSlotStart: string
  inspectedTimeSlotEnd: string
  participant?: string
  participantName?: string
}

export interface PlanCount {
  unit: string
  unitName: string
  doingNum: number
  doneNum: number
}

// ---- positions and what is checked there -----------------------------------------------------------------

/** A position type of a plan with its progress. */
export interface PlanPosition {
  id: string
  positionType: string
  positionTypeCode: string
  /** Done and total, joined by a slash. */
  checkProcess: string
  /** Of the whole plan, a percentage. */
  totalProcess: string
  questionNum: number
  checkContentColor?: string
  /** 3: shown grey. */
  sortStatus?: number
}

export interface CheckPosition {
  id: string
  /** Begins with the floor. */
  name: string
  floorName: string
  merchantId?: string
  merchantName?: string
  /** "1" checked with all contents in this round, "2" with some. */
  checkedMark?: string
  /** "1": locked until the round ends. */
  lockMark?: string
  /** "1": due for a review. */
  reviewedRecordMark?: string
  spacePositionTypeCode: string
}
export interface CheckFloor {
  floorId: string
  floorName: string
  /** "1": checked under half coverage. */
  type: string
  locationList: CheckPosition[] | null
}

/** A position as its code describes it. */
export interface LocationDetail {
  id: string
  name?: string
  type?: string
  spaceType: string
  spaceTypeName: string
  merchantId?: string
  merchantName?: string
  infos: { projectId: string; fullcodePath: string } | null
}
/** A position as its beacon describes it. */
export interface BeaconPosition {
  id: string
  name: string
  merchantId?: string
  merchantName?: string
  btMajor?: number | string
  btMinor?: number | string
}

export type SignWay = 'bluetooth' | 'photo' | 'remote' | 'scan'
export type SignIn = {
  signWay: SignWay
  user: string
  userName: string
  checkPlan: string
  checkContent: string
  /** JSON text of the beacon. */
  bluetooth?: string
}

/** One thing to check at every position of a type. */
export interface CheckContent {
  id: string
  checkItem: string
  /** Positions done and their total, joined by a slash; may be empty … */
  checkProcess?: string
  /** … and this is the total then. */
  checkNum?: number | string
  /** JSON text of the positions already checked. */
  checkLocationRecords?: string
  checkScope?: string
  /** Joined by ";". */
  checkItemPoint?: string
  /** Classifications: a number, "/", and the rest. */
  checkDangers?: string[] | null
  checkContentColor?: string
}
export type ContentMark = Pick<CheckContent, 'id'> & { checkLocationRecords: string; checkProcess: string }

/** A check item at a position type, with the dangers found. */
export interface CheckItemProgress {
  positionType: string
  checkItem: string
  checkProcess: string
  checkContentColor?: string
  children?: FoundDanger[] | null
}
export interface FoundDanger {
  riskAddress?: string
  riskTail?: string
  riskDescribe: string
  /** JSON text of stored files. */
  riskImages?: string | null
}
/** Dangers grouped by position type or classification, and then by place. */
export interface DangerGroup {
  positionType?: string
  riskType?: string
  children: { riskAddress?: string; riskTail?: string; questionNum: number; children: FoundDanger[] }[]
}

export interface PlanDanger {
  checkContentId: string
  checkedUnit: string
  checkedUnitName: string
  deleted: string
  positionType: string
  riskAddressCode: string
  riskDescribe: string
  riskImages: string
  refId: string
  riskTail: string
  riskNo: string
  assessmentLabel: string
  assessmentLabelName: string
  riskLevel: string
  riskLevelName: string
  riskType: string
  riskTypeName: string
  riskItemAttr: string
  riskItemAttrName: string
  riskStatic: string
  riskStaticId: string
  /** "1": found at no position. */
  isNoPoint?: string
}
export type DangerPhotos = { id: string; riskImages: string }

export interface OtherItem {
  refId: string
  positionType: string
  positionTypeCode: string
  /** JSON text of one record. */
  checkLocationRecords: string
  checkItem: '其他'
  checkedUnit: string
  checkedUnitName: string
}

export interface HistoryRisk {
  fillUserName: string
  checkTypeName: string
  checkTime: string
  riskDescribe: string
}

// ---- fire-alarm tests --------------------------------------------------------------------------------------

export interface TestedAlarm {
  id: string
  buildingName: string
  /** "0" a fire alarm, "6" an early warning. */
  infoType: string
  fireTypeVal?: string
  pointCode: string
  pointDesc: string
  devTypeName: string
  lastTime: string
  pointId: string
  vekPointId: string
}
export interface AlarmTest {
  /** Of the record that this one replaces. */
  id?: string
  checkPosition: string
  fireAlarmDesc: string
  alarmDate: string
  inspectedBy: string
  inspectedByName: string
  /** "1" correct, "0" wrong description, "2" bound to the wrong place. */
  isCorrected: '0' | '1' | '2'
  piazza: string
  piazzaName: string
  refId: string
  pointId: string
  vekPointId: string
  spaceId: string
}
