import { get, postJson } from '@/api/http'

// ---- projects ---------------------------------------------------------------------------------------------------

/** A part of the organisation whose energy the user follows, as his choice is kept, too. */
export interface EnergyProject {
  projectId: string
  projectName: string
  /** 1 for those that others report to. */
  level?: number | string
  isNode?: boolean
  children?: EnergyProject[] | null
}
export interface BuildNode {
  id: string
  name: string
  parentId: string
  isNode: boolean
  localId: string
  children?: BuildNode[] | null
}
/** Stands for all plazas together. */
export const allPlazas = '0000000000'

const service = '/api/energy-app-manage/app'
const getBuildTree = postJson<BuildNode[] | null, [query?: { orgId: string }]>(
  `${service}/orgTree/getUserGroupBuildTree`, (query = { orgId: allPlazas }) => query,
)

export const energyUserApi = {
  getOrgTreeByUsername: get<EnergyProject[] | null, [account: string]>(
    `${service}/userOrgRole/getOrgTreeByUsername?loginId={account}`,
  ),
  getUserGroupBiudTree: getBuildTree,
}

// ---- analyses ---------------------------------------------------------------------------------------------------

/** An item, a branch, a distribution meter or a temperature point. */
export interface EnergyNode {
  id: string
  name: string
  children?: EnergyNode[] | null
}

/** From the first moment to the one after the last, and how dense its points are. */
export interface PeriodQuery {
  timeFrom: string
  timeTo: string
  density: number
}

export interface ItemQuery extends PeriodQuery {
  orgId: string
  timeType: string
  itemId: string
  name: string
  checkInner: boolean
  checkOut: boolean
  isNode: true
  checkRateBT: true
  dataType: 0
  isDownLoad: false
  isPlan: true
}
export interface ItemPoint {
  time: string
  realEnergy?: number | null
  innerTemp?: number | null
  outTemp?: number | null
}
export interface ItemTotals {
  planEnergy?: number | null
  totalEnergy?: number | null
  /** The actual use as a percentage of the plan. */
  totalToPlanRatio?: number | null
}

export const energyAnalysisApi = {
  getEnergyItemTree: postJson<
    EnergyNode[] | null, [query: { orgId: string; timeFrom: string; timeTo: string; modelType: string }]
  >(`${service}/orgTree/getEnergyItemTree`),
  getItemEnergy: postJson<
    { datasForChart?: ItemPoint[] | null; datasForTotal?: ItemTotals | null } | null, [query: ItemQuery]
  >(`${service}/energyAnalysis/getItemEnergy`),
  getUserGroupBuildTree: getBuildTree,
}

export interface SeriesPoint {
  time: string
  data?: number | string | null
}
export interface EnergySeries {
  projectName?: string
  itemName?: string
  /** Of a temperature point. */
  name?: string
  datas?: SeriesPoint[] | null
  /** Some replies have the points here. */
  data?: SeriesPoint[] | null
}
const tree = (name: string) =>
  postJson<EnergyNode[] | null, [query: { orgId: string }]>(`${service}/energyCompare/${name}`)

export const energyCompareApi = {
  getItemOrBranchEnergy: postJson<
    EnergySeries[] | null, [query: PeriodQuery & { isNode: number; orgIds: string[]; name: string; itemIds: string[] }]
  >(`${service}/energyCompare/getItemOrBranchEnergy`),
  getBranchTree: tree('getBranchTree'),
  getTempTree: tree('getTempTree'),
  getLowPressureTree: tree('getLowPressureTree'),
  getTemperature: postJson<
    EnergySeries[] | null, [query: PeriodQuery & { isNode: true; orgId: string; signs: string[] }]
  >(`${service}/energyCompare/getTemperature`),
}

// ---- temperatures -----------------------------------------------------------------------------------------------

export interface TemperaturePoint {
  num: string
  location: string
  /** "NaN" from a sensor in fault. */
  realTempValue?: number | string | null
  /** 1 to 3 red, 4 yellow, 5 green, 6 not assessed. */
  alarmStatus?: number
}
export interface TemperatureOverview {
  sensorNum?: number
  redSensorNum?: number
  yellowSensorNum?: number
  greenSensorNum?: number
  errorSensorNum?: number
  noCheckSensorNum?: number
  noDoneSensorNum?: number
  tempList?: TemperaturePoint[] | null
  updateTime?: string | null
}
export interface TemperatureRule {
  type: number
  highOrLow: number
  floorType: number
  alarmLevel: number
  /** 1 while it holds. */
  invalid: number
  ruleDetailVoList?: { ruleLogical: string; tempData: number; temDuration: number }[] | null
}

export const temperatureApi = {
  getEnergyItemTree: postJson<TemperatureOverview | null, [query: { plazaId: string }]>(
    `${service}/temperature/getTemperatureList`,
  ),
  /** 0 filters nothing. */
  queryTempRuleList: postJson<{ ruleList?: TemperatureRule[] | null } | null, []>(
    `${service}/temperatureRuleConfig/queryTempRuleList`,
    () => ({ alarmLevel: 0, floorType: 0, highOrLow: 0, invalid: 0, type: 0, pageIndex: 1, pageSize: 999 }),
  ),
}
