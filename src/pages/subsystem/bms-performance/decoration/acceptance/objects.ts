import type { AcceptanceObject, AlarmRecord, ObjectDetail } from '@/api/service/decoration'
import { isEmptyValue } from '@/utils/fields'

/** A row as the page shows it. */
export interface ShownDetail extends ObjectDetail {
  /** Its point is reporting an alarm, or was since the list has loaded. */
  isFiring: boolean
}
export interface ShownObject extends AcceptanceObject {
  /** Its rows are unfolded. */
  expand: boolean
  detailList: ShownDetail[]
}

const judged = ['status', 'statusName', 'result', 'resultName']

/** The first object is unfolded; after a reload those that the user has left so. */
export const shownObjects = (objects: AcceptanceObject[] | null, before: ShownObject[]): ShownObject[] =>
  (objects ?? []).map((object, at) => ({
    ...object, expand: before.find(({ id }) => id === object.id)?.expand ?? at === 0,
    detailList: (object.detailList ?? []).map(row => ({
      ...Object.fromEntries(
        Object.entries(row).filter(([key, value]) => !judged.includes(key) || !isEmptyValue(value))
      ),
      isFiring: false,
    })),
  }))

/** Points in alarm are marked and stand first in their object. */
export function markAlarms(objects: ShownObject[], alarms: AlarmRecord[]): ShownObject[] {
  const points = new Set(alarms.map(({ pointId }) => pointId))
  const isAlarming = ({ pointId }: ObjectDetail) => points.has(pointId ?? '')
  return objects.map(object => ({
    ...object,
    detailList: [
      ...object.detailList.filter(isAlarming).map(row => ({ ...row, isFiring: true })),
      ...object.detailList.filter(row => !isAlarming(row)),
    ],
  }))
}

/** Alarms of points that nobody has entered for these objects. */
export const strayAlarms = (objects: ShownObject[], alarms: AlarmRecord[]) =>
  alarms.filter(({ pointId }) => !objects.some(({ detailList }) => detailList.some(row => row.pointId === pointId)))

/** The object to save once a row has passed; the one shown stays as it is until that has succeeded. */
export const withPassed = (object: ShownObject, passed: number): AcceptanceObject => ({
  ...object,
  detailList: object.detailList.map((row, at) => {
    const { isFiring: _, isDanger: __, ...kept } = row
    return at === passed ? { ...kept, status: '1', statusName: '合格', result: '1', resultName: '完成' } : kept
  }),
})
