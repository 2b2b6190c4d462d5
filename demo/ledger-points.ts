/*
 * Presents the devices of the fire systems as alarm points, filters them, and carries approved
 * changes into the archive. Most of a point comes from the archive's record, while the few fields
 * that only the ledger has live in details under the same point id. pointOf joins the two, so
 * keepAlarmPoint has to write to both sides. Removal is handed on to the archive unchanged.
 */
import type { AlarmPoint, Params } from '../src/api/service/ledger.ts'
import { addPoint, recordOfPoint, removePoint, updatePoint } from './archive.ts'
import { buildingById, buildings } from './buildings.ts'
import { dictionaries } from './dictionaries.ts'
import { type Device, deviceById, devices } from './fire-devices.ts'
import { projectOf, unitById } from './organisation.ts'
import { positions } from './places.ts'
import { floorByCode, floorCode } from './spaces.ts'
import { newId, table } from './store.ts'

/** The points of the fire systems as the ledger of alarm points keeps them. */
interface Details {
  /**
   * The pointId of the device in fire-devices.
   */
  id: string
  localHostNum: string
  hostLoopCode: string
  transmissionNumber: string
  spePoint: string
}
/**
 * The seed takes host and loop from the first two parts of the number: "2-03-015" in building 1001
 * gives host 2, loop 03 and transmission number CS10012.
 */
const details = table(() => devices.map(({ pointId: id, buildingId, pointNumber }, at): Details => {
  const [host, loop] = pointNumber.split('-')
  return {
    id, localHostNum: host!, hostLoopCode: loop!, transmissionNumber: `CS${buildingId}${host}`,
    spePoint: at % 19 === 4 ? '1' : '0',
  }
}))
/**
 * An approval and the archive carry the type's name, the ledger filters by its value. A name that
 * the dictionary lacks gives ''.
 */
const typeOf = (name: string) => dictionaries.ALARM_POINT_TYPE_!.find(type => type.name === name)?.value ?? ''

function pointOf(device: Device): AlarmPoint & { id: string } {
  const { pointId, buildingId } = device
  // The archive calls the whole number pointCode. It is renamed here because in the ledger
  // pointCode is only the third part, split off below.
  const { floorName, devTypeName, pointDesc, pointCode: pointNumber, zoneName } = recordOfPoint(device)
  const plaza = unitById(buildingById(buildingId)!.plazaId)!
  const [hostNum, loopCode, pointCode] = pointNumber.split('-')
  return {
    project: projectOf(plaza).projectId, projectName: plaza.name, building: buildingId,
    buildingName: buildingById(buildingId)!.buildingName, floor: floorCode({ buildingId, floor: floorName }), floorName,
    deviceType: typeOf(devTypeName), deviceTypeName: devTypeName, pointName: pointDesc, pointNumber, hostNum, loopCode,
    pointCode, zoneName, ...details.find(({ id }) => id === pointId)!,
  }
}
/**
 * A device knows its building but not its plaza, so the plaza's buildings are collected first.
 */
export function alarmPointsOf(plazaId: string) {
  const own = buildings.filter(building => building.plazaId === plazaId).map(({ buildingId }) => buildingId)
  return devices.filter(({ buildingId }) => own.includes(buildingId)).map(pointOf)
}

/**
 * The first three parameters take comma-separated lists of exact values, the others match any
 * piece of the text. Absent ones restrict nothing, and keyWord may be found in either the name or
 * the number.
 */
export function matchesPoint(point: AlarmPoint, params: Params) {
  const isOne = (key: 'building' | 'floor' | 'deviceType') =>
    !params[key] || params[key].split(',').includes(point[key] ?? '')
  const texts = ['pointName', 'pointNumber', 'hostNum', 'loopCode', 'pointCode', 'transmissionNumber'] as const
  return isOne('building') && isOne('floor') && isOne('deviceType')
    && texts.every(key => (point[key] ?? '').includes(params[key] ?? ''))
    && [point.pointName, point.pointNumber].some(text => (text ?? '').includes(params.keyWord ?? ''))
}

// ---- what an approval changes --------------------------------------------------------------------------------------

/** With an id, the point of that id changes. */
export function keepAlarmPoint(plazaId: string, id: string | undefined, point: AlarmPoint, applicant: string) {
  const { building: buildingId = '', floor, deviceTypeName: devTypeName = '', zoneName = '' } = point
  const { pointName: pointDesc = '', pointNumber = '', hostNum = '', loopCode = '' } = point
  const { localHostNum = '', hostLoopCode = '', transmissionNumber = '', spePoint = '0' } = point
  const floorName = floorByCode(plazaId, floor)?.localName ?? ''
  // Texts derived from the number and type, so they are built anew on a change too: host 1 and
  // loop 2 give "1#机2回路".
  const place = { buildingId, deviceName: devTypeName + pointNumber, loopCodeName: `${hostNum}#机${loopCode}回路` }
  const more = { localHostNum, hostLoopCode, transmissionNumber, spePoint }
  const former = deviceById(id ?? '')
  if (former) {
    // Starts from the present record so that fields which the approval does not carry survive. The
    // full number goes in as pointCode, the archive's name for it.
    updatePoint({ ...recordOfPoint(former), pointCode: pointNumber, pointDesc, devTypeName, floorName, zoneName })
    Object.assign(former, place)
    Object.assign(details.find(one => one.id === id)!, more)
    return
  }
  const places = positions.filter(({ unitId }) => unitId === plazaId)
  // The hyphen keeps floor F1 from matching a position such as F10-03. If the floor has no
  // position, the first of the plaza serves, so the plaza must have one.
  const positionId = (places.find(({ localId }) => localId.startsWith(`${floorName}-`)) ?? places[0]!).id
  const pointId = newId()
  // The same new id goes to both sides, since pointOf finds the details by it.
  details.push({ id: pointId, ...more })
  addPoint({
    ...place, pointId, positionId, fasName: '火灾报警系统', pointNumber, pointDesc, devTypeName, floorName, zoneName,
  }, applicant)
}
export { removePoint as removeAlarmPoint }
