import { get, post, postJson } from '@/api/http'

// ---- addresses --------------------------------------------------------------------------------------------------

const monitor = '/iot-mechatronicssd/new/gateway/api-ibms-monitor/monitor/core'
const control = '/iot-mechatronicssd/new/gateway/api-ibms-control/control/core'
const config = '/iot-mechatronicssd/new/gateway/api-ibms-config/config/core'
const alarm = '/iot-mechatronicssd/new/gateway/nrvn-ibms-alarm/alarm/mobile'
const construction = '/api/api-construction-jidian/constructionJidian/core'

export interface Scope {
  projectId: string
}
/** Data of one project lies below its id; the scope names it and is not sent. */
function scoped<Reply, Body = object>(path: string) {
  const send = postJson<Reply, [projectId: string, body: Body]>(`/iot-mechatronicssd/{projectId}/${path}`)
  return (body: Body, { projectId }: Scope) => send(projectId, body)
}

// ---- projects ---------------------------------------------------------------------------------------------------

/** A plaza as this platform knows it. */
export interface MachineProject {
  projectId?: string
  projectName?: string
}
export interface Weather {
  condition?: string | null
  temp?: string | number | null
  /** A date, a blank and a time each. */
  value?: { sunRise?: string | null; sunSet?: string | null } | null
}
export interface ProjectInfo {
  climateZone?: string | number | null
  projArea?: string | number | null
  maxFloor?: string | number | null
  longitude?: string | number | null
  latitude?: string | number | null
  businessOpeningTime?: string | null
}

// ---- the model of a project's building services ------------------------------------------------------------------

/** Names the way to a node; what has no name on it is null. */
export type Path = (string | null)[]

export interface StatisticsEntry {
  名称: string
  数量?: number | null
}
export interface DeviceType {
  名称: string
  /** 0: not shown. */
  是否显示?: number | null
  统计?: StatisticsEntry[] | null
}
export interface Device {
  id: string
  localName: string
  /** Its live alarms, as the lists of a floor and of a whole system name them. */
  报警数量?: number | null
  alarm?: number | null
}
/** Also holds the current value of each running parameter under the parameter's code. */
export type DeviceRecord = Record<string, unknown> & Partial<Record<
  'id' | 'localId' | 'localName' | '对象类型' | '所属模块' | '所属场景' | '所属系统名称' | 'buildingName' | 'floorName', string | null
>>
export interface Building {
  localName: string
  楼层?: { id: string; localName: string }[] | null
}
/** A running parameter of a system or of a type of devices. */
export interface RunningPoint {
  name: string
  code: string
  unit?: string | null
  /** "DOUBLE" for numbers. */
  dataType?: string | null
  /** What its values mean, or the JSON text of that. */
  dataSource?: { code: string | number; name: string }[] | string | null
}
export type PointValues = Record<string, unknown>

export interface OverviewEntry {
  id: string
  name: string
  className: string
  classCode: string
}
export interface OverviewModule {
  show: number
  className: string
  classCode: string
}
/** One of several systems of a class. */
export interface NumberedSystem {
  localId: string
  localName: string
}

// ---- alarms -----------------------------------------------------------------------------------------------------

export interface AlarmComment {
  commentTime?: string | null
  name?: string | null
  content?: string | null
}
export interface MachineAlarm {
  id: string
  objName: string
  objCode?: string | null
  classStatusName?: string | null
  ibmsClassName?: string | null
  itemName?: string | null
  triggerTime?: string | null
  /** Once it is over. */
  endTime?: string | null
  treatMethodName?: string | null
  /** 1: it is watched with special care. */
  concern?: number | null
  levelName?: string | null
  /** 1 untreated, 2 in hand, 3 over by itself. */
  treatState?: number | null
  treatStateName?: string | null
  /** 2: back to normal by itself. */
  state?: number | null
  ibmsSceneCode?: string | null
  /** Of this kind in the last 30 days. */
  recordCount?: number | null
  comment?: AlarmComment[] | null
}
export interface AlarmFilter {
  /** 0 untreated, 1 in hand, 2 over by itself. */
  realState?: number
  concern?: number
  level?: number
  ibmsSceneCode?: string
  startTime?: string
  endTime?: string
  /** 0 of a device, 1 of its operation. */
  dealType?: number
}
export interface AlarmQuery extends AlarmFilter {
  groupCode: string
  projectId: string
  orders: { column: string; asc: boolean }[]
  current: number
  size: number
  userId: string
}
type AlarmPage = { list?: MachineAlarm[] | null } | null
export type UnitAlarms = Partial<Record<'untreated' | 'processing' | 'selfRecovery', number | null>> | null
export type StateCounts = Partial<Record<'untreatedCount' | 'processingCount' | 'restoredCount', number | null>>
export interface Subsystem {
  sceneName: string
  sceneCode: string
  classAbbrCode: string
}

