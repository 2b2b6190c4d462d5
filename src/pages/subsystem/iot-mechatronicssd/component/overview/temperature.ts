import { toDate } from '@/utils/dates'
import { isEmptyValue } from '@/utils/fields'
import { seasonOf } from '../../common/seasons'

/** In each season the first of a pair is a warning, the second too much; in between there is none. */
const bands: Record<string, { high: [number, number]; low: [number, number] } | undefined> = {
  供冷季: { high: [27, 28], low: [26, 25] },
  供热季: { high: [21, 22], low: [17, 16] },
}
export type Light = 'red' | 'yellow' | 'green'
export const lightColours: Record<Light, string> = { red: '#f54e45', yellow: 'yellow', green: '#00d066' }

const degreesOf = (reading: unknown) => (isEmptyValue(reading) ? NaN : Number(reading))

/** How comfortable a reading is on a day. */
export function lightOf(reading: unknown, day = toDate()): Light {
  const degrees = Math.round(degreesOf(reading) * 10) / 10
  const band = bands[seasonOf(day.format('MM.DD')).name]
  if (!band || Number.isNaN(degrees)) return 'green'
  const { high, low } = band
  if (degrees >= high[1] || degrees <= low[1]) return 'red'
  return degrees >= high[0] || degrees <= low[0] ? 'yellow' : 'green'
}
/** From -50 to 50 degrees, in per cent. */
export const fillOf = (reading: unknown) => Math.min(100, Math.max(0, degreesOf(reading) + 50 || 0))
