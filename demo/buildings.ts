import { plazas, unitsBelow } from './organisation.ts'
import type { Account } from './people.ts'
import { table } from './store.ts'

export interface Building {
  buildingId: string
  buildingName: string
  plazaId: string
}
/** One building a plaza, and a second one beside the first. */
export const buildings = table<Building>(() => plazas().flatMap(({ id, name }, index) => {
  const building = (part: string, number: number) => ({
    buildingId: `17${String(index * 10 + number).padStart(4, '0')}`, buildingName: `${name}${part}`, plazaId: id,
  })
  return index === 0 ? [building('购物中心', 1), building('办公楼', 2)] : [building('购物中心', 1)]
}))

export const buildingById = (id: string) => buildings.find(({ buildingId }) => buildingId === id)

/** Headquarters see all, a plaza its own, and the people of a maintenance company the one they look after. */
export function buildingsOf({ unitId, isNonKo }: Account): Building[] {
  if (isNonKo === 'true') return buildings.slice(0, 1)
  const own = new Set(unitsBelow(unitId).map(({ id }) => id))
  return buildings.filter(({ plazaId }) => own.has(plazaId))
}
