/*
 * Works out the figures of one plaza: how its classes of machines stand, what it uses and how warm
 * it is, its key data, and how much of the due work is done. Nothing is stored or changed here;
 * each request resolves its plaza and computes the answer afresh from the other modules. Periods
 * run from their start up to, but not including, the start of the next, and usage is set against
 * the plan for the whole period. projectInfoOf is exported because the path service answers with
 * it as well.
 */
import dayjs from 'dayjs'
import type { Connection, PlanState, ProjectInfo, SwitchState } from '../../src/api/service/mechatronics.ts'
import { archived, floorsOf } from '../archive.ts'
import { buildings } from '../buildings.ts'
import { degreesIn, highOutside, passed, plannedIn, pointsNow, slotsOf, spanOf, treeOf, usedIn } from '../energy.ts'
import { faults } from '../faults.ts'
import { machinesIn, systemsOf } from '../machines.ts'
import { tests } from '../maintenance.ts'
import { plazaOfProject, projectOf, type Unit } from '../organisation.ts'
import { patrolTasks } from '../patrol.ts'
import { type Call, service, whole } from '../service.ts'
import { hoursAgo } from '../time.ts'

type OfProject = { projectId: string }
const plazaFor = ({ user, params, body }: Call<OfProject>) =>
  plazaOfProject(user, params.projectId ?? body.projectId)
/**
 * The common envelope of the energy answers, with the value under data; other services here put
 * theirs under content or item and call whole() themselves.
 */
const data = (value: unknown) => whole({ code: 200, data: value })

// ---- what runs -------------------------------------------------------------------------------------------------

const important = ['CCCC', 'CCCP', 'ACAH', 'SWWP', 'ELES', 'ELEL', 'LTPL']
/** Switched by a plan unless somebody does it by hand. */
const planned = ['ACAH', 'ACFA', 'LTPL', 'LTEL', 'YJFL']

/**
 * Gives one row per system and matching type, so a class that occurs in two systems yields two
 * rows. The order follows the systems and their types, not the list of codes.
 */
const classesAt = (plaza: Unit, codes: string[]) => systemsOf(plaza.id).flatMap(system => system.kind.types
  .filter(({ classCode }) => codes.includes(classCode))
  .map(({ name }) => ({ system, name, machines: machinesIn(system, name) })))

// A system is connected, 1, as soon as one of its machines is not offline; one without machines
// gives 0. openCount is narrower and takes running machines alone.
service('/iot-mechatronicssd/new/gateway/api-ibms-control/control/core/ocssiConfigenvi', {
  'POST selectSubSystemStatusList': (call: Call<OfProject>) => whole({
    code: 200, content: systemsOf(plazaFor(call).id).map((system): Connection => ({
      ibmsSceneName: system.sceneName,
      connectStatus: Number(machinesIn(system).some(({ state }) => state !== 'offline')),
    })),
  }),
  'POST selectEquipSwitchStatusList': (call: Call<OfProject>) => whole({
    code: 200, content: classesAt(plazaFor(call), important).map(({ system, name, machines }): SwitchState => ({
      ibmsSceneName: system.sceneName, ibmsClassName: name, equipCount: machines.length,
      openCount: machines.filter(({ state }) => state === 'running').length,
    })),
  }),
  'POST selectEquipPlanStatusList'(call: Call<OfProject>) {
    const equipPlanStatusList = classesAt(plazaFor(call), planned).map(({ system, name, machines }): PlanState => {
      // Machines switched by hand are outside the plan and count on neither side.
      const all = machines.filter(({ isByHand }) => !isByHand)
      const reached = all.filter(({ state }) => state !== 'offline').length
      // Opening and closing share the same numbers: with four machines, one by hand and another
      // offline, 3 are planned and 2 reached. Where all are by hand, the class name is left empty
      // and the counts are zero.
      return {
        ibmsSystemName: system.sceneName, ibmsClassName: all.length ? name : '', planOpen: all.length,
        normalPlanOpen: reached, planClose: all.length, normalPlanClose: reached,
      }
    })
    return whole({ code: 200, item: { equipPlanStatusList } })
  },
})

// ---- what is measured ------------------------------------------------------------------------------------------

