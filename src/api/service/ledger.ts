import { get, post, postJson } from '@/api/http'
import type { DictItem, PageQuery } from '@/api/types'
import { buildingApi } from './construction'

/** The records of the devices and alarm points that are installed in a plaza, and how they change. */

/** Filters as texts, empty where nothing is filtered; several values stand joined by commas. */
export type Params = Record<string, string>
export interface LedgerQuery extends PageQuery<Params> {
  sortField: string
  sortOrder: string
}
interface Found<Row> {
  data?: Row[] | null
}

/** All that is known of a point, as texts. */
export type Point<Key extends string = string> = Partial<Record<Key | 'id', string>>

type Placed = 'projectName' | 'buildingName' | 'floorName'
type Classed =
  | 'system' | 'systemName' | 'subSystem' | 'subSystemName' | 'classCode' | 'classCodeName' | 'name' | 'equipNo'
  | 'supId' | 'supIdName' | 'spaceId' | 'spaceName' | 'spaceIdName' | 'spaceCode' | 'spaceType' | 'spaceFullName'
/** A device as the ledger has it … */
export type LedgerDevice =
  Point<Classed | 'projectIdName' | 'buildingId' | 'buildingIdName' | 'floorId' | 'floorIdName'>
/** … and as an adjustment does, which names its place as alarm points do. */
export type Device = Point<Classed | Placed | 'project' | 'building' | 'floor' | 'adjustmentId' | 'type'>
export type AlarmPoint = Point<
  | Placed | 'project' | 'building' | 'floor' | 'deviceType' | 'deviceTypeName' | 'pointName' | 'pointNumber'
  | 'hostNum' | 'loopCode' | 'pointCode' | 'localHostNum' | 'hostLoopCode' | 'zoneName' | 'transmissionNumber'
  | 'spePoint' | 'adjustmentId' | 'type'
>

/** What is to be added to, changed in or taken from one of the ledgers, until it has been approved. */
export interface PointAdjustment {
  id: string
  /** Which ledger: "equipment" or "point". */
  applyPointType?: string
  applyType?: string
  operateType?: string | number
  applyStatus?: string
  projectId?: string
  projectIdName?: string
  pointNumber?: number
  pointRatio?: string | number
  applicantUserName?: string
  applicantDate?: string
}

export interface Classification {
  CODE_: string
  NAME_: string
}
export interface DeviceClass extends Classification {
  SYSTEM_CODE_?: string
  SYSTEM_NAME_?: string
  SUB_SYSTEM_CODE_?: string
  SUB_SYSTEM_NAME_?: string
}
export interface Space {
  id: string
  name?: string
  code?: string
  spaceType?: string
  fullPath?: string
}
export interface DictEntry extends DictItem {
  dicId: string
}

const records = '/api/api-construction/construction/core'
const forms = '/api/api-form/form/core/formCustomQuery'
const system = '/api/api-system/system/core'

const dictionary = get<DictEntry[] | null, [key: string]>(`${system}/sysDic/getListByKey?key={key}`)
const below = { body: (code: string) => ({ params: `{'PARENT_CODE_':'${code}'}` }) }

export const equipmentApi = {
  getSystem: post<Classification[] | null, []>(`${forms}/queryForJson_queryEquipmentSystem`),
  getSubSystem: post<Classification[] | null,
    [system: string]>(`${forms}/queryForJson_queryEquipmentSubSystem`, below),
  getDevice: post<Classification[] | null, [subsystem: string]>(`${forms}/queryForJson_queryEquipmentType`, below),
  getAllDevice: post<DeviceClass[] | null, []>(`${forms}/queryForJson_queryClassCode`),
  getBuilding: buildingApi.getBuildingList,
  getFloor: buildingApi.getFloorList,
  getZoom: dictionary,
  getZoomList: postJson<Found<Space> | null,
    [query: LedgerQuery]>('/api/api-construction/construction/wspace/wSpace/getSpacePage'),
  getDeviceList: postJson<Found<LedgerDevice> | null, [query: LedgerQuery]>(`${records}/equipment/getEquipmentPage`),
  getDeviceDetail: get<LedgerDevice | null, [id: string]>(`${records}/equipment/getEquipmentById?id={id}`),

  getChangeRecordList: postJson<Found<PointAdjustment> | null,
    [query: LedgerQuery]>(`${records}/pointAdjustment/getPointAdjustmentPage`),
  generateRecord: postJson<PointAdjustment | null,
    [adjustment: Omit<PointAdjustment, 'id'>]>(`${records}/pointAdjustment/genApply`),
  /** Whether one waits for its start or its approval. */
  getProcessAdjustment: get<unknown, [projectId: string, applyPointType: string]>(
    `${records}/pointAdjustment/getProcessAdjustment?projectId={projectId}&applyPointType={applyPointType}`,
  ),
  getPointNumberAndRatio: get<Pick<PointAdjustment, 'pointNumber' | 'pointRatio'> | null,
    [id: string]>(`${records}/pointAdjustment/getPointNumberAndRatio/{id}`),
  startPointAdjustmentProcess: postJson<unknown,
    [application: { id: string; desc: string }]>(`${records}/pointAdjustment/startPointAdjustmentProcess`),
  deleteChangeRecord: post<unknown, [id: string]>(`${records}/pointAdjustment/del?ids={id}`),

  getTempPointList: postJson<Device[] | null, [query: LedgerQuery]>(`${records}/equipmentPointTemp/queryList`),
  getEquipmentTempPoint: get<Device | null,
    [id: string]>(`${records}/equipmentPointTemp/getEquipmentTempPointById?id={id}`),
  savePoint: postJson<unknown, [point: Device]>(`${records}/equipmentPointTemp/save`),
  addTempPointList: postJson<unknown,
    [points: { ids: string[]; adjustmentId: string }]>(`${records}/equipmentPointTemp/saveBatchByPointId`),
  deletePoint: post<unknown, [id: string]>(`${records}/equipmentPointTemp/del?ids={id}`),
  getSeqNo: get<string | number | null, [alias: string]>(`${system}/sysSeqId/genSeqNo?alias={alias}`),
}

export const alarmPointApi = {
  getPointType: dictionary,
  getPointTypeCount: get<{ deviceType: string; count: number }[] | null,
    [projectId: string]>(`${records}/alarmPoint/getPointTypeCount?projectId={projectId}`),
  getPointList: postJson<Found<AlarmPoint> | null, [query: LedgerQuery]>(`${records}/alarmPoint/getAlarmPointPage`),
  getPointMsg: get<AlarmPoint | null, [id: string]>(`${records}/alarmPoint/get?pkId={id}`),
  getTempPointList: postJson<AlarmPoint[] | null, [query: LedgerQuery]>(`${records}/alarmPointTemp/queryList`),
  getTempPointMsg: get<AlarmPoint | null, [id: string]>(`${records}/alarmPointTemp/get?pkId={id}`),
  savePoint: postJson<unknown, [point: AlarmPoint]>(`${records}/alarmPointTemp/save`),
  addTempPoint: postJson<unknown, [points: { ids: string[]; adjustmentId: string; projectId: string }]>(
    `${records}/alarmPointTemp/saveBatchByPointId`,
  ),
  deletePoint: post<unknown, [id: string]>(`${records}/alarmPointTemp/del?ids={id}`),
}
