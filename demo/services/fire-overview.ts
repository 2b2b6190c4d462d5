/*
 * Answers the fire-safety dashboard with figures for the whole group, a region, a city or a single
 * building. Apart from the question whether the user may look at all, the handlers sit behind one
 * check that refuses other users. For most figures the scope in the request is turned into a list
 * of buildings, and the same counting function is applied to that list for the total and to the
 * share of each unit one level down for the breakdown.
 */
import type { Scope, UnitEntry } from '../../src/api/service/fire-static.ts'
import { type MonitorKey, monitors, type ScopeLevel } from '../../src/catalogue/fire-monitors.ts'
import { type Building, buildings } from '../buildings.ts'
import { faultRecordOf } from '../faults.ts'
import { alarms, lastDays, recordOf } from '../fire-alarms.ts'
import {
  alarmFigures, alarmsOf, averageScore, buildingsIn, certificateFigures, faultFigures, kindOf, maintenanceFigures,
  overdueFaults,
} from '../fire-figures.ts'
import { isAbnormalAt, monitoredDevices } from '../fire-monitored.ts'
import { defineModules } from '../modules.ts'
import { unitAbove, units } from '../organisation.ts'
import type { Account } from '../people.ts'
import { type Call, refuse, service } from '../service.ts'

/** Only headquarters see the group, and what lies below it by this way. */
const mayOverlook = ({ account }: Account) => account === 'admin'
/**
 * Wraps a handler so that the check runs on each call, before the handler computes anything.
 */
const overlooking = <Asked extends Call, Reply>(answer: (call: Asked) => Reply) => (call: Asked) => {
  if (!mayOverlook(call.user)) throw refuse('您没有查看集团消防数据的权限')
  return answer(call)
}
type Scoped = Call<{ params: Scope & { type?: string; eventType?: string } }>

/** A request for the figures of a scope. */
const counted = <Reply>(answer: (scope: Scoped['body']['params'], some: Building[]) => Reply) =>
  overlooking(({ body: { params } }: Scoped) => answer(params, buildingsIn(params)))

/**
 * The narrowest id wins: a scope with regionId, cityId and buildingId counts as a building, level
 * '1'.
 */
const levelOf = ({ regionId, cityId, buildingId }: Scope): ScopeLevel | 'group' =>
  (buildingId ? '1' : cityId ? '2' : regionId ? '3' : 'group')
/** The units one level below a scope, each with its buildings. */
function unitsIn(scope: Scope): [unit: UnitEntry, some: Building[]][] {
  // A city breaks down into its buildings, each paired with a list of just itself, so the same
  // counting functions work on it.
  const some = buildingsIn(scope)
  if (scope.cityId) return some.map(building => [
    { buildingId: building.buildingId, buildingName: building.buildingName }, [building],
  ])
  // A region lists its level 2 units; with no region given, the level 3 units are listed. A unit
  // without buildings stays in the result with an empty list.
  const level = scope.regionId ? 2 : 3
  return units.filter(unit => unit.level === level && (!scope.regionId || unit.parentId === scope.regionId))
    .map(({ id, name }) => [
      level === 2 ? { cityId: id, cityName: name } : { regionId: id, regionName: name },
      some.filter(({ plazaId }) => unitAbove(plazaId, level)?.id === id),
    ])
}
/**
 * The figures are spread last, so a key they share with the unit or the totals would replace it.
 */
const entriesOf = (scope: Scope, figures: (some: Building[]) => object) =>
  unitsIn(scope).map(([unit, some]) =>
    ({ ...unit, buildTotal: some.length, squareCount: some.length, ...figures(some) }))

/**
 * Returns a handler bound to one monitor; the route table below makes one for each key of
 * monitors.
 */
