import { monitorOf, type MonitorKey, monitors, type ScopeLevel } from '../src/utils/fire-monitors.ts'
import { buildings } from './buildings.ts'
import { merchantsOf, positions, positionText } from './places.ts'
import { newId, table } from './store.ts'
import { hoursAgo, millisecondsOf } from './time.ts'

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
  ['waterMonitor', '压力变送器', 'SY', 8, ['消防泵房', '屋顶水箱间', '最不利点消火栓', '湿式报警阀间']],
  ['pumpMonitor', '消防水泵', 'SB', 5, ['消防泵房喷淋泵', '消防泵房消火栓泵', '稳压泵房', '消防泵房备用泵', '地下室排污泵']],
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
  return buildings.flatMap(({ buildingId, plazaId }, at) => {
    const isFirst = buildings.findIndex(building => building.plazaId === plazaId) === at
    const place = positions.find(({ unitId }) => unitId === plazaId)!
    return [
      ...kinds.flatMap(([monitor, devTypeName, code, count, places]) =>
        Array.from({ length: count }, (_, index) => device(
          buildingId, monitor, devTypeName, `${code}-${String(index + 1).padStart(3, '0')}`,
          `${places[index % places.length]}${Math.floor(index / places.length) + 1}号，近${positionText(place)}`,
        ))),
      // The shops of a plaza lie in its first building.
      ...(isFirst ? merchantsOf(plazaId) : []).map(({ merchantName, shopNo, floor }) =>
        device(buildingId, 'closeShopMonitor', '闭店用电监测终端', `BD-${shopNo}`, `${floor}层${merchantName}`)),
    ]
  })
}
export const monitoredDevices = table(seed)

/** The tip of a level says for how long a device must have been abnormal to be counted there. */
const longest = (monitor: MonitorKey, level: ScopeLevel | 'group') =>
  Number(/超(\d+)小时/.exec(monitors[monitor].tips[level])?.[1] ?? 0)
export const isAbnormalAt = (level: ScopeLevel | 'group') => ({ monitor, abnormalSince }: Monitored) =>
  Boolean(abnormalSince && monitorOf(monitor))
  && Date.now() - millisecondsOf(abnormalSince) >= longest(monitor, level) * 3_600_000
