/*
 * Presents machines as ledger devices, filters them, and writes approved changes back. A device is
 * split in two: the machine itself, shared with the rest of the demo, and a details record here
 * with the number, parent and compartment. deviceOf joins both with the class, the building and
 * the space each time it is asked, so changes show at once. The two tables are tied by id, and
 * each machine needs its details record, which is why keepDevice writes to both.
 */
import type { Device, DeviceClass, LedgerDevice, Params, Space } from '../src/api/service/ledger.ts'
import { merchantOfUnit, type Space as Compartment, spaces, unitsOfMerchant } from './acceptance.ts'
import { buildingById } from './buildings.ts'
import { dropAlarmsOf } from './machine-alarms.ts'
import { businessUnits, systemKinds } from './machine-kinds.ts'
import { type Machine, machineById, machines, systemOf, systemsOf } from './machines.ts'
import { projectOf, unitById } from './organisation.ts'
import { merchantById } from './places.ts'
import { refuse } from './service.ts'
import { floorByCode, floorCode } from './spaces.ts'
import { newId, table } from './store.ts'

/** The plazas' machines as the ledger of devices keeps them. */

// ---- classes ----------------------------------------------------------------------------------------------------

export const deviceClasses: DeviceClass[] = systemKinds.flatMap(({ unit, classCode, name, types }) => [
  ...types.map(type => ({ CODE_: type.classCode, NAME_: type.name })),
  // Nobody measures anything there, and the makers number them.
  ...(classCode === 'SETD' ? [{ CODE_: 'LYXB', NAME_: '楼宇箱变' }] : []),
].map(type => ({
  ...type, SYSTEM_CODE_: unit, SYSTEM_NAME_: `${businessUnits[unit]}系统`, SUB_SYSTEM_CODE_: classCode,
  SUB_SYSTEM_NAME_: name,
})))
/**
 * Machines carry the name of their class, not its code. Names therefore have to be unique, since a
 * later class of the same name would replace the earlier one.
 */
const classesByName = new Map(deviceClasses.map(type => [type.NAME_, type]))
/**
 * The type of a machine must be one of the names in deviceClasses, because callers read fields of
 * the result without a check. This holds for types that arrive through keepDevice too.
 */
const classOf = ({ type }: Machine) => classesByName.get(type)!

// ---- compartments -------------------------------------------------------------------------------------------------

const unitOf = ({ merchantId, snap }: Compartment) =>
  unitsOfMerchant(merchantById(merchantId)!).find(({ id }) => id === snap)!
/**
 * The path is that of the unit named by snap with the compartment's own name added. unitOf looks
 * only among the units of the compartment's merchant, so snap must be one of them.
 */
export const spaceRecord = (space: Compartment): Space => ({
  id: space.id, name: space.name, code: space.code, spaceType: space.type, fullPath: `${unitOf(space).fullPath}/${space.name}`,
})
const placeOf = ({ merchantId }: Compartment) => merchantById(merchantId)!
/**
 * A compartment has no plaza or floor of its own and takes both from its merchant. Merchants keep
 * the local name of a floor, so the code is translated first.
 */
export const spacesOn = (plazaId: string, floorId?: string) => {
  const floor = floorByCode(plazaId, floorId)
  return spaces.filter(space => placeOf(space).piazzaId === plazaId && placeOf(space).floor === floor?.localName)
}

// ---- records ------------------------------------------------------------------------------------------------------

interface Details {
  /**
   * The id of the machine that this record belongs to.
   */
  id: string
  equipNo: string
  supId: string
  spaceId: string
}
/** Two barriers of the first plaza have no number yet. */
const lacksNumber = (machine: Machine, at: number) => machine.type === '出入口道闸' && at > 1
const details = table(() => {
  // Counts machines by plaza and class, so numbering starts afresh for each pair.
  const counts = new Map<string, number>()
  const placed = spaces.map(({ id, merchantId }) => ({ ...merchantById(merchantId)!, id }))
  return machines.map((machine, index): Details => {
    const { CODE_ } = classOf(machine)
    const key = machine.plazaId + CODE_
    const at = counts.get(key) ?? 0
    counts.set(key, at + 1)
    // The third machine of a class in its plaza has at 2 and ends in 0003. keepDevice relies on
    // the running number being the part after the last hyphen.
    const number = `${machine.buildingId}${floorCode(machine)}-${CODE_}-${String(at + 1).padStart(4, '0')}`
    // Compartments on the machine's own floor and plaza. Only machines at index 0, 3, 6 and so on
    // are put into one, and they stay without when this list is empty.
    const beside = placed.filter(({ piazzaId, floor }) => piazzaId === machine.plazaId && floor === machine.floor)
    return {
      id: machine.id, equipNo: machine.plazaId === machines[0]!.plazaId && lacksNumber(machine, at) ? '' : number,
      // Pumps hang on the first chiller of their system.
      supId: CODE_ === 'CCCP' ? machines.find(({ systemId, plazaId }) =>
        systemId === machine.systemId && plazaId === machine.plazaId)!.id : '',
      spaceId: index % 3 ? '' : beside[at % (beside.length || 1)]?.id ?? '',
    }
  })
})

/**
 * Takes a machine from the table and looks up the rest. The lookups marked as certain fail on a
 * machine without details, so both tables must be filled before this runs.
 */