function monitorFigures(key: MonitorKey) {
  const own = (some: Building[]) => monitoredDevices().filter(({ monitor, buildingId }) =>
    monitor === key && some.some(building => building.buildingId === buildingId))
  return counted((scope, some) => {
    // What counts as abnormal depends on the level looked at, so the test is made per request from
    // the scope.
    const isAbnormal = isAbnormalAt(levelOf(scope))
    const figures = (within: Building[]) =>
      ({ deviceTotal: own(within).length, deviceExceptionTotal: own(within).filter(isAbnormal).length })
    // A building lists its devices, abnormal ones first: when only the other is abnormal the
    // difference is 1 and it moves ahead, and equal ones keep their order. Wider scopes list units
    // instead. Sorting in place touches just the new array that own returns.
    const children = scope.buildingId
      ? own(some).sort((one, other) => Number(isAbnormal(other)) - Number(isAbnormal(one)))
        .map(({ devTypeName, pointCode, pointDesc, abnormalSince }) =>
          ({ devTypeName, pointCode, pointDesc, ...(abnormalSince && { reportTime: abnormalSince }) }))
      : entriesOf(scope, figures)
    return { ...figures(some), children }
  })
}

/**
 * Maps the tab to the unit level it ranks: tab 1 ranks level 3, tab 2 level 2 and tab 3 level 1.
 */
const rankedLevels = { 1: 3, 2: 2, 3: 1 } as const
function ranking(tab: keyof typeof rankedLevels) {
  const level = rankedLevels[tab]
  // The score is averaged over the buildings whose plaza lies under the unit at that level, and
  // the highest comes first.
  return units.filter(unit => unit.level === level).map(({ id }) => ({
    regionName: unitAbove(id, 3)?.name, cityName: unitAbove(id, 2)?.name, buildingName: unitAbove(id, 1)?.name,
    score: averageScore(buildings.filter(({ plazaId }) => unitAbove(plazaId, level)?.id === id)),
  })).sort((one, other) => other.score - one.score)
}

// getUserInfo is left unwrapped so that any user gets a true or false instead of a refusal. The
// two list requests for alarms and faults return single records once a building is chosen, and
// entries per unit before that. The trend covers 30 days for period '1' and 7 otherwise, matching
// alarms by the date their firstTime starts with.
service('/api/api-xf-fire/app/static', {
  'GET getUserInfo': ({ user }) => mayOverlook(user),
  'POST getBuildingCount': overlooking(() => ({ total: buildings.length, sg: buildings.length })),
  'POST getFireAlarmRealCount': counted((_, some) => alarmFigures(some, '0')),
  'POST getFireAlarmHistoryCount': counted((_, some) => alarmFigures(some, '2')),
  'POST getFireAlarmRealCountList': counted((scope, some) => (scope.buildingId
    ? alarmsOf(some, scope.type).filter(alarm => kindOf(alarm) === scope.eventType).map(recordOf)
    : entriesOf(scope, within => alarmFigures(within, scope.type)))),
  'POST getFaultTimeoutCount': counted((_, some) => faultFigures(some)),
  'POST getFaultSupervisionCountList': counted((scope, some) =>
    (scope.buildingId ? overdueFaults(some).map(faultRecordOf) : entriesOf(scope, faultFigures))),
  ...Object.fromEntries((Object.keys(monitors) as MonitorKey[])
    .map(key => [`POST ${monitors[key].request}`, monitorFigures(key)])),
  'POST getMaintainCount': counted((_, some) => maintenanceFigures(some)),
  'POST getMaintainCountList': counted(scope => entriesOf(scope, maintenanceFigures)),
  'POST getPersonCertificateCount': overlooking(certificateFigures),
  'GET getFireAlarmTrendCount/:period': overlooking(({ params }) =>
    Object.fromEntries(lastDays(params.period === '1' ? 30 : 7)
      .map(({ date }) => [date, alarms.filter(({ firstTime }) => firstTime.startsWith(date)).length]))),
  'GET getScoreRank/:tab': overlooking(({ params }) => ranking(Number(params.tab) as 1 | 2 | 3)),
})

defineModules('sbss', [
  ['智慧消防', '火警、故障、设备与维保', 'iot-facility/index/yszshj', '/pages/subsystem/iot-facility/index/index'],
])
