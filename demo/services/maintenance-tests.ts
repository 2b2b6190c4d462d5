/*
 * Handles the booking, running and progress of tests, both planned ones and checks on the spot.
 * The booking handlers turn a choice of systems, scopes or device types into a list of devices and
 * hand it to apply; status changes go through moveTest. The listing handlers read the tests back
 * by kind, building and month, so a booking has to be stored under the same month text the lists
 * ask for. Progress is found by comparing a test's points with donePoints.
 */
import type {
  AppointmentApplication, PlanOf, SiteCheckApplication, TestApplication,
} from '../../src/api/service/maintenance.ts'
import { buildingsOf } from '../buildings.ts'
import { devicesIn } from '../fire-devices.ts'
import {
  apply, donePoints, isOpen, minutesLeft, monthlyHours, moveTest, pointCounts, type Test, testById, type TestKind,
  tests, testsOf,
} from '../maintenance.ts'
import { defineModules } from '../modules.ts'
import { demand } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import {
  devicesOfScope, groupBy, isTestedWhole, maintainedSystems, nameOfSystem, pointRecord, scopeIdOf, typeCodes,
} from '../test-scopes.ts'
import { monthsAgo } from '../time.ts'
import { appointmentOf } from './maintenance-plans.ts'

interface BookingQuery {
  params: { effectiveTime: string; buildingName: string; scheduling: string }
  pageNo: number
  pageSize: number
}
/**
 * Turns minutes into a time text: 135 gives '2:15:00' and 65 gives '1:05:00'. Hours are not
 * padded, and the seconds are fixed at 00.
 */
const clock = (minutes: number) => `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}:00`
/**
 * Groups the devices of one test by system, as pairs of name and devices. It starts from the
 * building's devices and keeps those among the test's points, so a point without a device there is
 * left out.
 */
const systemsOf = (id: string) => {
  const { buildingId, points } = testById(id)
  return groupBy(devicesIn(buildingId).filter(({ pointId }) => points.includes(pointId)), ({ fasName }) => fasName)
}

/**
 * The spot check pages number the states differently from the stored test: run 1, 2 and 4 become
 * 0, 1 and 2, and review is lowered by one. wbCheckApply/updateStatus goes the other way, from 1
 * to 2 and from other values to 4, so the two must change together.
 */
const siteCheckOf = ({ id, startTime, endTime, modeType, review, run }: Test) => ({
  id, startTime, endTime, modeType, applyStatus: review - 1, checkStatus: { 1: 0, 2: 1, 4: 2 }[run],
  maintenanceStart: run,
})

