/*
 * Lists the buildings a user may see with the number of pending matters in each, and adds those
 * numbers up for the home page. Both replies draw on one table that maps a module number to a
 * counting function, so a changed count shows in the list and in the statistic alike. Counts are
 * worked out afresh for each request from the alarm, fault, water, store and kitchen data. A
 * lookup of organisation units and a module that opens the building chooser complete the set.
 */
import type { BuildingQuery } from '../../src/api/service/fire-monitor.ts'
import { alarmStates, faultStates } from '../../src/catalogue/fire-codes.ts'
import { buildingsOf } from '../buildings.ts'
import { storeExceptionsAt } from '../close-store.ts'
import { faultsAt } from '../faults.ts'
import { alarmsAt } from '../fire-alarms.ts'
import { kitchenAlarmsIn } from '../kitchens.ts'
import { defineModules } from '../modules.ts'
import { units, unitsBelow } from '../organisation.ts'
import type { Account } from '../people.ts'
import { rightsOf } from '../rights.ts'
import { type Call, fireReply, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { waterExceptionsAt } from '../water.ts'

const fires = (id: string) => alarmsAt(id, alarmStates.pending).length
/**
 * Stands behind two module numbers, '1' and '4', so a change here alters both.
 */
const faults = (id: string) => faultsAt(id, faultStates.pending).length
const merchantRights = ['merchantClose', 'merchantEquipmentAbnormality', 'merchantAllEquipment']
/**
 * One of the merchant rights is enough. The answer decides what module '5' counts: store
 * exceptions for those who have it, alarms in the awaited state for the others.
 */
const seesMerchants = (user: Account) => rightsOf(user).some(right => merchantRights.includes(right))
/** What each module counts in a building. The app asks for stores and for alarms without photos by one number. */
const pendingOf: Record<string, (buildingId: string, user: Account) => number> = {
  '0': fires, '1': faults, '2': id => waterExceptionsAt('water', id, '0').length,
  '3': id => waterExceptionsAt('pump', id, '0').length, '4': faults,
  '5': (id, user) =>
    (seesMerchants(user) ? storeExceptionsAt(id, '0').length : alarmsAt(id, alarmStates.awaited).length),
  '6': id => kitchenAlarmsIn(id).length,
}

service('/api/api-xf-fire', {
  'POST monitor-window/appFistPageBuildingList'({
    user,
    body: { pageIndex, pageRows, module, buildingName, parentId },
  }: Call<BuildingQuery>) {
    // Without a parentId this stays falsy, which turns the unit test below off. Otherwise a
    // building passes when its plaza is in the set.
    const below = parentId && new Set(unitsBelow(parentId).map(({ id }) => id))
    // Counts are attached before paging because the total below needs them for every match. A
    // module number missing from the table counts 0 instead of failing.
    const found = buildingsOf(user)
      .filter(building => building.buildingName.includes(buildingName ?? '') && (!below || below.has(building.plazaId)))
      .map(building => ({ ...building, count: pendingOf[module]?.(building.buildingId, user) ?? 0 }))
    // totalRows counts buildings and totalCount counts matters. Three buildings with 2, 0 and 3
    // pending at two a page give two rows, totalRows 3 and totalCount 5.
    return fireReply({
      tableData: pageOf(found, pageIndex, pageRows), pageParam: { totalRows: found.length },
      totalCount: found.reduce((sum, { count }) => sum + count, 0),
    })
  },
  'GET monitor-window/appFistPageStatistic'({ user }) {
    const own = buildingsOf(user)
    // Unlike the list, this has no fallback for an unknown module, so it may only be called with
    // keys of pendingOf, as the four calls below do.
    const count = (module: string) => own.reduce((sum, { buildingId }) => sum + pendingOf[module]!(buildingId, user), 0)
    return fireReply({ fire: count('0'), fault: count('1'), water: count('2'), pump: count('3') })
  },
  'POST os-user/queryOrgManageByLevel': ({ body: { level, parentId } }: Call<{ level: number; parentId: string }>) =>
    units.filter(unit => unit.level === level && (!parentId || unit.parentId === parentId))
      .map(({ id, name }) => ({ orgId: id, shortName: name })),
})

const chooser = '/pages/subsystem/iot-facility/building-screening/building-screening'
// The chooser page receives its purpose through the type in the address.
defineModules('sbss', [
  [
    '跑点反馈', '到点位拍照核实火警', 'iot-facility/index/yszshj', `${chooser}?type=run_some`,
    { PERMISSION_KEY_: 'fireRunPhotoFeedback' },
  ],
])
