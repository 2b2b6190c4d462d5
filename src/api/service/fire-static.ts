/*
 * Fetches alarm, fault, device and maintenance figures for a region, city company or plaza, along
 * with rankings and trends. `fireStaticApi` holds the plain requests; those built by `counted`
 * expect a body with `params` and may answer null. `fireStaticScopeApi` wraps part of them: it
 * takes optional ids, fills in the missing ones, and puts an empty list or record in place of a
 * null reply. A rejected request is not replaced and still reaches the caller.
 */
import { get, postJson } from '@/api/http'
import type { Fault } from './fault'
import type { FireAlarm } from './fire-monitor'

/** Alarms by kind: real fires, suspected ones, and those that nobody handled in time. */
export interface AlarmFigures {
  qr: number
  ys: number
  zd: number
  /** How many were handled in time, in percent. */
  percent: string
}
/**
 * Read each count from whichever of its two names is present, for example `faultCount ??
 * falutTotal`.
 */
export interface FaultFigures {
  faultCount?: number
  buildingCount?: number
  /** The same two under other names. */
  falutTotal?: number
  buildHasTotal?: number
  /**
   * This is text, so convert it before comparing: as strings, "9" sorts above "10".
   */
  percent: string
}
/**
 * The fields are required here, but the scoped `getMaintainCount` widens them to optional because
 * `{}` may stand in for the reply. Its callers need defaults.
 */
export interface MaintenanceFigures {
  wbNormalRate: number | string
  wbNormalCount: number
  wbDoingCount: number
  wbOverTimeCount: number
}
/** A region, city company or plaza with the number of plazas in it. */
export interface UnitEntry extends Partial<AlarmFigures>, Partial<Omit<FaultFigures, 'percent'>>,
  Partial<MaintenanceFigures> {
  /**
   * One type serves three levels and several kinds of figures, so every field is optional and the
   * compiler will not tell which ones a given call brings.
   */
  regionId?: string
  regionName?: string
  cityId?: string
  cityName?: string
  buildingId?: string
  buildingName?: string
  buildTotal?: number
  squareCount?: number
  deviceTotal?: number
  deviceExceptionTotal?: number
}
export interface MonitoredDevice {
  devTypeName: string
  pointCode: string
  pointDesc: string
  /** Since when it is abnormal. */
  reportTime?: string
}
/**
 * `'pointCode' in child` tells a device from a unit, as only `MonitoredDevice` declares that
 * field. With every field optional, `{}` is a valid empty value.
 */
export interface MonitorFigures {
  deviceTotal?: number
  deviceExceptionTotal?: number
  /** Units or, in a plaza, its devices. */
  children?: (UnitEntry | MonitoredDevice)[]
}
export interface CertificateFigures {
  xkszsUser: number
  xkszsNoCer: number
  xkszsCer: number
  wbUser: number
  wbyhNoCer: number
  wbyhCer: number
}
/**
 * One row type serves all three tabs, so only the region's name and the score are required.
 */
export interface RankedUnit {
  regionName: string
  cityName?: string
  buildingName?: string
  score: number
}

/**
 * Unlike in `Scope`, the three ids must be present here; `paramsOf` bridges the difference.
 */
interface Params { regionId: string; cityId: string; buildingId: string; eventType?: string; type?: string }
type Body = [body: { params: Params }]

const base = '/api/api-xf-fire/app/static'
/**
 * `Reply` is the caller's claim about the endpoint called `name`; nothing checks it at run time,
 * so a wrong type argument shows only when a field is read.
 */
const counted = <Reply>(name: string) => postJson<Reply | null, Body>(`${base}/${name}`)
const monitored = (name: string) => counted<MonitorFigures>(name)

/**
 * `getUserInfo` is typed `unknown`, so its reply must be narrowed before use. The trend and rank
 * requests put their argument into the path, not into a body.
 */
