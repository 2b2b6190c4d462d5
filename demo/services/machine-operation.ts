/*
 * Tells how the systems of a plaza are run, by which calendar model, in which opening hours and
 * whether by hand, and covers duty and the handover of shifts. Handlers first turn the user and
 * project into a plaza id and then ask the calendar, machine or handover modules for it. Answers
 * that bring their own code field go out through whole(), the others are returned as plain data.
 */
import { handOver, handoversOf, onDuty, receive, shiftTypes, type Written } from '../handovers.ts'
import { modelsOfYear, modelTabsOf, modelToday } from '../machine-calendar.ts'
import { machinesIn, systemNamed } from '../machines.ts'
import { hoursOf } from '../opening-hours.ts'
import { plazaOfProject } from '../organisation.ts'
import { type Call, service, whole } from '../service.ts'
import { pageOf } from '../store.ts'

type OfProject = { projectId: string }
/**
 * The project stands in the path for some services and in the body for others; the path wins where
 * both have one.
 */
const plazaFor = ({ user, params, body }: Call<OfProject>) =>
  plazaOfProject(user, params.projectId ?? body.projectId).id

// ---- how systems run -------------------------------------------------------------------------------------------

service('/iot-mechatronicssd/new/gateway/api-ibms-control/control/core', {
  'POST mobile/querySubSystemCalendarModel'(call: Call<OfProject & { subSystem: string[] }>) {
    const plazaId = plazaFor(call)
    return whole({
      code: 200,
      item: call.body.subSystem.map(code => ({ subSystem: code, modelName: modelToday(plazaId, code) ?? null })),
    })
  },
  'POST calendarModelRelation/queryModelTab': (call: Call<OfProject>) =>
    whole({ code: 200, content: modelTabsOf(plazaFor(call)) }),
  'POST calendarModelRelation/queryCalendarModelList': (call: Call<OfProject & { year: number }>) =>
    whole({ code: 200, item: modelsOfYear(plazaFor(call), call.body.year) }),
  'POST workCalendarDate/list'(call: Call<OfProject & { workDateStart: string }>) {
    // Turns 20240315 into 2024-03-15 for hoursOf. A text of any other shape passes unchanged, and
    // the answer repeats the date as it was sent.
    const date = call.body.workDateStart.replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
    // Hours that are not set are dropped; the rest lose their colon and gain seconds, so 09:30
    // becomes 093000.
    return [{
      workDate: call.body.workDateStart,
      timeTable: Object.values(hoursOf(plazaFor(call), date)).filter(Boolean)
        .map(time => ({ workTime: `${time.replace(':', '')}00` })),
    }]
  },
})

service('/iot-mechatronicssd/:projectId', {
  /** 0 by itself, 1 by hand, 2 in part. */
  'POST api/mobile/systemManual'(call: Call<OfProject & { subSystem: string[] }>) {
    const plazaId = plazaFor(call)
    return call.body.subSystem.map(code => {
      const system = systemNamed(plazaId, code)
      // A code that names no system counts as having no machines and so ends with status 0.
      const machines = system ? machinesIn(system) : []
      const count = machines.filter(({ isByHand }) => isByHand).length
      // Zero is tested first, because a system without machines would otherwise count as wholly by
      // hand, 0 being its length too. Two of five machines by hand give 2.
      return { subSystem: code, status: count === 0 ? 0 : count === machines.length ? 1 : 2 }
    })
  },
})

// ---- shifts ----------------------------------------------------------------------------------------------------

service('/iot-mechatronicssd/new/gateway/api-ibms-monitor/monitor/core', {
  'POST schedulePlan/queryOnDutyPersonnel': (call: Call<OfProject & { scheduleMonth: string }>) =>
    onDuty(plazaFor(call), call.body.scheduleMonth).map(([{ positionName, fullName, mobile }, shiftName]) =>
      ({ shiftName, jobName: positionName, employeeName: fullName, mobile })),
  'POST shiftTypeConfig/queryShiftTypeConfig'(call: Call<OfProject>) {
    // Called for its check of the user and project; the shift types themselves are the same for
    // every plaza.
    plazaFor(call)
    return shiftTypes
  },
  'POST handoverRecord/queryHandoverRecord'(
    call: Call<OfProject & { startTime: string; endTime: string; page: number; size: number }>,
  ) {
    const { startTime, endTime, page, size } = call.body
    return whole({ code: 200, data: pageOf(handoversOf(plazaFor(call), startTime, endTime), page, size) })
  },
  // The token says who it is, whatever the body names.
  'POST handoverRecord/saveHandoverRecord': (call: Call<OfProject & Written>) =>
    handOver(call.user, plazaFor(call), call.body),
  'POST handoverRecord/saveRecipientRecord': (call: Call<OfProject & { handoverShiftId: string }>) =>
    receive(call.user, plazaFor(call), call.body.handoverShiftId),
})
