/*
 * Reports how far the safety check plans of each unit have got and takes in requests to change or
 * cancel a plan. Plans are read from checkPlans and sorted into running and done by tabOf, for the
 * counts per unit as well as for the list of one plaza. Changes are not made here: they go to
 * applyFor, and the second service reads their history back.
 */
import type { PlanCancellation, PlanChange, PlanCount } from '../../src/api/service/security-check.ts'
import { childrenOf, groupId, plazas, type Unit, unitAbove, unitById, units } from '../organisation.ts'
import { applicationHistory, applyFor } from '../plan-applications.ts'
import { checkPlans, planRecord, takesPart } from '../security-checks.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { tabOf } from './security-checks.ts'

const plan = 'securityCheck/safetyCheckPlanGenerate'

const countOf = ({ id: unit, name: unitName, level }: Unit): PlanCount => {
  // Climbs from each plan's plaza to the level of the given unit, so one function counts for any
  // level.
  const below = checkPlans.filter(({ plaza }) => unitAbove(plaza, level)?.id === unit)
  const count = (state: string) => below.filter(row => tabOf(row) === state).length
  return { unit, unitName, doingNum: count('zxz'), doneNum: count('ywc') }
}

interface PlanQuery {
  pageNo: number
  pageSize: number
  params: { type: '0' | '1'; userId: string; plaza: string; keyWord: string }
}

/** The safety centre files dangers under an id of its own. */
const safetyCentre = '66171'

// Both services share the tail of this path. In allCheckPlan the region goes before the city, and
// with neither the level 3 units are counted.
service(`/api/api-security-duty-app/securityDuty/app/${plan}`, {
  'GET allCheckPlan': ({ query: { region, city } }) =>
    (region || city ? childrenOf(region || city!) : units.filter(({ level }) => level === 3)).map(countOf),
  'POST allCheckPlanList'({ body: { pageNo, pageSize, params } }: Call<PlanQuery>) {
    // Type '1' asks for done plans, anything else for running ones. An empty keyWord matches every
    // name.
    const rows = checkPlans.filter(row =>
      row.plaza === params.plaza && tabOf(row) === (params.type === '1' ? 'ywc' : 'zxz')
      && row.checkPlanName.includes(params.keyWord))
    return {
      totalCount: rows.length,
      data: pageOf(rows, pageNo, pageSize)
        .map(row => ({ ...planRecord(row), addToCheckStatus: takesPart(row, params.userId) ? '1' : '0' })),
    }
  },

  'GET getRiskFillUnit': ({ user }) =>
    [{ unit: user.unitId, unitName: unitById(user.unitId)?.name ?? user.unitName }],
  'POST checkFillUnit': ({ body }: Call<{ unitId: string }>) =>
    body.unitId !== groupId && (body.unitId === safetyCentre || plazas().some(({ id }) => id === body.unitId)),

  'POST applyUpdateExecutePlan': ({ user, body }: Call<PlanChange>) => applyFor(user, body, body),
  'POST cancleExecutePlan': ({ user, body }: Call<PlanCancellation>) => applyFor(user, body),
})
service(`/api/api-security-duty-core/securityDuty/core/${plan}`, {
  'GET getCheckHistorysResult': ({ query }) => applicationHistory(query.pkId),
})
