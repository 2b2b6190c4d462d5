import { get, postJson } from '@/api/http'

/** The figures of a building's card. */
export interface BuildingSummary {
  buildingName: string
  jurisdictionVal: string
  wholeAddress: string
  buildingArea: string
  buildingHigh: string
  upNum: string
  downNum: string
  coverArea: string
}

/** The record that is edited and sent back whole, with all that the server keeps beside these. */
export interface BuildingRecord extends Omit<BuildingSummary, 'jurisdictionVal'> {
  id: string
  ctrlPhone: string
  firecontrolroomNo: string
  brandId: string
  brand: string
  structureType: string
  structureTypeText: string
  useNature: string
  useNatureText: string
  isHazard: string
  isHazardText: string
  fireRating: string
  fireRatingText: string
  buildingType: string
  buildTypeText: string
  serviceEntryDate: string
}

export interface PointStatistics {
  /** All of them. */
  count: number
  normalCount: number
  faultCount: number
  /** With false alarms. */
  repeatCount: number
  shieldCount: number
  completionCount: number
  /** In percent. */
  normalProportion?: number
  faultProportion?: number
  repeatProportion?: number
  shieldProportion?: number
}

export interface PointChangeCounts {
  addMonthCount: number
  delMonthCount: number
  addQuarterCount: number
  delQuarterCount: number
}

export interface PagedPoints {
  page: number
  pageSize: number
  requestParam: { id: string; type?: string }
}

export interface PointChange {
  id: string
  pointCode: string
  pointDesc: string
  updateTime: string
  applyUser: string
}

export interface PointToComplete {
  id: string
  pointNumber: string
  devTypeName: string
}

export interface DevicePoint {
  id: string
  pointCode: string
  pointDesc: string
  zoneName: string
  floorName: string
  fasName: string
  devTypeName: string
  createTime: string
}

interface Named {
  id: string
  text: string
}

const fire = '/api/api-xf-fire'
const points = `${fire}/base-device-point-app`
type Page<Row> = { records?: Row[] | null } | null

export const architectureApi = {
  getBuildingById: get<BuildingSummary | null, [id: string]>(`${points}/getBuildingById?id={id}`),
  countPointProportion: get<PointStatistics | null, [id: string]>(`${points}/countPointProportion?id={id}`),
  devicePointChanges: get<PointChangeCounts | null, [id: string]>(`${points}/devicePointChanges?id={id}`),
  devicePointChangesList: postJson<Page<PointChange>, [query: PagedPoints]>(`${points}/devicePointChangesList`),
  getPointsByDesc: postJson<Page<PointToComplete>, [query: PagedPoints]>(`${points}/getPointsByDesc`),
  queryFireAreaDropDown: get<Named[] | null, []>(`${fire}/drop-down/queryFireAreaDropDown`),
  queryDevDropDown: get<Named[] | null, []>(`${fire}/drop-down/queryDevDropDown`),
  queryFireDropDown: get<Named[] | null, []>(`${fire}/drop-down/queryFireDropDown`),
  queryDevicePointById: get<DevicePoint | null, [id: string]>(`${points}/queryDevicePointById?id={id}`),
  updateDevicePoint: postJson<unknown, [point: DevicePoint]>(`${points}/updateDevicePoint`),
  queryDropDown: get<{ value: string; name: string }[] | null, [id: number]>(`${fire}/drop-down/queryDropDown/{id}`),
  queryBrandModelList: get<{ id: string; brandName: string }[] | null, []>(
    `${fire}/base-building/queryBrandModelList?id={id}`,
  ),
  buildingEdit: postJson<unknown, [building: BuildingRecord]>(`${fire}/base-building/edit`),
  getBaseBuildApp: get<BuildingRecord | null, [id: string]>(`${fire}/base-building/getBaseBuildApp/{id}`),
}
