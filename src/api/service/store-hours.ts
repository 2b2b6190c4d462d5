import { post, postJson } from '@/api/http'

/** When a plaza opens and closes, "HH:mm" each. */
export interface StoreHours {
  storeOpenTime: string
  storeCloseTime: string
  /** Of cinemas and the like. */
  entertainmentCloseTime: string
}
/** The rule that a day follows. */
export type HoursRule = 'default' | 'holidays' | 'custom'
export interface StoreHoursDay extends StoreHours {
  /** Of the rule, as that of a holiday. */
  name?: string
  type: HoursRule
  /** "1" where the plaza closes in an emergency. */
  isEmergencyEvent?: string
}

interface OfProject {
  projectId: string
}
/** `date` is a day, or a month where a month is asked for. */
type OfDate = OfProject & { date: string }
type OfYear = OfProject & { year: string }
/** A process is explained. */
export type Explained<Setting> = Setting & { desc: string }

/** The days of the week in two groups with hours of their own; the days, "1" for Monday, joined by commas. */
export interface DefaultSetting {
  weekday: string
  weekdayName: string
  weekdayStoreOpenTime: string
  weekdayStoreCloseTime: string
  weekdayEntertainmentCloseTime: string
  weekend: string
  weekendName: string
  weekendStoreOpenTime: string
  weekendStoreCloseTime: string
  weekendEntertainmentCloseTime: string
}
export interface HolidaysSetting extends StoreHours {
  projectIdName: string
  /** "1" when the year's holidays are to be made anew. */
  isInitialized: string
}
export interface CustomSetting extends StoreHours {
  type: HoursRule
  name: string
  /** "YYYY-MM-DD" each, from the earliest. */
  dateList: string[]
  isEmergencyEvent: string
}

const core = '/api/api-construction/construction/core'
const ofProject = (path: string) => `${core}/${path}?projectId={projectId}`
/** The address repeats a field of the setting. */
const addressed = <Setting extends object>(path: string, key: keyof Setting) => {
  const send = postJson<unknown, [value: unknown, setting: Setting]>(path)
  return (setting: Setting) => send(setting[key], setting)
}

type Default = DefaultSetting & OfYear
type Holidays = HolidaysSetting & OfYear
type Custom = CustomSetting & OfProject

export const storeHoursApi = {
  /** By day, of one month. */
  getStoreHoursSetting:
    post<Record<string, StoreHoursDay | undefined> | null, [OfDate]>(`${core}/storeHoursSetting/getStoreHoursSetting`),
  getDefaultStoreHoursSetting:
    post<Partial<DefaultSetting> | null, [OfYear]>(`${core}/defaultStoreHoursSetting/getDefaultStoreHoursSetting`),
  getDefaultSettingByDate:
    post<Partial<StoreHoursDay> | null, [OfDate]>(`${core}/defaultStoreHoursSetting/getDefaultSettingByDate`),
  applyDefaultStoreHoursSetting: postJson<unknown, [Default]>(`${core}/defaultStoreHoursSetting/apply`),
  startDefaultStoreHoursSettingProcess:
    postJson<unknown, [Explained<Default>]>(`${core}/storeHoursSettingAdjustment/startDefaultStoreHoursSettingProcess`),
  /** By name, its first and last day. */
  loadHolidays: post<Record<string, string> | null,
    [OfYear & { isInitialized: string }]>(`${core}/holidaysStoreHoursSetting/loadHolidays`),
  getHolidaysStoreHoursSetting: post<Partial<HolidaysSetting> | null,
    [OfProject]>(`${core}/holidaysStoreHoursSetting/getHolidaysStoreHoursSetting`),
  getHolidaySettingByDate:
    post<Partial<StoreHours> | null, [OfDate]>(`${core}/holidaysStoreHoursSetting/getHolidaySettingByDate`),
  applyHolidaysStoreHoursSetting:
    addressed<Holidays>(`${core}/holidaysStoreHoursSetting/apply/{isInitialized}`, 'isInitialized'),
  startHolidaysStoreHoursSettingProcess: addressed<Explained<Holidays>>(
    `${core}/storeHoursSettingAdjustment/startHolidaysStoreHoursSettingProcess/{isInitialized}`, 'isInitialized',
  ),
  updateStoreHoursSetting:
    addressed<Custom & { year: string }>(ofProject('storeHoursSetting/updateStoreHoursSetting'), 'projectId'),
  /** The days to come that have hours of their own. */
  getCustomSettingList: postJson<string[] | null, [OfProject]>(`${core}/storeHoursSetting/getCustomSettingList`),
  startStoreHoursSettingProcess: addressed<Explained<Custom>>(
    ofProject('storeHoursSettingAdjustment/startStoreHoursSettingProcess'), 'projectId',
  ),
}
