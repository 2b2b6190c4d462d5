/*
 * Serves the plan, report and photo views of maintenance for the buildings a user has. Two kinds
 * of work run side by side: device tests, counted in points through testsOf, pointCounts and
 * testedSystems, and check items, counted in photos through itemsOf. Most figures are worked out
 * on request from the shared stores; upload is the one handler here that writes, and the photo it
 * adds shows up in later answers.
 */
import type { BuildingPlan, PlanItem, PlanOf } from '../../src/api/service/maintenance.ts'
import { buildingsOf } from '../buildings.ts'
import { type CheckItem, checkItems, isComplete, itemsOf } from '../check-items.ts'
import { contracts } from '../contracts.ts'
import { deviceById, devicesIn } from '../fire-devices.ts'
import { donePoints, pointCounts, type Test, testsOf, timeLeftOf } from '../maintenance.ts'
import type { Account } from '../people.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { devicesOfScope, maintainedSystems, nameOfSystem, pointRecord, testedSystems } from '../test-scopes.ts'

interface Query {
  /**
   * The month the figures are for. found ignores it; the handlers pass it on to itemsOf, testsOf
   * and pointCounts.
   */
  effectiveTime: string
  buildingName: string
  pageNo?: number
  pageSize?: number
}
const found = (user: Account, { buildingName }: Query) =>
  buildingsOf(user).filter(building => building.buildingName.includes(buildingName))
/**
 * Without a pageNo, or with 0, the rows come back whole. Callers that report a total must take it
 * from the rows before this step.
 */
const paged = <Row>(rows: Row[], { pageNo, pageSize }: Query) => (pageNo ? pageOf(rows, pageNo, pageSize) : rows)

/**
 * Flattens a test into the record the pages show; the booking list in maintenance-tests.ts uses it
 * too. System names come from the devices behind the points: the Set drops repeats, and a point
 * whose device is not found adds no name.
 */
export const appointmentOf = (test: Test) => ({
  id: test.id, startTime: test.startTime, endTime: test.endTime, effectiveTime: test.month,
  applicationStatus: test.review, maintenanceStart: test.run, timeLeft: timeLeftOf(test),
  maintenancePoint: donePoints(test).length, pointNum: test.points.length,
  fireproofSysName: [...new Set(test.points.flatMap(point => deviceById(point)?.fasName ?? []))].join('、'),
})
/**
 * finishedPhoto is the number of photos taken and photographBig the number wanted. The report
 * details fill the same two fields with tested points and total points when the plan is about
 * tests, so their meaning depends on scheduling.
 */
const itemRecord = ({ id, system, content, wanted, photos }: CheckItem): PlanItem =>
  ({ id, fireproofSysName: system, maintenanceContent: content, finishedPhoto: photos.length, photographBig: wanted })

