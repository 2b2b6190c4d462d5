/*
 * Answers which hours a plaza keeps on a date, and changes them by way of an approval. The lookups
 * read four tables: default settings, holiday spans, holiday hours and single days. applyFor
 * stores a change and starts a process that knows it by its id; on agreement the stored change
 * goes to settle, which rewrites the tables. Neither of the two calls judge, so a caller has to
 * run it beforehand. Dates and times are compared as text.
 */
import dayjs from 'dayjs'
import type {
  CustomSetting, DefaultSetting, HolidaysSetting, StoreHours, StoreHoursDay,
} from '../src/api/service/store-hours.ts'
import { plazas, unitById } from './organisation.ts'
import type { Account } from './people.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { timeText } from './time.ts'
import { defineApproval, startProcess } from './workflow.ts'

export type Hours = StoreHours
/**
 * Strips a row down to its three times. timesIn takes the values by position, so the order written
 * here (open, close, entertainment) must stay.
 */
const hoursIn = ({ storeOpenTime, storeCloseTime, entertainmentCloseTime }: Hours): Hours =>
  ({ storeOpenTime, storeCloseTime, entertainmentCloseTime })
const today = () => timeText().slice(0, 10)

// ---- the rules ---------------------------------------------------------------------------------------------------

const usual: DefaultSetting = {
  weekday: '1,2,3,4,5', weekdayName: '周一,周二,周三,周四,周五',
  weekdayStoreOpenTime: '10:00', weekdayStoreCloseTime: '22:00', weekdayEntertainmentCloseTime: '23:30',
  weekend: '6,7', weekendName: '周六,周日',
  weekendStoreOpenTime: '10:00', weekendStoreCloseTime: '22:30', weekendEntertainmentCloseTime: '23:50',
}
/** Each holds for its year, from the day on which it was made. */
const defaults = table<DefaultSetting & { plazaId: string; year: string; from: string }>(() => [])
/**
 * The last one pushed wins, provided it was made by the date asked for. With a setting made on
 * 2026-03-10, the 9th still gets the usual hours and the 10th the new ones. Without a date the end
 * of the year is asked, which gives the newest.
 */
export const defaultSettingOf = (plazaId: string, year: string, date = `${year}-12-31`): DefaultSetting => {
  const { plazaId: _, year: __, from: ___, ...setting } = defaults
    .findLast(one => one.plazaId === plazaId && one.year === year && one.from <= date)
    ?? { ...usual, plazaId, year, from: '' }
  return setting
}
export function defaultHoursOf(plazaId: string, date: string): Hours {
  const setting = defaultSettingOf(plazaId, date.slice(0, 4), date)
  // dayjs numbers Sunday 0 but the setting lists it as 7, so 0 becomes 7. A day not listed under
  // weekend counts as a weekday; the weekday list itself is not read here.
  const group = setting.weekend.split(',').includes(String(dayjs(date).day() || 7)) ? 'weekend' : 'weekday'
  return {
    storeOpenTime: setting[`${group}StoreOpenTime`], storeCloseTime: setting[`${group}StoreCloseTime`],
    entertainmentCloseTime: setting[`${group}EntertainmentCloseTime`],
  }
}

interface Holiday {
  plazaId: string
  name: string
  from: string
  to: string
}
const holidaysIn = (plazaId: string, year: string): Holiday[] => [
  { plazaId, name: '元旦', from: `${year}-01-01`, to: `${year}-01-03` },
  { plazaId, name: '劳动节', from: `${year}-05-01`, to: `${year}-05-05` },
  { plazaId, name: '国庆节', from: `${year}-10-01`, to: `${year}-10-07` },
]
/**
 * Seeded for the current year alone; another year gets its spans when a holiday change with
 * isInitialized '1' is settled.
 */
