import type { Building, Floor } from '@/api/service/construction'
import { alarmPointApi, type Classification, type DictEntry, equipmentApi } from '@/api/service/ledger'
import type { Option } from '@/utils/options'
import { toOptions } from '@/utils/options'
import { ledgerProject } from '../common/project'

/** What the ledgers' choices offer, always of the plaza whose ledgers are kept. */

/** Some servers name buildings and floors as they do classes. */
const named = <Place extends Floor | Building>(places: (Place & Partial<Classification>)[] | null) =>
  (places ?? []).map(({ CODE_ = '', NAME_ = '', ...place }) =>
    ({ ...place, localId: place.localId || CODE_, localName: place.localName || NAME_ }))

export const buildings = async () =>
  toOptions(named(await equipmentApi.getBuilding(ledgerProject().projectId)), 'localId', 'localName')
/** Those of one building or of several, their codes joined by commas. */
export const floors = async (building: string) =>
  named(await equipmentApi.getFloor(ledgerProject().projectId, building))

/** A floor of one of several buildings. */
export interface PlacedFloor {
  buildingKey: string
  buildingName: string
  floorId: string
  floorName: string
}
/** Its code alone may stand for a floor in each building. */
export const floorOption = (record: PlacedFloor): Option<PlacedFloor> => ({
  value: `${record.buildingKey}/${record.floorId}`, text: [record.buildingName, record.floorName].filter(Boolean).join('-'),
  record,
})
export async function floorsOf(chosen: Pick<Building, 'localId' | 'localName'>[]) {
  const ids = chosen.map(({ localId }) => localId).join(',')
  return (ids ? await floors(ids) : []).map(({ localId, localName, buildingId = ids }) => floorOption({
    buildingKey: buildingId, floorId: localId, floorName: localName,
    buildingName: chosen.find(building => building.localId === buildingId)?.localName ?? '',
  }))
}

export const systems = async () => toOptions(await equipmentApi.getSystem(), 'CODE_', 'NAME_')
export const subsystems = async (system: string) => toOptions(await equipmentApi.getSubSystem(system), 'CODE_', 'NAME_')
export const deviceTypes = async (subsystem: string) =>
  toOptions(await equipmentApi.getDevice(subsystem), 'CODE_', 'NAME_')
export const dictionary = async (key: string): Promise<Option<DictEntry>[]> =>
  toOptions(await equipmentApi.getZoom(key), 'value', 'name')
export const pointTypes = async () => toOptions(await alarmPointApi.getPointType('ALARM_POINT_TYPE_'), 'value', 'name')

/** The same with the next level below each. */
export const opening = <Row>(options: Option<Row>[]): Option<Row>[] =>
  options.map(option => ({ ...option, children: [] }))
