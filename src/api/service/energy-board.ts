/*
 * Requests the totals, series and rankings of an energy board, and lists, counts and updates
 * temperature alarms. The board's queries build on one period type, adding the organisation and,
 * for a series, its time type. Alarm addresses name the bounds `startTime` and `endTime` instead,
 * so the board's alarm call renames them on the way. Board and alarm list read the same alarm
 * endpoint, the first with fixed filters and the second with the caller's.
 */
import { get, postJson } from '@/api/http'

const service = '/api/energy-app-manage/app'

/** Ends with the first moment after it. */
export interface BoardPeriod {
  /**
   * A single day runs from its own midnight to the next one, so periods that follow each other
   * share a bound without overlapping.
   */
  timeFrom: string
  timeTo: string
}
type BoardQuery = BoardPeriod & { orgId: string }
/** 4 for months, 2 for days. */
export type SeriesQuery = BoardQuery & { timeType: number }

/**
 * A figure may be null or missing as well as 0. Test with `== null`, since a truthiness check
 * would take a real 0 for a gap.
 */
export interface BoardRow {
  time?: string | null
  realData?: number | null
  planData?: number | null
  currentPlanData?: number | null
  /** The actual use as a percentage of the plan. */
  ratio?: number | null
}
export interface ItemSortRow {
  name: string
  realData?: number | null
  planData?: number | null
  /** Of its plan … */
  radio?: number | null
  /** … and of all items. */
  totalRadio?: number | null
}
export interface RankRow {
  name: string
  ratio?: number | null
  /** The project that was asked for. */
  self?: boolean
}
export interface BoardOverview {
  totalEnergy?: number | null
  planEnergy?: number | null
  totalToPlanRatio?: number | null
}

// ---- alarms -----------------------------------------------------------------------------------------------------

export interface EnergyAlarm {
  /**
   * Goes back to `setAlarmSateApi` together with `alarmType`, so a list must keep both on the row.
   */
  keyId: string
  /** The category; the lists write the one that they asked for. */
  alarmType: string
  /** 1 to be repaired, 2 repaired, 3 expired. */
  alarmStatus: string
  warningTimeFrom: string
  warningTimeTo?: string | null
  /** Minutes. */
  duration: number
  /** What it is about. */
  redPos: string
  isOut: boolean
}
/**
 * A category is labelled by `name` but its children by `label`, so a shared picker has to map one
 * to the other.
 */
export interface AlarmCategory {
  name: string
  value: string
  children?: { label: string; value: string }[] | null
}
export interface AlarmFilter {
  orgId: string
  startTime: string
  endTime: string
  alarmType: string
  childrenAlarmType: string | number
}
/**
 * Both the page and its `records` may be null; `page?.records ?? []` covers the two cases.
 */
type AlarmPage = { records?: EnergyAlarm[] | null } | null

/**
 * These are plain strings, so the braces reach `get` as placeholders. Their names match the keys
 * of `AlarmFilter`; rename both together.
 */
const filter = 'orgId={orgId}&startTime={startTime}&endTime={endTime}'
const types = 'alarmType={alarmType}&childrenAlarmType={childrenAlarmType}'

export const energyBoardApi = {
  getOrgEnergyInfo: postJson<BoardOverview | null, [query: BoardQuery]>(`${service}/board/getOrgEnergyInfo`),
  // The arrow function puts off reading `latestAlarms`, a `const` declared further down. Naming it
  // here directly would throw while the module loads.
  getAlarmList: ({ orgId, timeFrom, timeTo }: BoardQuery) => latestAlarms({
    orgId, startTime: timeFrom, endTime: timeTo,
  }),
  getAnalysisEnergyInfo: postJson<{ dataArray?: BoardRow[] | null } | null, [query: SeriesQuery]>(
    `${service}/board/getAnalysisEnergyInfo`,
  ),
  getEnergyItemSort: postJson<{ dataList?: ItemSortRow[] | null } | null, [query: SeriesQuery]>(
    `${service}/board/getEnergyItemSort`,
  ),
  getEnergyRatioSort: postJson<{ dataList?: RankRow[] | null } | null, [query: BoardQuery]>(
    `${service}/board/getEnergyRatioSort`,
  ),
}
/**
 * Type, page and state are fixed in the address, so a caller chooses only organisation and period
 * and gets page 1 with a size of 5.
 */
const latestAlarms = get<AlarmPage, [query: Pick<AlarmFilter, 'orgId' | 'startTime' | 'endTime'>]>(
  `${service}/temperature/queryTemperatureAlarm?${filter}&alarmType=0&childrenAlarmType=1&pageIndex=1&pageSize=5&state=1`,
)

/**
 * The page type carries no total; counts by state come from `seachSateCountApi`. Give it the same
 * `AlarmFilter` as the list, or the numbers will describe other alarms. `setAlarmSateApi` sends no
 * target status, only which alarm is meant.
 */
export const energyAlarmApi = {
  getAlarmEnumApi: get<AlarmCategory[] | null, []>(`${service}/temperature/getAlarmTypeHierarchy`),
  getAlarmInfoApi: get<AlarmPage, [query: AlarmFilter & { pageIndex: number; pageSize: number; state: string }]>(
    `${service}/temperature/queryTemperatureAlarm?${filter}&${types}&pageIndex={pageIndex}&pageSize={pageSize}&state={state}`,
  ),
  seachSateCountApi: get<
    { wontfixNumber?: number; recoveredNumber?: number; expiredNumber?: number } | null, [query: AlarmFilter]
  >(`${service}/temperature/queryTemperatureAlarmNumber?${filter}&${types}`),
  setAlarmSateApi: postJson<unknown, [alarm: Pick<EnergyAlarm, 'alarmType' | 'keyId'>]>(
    `${service}/temperature/updateStatus`,
  ),
}