const holidays = table<Holiday>(() => plazas().flatMap(({ id }) => holidaysIn(id, today().slice(0, 4))))
/** By name, those kept for a year, or those that it has. */
export const holidaysOf = (plazaId: string, year: string, isNew: boolean) => Object.fromEntries(
  (isNew ? holidaysIn(plazaId, year) : holidays.filter(one => one.plazaId === plazaId && one.from.startsWith(year)))
    .map(({ name, from, to }) => [name, `${from} 至 ${to}`]),
)
/** The second plaza has not settled them. */
const holidayHours = table<Hours & { plazaId: string }>(() => plazas().filter((_, at) => at !== 1).map(({ id }) => (
  { plazaId: id, storeOpenTime: '09:30', storeCloseTime: '22:30', entertainmentCloseTime: '23:55' }
)))
export function holidayHoursOf(plazaId: string): Hours | undefined {
  const found = holidayHours.find(one => one.plazaId === plazaId)
  return found && hoursIn(found)
}

interface Day extends StoreHoursDay {
  plazaId: string
  /** "YYYY-MM-DD". */
  date: string
}
/** Days with hours of their own: yesterday the plazas closed late, and the day before without a word on the cinemas. */
export const ownDays = table<Day>(() => plazas().flatMap(({ id: plazaId }) => {
  const own = { plazaId, type: 'custom' as const, name: '自定义', isEmergencyEvent: '0' }
  return [
    {
      ...own, date: timeText(-1).slice(0, 10),
      storeOpenTime: '09:30', storeCloseTime: '23:00', entertainmentCloseTime: '23:30',
    },
    {
      ...own, date: timeText(-2).slice(0, 10),
      storeOpenTime: '10:00', storeCloseTime: '21:30', entertainmentCloseTime: '',
    },
  ]
}))
/** Those to come that are set by hand. */
export const customDaysOf = (plazaId: string) => ownDays
  .filter(day => day.plazaId === plazaId && day.type === 'custom' && day.date > today()).map(({ date }) => date).sort()

/** What holds on a day: its own hours, else those of its holiday, else the default ones. */
export function dayOf(plazaId: string, date: string): StoreHoursDay {
  const own = ownDays.find(day => day.plazaId === plazaId && day.date === date)
  if (own) return { ...hoursIn(own), name: own.name, type: own.type, isEmergencyEvent: own.isEmergencyEvent }
  const holiday = holidays.find(one => one.plazaId === plazaId && one.from <= date && date <= one.to)
  // A holiday without settled hours falls through to the default below, and then the day bears
  // neither the holiday's name nor its type.
  const hours = holiday && holidayHoursOf(plazaId)
  if (hours) return { ...hours, name: holiday.name, type: 'holidays', isEmergencyEvent: '0' }
  return { ...defaultHoursOf(plazaId, date), name: '', type: 'default', isEmergencyEvent: '0' }
}
export const hoursOf = (plazaId: string, date = timeText()): Hours => hoursIn(dayOf(plazaId, date.slice(0, 10)))

// ---- changes -----------------------------------------------------------------------------------------------------

export type Change =
  | { kind: 'default'; setting: DefaultSetting; year: string }
  | { kind: 'holidays'; setting: HolidaysSetting; year: string }
  | { kind: 'custom'; setting: CustomSetting }

/** The three times of each group of days, in their order. */
const timesIn = ({ kind, setting }: Change): string[][] => (kind === 'default'
  ? (['weekday', 'weekend'] as const).map(group => [
    setting[`${group}StoreOpenTime`], setting[`${group}StoreCloseTime`], setting[`${group}EntertainmentCloseTime`],
  ])
  : [Object.values(hoursIn(setting))])

export function judge(change: Change) {
  // Each time must be there and be later than the one before: 10:00, 22:00, 23:30 passes. An
  // entertainment end after midnight, such as 00:30, is refused, because as text it sorts before
  // 22:00.
  if (timesIn(change).some(([opens, closes, ends]) => !opens || !closes || !ends || opens >= closes || closes >= ends))
    throw refuse('开闭店时间有误，请检查')
  // One past day in the list refuses the whole custom change, while today is still allowed. The
  // other two kinds go by the year alone, so the current year passes on any day of it.
  const isPast = change.kind === 'custom'
    ? change.setting.dateList.some(date => date < today())
    : change.year < today().slice(0, 4)
  if (isPast) throw refuse('已过去的日期不能修改')
}

