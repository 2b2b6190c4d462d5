/*
 * Serves the safety plans to the app: a paged list, counts by due state, figures per unit and
 * single plans. The list and the counts share one selection by person, unit, name and end date,
 * and the list then narrows it by tab and due state. Lateness and nearness are worked out from the
 * dates at each request, not stored, so a plan changes its light as days pass. One table of due
 * states serves the filter and the counts, which keeps the two in step.
 */
import type { PlanCounts, PlanFilter, SafetyPlan, UnitPlans } from '../../src/api/service/safety-plan.ts'
import { defineModules } from '../modules.ts'
import { childrenOf, type Unit, unitById, unitsBelow } from '../organisation.ts'
import type { Account } from '../people.ts'
import { grant } from '../rights.ts'
import { type Plan, planById, plans, safetyCentre } from '../safety-plans.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { timeText } from '../time.ts'

const day = (days = 0) => timeText(days).slice(0, 10)
const isDone = ({ state }: Plan) => state === 'FINISHED'
/**
 * A finished plan is measured to the full time, an open one by the day. With an end at 18:00 on
 * the 10th, finishing at 19:00 that day is late, while an open plan turns late on the 11th.
 */
const isLate = ({ state, endTime, finishTime }: Plan) =>
  (state === 'FINISHED' ? String(finishTime) > endTime : endTime.slice(0, 10) < day())
/**
 * Today and the last day both count: on the 10th, 3 days cover end dates from the 10th to the
 * 13th. Plans that ended earlier fall out, so near and late never overlap for open plans.
 */
const isDueWithin = (days: number) => ({ endTime }: Plan) =>
  endTime.slice(0, 10) >= day() && endTime.slice(0, 10) <= day(days)
const isNear = isDueWithin(7)

/** By the key of the filter: the field of its count, and what it shows. */
const dueStates: Record<string, [count: keyof PlanCounts, holds: (plan: Plan) => boolean]> = {
  1: ['unfilled', ({ state }) => state === 'RUNNING'], 2: ['yellowLight', plan => !isDone(plan) && isNear(plan)],
  3: ['redLight', plan => !isDone(plan) && isLate(plan)], 4: ['due', plan => !isDone(plan) && isDueWithin(3)(plan)],
  5: ['waiting', ({ state }) => state === 'WAITING'], 6: ['finished', plan => isDone(plan) && !isLate(plan)],
  7: ['overFinished', plan => isDone(plan) && isLate(plan)],
}
const texts = { RUNNING: '填报中', WAITING: '审批中', FINISHED: '审批完成' }
/**
 * The state is taken out so that the record carries its text instead, and is put back for the
 * checks that need it. On the 10th, an open plan ending on the 9th is red, on the 17th yellow, on
 * the 18th green.
 */
const recordOf = ({ state, ...plan }: Plan): SafetyPlan => ({
  ...plan, nodeStatus: texts[state],
  light: state === 'FINISHED'
    ? 'gray'
    : isLate({ ...plan, state })
    ? 'red'
    : isNear({ ...plan, state })
    ? 'yellow'
    : 'green',
})

const isBelow = (unitId: string, plan: Plan) => unitsBelow(unitId).some(({ id }) => id === plan.unitId)
/**
 * With type "mine" the person alone decides, and the department and person filters are ignored.
 * Otherwise the plan must lie under the user's own unit first, so a chosen department can narrow
 * that view but not widen it.
 */
const wanted = ({ unitId, userId }: Account, filter: PlanFilter) => plans.filter(plan =>
  plan.taskName.includes(filter.taskName) && plan.endTime.slice(0, 10) >= filter.startTime
    && (!filter.endTime || plan.endTime.slice(0, 10) <= filter.endTime)
    && (filter.type === 'mine'
      ? plan.fillUser === userId
      : isBelow(unitId, plan) && (!filter.fillDept || isBelow(filter.fillDept, plan))
        && (!filter.fillUser || plan.fillUser === filter.fillUser)))

type Query = { pageNo: number; pageSize: number; params: PlanFilter }
service('/api/api-security-duty-app/securityDuty/app/scheduledTask', {
  'POST getPlanListForApp'({ user, body: { pageNo, pageSize, params } }: Call<Query>) {
    // Under "mine" the tabs are the states themselves; elsewhere there are two, finished and not
    // finished. customSelect must be a key of dueStates, or the lookup fails.
    const found = wanted(user, params)
      .filter(plan => (params.type === 'mine'
        ? plan.state === params.nodeStatus : isDone(plan) === (params.nodeFinishStatus === '1')))
      .filter(plan => !params.customSelect || dueStates[params.customSelect]![1](plan))
      .sort((one, other) => one.endTime.localeCompare(other.endTime))
    return { totalCount: found.length, data: pageOf(found, pageNo, pageSize).map(recordOf) }
  },
  'GET queryMaxLevelForApp': ({ user }) => unitById(user.unitId)?.level ?? 1,
  'POST getPlanListForAppStatistic'({
    user, body: { areaCompany, cityCompany },
  }: Call<{ areaCompany: string; cityCompany: string }>) {
    // The narrowest unit given wins: city, then area, then the user's own. An unknown id gives an
    // empty list.
    const above = unitById(cityCompany || areaCompany || user.unitId)
    const units = above ? childrenOf(above.id).filter(({ id, level }) => level > 0 || id === safetyCentre) : []
    return units.map(({ id, name, level }: Unit): UnitPlans => {
      const own = plans.filter(plan => isBelow(id, plan))
      const count = (holds: (plan: Plan) => boolean) => own.filter(holds).length
      return {
        type: String(level), unit: id, unitName: name, total: own.length, unfinished: count(plan => !isDone(plan)),
        redLight: count(dueStates[3]![1]), finished: count(isDone),
      }
    })
  },
  'POST getPlanListStatistic': ({ user, body: { params } }: Call<Query>) => {
    // The tab and customSelect play no part here. One plan may count several times: a RUNNING one
    // that ends in two days adds to unfilled, yellowLight and due.
    const found = wanted(user, params)
    return Object.fromEntries(Object.values(dueStates).map(([count, holds]) => [count, found.filter(holds).length]))
  },
  'GET get'({ query }) {
    const plan = planById(query.pkId)
    if (!plan) throw refuse('计划不存在')
    return recordOf(plan)
  },
})

grant(['safetyPlan'], 'manager', 'worker')
defineModules('security_duty', [[
  '安全计划', '填报、审批与到期情况', 'bms-performance/report3', '/pages/subsystem/bms-performance/safety-plan/list/index',
  { PERMISSION_KEY_: 'safetyPlan' },
]])
