/*
 * Expands the system kinds into the systems and devices of every plaza and works out their current
 * values. Systems come first, and devices are derived from them, with names, ids and states built
 * from their place. Values are not stored: they are drawn from the device or system, the point's
 * position and the current hour, so repeated reads within an hour agree. System ids repeat from
 * plaza to plaza, which is why lookups compare the plaza too.
 */
import type { DeviceRecord, DeviceType, PointValues, RunningPoint } from '../src/api/service/mechatronics.ts'
import { floorsOf } from './archive.ts'
import { buildingById, buildings } from './buildings.ts'
import { chance, seedOf } from './chance.ts'
import { businessUnits, type MachineType, type Point, type SystemKind, systemKinds } from './machine-kinds.ts'
import { plazas, projectOf, unitById } from './organisation.ts'
import { table } from './store.ts'

// ---- systems ----------------------------------------------------------------------------------------------------

export interface System {
  /** "ACCC2" for the second cold source, otherwise the code of its class. */
  id: string
  name: string
  plazaId: string
  kind: SystemKind
  sceneCode: string
  sceneName: string
}

/** The first plaza has two of each, the third no cold source. */
function numberOf({ classCode }: SystemKind, plaza: number) {
  // Asked for numbered kinds alone; an unnumbered kind has one system even in the first plaza.
  if (plaza === 0) return 2
  return plaza === 2 && classCode === 'ACCC' ? 0 : 1
}
function systemsAt(plazaId: string, plaza: number): System[] {
  return systemKinds.flatMap((kind): System[] => {
    const { classCode: id, name, sceneCode, sceneName } = kind
    if (!kind.isNumbered) return [{ id, name, plazaId, kind, sceneCode, sceneName }]
    // The second cold source gets id ACCC2, name 2#冷源系统, scene code lyxt2 and scene name 冷源系统2#. A
    // count of 0 gives an empty list, and the plaza lacks that system.
    return Array.from({ length: numberOf(kind, plaza) }, (_, at) => ({
      id: id + (at + 1), name: `${at + 1}#${sceneName}`, plazaId, kind, sceneCode: sceneCode + (at + 1),
      sceneName: `${sceneName}${at + 1}#`,
    }))
  })
}
export const systems = table(() => plazas().flatMap(({ id }, at) => systemsAt(id, at)))
export const systemsOf = (plazaId: string) => systems.filter(system => system.plazaId === plazaId)
/** By its id, its own name or another one of its kind. */
export const systemNamed = (plazaId: string, name: string) => systemsOf(plazaId).find(({ id, name: own, kind }) =>
  id === name || own === name || (!kind.isNumbered && kind.names.includes(name)))

// ---- devices ----------------------------------------------------------------------------------------------------

export interface Machine {
  id: string
  plazaId: string
  /** Of its system in this plaza. */
  systemId: string
  /**
   * The name of its `MachineType`, not the class code; `pointsOfType` looks it up by this.
   */
  type: string
  localId: string
  localName: string
  buildingId: string
  floor: string
  state: 'running' | 'stopped' | 'offline'
  isByHand: boolean
}

/** The burglar alarms of every third plaza are cut off; facades are lit by hand, air is moved so in part. */
const isCutOff = ({ id, plazaId }: System) =>
  id === 'SPIA' && plazas().findIndex(plaza => plaza.id === plazaId) % 3 === 0
/**
 * The position counts within one device type, so among the air handlers the 4th, 9th and 14th are
 * run by hand.
 */
const isByHand = ({ id }: System, at: number) => id === 'SEYJ' || (id === 'HVAC' && at % 5 === 3)

const areas = ['东区', '西区', '中庭', '南区', '北区']
/**
 * Pads but never cuts: 3 becomes 03, while 100 stays 100.
 */
const two = (number: number) => String(number).padStart(2, '0')

function machinesOf(system: System, { name, classCode, count, isEverywhere }: MachineType): Machine[] {
  // The prefix takes what follows the class code in the id: ACCC2 gives 冷源2-, and its third
  // chilled water pump is called 冷源2-3#冷冻水泵.
  const { kind } = system
  /** A plaza may have two pumps with the same number. */
  const prefix = kind.isNumbered ? `${kind.name}${system.id.slice(kind.classCode.length)}-` : ''
  // The devices of a plaza all go into the first building listed for it, so each plaza needs at
  // least one.
  const { buildingId } = buildings.find(({ plazaId }) => plazaId === system.plazaId)!
  const floors = floorsOf(buildingId)
  const places = isEverywhere
    ? floors.flatMap(floor => Array.from({ length: count }, (_, at) => ({ floor, name: floor + areas[at] + name })))
    : Array.from({ length: count }, (_, at) => ({ floor: floors[0]!, name: `${prefix}${at + 1}#${name}` }))
  return places.map((place, at): Machine => {
    const localId = `${system.id}-${classCode}-${two(at + 1)}`
    // Joins the project's id without its first two characters and the local number without
    // hyphens, so ACCC2-CCCP-03 ends as ACCC2CCCP03. The project part keeps equal local numbers of
    // different plazas apart.
    const id = `Eq${projectOf(unitById(system.plazaId)!).projectId.slice(2)}${localId.replaceAll('-', '')}`
    // Seeded with the id, so the state belongs to the device and not to the moment. A luck of 0.04
    // means offline, 0.2 stopped and 0.5 running; a system that is cut off overrides it.
    const luck = chance(seedOf(id), 1)
    return {
      id, plazaId: system.plazaId, systemId: system.id, type: name, localId, localName: place.name, buildingId,
      floor: place.floor, state: luck < 0.06 || isCutOff(system) ? 'offline' : luck < 0.3 ? 'stopped' : 'running',
      isByHand: isByHand(system, at),
    }
  })
}
/** What the plazas' systems consist of. */
export const machines =
  table<Machine>(() => systems.flatMap(system => system.kind.types.flatMap(type => machinesOf(system, type))))
