/*
 * Derives floors and building records from the list of buildings and the archive. A building's
 * letter is its position among those of its plaza, so reordering the buildings changes the codes,
 * and a plaza can have four at most. floorCode and the localId of a floor are put together in the
 * same way, letter before floor name, and floorByCode can therefore find the floor again.
 */
import type { BuildingDetail, FloorDetail } from '../src/api/service/construction.ts'
import { archived, floorsOf } from './archive.ts'
import { type Building, buildings } from './buildings.ts'
import { unitById } from './organisation.ts'
import { fileRefs } from './pictures.ts'
import { table } from './store.ts'

/** Buildings and floors as the construction data keeps them: by codes that are unique in a plaza. */
const letterOf = ({ buildingId, plazaId }: Pick<Building, 'buildingId' | 'plazaId'>) =>
  'ABCD'[buildings.filter(building => building.plazaId === plazaId).findIndex(one => one.buildingId === buildingId)]!

/** Also of a roof, which has no record. */
export const floorCode = ({ buildingId, floor }: { buildingId: string; floor: string }) =>
  (floor ? letterOf(buildings.find(building => building.buildingId === buildingId)!) + floor : '')

/**
 * Adds the keys by which floors are looked up here: the plaza for floorByCode, the building for
 * floorsIn.
 */
export interface Floor extends FloorDetail {
  plazaId: string
  buildingId: string
}
/**
 * Chosen by the first letter of a floor's name, so names have to begin with B or F to get their
 * type.
 */
const kinds = {
  B: { floorTypeName: '车库及设备用房', floorLocateTypeName: '地下' }, F: { floorTypeName: '商业', floorLocateTypeName: '地上' },
}
function floorOf(building: Building, name: string, at: number): Floor {
  const { buildingId, buildingName, plazaId } = building
  // Of every third nobody has entered the plan yet; of the lowest there are two.
  const plans = [`${name}平面图.png`, `${name}设备间.png`].slice(0, at ? 1 : 2)
  // The second building of a plaza is B, so its floor F1 has the localId BF1. The position at
  // starts from 0, sn from 1; positions 2, 5, 8 and so on have no plan.
  return {
    id: `15${buildingId}${at}`, localId: letterOf(building) + name, localName: name, plazaId, buildingId, buildingName,
    projectName: unitById(plazaId)!.name, ...kinds[name[0] as 'B' | 'F'], sn: at + 1,
    floorMap: at % 3 === 2 ? '' : fileRefs('place', ...plans),
  }
}
export const floors = table(() => buildings.flatMap(building =>
  floorsOf(building.buildingId).map((name, at) => floorOf(building, name, at))))
export const floorsIn = (buildingId: string) => floors.filter(floor => floor.buildingId === buildingId)
/** By its code. */
export const floorByCode = (plazaId: string, localId?: string) =>
  floors.find(floor => floor.plazaId === plazaId && floor.localId === localId)

/**
 * The id puts 14 before the building's own id, where floors use 15, which keeps the two kinds
 * apart.
 */
export const buildingRow = ({ buildingId, buildingName }: Building) =>
  ({ id: `14${buildingId}`, localId: buildingId, localName: buildingName })
export function buildingDetail(id?: string): BuildingDetail | undefined {
  // Looks for the id as buildingRow makes it, so the prefix is written in one place only. A
  // missing or unknown id yields undefined.
  const building = buildings.find(one => buildingRow(one).id === id)
  if (!building) return
  const { buildTypeText, fireRatingText, buildingHigh, upNum, downNum } = archived(building.buildingId)!
  // The floor numbers are converted before adding: '5' and '2' must give 7, not '52'.
  return {
    ...buildingRow(building), projectIdName: unitById(building.plazaId)!.name, fireProtectLevelName: buildTypeText,
    fireResistanceLevName: fireRatingText, curtainWallMaterialName: '玻璃与铝板幕墙', totalHeight: buildingHigh,
    totalLayer: Number(upNum) + Number(downNum),
  }
}
