import { type Building, buildings } from './buildings.ts'
import { type PlacedPosition, positions, positionText } from './places.ts'
import { table } from './store.ts'

/** A point of a building's fire systems: what alarms, breaks, is tested and repaired. */
export interface Device {
  pointId: string
  buildingId: string
  /** The position at which it hangs. */
  positionId: string
  /** The system that it belongs to, and the loop on which it reports. */
  fasName: string
  loopCodeName: string
  pointNumber: string
  pointDesc: string
  devTypeName: string
  deviceName: string
  floorName: string
  zoneName: string
}

const detectors = ['点型感烟探测器', '点型感温探测器', '手动火灾报警按钮', '点型感烟探测器']
const others: [fasName: string, devTypeName: string][] = [
  ['自动喷水灭火系统', '水流指示器'], ['消火栓系统', '消火栓按钮'], ['防烟排烟系统', '排烟阀'], ['防火分隔设施', '防火卷帘控制器'],
  ['应急照明和疏散指示系统', '疏散指示灯具'], ['消防应急广播', '广播模块'], ['气体灭火系统', '气体灭火控制盘'], ['可燃气体探测报警系统', '可燃气体探测器'],
]
const pointsOfLoop = 12
const two = (number: number) => String(number).padStart(2, '0')

/** A detector at every position, and beside it something of another system. */
function devicesOf({ buildingId }: Building, places: PlacedPosition[]): Device[] {
  const placed = (
    position: PlacedPosition, index: number, [fasName, devTypeName]: [string, string], machine: number, loop: number,
  ): Device => {
    const floorName = position.localId.split('-')[0]!
    const number = `${machine}-${two(loop)}-${String(index + 1).padStart(3, '0')}`
    return {
      pointId: `21${buildingId}${machine}${String(index).padStart(4, '0')}`, buildingId, positionId: position.id,
      fasName, loopCodeName: `${machine}#机${loop}回路`, pointNumber: number, pointDesc: positionText(position),
      devTypeName, deviceName: `${devTypeName}${number}`, floorName, zoneName: `${floorName}层${1 + (index % 2)}号防火分区`,
    }
  }
  return places.flatMap((position, index) => {
    const kind = index % others.length
    return [
      placed(
        position, index, ['火灾报警系统', detectors[index % detectors.length]!], 1, 1 + Math.floor(index / pointsOfLoop),
      ),
      placed(position, index, others[kind]!, 2, 1 + kind),
    ]
  })
}

/** The buildings of a plaza share its positions. */
export const devices = table<Device>(() => buildings.flatMap(building => {
  const beside = buildings.filter(({ plazaId }) => plazaId === building.plazaId)
  const places = positions.filter(({ unitId }) => unitId === building.plazaId)
  return devicesOf(building, places.filter((_, index) => beside[index % beside.length] === building))
}))
export const devicesIn = (buildingId: string) => devices.filter(device => device.buildingId === buildingId)
export const deviceById = (pointId: string) => devices.find(device => device.pointId === pointId)
/** How alarms, faults and exceptions name the point that they come from. */
export const pointOf = ({ pointNumber, pointDesc, devTypeName, deviceName, zoneName, buildingId }: Device) => ({
  pointCode: pointNumber, pointDesc, devTypeName, deviceName, zoneName,
  pointNums: devicesIn(buildingId).filter(device => device.zoneName === zoneName).length,
})
