/*
 * Answers the energy board: usage against plan, temperature alarms and energy reports. Requests
 * name a project, which plazasIn resolves together with the user into plazas; the figures, alarms
 * or reports are then narrowed to those. Usage is counted over the part of a period that has
 * passed, the plan over the whole of it. Alarms and reports are shared lists that updateStatus and
 * saveReport change in place, so later queries see the new state.
 */
import dayjs from 'dayjs'
import {
  degreesIn, degreesOutside, type EnergyProject, passed, plannedIn, plazasBelow, plazasIn, projectsOf, spanOf,
  treeOf, usedIn, wholeProject,
} from '../energy.ts'
import { type Alarm, alarmCategories, alarmRecord, alarms } from '../energy-alarms.ts'
import { documentOf, hasAllReports, type Report, reports } from '../energy-reports.ts'
import type { Unit } from '../organisation.ts'
import type { Account } from '../people.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { minutesAfter, timeText } from '../time.ts'

interface Period {
  orgId: string
  timeFrom: string
  timeTo: string
}
/**
 * Used as a percentage of the plan: 50 of 200 gives 25. Without a plan it gives 0, since Infinity
 * or NaN would upset the sorting and turn into null in JSON.
 */
const ratioOf = (used: number, plan: number) => (plan ? (used / plan) * 100 : 0)

/**
 * The ratio compares usage so far with the plan of the whole period, so a project exactly on an
 * even plan shows about 50 at half time. currentPlanData is the plan up to now, for comparing like
 * with like.
 */
function figures(places: Unit[], id: string, period: Pick<Period, 'timeFrom' | 'timeTo'>) {
  const whole = spanOf(period.timeFrom, period.timeTo)
  const [realData, planData] = [usedIn(places, id, passed(whole)), plannedIn(places, id, whole)]
  return {
    realData, planData, currentPlanData: plannedIn(places, id, passed(whole)), ratio: ratioOf(realData, planData),
  }
}

/** The months or days of a period, also those to come. */
function partsOf({ timeFrom, timeTo }: Period, unit: 'month' | 'day') {
  const [first, end] = [timeFrom, timeTo].map(text => dayjs(text.replace(' ', 'T')))
  // The end is exclusive: 1 March 00:00 to 4 March 00:00 gives three days. diff drops an
  // unfinished unit, so an end at 23:59:59 would leave out its last day. An end before the start
  // gives an empty list.
  return Array.from({ length: end!.diff(first, unit) }, (_, index) => {
    // Both limits are counted from the first date and not from the previous part, so month ends do
    // not drift: from 31 January, one month on is the end of February, but two months on is 31
    // March again. Each part ends where the next begins.
    const [time, next] = [index, index + 1].map(count => first!.add(count, unit).format('YYYY-MM-DD HH:mm:ss'))
    return { timeFrom: time!, timeTo: next! }
  })
}

/** Those that stand beside a project in the tree. */
function neighboursOf(projectId: string, projects = [wholeProject()]): EnergyProject[] {
  // The level that holds the project is returned whole, the project included; otherwise the search
  // goes down into the children. The root comes back alone, and an id that is nowhere in the tree
  // gives an empty list.
  if (projects.some(project => project.projectId === projectId)) return projects
  return projects.map(({ children = [] }) => neighboursOf(projectId, children)).find(({ length }) => length) ?? []
}

service('/api/energy-app-manage/app/board', {
  'POST getOrgEnergyInfo': ({ user, body }: Call<Period>) => {
    const { realData, planData, ratio } = figures(plazasIn(user, body.orgId), 'E', body)
    return { totalEnergy: realData, planEnergy: planData, totalToPlanRatio: ratio }
  },
  'POST getAnalysisEnergyInfo': ({ user, body }: Call<Period & { timeType: number }>) => {
    const places = plazasIn(user, body.orgId)
    // timeType 4 splits the period into months, every other value into days. Each part gets its
    // own figures, so parts still to come carry a plan as well.
    return {
      dataArray: partsOf(body, body.timeType === 4 ? 'month' : 'day')
        .map(part => ({ time: part.timeFrom, ...figures(places, 'E', part) })),
    }
  },
  'POST getEnergyItemSort': ({ user, body }: Call<Period>) => {
    const places = plazasIn(user, body.orgId)
    const rows = treeOf('E').map(({ id, name }) => ({ name, ...figures(places, id, body) }))
    // The sum of the listed items is the base of totalRadio, so the shares add up to 100: items of
    // 30 and 10 get 75 and 25. radio, in contrast, is the item's usage against its own plan.
    const total = rows.reduce((sum, { realData }) => sum + realData, 0)
    return {
      dataList: rows.sort((a, b) => b.realData - a.realData).map(({ name, realData, planData, ratio }) =>
        ({ name, realData, planData, radio: ratio, totalRadio: ratioOf(realData, total) })),
    }
  },
  'POST getEnergyRatioSort': ({ user, body }: Call<Period>) => {
    // Called for its check of user and project alone; the result is dropped. The neighbours are
    // summed through plazasBelow, which takes no user, because the ranking needs them all.
    plazasIn(user, body.orgId)
    return {
      dataList: neighboursOf(body.orgId).map(({ projectId, projectName }) => ({
        name: projectName, self: projectId === body.orgId,
        ratio: figures(plazasBelow(projectId), 'E', body).ratio,
      })).sort((a, b) => a.ratio - b.ratio),
    }
  },
})

// ---- alarms -----------------------------------------------------------------------------------------------------

interface AlarmQuery extends Record<string, string> {
  orgId: string
  startTime: string
  endTime: string
  alarmType: string
  childrenAlarmType: string
}
/**
 * Picks the alarms of a project by kind and start time, both limits included. The times are
 * compared as text, so the query has to use the same year-first format as the alarms. A
 * childrenAlarmType of '0' stands for all child types. alarmRecord is told whether more than one
 * plaza is in play.
 */
