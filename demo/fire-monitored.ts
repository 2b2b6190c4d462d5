import { monitorOf, type MonitorKey, monitors, type ScopeLevel } from '../src/catalogue/fire-monitors.ts'
import { buildings } from './buildings.ts'
import { storeExceptionsAt, storeMonitors } from './close-store.ts'
import { positions, positionText } from './places.ts'
import { newId, table } from './store.ts'
import { hoursAgo, millisecondsOf } from './time.ts'
import { pumps, waterExceptionsAt, waterPoints } from './water.ts'

/** A device that is watched from afar: a transmitter, a panel, a water gauge, a pump, a shop's power monitor. */
export interface Monitored {
  id: string
  buildingId: string
  monitor: MonitorKey
  devTypeName: string
  pointCode: string
  pointDesc: string
  /** Since when it is offline or out of range; '' for one that is well. */
  abnormalSince: string
}

const kinds: [monitor: MonitorKey, devTypeName: string, code: string, count: number, places: string[]][] = [
  ['remoteDeviceMonitor', '用户信息传输装置', 'YC', 2, ['消控室', '弱电间']],
  ['fireHostMonitor', '火灾报警控制器', 'ZJ', 3, ['消控室', '消控室', '分控室']],
]
/** How long what is abnormal has been so, in hours; most devices are well. */
const troubles: Record<number, number> = { 3: 13, 7: 30, 20: 52, 26: 14, 31: 1, 38: 70, 42: 9, 45: 5 }

function seed(): Monitored[] {
  let n = 0
  const device = (
    buildingId: string, monitor: MonitorKey, devTypeName: string, pointCode: string, pointDesc: string,
  ): Monitored => {
    const hours = troubles[(n++ * 7) % 50]
    return {
      id: newId(), buildingId, monitor, devTypeName, pointCode, pointDesc, abnormalSince: hours ? hoursAgo(hours) : '',
    }
  }
  return buildings.flatMap(({ buildingId, plazaId }) => {
    const place = positions.find(({ unitId }) => unitId === plazaId)!
    return kinds.flatMap(([monitor, devTypeName, code, count, places]) =>
      Array.from({ length: count }, (_, index) => device(
        buildingId, monitor, devTypeName, `${code}-${String(index + 1).padStart(3, '0')}`,
        `${places[index % places.length]}${Math.floor(index / places.length) + 1}号，近${positionText(place)}`,
      )))
  })
}
const hosts = table(seed)

/** Water, pumps and shops are abnormal as long as one of their exceptions is pending. */
const firstOf = (exceptions: { reportTime?: string }[]) =>
  exceptions.map(({ reportTime = '' }) => reportTime).sort()[0] ?? ''
const waiting = (kind: 'water' | 'pump', buildingId: string, code: string) =>
  firstOf(waterExceptionsAt(kind, buildingId, '0').filter(({ pointCode }) => pointCode === code))

export const monitoredDevices = (): Monitored[] => [
  ...hosts,
  ...waterPoints.map(({ pointId: id, buildingId, pointCode, pointDesc, isLevel }): Monitored => ({
    id, buildingId, monitor: 'waterMonitor', devTypeName: isLevel ? '液位变送器' : '压力变送器', pointCode, pointDesc,
    abnormalSince: waiting('water', buildingId, pointCode),
  })),
  ...pumps.map(({ pointId: id, buildingId, pointCode, deviceTypeName: devTypeName, deviceNo }): Monitored => ({
    id, buildingId, monitor: 'pumpMonitor', devTypeName, pointCode, pointDesc: `消防泵房${devTypeName}${deviceNo}`,
    abnormalSince: waiting('pump', buildingId, pointCode),
  })),
  ...storeMonitors.map(({ id, buildId: buildingId, devTypeName, merchantCode, merchantName, pointId }): Monitored => ({
    id, buildingId, monitor: 'closeShopMonitor', devTypeName, pointCode: merchantCode, pointDesc: merchantName,
    abnormalSince: firstOf(storeExceptionsAt(buildingId, '0', '1').filter(exception => exception.pointId === pointId)),
  })),
]

/** The tip of a level says for how long a device must have been abnormal to be counted there. */
const longest = (monitor: MonitorKey, level: ScopeLevel | 'group') =>
  Number(/超(\d+)小时/.exec(monitors[monitor].tips[level])?.[1] ?? 0)
export const isAbnormalAt = (level: ScopeLevel | 'group') => ({ monitor, abnormalSince }: Monitored) =>
  Boolean(abnormalSince && monitorOf(monitor))
  && Date.now() - millisecondsOf(abnormalSince) >= longest(monitor, level) * 3_600_000
