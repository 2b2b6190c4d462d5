/*
 * Makes up power monitors for the merchants of each building's plaza, then derives exceptions from
 * them. An exception is a copy of a monitor that fits the wanted model, with its own id, state and
 * time, so settling it leaves the monitor as it was. storeExceptionsAt reads the open or the
 * settled rows, and settleStore moves a row from one to the other by changing it in place. The
 * hourly power and status readings are not stored but computed for each request from the length of
 * the period.
 */
import type { CloseStoreRecord, PowerReading, StatusReading } from '../src/api/service/close-store-monitor.ts'
import { buildings } from './buildings.ts'
import { merchantsOf } from './places.ts'
import { newId, table } from './store.ts'
import { hoursAgo, millisecondsOf } from './time.ts'

const [modelA, modelB] = ['闭店监测设备', '闭店监测设备B']
const typeNames = { 餐饮: '餐饮', 零售: '零售', 服务: '主力店' }

/** A power monitor in every store, of two models. */
export const storeMonitors = table(() => buildings.flatMap(({ buildingId: buildId, plazaId }) =>
  merchantsOf(plazaId).map(({ merchantName, shopNo, phone, kind }, n): CloseStoreRecord => {
    const isB = n % 3 === 0
    // Used for model A only. The remainder by 7 goes first: n = 16 gives '12', although 16 % 11 is
    // 5; n = 5 has no entry there and gives '13'. The flags below are derived from this code, so
    // they have to change with it.
    const older = { 1: '5', 2: '12', 4: '4' }[n % 7] ?? (n % 11 === 5 ? '13' : '10')
    return {
      id: newId(), buildId, pointId: `41${buildId}${String(n).padStart(2, '0')}`, devTypeName: isB ? modelB : modelA,
      phone,
      merchantCode: `SH${shopNo}`, merchantName, typeName: typeNames[kind], reportTime: hoursAgo(0.5 + n),
      deviceStatus: isB ? ['10', '3,8', '5,7', '1', '12'][(n / 3) % 5] : older,
      businessStatus: String([1, 1, 0, 2][n % 4]),
      ...(!isB && {
        deviceStatusFora: older === '5' ? '1' : '0', electricalStatus: older === '12' ? '1' : '0',
        faultStatus: older === '4' ? '1' : '0', alarmStatus: '0', loopType: older === '13' ? '1' : '0',
      }),
    }
  })))

interface StoreException extends CloseStoreRecord {
  /** The list in which it stands: shops open without power, closed with it, and devices. */
  tab: '11' | '0' | '1'
  isDone: boolean
}
/**
 * The order counts: buildings after the first get just the first two rows, and a row's index also
 * picks its monitor and its age.
 */
const kinds: [tab: StoreException['tab'], expectionType: string, model: string][] = [
  ['0', '8', modelB], ['0', '0', modelA], ['0', '7', modelB], ['0', '10', modelA], ['0', '9', modelB],
  ['11', '11', modelA],
  ['11', '11', modelB], ['1', '5', modelA], ['1', '4', modelB], ['1', '1', modelA],
]
export const storeExceptions = table(() => buildings.flatMap(({ buildingId }, at) => {
  const monitors = storeMonitors.filter(({ buildId }) => buildId === buildingId)
  return kinds.slice(0, at === 0 ? kinds.length : 2).flatMap(([tab, expectionType, model], n) => {
    // The first with power after closing is a restaurant: somebody has to go there.
    const fitting = monitors.filter(({ devTypeName, typeName }) =>
      devTypeName === model && (expectionType !== '0' || typeName === '餐饮'))
    // With nothing fitting, n % 0 is NaN and the lookup undefined, so the building's first monitor
    // steps in, whatever its model. The building therefore needs at least one.
    const monitor = fitting[n % fitting.length] ?? monitors[0]!
    // In the first building each kind stands twice, open and done. For n = 3 they are 3.4 and 23.4
    // hours old.
    return [false, true].slice(0, at === 0 ? 2 : 1).map((isDone): StoreException => ({
      ...monitor, id: newId(), tab, isDone, expectionType, deviceStatus: expectionType,
      reportTime: hoursAgo(0.4 + n + (isDone ? 20 : 0)),
      ...(isDone && tab === '0' && {
        // The last one is a film, which no address tells.
        picUrls: ['place-a', 'place-b', 'film-c'].map(file =>
          `/api/api-system/system/core/sysFile/previewPublicFile?fileId=${file}${n}`).join(','),
        runResult: '已到店核实，冷柜常开，商户已确认。', runTime: 342,
      }),
    }))
  })
}))
/**
 * A status other than '1' asks for the open ones, and an empty tab for all tabs.
 */
export const storeExceptionsAt = (buildingId: string, status: string, tab?: string) => storeExceptions
  .filter(row => row.buildId === buildingId && row.isDone === (status === '1') && (!tab || row.tab === tab))
  .sort((one, other) => other.reportTime!.localeCompare(one.reportTime!))

/** False for one that is settled, or unknown. */
export function settleStore(id: string, result: Partial<CloseStoreRecord>) {
  const exception = storeExceptions.find(row => row.id === id)
  if (!exception || exception.isDone) return false
  // isDone comes last, so nothing in the result can leave the exception open.
  Object.assign(exception, result, { isDone: true })
  return true
}

/**
 * Hourly times, newest first, counted back from the end or from now if the end lies ahead. From
 * 08:00 to 10:30 are two whole hours: 10:30 and 09:30. A start after the end gives an empty list.
 */
const hoursBetween = (from: string, to: string) => {
  const last = Math.min(millisecondsOf(to), Date.now())
  const count = Math.max(0, Math.floor((last - millisecondsOf(from)) / 3_600_000))
  return Array.from({ length: count }, (_, n) => hoursAgo((Date.now() - last) / 3_600_000 + n))
}
/**
 * Values follow the position, not the hour: they climb from 0.40 to 3.20 in nine steps and start
 * again.
 */
export const powerBetween = (from: string, to: string): PowerReading[] => hoursBetween(from, to).map((msgTime, n) => ({
  msgTime, electricalValue: (0.4 + (n % 9) * 0.35).toFixed(2), electricalType: n % 6 === 4 ? 1 : 0,
}))
export const statusBetween = (from: string, to: string): StatusReading[] => hoursBetween(from, to).map((time, n) => ({
  time, outageStatus: n % 17 === 5 ? 0 : 1, faultStatus: 0, electricalStatus: n % 23 === 9 ? 1 : 0, deviceStatus: 0,
}))
