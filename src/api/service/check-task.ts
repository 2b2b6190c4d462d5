import { get, postJson } from '@/api/http'

/** A patrol test task, as the lists have it. */
export interface CheckTaskRow {
  id: string
  taskName: string
  /** The user may give it to others. */
  allotFlag?: boolean
  pointNum: number
  donePointNum: number
  /** Further checkers, ids and names joined by commas. */
  otherPerson?: string
  otherPersonName?: string
  /** The plaza. */
  piazza: string
  /** Its alarms are checked against the plaza's ledger. */
  isWhtiePiazzaFlag?: boolean
  taskStatusName: string
  startTime?: string
  endTime?: string
  piazzaName?: string
  executorName?: string
}

export interface TaskListReply {
  count: number
  taskList: CheckTaskRow[]
  isAllotPerson?: boolean
}
/** 0 to claim, 1 to do, 2 done. */
export type TaskType = '0' | '1' | '2'

/** How many tasks are due when, of a plaza or of all below a unit. */
export interface TaskCounts {
  todayNum: number
  threeNum: number
  uncompleteOverTimeNum: number
  uncompleteAllNum: number
  completeOnTimeNum: number
  completeOverTime: number
}
export type DueState =
  'today' | 'three' | 'uncompleteOverTime' | 'uncompleteAll' | 'completeOnTime' | 'completeOverTime'

export interface TaskStatistics extends TaskCounts {
  /** 3 a region, 2 a city company, 1 a plaza. */
  level: string
  orgId: string
  orgName: string
}

export interface StatisticsQuery {
  region: string
  city: string
  piazza: string
  startTime?: string
  endTime?: string
  type?: DueState | ''
  taskName?: string
  executor?: string
}

export interface TaskFloor {
  floor: string
  floorName: string
  pointNum: number
  checkedPointNum: number
}
export interface TaskSummary {
  taskName: string
  startTime: string
  endTime: string
  /** "space": points are done by their control items; "device": by their devices. */
  objectType: string
  pointNum: number | string
  checkedPointNum: number
  deviceNum: number
  checkedDeviceNum: number
  problemNum: number | string
  /** "2" done. */
  taskStatus: string
  piazzaName: string
  floorList: TaskFloor[]
}
export interface TaskPoint {
  point: string
  pointName: string
  signStatus: boolean | number | string
  isTesting?: boolean
  deviceNum: number
  checkedDeviceNum: number
  controlItemNum: number
  checkControlItemNum: number
  problemNum: string
  devList?: { device: string; testEndTime?: string }[] | null
}

export interface SpaceRecord {
  id: string
  localName: string
  btMinor?: number | string
}

export interface PointKey {
  taskId: string
  pointId: string
}
/** How the user showed that he is there. */
export type SignIn =
  | { objType: 'equipment'; deviceId: string }
  | { objType: 'image'; signImage: string }
  | { objType: 'snap' | 'bluetooth' }

/** What is checked at a point: an event with its devices. */
export interface ControlEvent {
  controlEventId: string
  controlItem: string
  /** "0" while the alarm test runs. */
  isTestEnd: string
  addressIf: string
  warnStartTime?: string
  warnEndTime?: string
  deviceList: { device: string; deviceName: string }[]
}
export interface ControlItem {
  id: string
  controlName: string
  /** "1" normal, "0" abnormal, anything else: not judged yet. */
  patrolResult?: string | null
  /** JSON text of further values. */
  extendJson?: string | null
  /** "1": asks for a photo, a video, a check of the alarm's address. */
  imageIf?: string
  videoIf?: string
  addressIf?: string
  imageUrl?: string | null
  videoUrl?: string | null
  ifcheck?: string | boolean | null
}
type ItemChange = { patrolResult?: string | number; extendJson?: string; imageUrl?: string; videoUrl?: string }

export interface PointDevice {
  id: string
  parentId?: string
  name: string
  /** "1": has alarmed. */
  status: string
  alarmPointList?: { pointNumber: string }[] | null
}
export interface TestAlarm {
  id: string
  pointCode: string
  pointDesc: string
  lastTime: string
  controlItemName: string
  /** Its point in the plaza's ledger; empty when that lacks it. */
  vekPointId?: string
  isNeedRelated?: string | number
}
export interface AlarmPoint {
  equipmentId?: string
  /** The space in which that equipment stands. */
  compartmentId?: string
}

