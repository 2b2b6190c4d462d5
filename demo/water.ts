/*
 * Supplies the fire-water data of the buildings: pumps, measuring points, their readings, and the
 * exceptions raised on them. The tables are generated by index arithmetic, so types, faults and
 * places follow from a row's position. Exceptions carry a private `deadline` and `isDone`;
 * `waterExceptionsAt` turns these into a filter and minutes overdue, and `settleException` changes
 * them in place, which moves a row from the pending list to the processed one or grants it more
 * time.
 */
import type {
  ExceptionHandling, Pump, PumpException, PumpRecord, WaterException, WaterPoint, WaterValue,
} from '../src/api/service/water-pump.ts'
import { buildings } from './buildings.ts'
import type { Account } from './people.ts'
import { positions, positionText } from './places.ts'
import { newId, table } from './store.ts'
import { hoursAgo, millisecondsOf } from './time.ts'

/**
 * Wraps round when the index exceeds the plaza's pump rooms: with two rooms, index 3 gives the
 * second. The plaza needs at least one, as a modulo by 0 finds no room.
 */
const roomOf = (plazaId: string, index: number) => {
  const rooms = positions.filter(({ unitId, name }) => unitId === plazaId && name === '消防泵房')
  return positionText(rooms[index % rooms.length]!)
}
/**
 * The order counts: a pump's code is twice its type's index plus its number, so the first '稳压泵' is
 * SB-005. The pump exceptions rebuild the same pairing from `n`.
 */
const pumpTypes = ['消火栓泵', '喷淋泵', '稳压泵']

// ---- pumps and points -----------------------------------------------------------------------------

export const pumps = table(() => buildings.flatMap(({ buildingId }, at) => pumpTypes.flatMap((deviceTypeName, kind) =>
  [1, 2].map((number): Pump & { buildingId: string; pointCode: string } => ({
    buildingId, pointCode: `SB-00${kind * 2 + number}`, pointId: `31${buildingId}${kind}${number}`, deviceTypeName,
    deviceNo: `${number}#`,
    reportTime: hoursAgo(0.2 + kind), outageStatus: at === 0 && kind === 1 && number === 2 ? 0 : 1,
    manualStatus: at === 0 && kind === 0 && number === 2 ? 0 : 1, operationStatus: kind === 2 && number === 1 ? 1 : 0,
    deviceStatus: at === 1 && kind === 1 && number === 1 ? 1 : 0,
  })))))

export const waterPoints = table(() => buildings.flatMap(({ buildingId, plazaId }, at) =>
  Array.from({ length: at ? 6 : 20 }, (_, n): WaterPoint & { buildingId: string; isLevel: boolean } => {
    const isLevel = n % 4 === 3
    // In the first building these are `n` 3, 10 and 17. Number 3 is a level point too, so it gets
    // exception type '3' and keeps 0.03; the other two get '1' and 0.08.
    const isLow = at === 0 && n % 7 === 3
    return {
      buildingId, isLevel, pointId: `32${buildingId}${n}`,
      pointCode: `${isLevel ? 'YW' : 'SY'}-${String(n + 1).padStart(3, '0')}`,
      pointDesc: isLevel ? `屋顶消防水箱${n}` : `${n % 2 ? '喷淋末端试水装置' : '消火栓最不利点'}-${roomOf(plazaId, n)}`,
      reportTime: hoursAgo(0.1 * (n + 1)), pressureValue: isLevel ? '0.03' : isLow ? '0.08' : '0.42',
      exceptionType: isLow ? (isLevel ? '3' : '1') : '', expectionStatus: '2', rssi: String(1 + (n % 5)),
      status: isLow ? '1' : '0',
      ...(isLevel && { level: ['water1', 'water2', 'water3'][Math.floor(n / 4) % 3] }),
    }
  })))

/** One value an hour, told by the point's own. */
export const valuesOf = (pointId: string): WaterValue[] => {
  // An unknown point counts as 0. With 0.42 the readings run 0.420, 0.424 and so on to 0.436, then
  // start over; the first is the newest and equals the point's own value.
  const value = Number(waterPoints.find(point => point.pointId === pointId)?.pressureValue ?? 0)
  return Array.from({ length: 36 }, (_, hour) => ({
    pressureValue: (value + (hour % 5) * 0.004).toFixed(3), recordTime: hoursAgo(hour),
  }))
}
/** Started for a test every few days. */
export const pumpRecordsOf = (pointId: string): PumpRecord[] =>
  (pumps.some(pump => pump.pointId === pointId) ? Array.from({ length: 26 }, (_, n): PumpRecord => ({
    recodeTime: hoursAgo(3 + n * 9),
    ...(n % 4 === 0 && { changeStatus: String(n % 8 ? 0 : 1) }), ...(n % 9 === 5 && { devStatus: String(n % 3) }),
    ...(n % 13 === 7 && { powerStatus: String(n % 2) }), ...(n % 2 && { runStatus: String(n % 4 === 1 ? 1 : 0) }),
  })) : [])

