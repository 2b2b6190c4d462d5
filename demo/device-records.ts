import type { DeviceRecord } from '../src/api/service/supervision.ts'
import { buildings } from './buildings.ts'
import { devicesIn, pointOf } from './fire-devices.ts'
import { table } from './store.ts'
import { hoursAgo } from './time.ts'

interface Reported extends DeviceRecord { buildingId: string }

/** What the devices of a building have reported by themselves over the last days, the latest first. */
const reported = (count: number, hours: number) => buildings.flatMap(({ buildingId }, at) => {
  const own = devicesIn(buildingId)
  return Array.from({ length: at ? 6 : count }, (_, n): Reported & { n: number } => {
    const { devTypeName, deviceName, pointDesc } = pointOf(own[(n * 5 + 1) % own.length]!)
    return { n, buildingId, devTypeName, deviceName, pointDesc, reportedTime: hoursAgo(0.4 + n * hours) }
  })
})

export const supervisions = table<Reported>(() =>
  reported(17, 5).map(({ n: _, deviceName: _name, ...record }) => record))
/** A device starts, and answers: the answer is the later one. */
export const linkages = table<Reported>(() =>
  reported(34, 3.5).map(({ n, devTypeName: _, ...record }) => ({ ...record, isLink: n % 2 })))