export interface ProblemDetail {
  /** The unit whose departments and people may be made responsible. */
  refId?: string
  updateTime?: string
  executor?: string
  executorName?: string
  pointName?: string
  controlItemName?: string
}
export interface Problem {
  rectifyDate: string
  dutyDept: string
  dutyDeptName: string
  dutyPerson: string
  dutyPersonName: string
  describe: string
  riskImage: string
  taskId?: string
  id?: string
  fillUser?: string
  fillUserName?: string
  fillTime?: string
  merchant?: string
  merchantName?: string
}
export interface PointRisk {
  fillUserName: string
  checkClassifyName: string
  checkTime: string
  riskDescribe: string
}
export interface BusinessRisk {
  id: string
  riskDescribe: string
  checkTime: string
  riskStatusName: string
  addressCodeName: string
}

const app = '/api/api-security-duty-app/securityDuty/app/duty/appCheckTask'
const core = '/api/api-security-duty-core/securityDuty/core/duty'
const space = '/api/api-base-data/baseData/space/info'

export const checkTaskApi = {
  // Lists, and who does what
  getTaskList(type: TaskType, pageSize: number, pageNo: number, taskName = '', startTime = '', endTime = '') {
    const filters = Object.entries({ taskName, startTime, endTime }).filter(([, value]) => value !== '')
    const query = [['type', type], ['pageSize', pageSize], ['pageNo', pageNo], ...filters]
    return get<TaskListReply, []>(
      `${app}/getTaskList?${query.map(pair => pair.map(encodeURIComponent).join('=')).join('&')}`
    )()
  },
  acceptTask: postJson<unknown,
    [claim: { taskId: string; userId?: string; userName?: string }]>(`${app}/acceptTask`),
  distributeTask: postJson<unknown,
    [gift: { idList: string[]; dutyUser: string; dutyUserName: string }]>(`${app}/distributeTask`),
  taskTransferTo: postJson<unknown,
    [transfer: { id: string; executor: string; executorName: string; executorNo?: string }]>(`${app}/taskTransferTo`),
  addCheckPerson: postJson<unknown,
    [checkers: { id: string; otherPerson: string; otherPersonName: string }]>(`${app}/addCheckPerson`),
  taskCancle: postJson<unknown, [task: { id: string }]>(`${app}/taskCancle`),
  taskRemark: get<unknown, [taskId: string]>(`${app}/taskRemark?taskId={taskId}`),
  appTaskStatics: postJson<TaskStatistics[], [query: StatisticsQuery]>(`${core}/appCheckTask/appTaskStatics`),
  appTaskSelect: postJson<CheckTaskRow[], [query: StatisticsQuery]>(`${core}/appCheckTask/appTaskSelect`),
  appTaskCount: postJson<TaskCounts[], [query: StatisticsQuery]>(`${core}/appCheckTask/appTaskCount`),

  // Points, and signing in at them
  getPointsInfoBytaskId: get<TaskSummary | null, [taskId: string]>(`${app}/getPointsInfoBytaskId?taskId={taskId}`),
  getPointsInfoByFloorId: postJson<TaskPoint[],
    [taskId: string, floor: string]>(`${app}/getPointsInfoByFloorId`, (taskId, floor) => ({ taskId, floor })),
  getMerchantPositionByQRCode: get<{ objType: string; id: string }[],
    [code: string]>(`${space}/getMerchantPositionByQRCode?QRCode={code}`),
  getAllAddressPoint: postJson<string[], [point: { point: string; taskId: string }]>(`${app}/getAllAddressPoint`),
  setSignRecord: postJson<unknown, [record: PointKey & SignIn]>(`${app}/setSignRecord`),
  getSpaceInfoById: get<SpaceRecord[], [ids: string]>(`${space}/getByIds?ids={ids}`),
  getShopByIds: get<SpaceRecord[], [ids: string]>(`${space}/getByIds?ids={ids}`),
  getProjectIdByOrgIdList: postJson<Record<string, string | undefined>,
    [orgId: string]>(`${space}/getProjectIdByOrgIdList?orgId={orgId}`),
  patrolTaskUpdatePoint: postJson<string,
    [taskId: string]>(`${core}/dutyPatrolTask/updatePoint`, id => ({ id })),
  /** Refused, it says what is missing in the refusal's data, one reason a line. */
  completeTaskCheck: get<unknown, [taskId: string]>(`${app}/completeTaskCheck?taskId={taskId}`, { repeatable: false }),

  // Control items, devices and test alarms of a point
  getTaskDetail: postJson<ControlEvent[], [point: PointKey]>(`${app}/getTaskDetail`),
  getTaskDetailControlItem: postJson<ControlItem[],
    [device: PointKey & { deviceId: string; eventId: string }]>(`${app}/getTaskDetailControlItem`),
  getControlItemList: postJson<ControlItem[],
    [device: PointKey & { device?: string }]>(`${app}/getControlItemList`),
  patrolControlItem: postJson<unknown, [change: { id: string } & ItemChange]>(`${app}/patrolControlItem`),
  completePointCheck: postJson<unknown, [point: PointKey & { deviceId: '' }]>(`${app}/completePointCheck`),
  getDevList: postJson<PointDevice[], [point: { point: string; taskId: string }]>(`${app}/getDevList`),
  saveDevCheckStatus: postJson<unknown,
    [check: { devId: string; devPoint: string; checkStatus: '0' | '1' } & PointKey]>(`${app}/saveDevCheckStatus`),
  checkAddressCode: postJson<unknown, [check: { id: string; addressRecord: string }]>(`${app}/checkAddressCode`),
  /** The names of these two are crossed with their addresses. */
  getTestWarningOld: postJson<TestAlarm[], [query: PointKey & {
    startTime: string; endTime: string; pageNo: number; pageSize: number
  }]>(`${app}/getTestWarning`),
  getTestWarning: postJson<unknown, [query: object]>(`${app}/getTestWarningNew`),
  setWarnTimeCheck: postJson<unknown, [taskId: string]>(`${app}/setWarnTimeCheck`, taskId => ({ taskId })),
  setWarnTime: postJson<unknown,
    [test: PointKey & { warnStartTime: string; warnEndTime: string }]>(`${app}/setWarnTime`),
  endTaskTest: ({ taskId, pointId }: PointKey) => endTaskTest(taskId, pointId),
  getAlarmPointById: postJson<AlarmPoint | null, [id: string, type: 'equipment' | 'point']>(
    '/api/api-baseData/baseData/core/dwsAlarmPoint/getAlarmPointByIdAndType?id={id}&type={type}',
  ),

  // Problems and dangers
  getProblemDetail: postJson<ProblemDetail | null, [id: string]>(`${app}/getProblemDetail?id={id}`),
  saveProblem: postJson<unknown, [problem: Problem]>(`${app}/saveProblem`),
  getRiskList: get<PointRisk[], [addressCode: string]>(`${app}/getRiskList?addressCode={addressCode}`),
  queryBusinessRiskList: get<BusinessRisk[], [taskId: string]>(`${app}/queryBusinessRiskList?id={taskId}`),

  // Equipment and what it belongs to
  getChildEquipmentByEquipmentId: get<unknown,
    [equipmentId: string]>(`${app}/getChildEquipmentByEquipmentId?equipmentId={equipmentId}`),
  getParentEquipment: postJson<unknown, [query: object]>(`${app}/getParentEquipment`),
  updateAlarmPoint: postJson<unknown, [point: object]>(`${app}/updateAlarmPoint`),
  bindSupEquipmentByXfPointId: postJson<unknown, [binding: object]>(`${app}/bindSupEquipmentByXfPointId`),
}

const endTaskTest = get<unknown, [taskId: string, pointId: string]>(
  `${app}/endTaskTest?taskId={taskId}&pointId={pointId}`, { repeatable: false },
)