// ---- exceptions -----------------------------------------------------------------------------------

type Kind = 'water' | 'pump'
/**
 * `kind` decides which result fields apply when an exception is settled. It is dropped from the
 * listed rows, together with `buildingId`, `deadline` and `isDone`.
 */
type Exception =
  (PumpException | WaterException) & { kind: Kind; buildingId: string; deadline: string; isDone: boolean }

/**
 * In the first building the nine pending water exceptions go through this list once; the processed
 * ones begin it again.
 */
const waterTypes = ['1', '7', '3', '0', '7', '5', '2', '4', '6']
function exceptionsOf(at: number): Exception[] {
  const { buildingId, buildingName, plazaId } = buildings[at]!
  // A negative argument to `hoursAgo` lies ahead, so deadlines are 30 hours away, except that a
  // pending row with `n` 2 is already 12 minutes late. The row with `n` 12 was reported 37 hours
  // ago, ended 36.5 hours ago and, if done, was processed 36 hours ago.
  const common = (kind: Kind, n: number, isDone: boolean) => ({
    kind, buildingId, isDone, id: newId(), buildingName, pointDesc: roomOf(plazaId, n), reportTime: hoursAgo(1 + n * 3),
    reportEndTime: hoursAgo(0.5 + n * 3), deadline: hoursAgo(n === 2 && !isDone ? 0.2 : -30),
    ...(isDone && { processor: '云澜广场工程部', processTime: hoursAgo(n * 3) }),
  })
  return [
    ...Array.from({ length: at === 0 ? 17 : 2 }, (_, n): Exception => {
      // Of the first building's 17 rows, 12 are pending and 5 done; elsewhere both rows are
      // pending.
      const isDone = n >= 12
      return {
        ...common('pump', n, isDone), pointCode: `SB-00${1 + (n % 6)}`, exceptionType: String(n % 5),
        devTypeName: pumpTypes[Math.floor(n / 2) % 3]!, deviceNo: `${1 + (n % 2)}#`,
        expectionStatus: isDone ? '1' : '0',
        ...(isDone && { handlingInfo: n % 2 ? '恢复自动状态，试运行正常。' : '' }),
      }
    }),
    ...Array.from({ length: at === 0 ? 13 : 1 }, (_, n): Exception => {
      const isDone = n >= 9
      return {
        ...common('water', n, isDone), pointCode: `SY-${String(n + 1).padStart(3, '0')}`,
        exceptionType: waterTypes[n % waterTypes.length]!, ...(isDone && { processResult: '阀门已复位，压力恢复。' }),
      }
    }),
  ]
}
/**
 * Buildings at 0, 1, 4, 8 and so on have exceptions; the others have none.
 */
export const waterExceptions =
  table(() => buildings.flatMap((_, at) => (at % 4 === 0 || at === 1 ? exceptionsOf(at) : [])))

/** "0": pending, "1": processed; the latest first. */
export const waterExceptionsAt = (kind: Kind, buildingId: string, state: string) => waterExceptions
  .filter(row => row.kind === kind && row.buildingId === buildingId && row.isDone === (state === '1'))
  .sort((one, other) => other.reportTime.localeCompare(one.reportTime))
  .map(({ kind: _, buildingId: _b, deadline, isDone, ...row }) => {
    // Worked out anew at each call, in minutes: a deadline 12 minutes past gives '12.0', one still
    // ahead gives '0'. Processed rows are not late, whatever their deadline.
    const late = isDone ? 0 : (Date.now() - millisecondsOf(deadline)) / 60_000
    return { ...row, overTime: late > 0 ? late.toFixed(1) : '0' }
  })

/** False for an exception that somebody has handled before. */
export function settleException(handling: ExceptionHandling, { unitName }: Account): boolean {
  // An unknown id gives false as well.
  const exception = waterExceptions.find(({ id }) => id === handling.id)
  if (!exception || exception.isDone) return false
  // Method '1' only postpones: `isDone` stays false, so the exception remains in the pending list
  // and can be postponed again or settled later.
  if (handling.method === '1') {
    // The new time runs from now, not from the old deadline: 1 day and 6 hours make 30 hours,
    // passed on as -30.
    const hours = Number(handling.day) * 24 + Number(handling.hour)
    Object.assign(exception, { deadline: hoursAgo(-hours), ...(exception.kind === 'pump' && { expectionStatus: '2' }) })
    return true
  }
  // Empty parts are dropped first, so the colon appears only between two texts.
  const result = [handling.handleResult, handling.handlingInfo].filter(Boolean).join('：')
  // `isDone` moves the row to the processed list and makes a second settling return false. The
  // text goes to `handlingInfo` for a pump and to `processResult` for a water point.
  Object.assign(exception, {
    isDone: true, processor: unitName, processTime: hoursAgo(),
    ...(exception.kind === 'pump' ? { expectionStatus: '1', handlingInfo: result } : { processResult: result }),
  })
  return true
}
