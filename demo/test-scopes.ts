/*
 * Sorts the fire devices of a building by system and loop and tells how many of their points are
 * tested, in a period or in a single test. `testedSystems` builds the summary and gives each loop
 * an id from `scopeIdOf`. `devicesOfScope` later takes such an id apart to find the devices again,
 * so no scope has to be stored.
 */
import type { TestedPoint, TestedSystem } from '../src/api/service/maintenance.ts'
import { type Device, devicesIn } from './fire-devices.ts'
import { pointCounts, testById } from './maintenance.ts'

/** As the maintenance service knows the systems. */
const systemIds: Record<string, number> = {
  火灾报警系统: 66, 消火栓系统: 69, 自动喷水灭火系统: 87, 气体灭火系统: 88, 防烟排烟系统: 76, 消防应急广播: 90, 应急照明和疏散指示系统: 91, 可燃气体探测报警系统: 85,
  防火分隔设施: 101,
}
export const maintainedSystems = Object.entries(systemIds)
  .map(([fireproofSysName, fireproofSysId]) => ({ fireproofSysId, fireproofSysName }))
/**
 * Compares as text, since the id may come as a number or a string; an unknown one gives ''.
 */
export const nameOfSystem = (id: string | number) =>
  maintainedSystems.find(({ fireproofSysId }) => String(fireproofSysId) === String(id))?.fireproofSysName ?? ''

/**
 * The system's number and the type's name, so "87-…" for 自动喷水灭火系统. The device's `fasName` has to
 * be a key of `systemIds`.
 */
export const typeCodes = (device: Device) => `${systemIds[device.fasName]}-${device.devTypeName}`
/** These are tested whole, all devices of a type. */
export const isTestedWhole = (name: string) => ['防火分隔设施', '应急照明和疏散指示系统', '消防应急广播'].includes(name)

/**
 * Groups stand in the order in which their keys first appear, and rows keep their order within a
 * group.
 */
export const groupBy = <Row>(rows: Row[], keyOf: (row: Row) => string) => {
  const groups = new Map<string, Row[]>()
  rows.forEach(row => groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row]))
  return [...groups]
}

/** The devices of a loop, or those of one type on it, in a period or in a single test. */
export interface Scope {
  buildingId: string
  period: string
  loop: string
  /**
   * Left out, it means the devices of every type on the loop.
   */
  type?: string
  testId?: string
}
/**
 * Absent parts stay as empty texts, so there are always five: 'b1', '2026-12' and 'L3' give
 * 'b1_2026-12_L3__'. No part may contain '_' itself, or the positions shift when the id is split.
 */
export const scopeIdOf = ({ buildingId, period, loop, type = '', testId = '' }: Scope) =>
  [buildingId, period, loop, type, testId].join('_')

/**
 * Loop and type narrow only the devices; the counts are asked for without them.
 */
export function devicesOfScope(id: string) {
  const [buildingId = '', period = '', loop, type, testId = ''] = id.split('_')
  const devices = devicesIn(buildingId)
    .filter(({ loopCodeName, devTypeName }) => loopCodeName === loop && (!type || devTypeName === type))
  return { devices, counts: pointCounts(buildingId, period, testId) }
}

export const pointRecord = (
  { pointId, pointNumber, floorName, pointDesc, devTypeName }: Device, total = 0,
): TestedPoint => ({
  id: pointId, devicePointNum: pointNumber, floorName, pointDesc, deviceType: devTypeName,
  maintenanceStatus: total ? 1 : 0, total,
})

/** How far each system and its loops are. */
export function testedSystems(buildingId: string, period: string, testId = ''): TestedSystem[] {
  const counts = pointCounts(buildingId, period, testId)
  // Undefined, when no test is given, lets all devices of the building through.
  const wanted = testId ? new Set(testById(testId).points) : undefined
  const devices = devicesIn(buildingId).filter(({ pointId }) => !wanted || wanted.has(pointId))
  // A point is done once it has an entry in the counts, however often it was tested.
  const done = (some: Device[]) => some.filter(({ pointId }) => counts.has(pointId)).length
  return groupBy(devices, ({ fasName }) => fasName).map(([fireproofSysName, own]) => ({
    fireproofSysName, finishCt: done(own), totalCt: own.length,
    scopeTestVoList: groupBy(own, ({ loopCodeName }) => loopCodeName).map(([loop, points]) => ({
      scopeTestId: scopeIdOf({ buildingId, period, loop, testId }), scopeTestName: loop, maintenancePoint: done(points),
      pointNum: points.length,
    })),
  }))
}
