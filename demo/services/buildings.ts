import type { BuildingQuery } from '../../src/api/service/fire-monitor.ts'
import { buildingsOf, type Trouble, troubles } from '../buildings.ts'
import { unitsBelow } from '../organisation.ts'
import { type Call, service, whole } from '../service.ts'
import { pageOf } from '../store.ts'

/** The fire service answers without a mark of success. */
const reply = (data: unknown) => whole({ code: 200, msg: '操作成功', data })
const troubleOf: Record<string, Trouble> = { '0': 'fire', '1': 'fault', '2': 'water', '3': 'pump' }

service('/api/api-xf-fire/monitor-window', {
  'POST appFistPageBuildingList'({
    user,
    body: { pageIndex, pageRows, module, buildingName, parentId },
  }: Call<BuildingQuery>) {
    const below = parentId && new Set(unitsBelow(parentId).map(({ id }) => id))
    const found = buildingsOf(user)
      .filter(building => building.buildingName.includes(buildingName ?? '') && (!below || below.has(building.plazaId)))
      .map(
        building =>
          ({ ...building, count: troubles.filter(
            ({ buildingId, kind }) => buildingId === building.buildingId && kind === troubleOf[module]
          ).length }),
      )
    return reply({
      tableData: pageOf(found, pageIndex, pageRows), pageParam: { totalRows: found.length },
      totalCount: found.reduce((sum, { count }) => sum + count, 0),
    })
  },
  'GET appFistPageStatistic'({ user }) {
    const own = new Set(buildingsOf(user).map(({ buildingId }) => buildingId))
    const count = (kind: Trouble) =>
      troubles.filter(trouble => own.has(trouble.buildingId) && trouble.kind === kind).length
    return reply({ fire: count('fire'), fault: count('fault'), water: count('water'), pump: count('pump') })
  },
})