function alarmsFor({ user, query }: Call) {
  const { orgId, startTime, endTime, alarmType, childrenAlarmType } = query as AlarmQuery
  if (!orgId) return []
  const places = plazasIn(user, orgId).map(({ id }) => id)
  return alarms.filter((alarm: Alarm) =>
    places.includes(alarm.plazaId) && alarm.alarmType === alarmType && alarm.warningTimeFrom >= startTime
    && alarm.warningTimeFrom <= endTime && (childrenAlarmType === '0' || alarm.childType === childrenAlarmType),
  ).map(alarm => alarmRecord(alarm, places.length > 1))
}
/**
 * The end is moved on by one minute before the span is built, so an end of 23:59 becomes midnight
 * of the next day; then only the passed part is kept.
 */
const dateSpan = (startTime: string, endTime: string) => passed(spanOf(startTime, minutesAfter(endTime, 1)))

service('/api/energy-app-manage/app/temperature', {
  'GET getAlarmTypeHierarchy': () => alarmCategories,
  'GET queryTemperatureAlarm': call => {
    // The state is matched against the alarmStatus that alarmRecord works out, so it has to be
    // filtered after the conversion. The total counts all matches, not just the page.
    const found = alarmsFor(call).filter(({ alarmStatus }) => alarmStatus === call.query.state)
    return { records: pageOf(found, call.query.pageIndex!, call.query.pageSize), total: found.length }
  },
  'GET queryTemperatureAlarmNumber': call => {
    const found = alarmsFor(call)
    const count = (state: string) => found.filter(({ alarmStatus }) => alarmStatus === state).length
    return { wontfixNumber: count('1'), recoveredNumber: count('2'), expiredNumber: count('3') }
  },
  'POST updateStatus': ({ user, body }: Call<{ keyId: string }>) => {
    const alarm = alarms.find(({ keyId }) => keyId === body.keyId)
    if (!alarm) throw refuse('该报警不存在')
    // Checks the user against the alarm's own plaza, which is known only once the alarm is found;
    // it has to stay ahead of the change below.
    plazasIn(user, alarm.plazaId)
    // Asks alarmRecord, as the lists do, instead of the stored state, so an alarm that the lists
    // show as expired cannot be closed any more.
    if (alarmRecord(alarm).alarmStatus !== '1') throw refuse('该报警已处理或已过期')
    Object.assign(alarm, { state: '2', warningTimeTo: timeText() })
  },
  'GET queryTemperature': ({ user, query }) => {
    if (!query.orgId) return {}
    const span = dateSpan(query.startTime!, query.endTime!)
    return { inDoorTemp: degreesIn(plazasIn(user, query.orgId), 'T', span), outDoorTemp: degreesOutside(span) }
  },
})

// ---- reports ----------------------------------------------------------------------------------------------------

function reportsFor({ user, query: { orgId, startTime, endTime, reportType } }: Call): Report[] {
  if (!orgId) return []
  const places = plazasIn(user, orgId).map(({ id }) => id)
  // A report has only a date, so midnight is added to make it comparable as text with the limits.
  // Its first day alone decides: a report from 2024-03-01 is found when the range starts at
  // 2024-03-01 00:00:00, wherever the report ends.
  return reports.filter(report =>
    places.includes(report.orgId) && report.type === Number(reportType) && `${report.from} 00:00:00` >= startTime!
    && `${report.from} 00:00:00` <= endTime!)
}
/**
 * Detail and saving both come through here, so both refuse an unknown id and run plazasIn on the
 * project the report itself names, not on one from the request.
 */
const reportById = (user: Account, id: string) => {
  const report = reports.find(one => one.id === id)
  if (!report) throw refuse('该报表不存在')
  plazasIn(user, report.orgId)
  return report
}
/**
 * Only the outermost entries of projectsOf are looked at, not their children.
 */
const isReviewer = (user: Account) => projectsOf(user).some(({ level }) => level === 1)

service('/api/energy-app-manage/app/report', {
  'GET countReport': call => reportsFor(call).length,
  'GET queryReportList': call => reportsFor(call)
    .filter(({ status }) => call.query.status === '-1' || status === Number(call.query.status))
    .map(({ id, name, status, orgId }) => ({ id, name, status, orgId })),
  'GET reportDetail': ({ user, query }) => {
    const report = reportById(user, query.reportId!)
    return { reportData: JSON.stringify(documentOf(report)), hasAllReports: hasAllReports(report) }
  },
  'POST saveReport': ({ user, body }: Call<{ id: string; reportData: string; status: number }>) => {
    const report = reportById(user, body.id)
    // A status above 2 is a reviewer's decision, anything else is the writer saving or submitting.
    // A decision needs a report at 2; writing is closed at 2 and 4, so a report at 3 can be
    // changed and submitted again.
    const isReview = body.status > 2
    if (isReview && !isReviewer(user)) throw refuse('您没有审批报表的权限')
    if (isReview && report.status !== 2) throw refuse('该报表不在审核中')
    if (!isReview && [2, 4].includes(report.status)) throw refuse('该报表已提交，不能再修改')
    // Only these totals and the two texts are taken over; other edits in the document sent are not
    // kept. Parsing comes before the assignment, so malformed JSON leaves the report unchanged.
    const { elecTotal, waterTotal, energyGw } = JSON.parse(body.reportData) as ReturnType<typeof documentOf>
    Object.assign(report, {
      status: body.status, elecTotal, waterTotal, monthSummary: energyGw.monthSummary, remark: energyGw.remark,
    })
  },
})
