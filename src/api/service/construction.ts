import { get } from '@/api/http'

/** A plaza whose base data is kept. */
export interface Project {
  projectId: string
  projectName: string
}
/** "HH:mm" each. */
export interface DayStoreHours {
  storeOpenTime?: string | null
  storeCloseTime?: string | null
  entertainmentCloseTime?: string | null
}
/** So many records of a category break a rule. */
export interface SelfCheckEntry {
  category: string
  hazardType: string
  ruleName: string
  abnormalNum: number
}

const home = '/api/api-construction/construction/core/home'

export const constructionHomeApi = {
  getRelProjectInfo: get<{ relProjectInfo?: Project[] | null } | null, []>(`${home}/getRelProjectInfo`),
  /** The day is "YYYY-MM-DD". */
  getDayStoreHours: get<DayStoreHours | null,
    [projectId: string, date: string]>(`${home}/getDayStoreHours?projectId={projectId}&date={date}`),
  getSelfCheckSummary: get<SelfCheckEntry[] | null,
    [projectId: string]>(`${home}/getSelfCheckSummary?projectId={projectId}`),
}

// ---- buildings and floors -----------------------------------------------------------------------------------------

export interface Building {
  id: string
  /** Its code, by which floors and ledgers name it. */
  localId: string
  localName: string
}
export interface BuildingDetail extends Building {
  projectIdName?: string
  fireProtectLevelName?: string
  fireResistanceLevName?: string
  curtainWallMaterialName?: string
  totalHeight?: string | number
  totalLayer?: string | number
}
export interface Floor {
  id: string
  localId: string
  localName: string
  /** The code of its building. */
  buildingId?: string
}
export interface FloorDetail extends Floor {
  projectName?: string
  buildingName?: string
  floorTypeName?: string
  floorLocateTypeName?: string
  sn?: string | number
  /** JSON text of a list of files: its plans. */
  floorMap?: string
}

const records = '/api/api-construction/construction'

export const buildingApi = {
  getBuildingList: get<Building[] | null,
    [projectId: string]>(`${records}/wbuilding/wBuilding/getBuildingList?projectId={projectId}`),
  /** Of one building or of several, their codes joined by commas. */
  getFloorList: get<Floor[] | null, [projectId: string, buildingId: string]>(
    `${records}/wfloor/wFloor/getFloorList?projectId={projectId}&buildingId={buildingId}`,
  ),
  getBuildingById: get<BuildingDetail | null, [id: string]>(`${records}/wbuilding/wBuilding/getBuildingById?id={id}`),
  getFloorById: get<FloorDetail | null, [id: string]>(`${records}/wfloor/wFloor/getFloorById?id={id}`),
}