export const machineById = (id: string) => machines.find(machine => machine.id === id)
export const machinesIn = ({ plazaId, id }: System, type?: string) => machines.filter(machine =>
  machine.plazaId === plazaId && machine.systemId === id && (type === undefined || machine.type === type))
/**
 * Relies on the device's system being in the table, which holds for devices made by `machinesOf`.
 */
export const systemOf = ({ plazaId, systemId }: Machine) => systemsOf(plazaId).find(({ id }) => id === systemId)!

export const floorId = ({ buildingId, floor }: Pick<Machine, 'buildingId' | 'floor'>) => `${buildingId}-${floor}`

/** As lists count them: cameras are counted by position, all others by name. */
export const statisticsOf = (rows: Machine[]) => {
  // Stopped devices have no row of their own; they are what remains of the total after the offline
  // and running ones.
  const count = (state: Machine['state']) => rows.filter(machine => machine.state === state).length
  return [
    { 名称: '总数', 数量: rows.length }, { 名称: '离线', 数量: count('offline') }, { 名称: '运行', 数量: count('running') },
  ]
}
/**
 * Goes by the types of the kind, so a type without devices is still listed, with zeros.
 */
export const typesOf = (system: System): DeviceType[] => system.kind.types
  .map(({ name }) => ({ 名称: name, 是否显示: 1, 统计: statisticsOf(machinesIn(system, name)) }))

// ---- what is measured -------------------------------------------------------------------------------------------

const codeOf = (at: number) => `P${two(at + 1)}`
/** As the app is told of them. */
export const pointsOf = (points: Point[]): RunningPoint[] => points.map(({ name, unit, dataType, dataSource }, at) =>
  ({ name, code: codeOf(at), ...(unit && { unit }), dataType, dataSource }))

/** Each follows from its place and the hour. */
function measure(id: string, at: number, { low = 0, high = 0, dataType }: Point) {
  // Joins id and position as text, which gives each point its own seed. With limits 6.5 and 8.5, a
  // chance of 0.25 gives 7. The hour number changes on the full hour, and the value with it.
  const value = low + (high - low) * chance(seedOf(id + at), Math.floor(Date.now() / 3_600_000))
  return dataType === 'DOUBLE' ? Math.round(value * 1000) / 1000 : Math.round(value)
}
type Known = Partial<Record<NonNullable<Point['from']>, number>>
/**
 * Missing points are dropped after numbering, so the codes match those of `pointsOf`. A `from`
 * that the caller does not supply yields undefined.
 */
const valuesOf = (id: string, points: Point[], known: Known): PointValues =>
  Object.fromEntries(points.flatMap((point, at) =>
    (point.isMissing ? [] : [[codeOf(at), point.from ? known[point.from] : measure(id, at, point)]])))

export const pointsOfType = ({ kind }: System, type: string) =>
  kind.types.find(({ name }) => name === type)?.points ?? []

/** One that is offline measures nothing. */
export function valuesOfMachine(machine: Machine): PointValues {
  if (machine.state === 'offline') return {}
  return valuesOf(machine.id, pointsOfType(systemOf(machine), machine.type), {
    isRunning: Number(machine.state === 'running'), isByHand: Number(machine.isByHand),
  })
}
/**
 * The caller passes the number of alarms, because machine-alarms.ts builds on this module and not
 * the other way round.
 */
export function valuesOfSystem(system: System, alarms: number): PointValues {
  const rows = machinesIn(system)
  const count = (state: Machine['state']) => rows.filter(machine => machine.state === state).length
  return valuesOf(`${system.plazaId}${system.id}`, system.kind.points, {
    all: rows.length, running: count('running'), offline: count('offline'), alarms,
  })
}
/** The value that a point of this name has. */
export function valueNamed(machine: Machine, name: string) {
  // For an unknown name the index is -1 and the code P00, which no point has, so the result is
  // undefined, just as for an offline device.
  const at = pointsOfType(systemOf(machine), machine.type).findIndex(point => point.name === name)
  return valuesOfMachine(machine)[codeOf(at)]
}

/** A device of a numbered system has no scene of its own. */
export function recordOf(machine: Machine): DeviceRecord {
  // The scene is the kind's first other name, or its own name if there is none: 排水 stays 排水. The
  // measured values are spread in last under their P codes; an offline device adds none.
  const { kind, name } = systemOf(machine)
  const { id, localId, localName, type, buildingId, floor } = machine
  return {
    id, localId, localName, 对象类型: type, 所属模块: businessUnits[kind.unit],
    所属场景: kind.isNumbered ? '' : (kind.names[0] ?? kind.name), 所属系统名称: name,
    buildingName: buildingById(buildingId)?.buildingName ?? '', floorName: floor, ...valuesOfMachine(machine),
  }
}