service('/api/api-xf-fire', {
  'GET appointmentApply/getTimeLimit': () =>
    ({ planLink: `${monthlyHours[2]}小时`, planTemp: `${monthlyHours[3]}小时` }),
  'GET appointmentApply/checkApply': ({ query: { buildingId = '' } }) =>
    (pointCounts(buildingId, monthsAgo()).size < devicesIn(buildingId).length ? '1' : '0'),
  'POST maintenancePlan/getAppTestPlanPage'({ user, body: { params, pageNo, pageSize } }: Call<BookingQuery>) {
    const kind = params.scheduling as TestKind
    const found = buildingsOf(user).filter(({ buildingName }) => buildingName.includes(params.buildingName))
    return { total: found.length, data: pageOf(found, pageNo, pageSize).map(({ buildingId, buildingName }) => ({
      buildingId, buildingName, time: clock(minutesLeft(kind, buildingId, params.effectiveTime)),
      appointmentApplyVoList: testsOf(kind, buildingId, params.effectiveTime).map(appointmentOf),
    })) }
  },
  'POST appointmentApply/updateStatus'({ user, body }: Call<{ id: string; maintenanceStart: number }>) {
    // The right is asked for before the test is moved, so a refused user changes nothing.
    if (body.maintenanceStart < 4) demand(user, 'maintenanceSceneTest')
    moveTest(testById(body.id), body.maintenanceStart)
  },

  // ---- booking ----
  'GET maintenanceConfig/getMaintenanceConfig': () => maintainedSystems,
  'POST appointmentApply/insertTestApply'({ user, body }: Call<TestApplication>) {
    // scheduling is made text here because test kinds are strings; without it a numeric 2 would
    // not equal '2' and the wrong right would be demanded.
    const kind = String(body.scheduling) as TestKind
    demand(user, kind === '2' ? 'maintenanceLinkageAppointment' : 'maintenanceTemporaryAppointment')
    // Devices carry the system's name, not its id, so the chosen ids are translated before the
    // devices are filtered.
    const names = new Set(body.fireproofSysIdList.map(nameOfSystem))
    apply({
      kind, buildingId: body.buildingId, month: body.effectiveTime, startTime: body.startDate, endTime: body.endDate,
    }, devicesIn(body.buildingId).filter(({ fasName }) => names.has(fasName)))
  },
  'POST maintenanceScopeTest/getScopeTest'(
    { body: { buildingId, effectiveTime: period, fireproofSysId } }: Call<PlanOf & { fireproofSysId: string }>,
  ) {
    const name = nameOfSystem(fireproofSysId)
    const types =
      groupBy(devicesIn(buildingId).filter(({ fasName }) => fasName === name), ({ devTypeName }) => devTypeName)
    // The code is read from the first device of a type, as the group shares one devTypeName. For a
    // system that is tested whole, the spread adds nothing and scopeTestVoList is absent;
    // otherwise there is one scope for each loop, whose id is built from building, period, loop
    // and type.
    return types.map(([type, devices]) => ({
      deviceTypeName: type, deviceTypeCode: typeCodes(devices[0]!),
      ...(!isTestedWhole(name) && { scopeTestVoList: groupBy(devices, ({ loopCodeName }) => loopCodeName)
        .map(([loop]) => ({ scopeTestId: scopeIdOf({ buildingId, period, loop, type }), scopeTestName: loop })) }),
    }))
  },
  'POST appointmentApply/insert'({ body }: Call<AppointmentApplication>) {
    const { buildingId, effectiveTime: month, startDate: startTime, endDate: endTime } = body
    // The body names either scopes or device types, told apart by which list is present. The
    // absent one yields an empty array, so both can be joined for apply.
    const scopes = 'scopeTestIdList' in body ? body.scopeTestIdList.flatMap(id => devicesOfScope(id).devices) : []
    const whole = 'deviceTypeCodeList' in body
      ? devicesIn(buildingId).filter(device => body.deviceTypeCodeList.includes(typeCodes(device)))
      : []
    apply({ kind: '0', buildingId, month, startTime, endTime }, [...scopes, ...whole])
  },

  // ---- how far one test is ----
  'POST maintenanceScopeTest/getPointNum/:id'({ params }) {
    const test = testById(params.id!)
    const done = donePoints(test).length
    // A spot check reports its done points as the total as well: with 5 of 40 points done it
    // answers 5 and 5, while another kind of test answers 40 and 5.
    return { pointNum: test.kind === 'site' ? done : test.points.length, maintenanceNum: done }
  },
  'POST maintenanceScopeTest/getTestFireproofSysName/:id': ({ params }) =>
    systemsOf(params.id!).map(([fireproofSysName]) => ({ id: 0, fireproofSysName })),
  'POST maintenanceScopeTest/getTestDeviceInfo/:id'({ params, query }) {
    const done = new Set(donePoints(testById(params.id!)))
    // A system name that is not part of this test falls back to an empty list instead of failing.
    const [, devices = []] = systemsOf(params.id!).find(([name]) => name === query.fireproofSysName) ?? []
    return devices.map(device => pointRecord(device, done.has(device.pointId) ? 1 : 0))
  },

  // ---- checks on the spot ----
  'POST wbCheckApply/getWbCheckApplyPage'({ user, body: { params, pageNo, pageSize } }: Call<BookingQuery>) {
    const found = buildingsOf(user).filter(({ buildingName }) => buildingName.includes(params.buildingName))
    return { total: found.length, data: pageOf(found, pageNo, pageSize).map(({ buildingId, buildingName }) => ({
      buildingId, buildingName,
      wbCheckApplyVoList: testsOf('site', buildingId, params.effectiveTime).map(siteCheckOf),
    })) }
  },
  'POST wbCheckApply/updateStatus': ({ body }: Call<{ id: string; checkStatus: number }>) =>
    moveTest(testById(body.id), body.checkStatus === 1 ? 2 : 4),
  'GET wbCheckApply/getOpenBuilding/:id'({ user, params }) {
    if (!buildingsOf(user).some(({ buildingId }) => buildingId === params.id)) throw refuse('您没有该建筑的权限')
    return true
  },
  'POST wbCheckApply/apply'({ user, body }: Call<SiteCheckApplication>) {
    demand(user, 'maintenanceSceneAppointment')
    const { buildingId, startTime, endTime } = body
    // Collected before apply, so the new check cannot be in the list and be closed along with the
    // earlier ones.
    const before = tests.filter(test => test.kind === 'site' && test.buildingId === buildingId && isOpen(test))
    // The month is cut from the front of effectiveTime, so '2024-05-20' is filed under '2024-05'.
    // modeType '2' takes in the building's devices of every system, another value only those of
    // the fire alarm system.
    apply({
      kind: 'site', buildingId, month: body.effectiveTime.slice(0, 7), startTime, endTime,
      modeType: Number(body.modeType),
    }, devicesIn(buildingId).filter(({ fasName }) => body.modeType === '2' || fasName === '火灾报警系统'))
    // Earlier open checks are closed only once apply has returned; if it throws, they stay open.
    before.forEach(test => moveTest(test, 4))
  },
})

const area = '/pages/subsystem/iot-facility/maintenance/index'
defineModules('sbss', [[
  '维保管理', '测试计划、检查计划与维保合同', 'iot-facility/maintenance/wbjh', area,
  { PERMISSION_KEY_: 'maintenanceTestPlanList' },
]])
