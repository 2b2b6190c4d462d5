import type { DayStoreHours, Project, SelfCheckEntry } from '../../src/api/service/construction.ts'
import { bindings, spaces } from '../acceptance.ts'
import { pointsToComplete } from '../archive.ts'
import { buildings } from '../buildings.ts'
import { devicesOf } from '../ledger-devices.ts'
import { defineModules } from '../modules.ts'
import { hoursOf } from '../opening-hours.ts'
import { childrenOf, members, plazaOfProject, plazaProjectsOf, type Unit } from '../organisation.ts'
import type { Account } from '../people.ts'
import { merchantsOf } from '../places.ts'
import { grant } from '../rights.ts'
import { refuse, service } from '../service.ts'
import { buildingDetail, buildingRow, floors, floorsIn } from '../spaces.ts'

const entry = 'project-construction'
grant([
  'person-post', 'project-person', 'project-store-time', 'rights-management', 'project-selfecheck', 'project-adjust',
  'tenant-effected', 'tenant-deal', 'tenant-delete',
], 'manager')
grant(
  [entry, 'space-build', 'space-floor', 'space-cell', 'space-bay', 'device-info', 'device-alarm'], 'manager', 'worker',
)
defineModules('project', [[
  '项目构建', '广场的空间、设备、商户与岗位', 'bms-performance/shebeitaizhang',
  '/pages/subsystem/bms-construction/index/index', { PERMISSION_KEY_: entry },
]])

const buildingsOf = (plaza: Unit) => buildings.filter(({ plazaId }) => plazaId === plaza.id)

/** What a plaza's records lack; what is in order is not spoken of. */
function gapsOf(plaza: Unit): SelfCheckEntry[] {
  const bound = new Set(bindings.map(({ spaceId }) => spaceId))
  const shops = merchantsOf(plaza.id)
  const gaps: [category: string, hazardType: string, ruleName: string, abnormalNum: number][] = [
    [
      'person', 'abnormal', '无人员的部门',
      childrenOf(plaza.id).filter(({ id }) => members.every(({ deptId }) => deptId !== id)).length,
    ],
    ['space', 'abnormal', '缺少楼层图的楼层', floors.filter(floor => floor.plazaId === plaza.id && !floor.floorMap).length],
    [
      'device', 'hazard', '资料不全的报警点位',
      buildingsOf(plaza).reduce((sum, { buildingId }) => sum + pointsToComplete(buildingId).length, 0),
    ],
    ['device', 'abnormal', '缺少编号的设备', devicesOf(plaza.id).filter(({ equipNo }) => !equipNo).length],
    [
      'merchant', 'hazard', '无报警点位的隔间',
      spaces.filter(({ id, merchantId }) => !bound.has(id) && shops.some(shop => shop.id === merchantId)).length,
    ],
    [
      'merchant', 'abnormal', '未划分隔间的商户',
      shops.filter(({ id }) => spaces.every(({ merchantId }) => merchantId !== id)).length,
    ],
  ]
  return gaps.filter(gap => gap[3])
    .map(([category, hazardType, ruleName, abnormalNum]) => ({ category, hazardType, ruleName, abnormalNum }))
}

service('/api/api-construction/construction/core/home', {
  'GET getRelProjectInfo': ({ user }): { relProjectInfo: Project[] } => ({ relProjectInfo: plazaProjectsOf(user) }),
  'GET getDayStoreHours': ({ user, query }): DayStoreHours =>
    hoursOf(plazaOfProject(user, query.projectId).id, query.date),
  'GET getSelfCheckSummary': ({ user, query }) => gapsOf(plazaOfProject(user, query.projectId)),
})

/** Nobody reads the records of a plaza that is not his. */
function mine<Row>(user: Account, plazaId: string | undefined, row: Row | undefined) {
  if (!row || !plazaProjectsOf(user).some(({ projectId }) => plazaOfProject(user, projectId).id === plazaId))
    throw refuse('该记录不存在')
  return row
}
service('/api/api-construction/construction', {
  'GET wbuilding/wBuilding/getBuildingList': ({ user, query }) =>
    buildingsOf(plazaOfProject(user, query.projectId)).map(buildingRow),
  'GET wfloor/wFloor/getFloorList'({ user, query }) {
    const plaza = plazaOfProject(user, query.projectId)
    return (query.buildingId ?? '').split(',').flatMap(floorsIn).filter(({ plazaId }) => plazaId === plaza.id)
      .map(({ id, localId, localName, buildingId }) => ({ id, localId, localName, buildingId }))
  },
  'GET wbuilding/wBuilding/getBuildingById': ({ user, query }) =>
    mine(user, buildings.find(one => buildingRow(one).id === query.id)?.plazaId, buildingDetail(query.id)),
  'GET wfloor/wFloor/getFloorById'({ user, query }) {
    const floor = floors.find(({ id }) => id === query.id)
    return mine(user, floor?.plazaId, floor)
  },
})