const startOf = (day: dayjs.Dayjs) => day.format('YYYY-MM-DD 00:00:00')
/**
 * Ends at the next midnight rather than at 23:59:59, so neighbouring days meet without a gap.
 * Adding a day also carries over the end of a month.
 */
const day = (at: dayjs.Dayjs) => ({ from: startOf(at), to: startOf(at.add(1, 'day')) })
/** The part of its plan that a period has used so far. */
function usageOf(plaza: Unit, unit: 'day' | 'month' | 'year') {
  const start = dayjs().startOf(unit)
  const span = spanOf(start.format('YYYY-MM-DD HH:mm:ss'), start.add(1, unit).format('YYYY-MM-DD HH:mm:ss'))
  // The quota covers the whole period but the usage just the part that has passed, so the ratio
  // grows towards the end: 400 used of 1000 planned gives 0.4. The unit forms the keys, such as
  // dayQuota and dayUsage, which lets three results be spread into one object.
  const quota = plannedIn([plaza], 'E', span)
  return { [`${unit}Quota`]: quota, [`${unit}Usage`]: usedIn([plaza], 'E', passed(span)) / quota }
}

// Temperatures come by floor and by sensor. A sensor without a reading has the text 'NaN' as its
// value, which is sent as null.
service('/iot-mechatronicssd/:projectId', {
  'POST energy/side/temperature/queryFloorData': (call: Call<OfProject>) => data(treeOf('T').map(({ id, name }) => ({
    floorId: id, floorName: name, dataSign: degreesIn([plazaFor(call)], id, spanOf(hoursAgo(), hoursAgo(-1))),
  }))),
  'POST energy/side/temperature/queryTemperatureData': (call: Call<OfProject>) => data(pointsNow([plazaFor(call)])
    .map(({ location, realTempValue }) => ({ location, dataSign: realTempValue === 'NaN' ? null : realTempValue }))),
  'POST energy/side/power/queryTwentyFourPower'(call: Call<OfProject>) {
    const plaza = plazaFor(call)
    const { from, to } = day(dayjs())
    return data({
      type: 'e1_t1', twentyFourPower: slotsOf(from, to, 0)
        .map(slot => ({ timeFrom: slot.time, powerValue: usedIn([plaza], 'E', slot) })),
    })
  },
  'POST energy/side/energy/statistical'(call: Call<OfProject>) {
    const plaza = plazaFor(call)
    const first = dayjs().startOf('month')
    // Has an entry for every day of the current month, including those still to come, so the
    // length is 28 to 31.
    return data({
      ...usageOf(plaza, 'day'), ...usageOf(plaza, 'month'), ...usageOf(plaza, 'year'),
      actualUsageList: Array.from({ length: first.daysInMonth() }, (_, at) => {
        const { from, to } = day(first.add(at, 'day'))
        const span = spanOf(from, to)
        // Usage stops at the present while the plan below keeps the full day, so today's value is
        // set against a whole day's plan.
        const powerValue = usedIn([plaza], 'E', passed(span))
        return { timeFrom: from, powerValue, ratedValue: plannedIn([plaza], 'E', span) }
      }),
    })
  },
  'POST outerweather/EMS_Weather/Spring/MVC/entrance/unifierJson/DayHistoryData'(
    { user, params, body }: Call<{ startTime: string; endTime: string }>,
  ) {
    // The weather does not depend on the plaza; the call is there to check the user's access to
    // the project.
    plazaOfProject(user, params.projectId)
    const first = dayjs(body.startTime.replace(' ', 'T'))
    // diff() counts full days between the two, so one is added to include the last: from the 1st
    // to the 3rd it gives 2, and three days are answered.
    const days = dayjs(body.endTime.replace(' ', 'T')).diff(first, 'day') + 1
    return whole({ code: 200, content: Array.from({ length: days }, (_, at) => {
      const { from, to } = day(first.add(at, 'day'))
      return { high: highOutside(spanOf(from, to)) }
    }) })
  },
})

// ---- the plaza itself, and the work on it ----------------------------------------------------------------------

const zones: Record<string, string> = { 11: '20', 12: '20', 31: '30', 33: '30', 44: '40' }
/**
 * Keyed by the first four digits of the district in the project id. A plaza elsewhere needs an
 * entry here first, because projectInfoOf takes the pair apart without testing for it.
 */