service('/api/api-xf-fire', {
  'POST maintenancePlan/selectMaintenancePlan'({ user, body }: Call<Query>) {
    const rows = paged(found(user, body), body).map(({ buildingId, buildingName }): BuildingPlan => ({
      buildingId, buildingName, maintenancePoint: pointCounts(buildingId, body.effectiveTime).size,
      pointNum: devicesIn(buildingId).length,
      appointmentApplyVoList: testsOf('0', buildingId, body.effectiveTime).map(appointmentOf),
    }))
    // The shape depends on the request: with a pageNo an object with records and total, otherwise
    // the bare array. The total counts the matching buildings before paging.
    return body.pageNo ? { records: rows, total: found(user, body).length } : rows
  },
  'POST maintenancePlan/selectMaintenanceCheckPlan'({ user, body }: Call<Query>) {
    // Buildings without check items are dropped before paging, so pages are cut from buildings
    // that do have a plan, and items.every further down never runs on an empty list, where it
    // would yield true.
    const withPlan = found(user, body).map(building => ({
      building, items: itemsOf(building.buildingId, body.effectiveTime),
    }))
      .filter(({ items }) => items.length)
    const all = withPlan.flatMap(({ items }) => items)
    // Only the plans are paged; the rate covers the items of all matching buildings, so it stays
    // the same from page to page. With 3 of 7 items complete it is 43, and with no items the
    // divisor becomes 1 and the rate 0.
    return {
      maintenancePlans: paged(withPlan, body).map(({ building: { buildingId, buildingName }, items }) => ({
        buildingId, buildingName, maintenancePoint: items.filter(isComplete).length, pointNum: items.length,
        state: items.every(isComplete) ? 1 : 0,
      })),
      totalFinishRate: Math.round((100 * all.filter(isComplete).length) / (all.length || 1)),
    }
  },

  // ---- reports ----
  'POST maintenanceReport/getMaintenanceReport'({ user, body }: Call<Query>) {
    // The length serves as the condition: a building with 0 items in the month gets no report row.
    // partybName stays undefined where no contract has the building's id.
    const rows = found(user, body).filter(({ buildingId }) => itemsOf(buildingId, body.effectiveTime).length)
    return { records: paged(rows, body).map(({ buildingId, buildingName }) => ({
      buildingId, buildingName, maintenanceName: contracts.find(({ buildId }) => buildId === buildingId)?.partybName,
    })), total: rows.length }
  },
  'POST maintenanceReport/getMaintenanceReportDetails': (
    { body: { buildingId, effectiveTime, scheduling } }: Call<PlanOf>,
  ) => (scheduling === 1
    ? [{ planDetailsVos: itemsOf(buildingId, effectiveTime).map(itemRecord) }]
    : testedSystems(buildingId, effectiveTime).map(({ fireproofSysName, scopeTestVoList }) => ({
        planDetailsVos: scopeTestVoList!.map(({ scopeTestId, scopeTestName, maintenancePoint, pointNum }) => ({
          id: scopeTestId, fireproofSysName, maintenanceContent: `${scopeTestName}功能测试`,
          finishedPhoto: maintenancePoint, photographBig: pointNum,
        })),
      }))),
  /** Those that are still missing. */
  'POST maintenanceScopeTest/getScopeTestPoint/:id'({ params }) {
    // counts is keyed by pointId, so a device without an entry has not been tested in this scope.
    // getWebScopeTestPoint lists the tested and untested devices together and passes the count
    // along.
    const { devices, counts } = devicesOfScope(params.id!)
    return devices.filter(({ pointId }) => !counts.has(pointId)).map(device => pointRecord(device))
  },

  // ---- what is tested ----
  'POST maintenanceScopeTest/getScopeTestDetails': ({ body }: Call<PlanOf & { appointmentApplyId?: string }>) =>
    testedSystems(body.buildingId, body.effectiveTime, body.appointmentApplyId),
  'GET maintenanceScopeTest/getWebScopeTestPoint'({ query }) {
    const { devices, counts } = devicesOfScope(query.scopeTestId!)
    return devices.map(device => pointRecord(device, counts.get(device.pointId)))
  },

  // ---- what is photographed ----
  'POST maintenanceConfig/getMaintenanceSysByParam'({ body: { buildingId, effectiveTime, scheduling } }: Call<PlanOf>) {
    // For scheduling 1 the names come from the month's check items, otherwise from the building's
    // devices. They serve only as a filter, so the result keeps the order of maintainedSystems.
    const names = new Set(scheduling === 1
      ? itemsOf(buildingId, effectiveTime).map(({ system }) => system)
      : devicesIn(buildingId).map(({ fasName }) => fasName))
    return { maintenancePlanSysVos: maintainedSystems.filter(({ fireproofSysName }) => names.has(fireproofSysName))
      .map((system, index) => ({ id: index + 1, ...system })) }
  },
  'POST maintenance-details/getMaintenanceDetails': ({ body }: Call<PlanOf & { fireproofSysId: number }>) => ({
    planDetailsVos: itemsOf(body.buildingId, body.effectiveTime)
      .filter(({ system }) => system === nameOfSystem(body.fireproofSysId)).map(itemRecord),
  }),
  'POST maintenance-details/selectPhotos': ({ query, request }) =>
    (checkItems.find(({ id }) => id === query.detailId)?.photos ?? []).map(photo => ({
      photoAddress: photo.includes('://')
        ? photo
        : `${new URL(request.url).origin}/api/api-system/system/core/sysFile/previewPublicFile?fileId=${photo}`,
    })),
  'POST maintenance-details/upload'({ query: { url, detailId } }) {
    // A missing or empty url answers false and leaves the item as it was, even if detailId is
    // unknown. Otherwise the value is stored as sent: selectPhotos shows one containing '://'
    // unchanged and takes any other as a file id for the preview address.
    if (!url) return false
    const item = checkItems.find(({ id }) => id === detailId)
    if (!item) throw refuse('该检查项不存在或已被删除')
    item.photos.push(url)
    return true
  },
})
