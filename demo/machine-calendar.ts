/*
 * Works out which operating mode applies to a plaza's systems on a given day, for today or for a
 * whole year's calendar. A tab pairs a system with a list of modes, and `modeOn` takes the first
 * whose test accepts the day, so the order in a list is its priority. Nothing is stored: every
 * answer is computed from the date and the plaza's systems.
 */
import dayjs from 'dayjs'
import type { ModelTab } from '../src/api/service/mechatronics.ts'
import { seasonOf } from '../src/pages/subsystem/iot-mechatronicssd/common/seasons.ts'
import { type System, systemsOf } from './machines.ts'

/** How a system may run; the day decides. */
interface Mode {
  modelName: string
  modelColor: string
  holds: (day: dayjs.Dayjs) => boolean
}
const mode = (modelName: string, modelColor: string, holds: Mode['holds']): Mode => ({ modelName, modelColor, holds })
const isIn = (season: string) => (day: dayjs.Dayjs) => seasonOf(day.format('MM.DD')).name === season
/**
 * Sunday is 0 and Saturday 6, the two days that leave no remainder.
 */
const isWeekend = (day: dayjs.Dayjs) => day.day() % 6 === 0

const coldModes = [
  mode('供冷模式', '#2563eb', isIn('供冷季')), mode('免费供冷', '#0d9488', isIn('过渡季')), mode('停机保养', '#64748b', isIn('供热季')),
]
/**
 * The weekend stands first because a Saturday also lies in a season; further down it would never
 * be reached.
 */
const airModes = [
  mode('周末客流模式', '#b45309', isWeekend), mode('夏季模式', '#0284c7', isIn('供冷季')), mode('冬季模式', '#c2410c', isIn('供热季')),
  mode('过渡季模式', '#15803d', isIn('过渡季')),
]
/**
 * The second mode accepts any day and therefore has to stay last.
 */
const lightModes = [mode('周末延时', '#7c3aed', isWeekend), mode('平日照明', '#475569', () => true)]
/** Nobody has planned the facades. */
const nightModes = [mode('平日夜景', '#4338ca', () => false), mode('节日夜景', '#be123c', () => false)]

interface Tab {
  code: string
  tabName: string
  modes: Mode[]
}
/** The cold sources in the order of their numbers, then the three that every plaza has. */
const tabsOf = (plazaId: string): Tab[] => [
  ...systemsOf(plazaId).filter(({ kind }) => kind.classCode === 'ACCC')
    .map(({ id, name }: System) => ({ code: id, tabName: name, modes: coldModes })),
  { code: 'HVAC', tabName: '空调末端', modes: airModes }, { code: 'SELT', tabName: '公共照明', modes: lightModes },
  { code: 'SEYJ', tabName: '夜景照明', modes: nightModes },
]
export const modelTabsOf = (plazaId: string): ModelTab[] => tabsOf(plazaId).map(({ tabName, modes }) =>
  ({ tabName, modelList: modes.map(({ modelName, modelColor }) => ({ modelName, modelColor })) }))

const modeOn = ({ modes }: Tab, day: dayjs.Dayjs) => modes.find(({ holds }) => holds(day))
export const modelToday = (plazaId: string, code: string) => {
  const tab = tabsOf(plazaId).find(one => one.code === code)
  // Undefined for an unknown code as well as for a tab without a mode today, as with the facades.
  return tab && modeOn(tab, dayjs())?.modelName
}
/** By month, as the calendar reads them. */
export function modelsOfYear(plazaId: string, year: number) {
  const tabs = tabsOf(plazaId)
  const first = dayjs(`${year}-01-01T00:00:00`)
  return Object.fromEntries(Array.from({ length: 12 }, (_, month) => {
    // Adding returns a new date, so `first` stays at January; month 1 starts in February and is
    // stored under key 2.
    const start = first.add(month, 'month')
    return [month + 1, Array.from({ length: start.daysInMonth() }, (_, at) => {
      const day = start.add(at, 'day')
      return {
        date: day.format('YYYYMMDD'),
        controlModel: tabs.flatMap(tab => {
          // A tab without a mode is left out of that day instead of appearing empty.
          const found = modeOn(tab, day)
          return found ? [{ tabName: tab.tabName, modelColor: found.modelColor }] : []
        }),
      }
    })]
  }))
}