const places: Record<string, [longitude: number, latitude: number]> = {
  3101: [121.47, 31.23], 3301: [120.15, 30.28], 4401: [113.26, 23.13], 4403: [114.06, 22.55], 1101: [116.41, 39.9],
  1201: [117.7, 39.02],
}
/**
 * Needs at least one building in the plaza, as the opening time is read from the first.
 */
export function projectInfoOf(plaza: Unit): ProjectInfo {
  const own = buildings.filter(({ plazaId }) => plazaId === plaza.id).map(({ buildingId }) => archived(buildingId)!)
  // Characters three to eight of the project id. If they are 310115, the zone is looked up under
  // 31, giving '30', and the place under 3101.
  const district = projectOf(plaza).projectId.slice(2, 8)
  const [longitude, latitude] = places[district.slice(0, 4)]!
  // Areas are added over all buildings, with Number() so that text is not joined instead. maxFloor
  // is the largest number of floors in one building, not their sum.
  return {
    climateZone: zones[district.slice(0, 2)], longitude, latitude, businessOpeningTime: own[0]!.serviceEntryDate,
    projArea: own.reduce((sum, { buildingArea }) => sum + Number(buildingArea), 0),
    maxFloor: Math.max(...own.map(({ id }) => floorsOf(id).length)),
  }
}

/**
 * The form into which patrols, tests and faults are brought, so that they can be counted by the
 * same code.
 */
interface Job {
  day: string
  isDone: boolean
}
function jobsAt(plaza: Unit): Record<'xj' | 'wb' | 'wo', Job[]> {
  // Tests and faults know their building but not the plaza, so they are matched through this set;
  // patrols name the plaza themselves.
  const own = new Set(buildings.filter(({ plazaId }) => plazaId === plaza.id).map(({ buildingId }) => buildingId))
  // Each source has its own sign of being done: a filled doneTime, run 4 or status '2'. Tests
  // count just with review 2, and faults with status '9' are left out. Patrols are dated by their
  // end, the others by their start.
  return {
    xj: patrolTasks.filter(({ piazza }) => piazza === plaza.id)
      .map(({ endTime, doneTime }) => ({ day: endTime, isDone: doneTime !== '' })),
    wb: tests.filter(({ buildingId, review }) => own.has(buildingId) && review === 2)
      .map(({ startTime, run }) => ({ day: startTime, isDone: run === 4 })),
    wo: faults.filter(({ buildingId, status }) => own.has(buildingId) && status !== '9')
      .map(({ startTime, status }) => ({ day: startTime, isDone: status === '2' })),
  }
}

service('/iot-mechatronicssd/new/gateway/api-ibms-monitor/monitor/core', {
  'POST staticFiles/queryEngineInfo'(call: Call<OfProject>) {
    const jobs = jobsAt(plazaFor(call))
    const today = dayjs().startOf('day')
    // day() is 0 on Sunday, so six is added to make Monday the first day: Monday goes back 0 days,
    // Wednesday 2 and Sunday 6.
    const monday = today.subtract((today.day() + 6) % 7, 'day')
    const periods = {
      Date: [today, today.add(1, 'day')], Week: [monday, monday.add(7, 'day')],
      Month: [today.startOf('month'), today.startOf('month').add(1, 'month')],
    }
    return Object.fromEntries(Object.entries(jobs).flatMap(([kind, all]) =>
      Object.entries(periods).flatMap(([period, bounds]) => {
        const [from, to] = bounds.map(bound => bound.format('YYYY-MM-DD'))
        // Dates are compared as text, which works as long as a job's day begins with YYYY-MM-DD. A
        // time after the date does no harm: '2024-05-31 08:00' lies after '2024-05-31' and before
        // '2024-06-01'.
        const due = all.filter(job => job.day >= from! && job.day < to!)
        const done = due.filter(({ isDone }) => isDone).length
        // Kind, period and ending make up the key, such as xjWeekYwc. Of five jobs due with three
        // done, Ywc is 3 and Wwc is 2.
        return [[`${kind}${period}Ywc`, done], [`${kind}${period}Wwc`, due.length - done]]
      })))
  },
})