function deviceOf(machine: Machine): Device & { id: string } {
  const { equipNo, supId, spaceId } = details.find(({ id }) => id === machine.id)!
  const plaza = unitById(machine.plazaId)!
  const type = classOf(machine)
  // The parent may have been removed since, as removeDevice does not touch the supId of others. An
  // id that no longer leads to a machine is then shown as empty.
  const above = machineById(supId)
  const space = spaces.find(({ id }) => id === spaceId)
  return {
    id: machine.id, project: projectOf(plaza).projectId, projectName: plaza.name, building: machine.buildingId,
    buildingName: buildingById(machine.buildingId)!.buildingName, floor: floorCode(machine), floorName: machine.floor,
    system: type.SYSTEM_CODE_, systemName: type.SYSTEM_NAME_, subSystem: type.SUB_SYSTEM_CODE_,
    subSystemName: type.SUB_SYSTEM_NAME_, classCode: type.CODE_, classCodeName: type.NAME_, name: machine.localName,
    equipNo, supId: above ? supId : '', supIdName: above?.type ?? '', ...spaceFields(space),
  }
}
/**
 * Without a compartment all fields are empty strings, not undefined, so the filters and the check
 * for a missing space can treat them as text.
 */
function spaceFields(space: Compartment | undefined) {
  const { id = '', name = '', code = '', spaceType = '', fullPath = '' } = space ? spaceRecord(space) : {}
  return { spaceId: id, spaceName: name, spaceIdName: code, spaceCode: code, spaceType, spaceFullName: fullPath }
}
export const devicesOf = (plazaId: string) => machines.filter(machine => machine.plazaId === plazaId).map(deviceOf)
/** The ledger names the place in its own way. */
export const ledgerRecord = (
  { project: _, projectName, building, buildingName, floor, floorName, ...device }: Device,
): LedgerDevice => ({
  ...device, projectIdName: projectName, buildingId: building, buildingIdName: buildingName, floorId: floor,
  floorIdName: floorName,
})

/**
 * Keyed by the last part of equipmentFilter: a value such as "a-noSpace" selects noSpace. An
 * unknown or absent filter finds no entry and lets the device through.
 */
const lacks: Record<string, (device: Device) => boolean> = {
  noNumber: ({ equipNo }) => !equipNo, noSpace: ({ spaceId }) => !spaceId, noParent: ({ supId }) => !supId,
}
/**
 * All conditions must hold, and a parameter that is absent or empty restricts nothing.
 */
export function matchesDevice(device: Device, params: Params) {
  // Exact match against a comma-separated list: "A,B" accepts A or B, but not AB.
  const one = (key: string, value = '') => !params[key] || params[key].split(',').includes(value)
  // Matches any piece of the text. An absent parameter becomes '', which every string includes.
  const part = (key: string, value = '') => value.includes(params[key] ?? '')
  // The snap filters look at the merchant's unit and the compartment filters at the space within
  // it. A device without a space fails any of them that is set.
  const space = spaces.find(({ id }) => id === device.spaceId)
  const unit = space && unitOf(space)
  const lack = lacks[params.equipmentFilter?.split('-').at(-1) ?? '']
  return one('buildingId', device.building) && one('floorId', device.floor) && one('system', device.system)
    && one('subSystem', device.subSystem) && one('classCode', device.classCode) && part('equipNo', device.equipNo)
    && part('name', device.name) && one('snapSpaceType', unit?.spaceType)
    && part('snapCode', unit && merchantOfUnit(unit.id)?.shopNo)
    && part('snapName', unit && merchantOfUnit(unit.id)?.merchantName)
    && one('compartmentSpaceType', space?.type) && part('compartmentCode', space?.code)
    && part('compartmentName', space?.name) && (!lack || lack(device))
    && [device.name, device.equipNo].some(text => part('keyWord', text))
}

// ---- what an approval changes --------------------------------------------------------------------------------------

/** The numbered system of a new device is the first of its kind. */
export function systemFor(plazaId: string, { subSystem, subSystemName }: Device) {
  // Refusing here stops keepDevice before it has changed either table.
  const system = systemsOf(plazaId).find(({ kind }) => kind.classCode === subSystem)
  if (!system) throw refuse(`该广场没有${subSystemName ?? '该子系统'}`)
  return system
}
/** With an id, the device of that id changes. */
export function keepDevice(plazaId: string, id: string | undefined, device: Device) {
  const former = machineById(id ?? '')
  const { id: systemId, kind } = systemFor(plazaId, device)
  const { building = '', floor, classCodeName = '', name = '', equipNo = '', supId = '', spaceId = '' } = device
  // The order of the spread matters. Values before former are defaults for a new device, so an
  // existing one keeps its id, localId and state; values after it come from the approval and
  // replace the old ones.
  const machine: Machine = {
    id: newId(), localId: `${systemId}-${device.classCode}-${equipNo.split('-').at(-1)}`, state: 'stopped',
    isByHand: false, ...former, plazaId, type: classCodeName, localName: name, buildingId: building,
    floor: floorByCode(plazaId, floor)?.localName ?? '',
    systemId: former && systemOf(former).kind === kind ? former.systemId : systemId,
  }
  // Uses the id of the finished machine, which is the old one on a change and the fresh one
  // otherwise.
  const more = { id: machine.id, equipNo, supId, spaceId }
  if (former) {
    // The existing object is changed in place, so its position in the table and references held
    // elsewhere remain valid.
    Object.assign(former, machine)
    Object.assign(details.find(one => one.id === former.id)!, more)
  } else {
    machines.push(machine)
    details.push(more)
  }
}
export function removeDevice(id: string) {
  // An unknown id ends the call before any alarm is dropped. The details record stays behind, but
  // deviceOf starts from machines and so does not reach it.
  const at = machines.findIndex(machine => machine.id === id)
  if (at < 0) return
  dropAlarmsOf(id)
  machines.splice(at, 1)
}