// ---- figures of a day --------------------------------------------------------------------------------------------

export interface Connection {
  ibmsSceneName: string
  /** 1: connected. */
  connectStatus?: number | null
}
export interface SwitchState {
  ibmsSceneName: string
  ibmsClassName: string
  openCount?: number | null
  equipCount?: number | null
}
export interface PlanState extends Partial<Record<
  'normalPlanOpen' | 'planOpen' | 'normalPlanClose' | 'planClose', number | null
>> {
  ibmsSystemName: string
  ibmsClassName?: string | null
}
export interface FloorTemperature {
  floorName: string
  floorId: string
  dataSign?: number | string | null
}
export interface PointTemperature {
  name?: string | null
  location?: string | null
  dataSign?: number | string | null
}
export interface Power {
  /** "e1_t1" for hours, otherwise half hours. */
  type?: string | null
  twentyFourPower?: { timeFrom: string; powerValue?: number | null }[] | null
}
export interface EnergyStatistics extends Partial<Record<
  'dayQuota' | 'dayUsage' | 'monthQuota' | 'monthUsage' | 'yearQuota' | 'yearUsage', number | null
>> {
  actualUsageList?: { timeFrom: string; powerValue?: number | null; ratedValue?: number | null }[] | null
}

// ---- operation --------------------------------------------------------------------------------------------------

export interface ModelTab {
  tabName: string
  modelList?: { modelName: string; modelColor: string }[] | null
}
export interface DayModels {
  /** "YYYYMMDD". */
  date: string
  controlModel?: { tabName: string; modelColor: string }[] | null
}
export interface OnDuty {
  shiftName?: string | null
  jobName?: string | null
  employeeName?: string | null
  mobile?: string | null
}
export interface Handover extends Partial<Record<
  'shiftName' | 'handoverTime' | 'handoverPersonName' | 'recipientTime' | 'recipientName' | 'handoverContent'
  | 'handoverAlarm' | 'remark', string | null
>> {
  handoverShiftId: string
  /** "1": received. */
  handoverState?: string | null
  comments?: { personName?: string | null; commentTime?: string | null; commentDetail?: string | null }[] | null
}
export interface ShiftType {
  shiftType: string
  shiftName: string
}
type OfProject = Scope & { userId: string }
type ModelQuery = OfProject & { groupCode: string; appId: string }

const node = scoped<unknown, { path: Path; projectId: string }>('api/pathApi/post')
const manual = scoped<{ status?: number | null }[] | null, { subSystem: string[]; projectId: string }>(
  'api/mobile/systemManual',
)
const history = scoped<{ content?: { high?: number | null }[] | null } | null>(
  'outerweather/EMS_Weather/Spring/MVC/entrance/unifierJson/DayHistoryData',
)