/** What has come in the meantime stays as it was. */
export function settle(plazaId: string, change: Change) {
  if (change.kind === 'default') {
    const { year, setting } = change
    // Copies the keys of a setting and nothing else, so that further fields on the incoming object
    // do not land in the table.
    const kept = Object.fromEntries(Object.keys(usual).map(key => [key, setting[key as keyof DefaultSetting]]))
    // Added, not replaced: defaultSettingOf needs the older rows for the days before today.
    return void defaults.push({ ...(kept as unknown as DefaultSetting), plazaId, year, from: today() })
  }
  if (change.kind === 'holidays') {
    const { year, setting } = change
    drop(holidayHours, one => one.plazaId === plazaId)
    holidayHours.push({ ...hoursIn(setting), plazaId })
    // Without this flag only the hours change. With it the year's spans are built anew, and
    // dropping the old ones first keeps them from doubling.
    if (setting.isInitialized !== '1') return
    drop(holidays, one => one.plazaId === plazaId && one.from.startsWith(year))
    return void holidays.push(...holidaysIn(plazaId, year))
  }
  const { dateList, type, name, isEmergencyEvent } = change.setting
  // Approval may come days after the application. A change for the 5th and 6th that is agreed on
  // the 6th sets the 6th alone.
  const dates = dateList.filter(date => date >= today())
  drop(ownDays, day => day.plazaId === plazaId && dates.includes(day.date))
  ownDays.push(...dates.map(date => ({ ...hoursIn(change.setting), plazaId, date, type, name, isEmergencyEvent })))
}
function drop<Row>(rows: Row[], goes: (row: Row) => boolean) {
  // Emptied and refilled in place, because the tables are constants and a new array would not
  // reach their readers. The filter runs before splice removes anything, since arguments are
  // evaluated first.
  rows.splice(0, rows.length, ...rows.filter(row => !goes(row)))
}

interface Adjustment {
  id: string
  plazaId: string
  change: Change
  desc: string
  by: string
}
const adjustments = table<Adjustment>(() => [])
const found = (id: string) => adjustments.find(adjustment => adjustment.id === id)!

const processes: Record<Change['kind'], [code: string, name: string]> = {
  default: ['Process_default_store_hours', '默认开闭店时间调整'],
  holidays: ['Process_holiday_store_hours', '节假日开闭店时间调整'],
  custom: ['Process_custom_store_hours', '自定义开闭店时间调整'],
}
// Runs once on import, with one process for each kind of change. Nobody approves his own: what
// manager asks for goes to admin, all else to manager.
for (const [code, name] of Object.values(processes)) defineApproval({
  code, name, approvers: [busKey => (found(busKey).by === 'manager' ? 'admin' : 'manager')],
  blocks(busKey) {
    const { plazaId, change, desc } = found(busKey)
    const days = change.kind === 'custom' ? change.setting.dateList.join('、') : `${change.year}年`
    return [{
      type: 'kv_table', subTitle: '申请内容', rows: [
        { key: '广场', content: unitById(plazaId)!.name }, { key: '日期', content: days },
        { key: '开闭店时间', content: timesIn(change).map(times => times.join(' / ')).join('；') },
        { key: '调改说明', content: desc },
      ],
    }]
  },
  decided(busKey, isAgreed) {
    const { plazaId, change } = found(busKey)
    if (isAgreed) settle(plazaId, change)
  },
})

export function applyFor({ account }: Account, plazaId: string, change: Change, desc: string) {
  const id = newId()
  // Stored before the process starts, because its callbacks look the row up by busKey.
  adjustments.push({ id, plazaId, change, desc, by: account })
  const [code, name] = processes[change.kind]
  startProcess(code, { subject: `${unitById(plazaId)!.name}${name}`, starter: account, busKey: id })
}