export const fireStaticApi = {
  getFireAlarmHistoryCount: counted<AlarmFigures>('getFireAlarmHistoryCount'),
  getFireAlarmRealCount: counted<AlarmFigures>('getFireAlarmRealCount'),
  getFireAlarmRealCountList: counted<UnitEntry[] | FireAlarm[]>('getFireAlarmRealCountList'),
  getFaultTimeoutCount: counted<FaultFigures>('getFaultTimeoutCount'),
  getFaultSupervisionCountList: counted<UnitEntry[] | Fault[]>('getFaultSupervisionCountList'),
  getBuildingCount: postJson<{ total: number; sg: number } | null, []>(`${base}/getBuildingCount`),
  getRemoteDeviceMonitorCount: monitored('getRemoteDeviceMonitorCount'),
  getFireHostMonitorCount: monitored('getFireHostMonitorCount'),
  getWaterMonitorCount: monitored('getWaterMonitorCount'),
  getPumpMonitorCount: monitored('getPumpMonitorCount'),
  getCloseShopMonitorCount: monitored('getCloseShopMonitorCount'),
  getMaintainCount: counted<MaintenanceFigures>('getMaintainCount'),
  getMaintainCountList: counted<UnitEntry[]>('getMaintainCountList'),
  getPersonCertificateCount: postJson<CertificateFigures | null, []>(`${base}/getPersonCertificateCount`, () => ({})),
  /** By date; "0" a week, "1" a month. */
  getFireAlarmTrendCount: get<Record<string, number> | null, [period: string]>(
    `${base}/getFireAlarmTrendCount/{period}`,
  ),
  /** "1" regions, "2" city companies, "3" plazas. */
  getScoreRank: get<RankedUnit[] | null, [tab: string]>(`${base}/getScoreRank/{tab}`),
  /** Whether the user may see the whole group. */
  getUserInfo: get<unknown, []>(`${base}/getUserInfo`),
}

export interface Scope { regionId?: string; cityId?: string; buildingId?: string }
interface AlarmScope extends Scope { eventType?: string; type?: string }

/**
 * Picks just the three ids and drops other fields of the scope: `{ regionId: 'r1', type: '2' }`
 * becomes `{ regionId: 'r1', cityId: '', buildingId: '' }`.
 */
const paramsOf = ({ regionId, cityId, buildingId }: Scope): Params =>
  ({ regionId: regionId || '', cityId: cityId || '', buildingId: buildingId || '' })
/**
 * `empty` is created once per wrapper and handed out again on each missing reply, so callers must
 * treat the result as read-only; an item pushed into it would turn up in later answers. Empty
 * arrays and objects from the service are truthy and pass through unchanged.
 */
const scoped = <Reply>(request: (body: { params: Params }) => Promise<Reply | null>, empty: NonNullable<Reply>) =>
  async (scope: Scope) => (await request({ params: paramsOf(scope) })) || empty

/** The same for a scope as plain fields, with an empty list or record in place of no reply. */
export const fireStaticScopeApi = {
  // Written out because `scoped` would lose `eventType` and `type`. A missing or empty `type`
  // becomes '1', while `eventType` is passed on as it is, even when undefined.
  getFireAlarmRealCountList: async (scope: AlarmScope) => (await fireStaticApi.getFireAlarmRealCountList({
    params: { ...paramsOf(scope), eventType: scope.eventType, type: scope.type || '1' },
  })) || [],
  getFaultSupervisionCountList: scoped(fireStaticApi.getFaultSupervisionCountList, []),
  getRemoteDeviceMonitorCount: scoped(fireStaticApi.getRemoteDeviceMonitorCount, {}),
  getFireHostMonitorCount: scoped(fireStaticApi.getFireHostMonitorCount, {}),
  getWaterMonitorCount: scoped(fireStaticApi.getWaterMonitorCount, {}),
  getPumpMonitorCount: scoped(fireStaticApi.getPumpMonitorCount, {}),
  getCloseShopMonitorCount: scoped(fireStaticApi.getCloseShopMonitorCount, {}),
  getMaintainCount: scoped<Partial<MaintenanceFigures>>(fireStaticApi.getMaintainCount, {}),
  getMaintainCountList: scoped(fireStaticApi.getMaintainCountList, []),
}