export const mechatronicsApi = {
  /** What the model holds at the end of a path. */
  commonPost: <Reply>(path: Path, { projectId }: Scope) =>
    node({ path, projectId }, { projectId }) as Promise<Reply | null | undefined>,
  dataPost: scoped<{ content?: Device[] | null } | null, {
    page: boolean; pageIndex: number; pageSize: number; params: Record<string, string>; path: Path
  }>('api/pathApi/postPage'),
  modelPost: (subSystem: string[], { projectId }: Scope) => manual({ subSystem, projectId }, { projectId }),
  getModel: postJson<
    { item?: ({ modelName?: string | null } | null)[] | null }, [body: Scope & { subSystem: string[] }]
  >(`${control}/mobile/querySubSystemCalendarModel`),
  getDeviceAlarmList: postJson<
    { id: string; localName: string; alarmCount?: number | null }[] | null, [body: Scope & { localName: string }]
  >(`${alarm}/realTimeAlarmRecordByName`),
  getSystemAndModal: postJson<{ content?: ModelTab[] | null }, [body: ModelQuery & { tabType: number }]>(
    `${control}/calendarModelRelation/queryModelTab`,
  ),
  getModalInYear: postJson<{ item?: Record<string, DayModels[] | null> | null }, [body: ModelQuery & { year: number }]>(
    `${control}/calendarModelRelation/queryCalendarModelList`,
  ),
  getOpenTime: postJson<{ timeTable?: { workTime: string }[] | null }[] | null, [body: OfProject & {
    groupCode: string; dictType: string; workDateStart: string; workDateEnd: string
  }]>(`${control}/workCalendarDate/list`),
  getWeather: postJson<Weather | null, [body: Scope & { type: string }]>(`${monitor}/staticFiles/queryWeather`),
  saveHandoverRecord: postJson<unknown, [body: OfProject & {
    handoverPersonId: string; handoverContent: string; handoverAlarm: string; remark: string; handoverTime: string
    personId: string; shiftType?: string
  }]>(`${monitor}/handoverRecord/saveHandoverRecord`),
  saveRecipientRecord: postJson<unknown, [body: OfProject & {
    handoverShiftId: string; recipientTime: string; personId: string
  }]>(`${monitor}/handoverRecord/saveRecipientRecord`),
  getListShiftTypeData: postJson<ShiftType[] | null, [body: OfProject & { personId: string }]>(
    `${monitor}/shiftTypeConfig/queryShiftTypeConfig`,
  ),
  queryShiftList: postJson<{ data?: Handover[] | null }, [body: OfProject & {
    startTime: string; endTime: string; page: number; size: number; handoverPersonId: string; recipientId: string
  }]>(`${monitor}/handoverRecord/queryHandoverRecord`),
  getSubSystemBySystemCode: postJson<{ data?: NumberedSystem[] | null }, [body: {
    pageNo: number; pageSize: number; sortField: string; sortOrder: string; params: Scope & { classCode: string }
  }]>(`${construction}/basicSystem/queryNoParam`),
  fetchDynamicSubsystem: postJson<OverviewEntry[] | null, [body: { params: { Q_PROJECT_ID__S_EQ: string } }]>(
    `${construction}/subsystemOverview/queryList`,
  ),
  fetchDevice: get<OverviewModule[] | null, [soId: string]>(
    `${construction}/subsystemOverviewModule/listBySoId?soId={soId}`,
  ),
  queryAlarmNumberByBusinessUnit: postJson<
    Partial<Record<'Equipment' | 'Safety' | 'Quality' | 'Operation', UnitAlarms>> | null, [body: Scope]
  >(`${alarm}/queryAlarmNumberByBusinessUnit`),
  getSystemSecialtyList: postJson<Subsystem[] | null, [body: Scope & { groupCode: string }]>(
    `${config}/configSysModule/list`,
  ),
  getPersonalDutyList: post<OnDuty[] | null, [projectId: string, scheduleMonth: string]>(
    `${monitor}/schedulePlan/queryOnDutyPersonnel`, (projectId, scheduleMonth) => ({ projectId, scheduleMonth }),
  ),
  getAlarmHistoryDetail: get<MachineAlarm | null, [id: string]>(`${alarm}/historyAlarmRecordDetail?id={id}`),
  getAlarmDetail: get<MachineAlarm | null, [id: string]>(`${alarm}/realTimeAlarmRecordDetail?id={id}`),
  getAlarmRecordHistoryList: postJson<AlarmPage, [body: AlarmQuery]>(`${alarm}/historyAlarmRecord`),
  getAlarmRecordPageList: postJson<AlarmPage, [body: AlarmQuery]>(`${alarm}/realTimeAlarmRecord`),
  getRecordCount: postJson<StateCounts | null, [body: Scope & { groupCode: string }]>(`${alarm}/recordCount`),
  getRedirect: scoped<{ data?: EnergyStatistics | null } | null>('energy/side/energy/statistical'),
  /** The project's id holds the code of its district. */
  getTempratureLineData: (body: object, { projectId }: Scope) =>
    history({ cityCode: projectId.slice(2, 8), dataType: 'all', ...body }, { projectId }),
  fetchSeasonJSON: postJson(`${construction}/season/getByProjectId`),
  getTemperatureFloor: scoped<{ data?: FloorTemperature[] | null } | null>('energy/side/temperature/queryFloorData'),
  getTemperaturePoints: scoped<{ data?: PointTemperature[] | null } | null>(
    'energy/side/temperature/queryTemperatureData',
  ),
  getProjectList: postJson<{ projectList?: MachineProject[] | null } | null, [body: object]>(
    `${monitor}/userRole/getUserInfoByToken`,
  ),
  getProjectInfo: scoped<ProjectInfo | null, { path: Path; projectId: string }>('api/pathApi/post'),
  getSubsystemConnection: postJson<{ content?: Connection[] | null }, [body: OfProject & {
    userName: string; groupCode: string
  }]>(`${control}/ocssiConfigenvi/selectSubSystemStatusList`),
  getKeyDeviceStatus: postJson<{ content?: SwitchState[] | null }, [body: Scope & { groupCode: string }]>(
    `${control}/ocssiConfigenvi/selectEquipSwitchStatusList`,
  ),
  getPlanOpenStatus: postJson<
    { item?: { equipPlanStatusList?: PlanState[] | null } | null }, [body: Scope & { groupCode: string }]
  >(`${control}/ocssiConfigenvi/selectEquipPlanStatusList`),
  getPowerMonitoring: scoped<{ code?: number; data?: Power | null } | null>('energy/side/power/queryTwentyFourPower'),
  getProgressInfo: post<Record<string, number | null | undefined> | null, [projectId: string]>(
    `${monitor}/staticFiles/queryEngineInfo`, projectId => ({ projectId }),
  ),
}
