import { mechatronicsApi, type PointValues, type RunningPoint, type Scope } from '@/api/service/mechatronics'
import { isEmptyValue } from '@/utils/fields'
import { parseJsonList } from '@/utils/json'
import type { PointPaths } from './systems'

/** A running parameter as it is read. */
export interface Tile {
  label: string
  value: string
}

const none = '--'

/** The name of a state, or the number with two decimals; "--" for what is not known. */
export function shownValue({ dataSource, dataType }: Partial<RunningPoint>, value: unknown): string {
  const states = parseJsonList<{ code: string | number; name: string } | null>(dataSource)
  if (states.length) return states.find(state => String(state?.code) === String(value))?.name ?? none
  if (isEmptyValue(value)) return none
  if (dataType !== 'DOUBLE') return String(value)
  return Number.isNaN(Number(value)) ? none : Number(value).toFixed(2)
}
export const tilesOf = (points: RunningPoint[], values: PointValues): Tile[] => points.map(point =>
  ({ label: point.name, value: shownValue(point, values[point.code]) + (point.unit ?? '') }))

/** The parameters and the record that holds their values; one without the other says nothing. */
export async function readPoints({ points, values }: PointPaths, scope: Scope) {
  const [list, record] = await Promise.all([
    mechatronicsApi.commonPost<RunningPoint[]>(points, scope), mechatronicsApi.commonPost<PointValues>(values, scope),
  ])
  return { record: record ?? {}, tiles: record ? tilesOf(list ?? [], record) : [] }
}
