/*
 * Serves the safety check plans: lists by tab, single plans, their progress and the choices for
 * the check forms. A plan's tab is derived from its state and start date, not stored. One request
 * both changes the participants and confirms a waiting plan, told apart by the presence of dates.
 * Requests about one plan mostly go through a lookup that refuses unknown ids.
 */
import type { Participants, PlanConfirmation, PlanState } from '../../src/api/service/security-check.ts'
import { defineModules } from '../modules.ts'
import { groupId } from '../organisation.ts'
import { grant } from '../rights.ts'
import {
  type CheckPlan, checkPlanById, checkPlans, checkWays, contentsOf, inspects, planRecord, planTypes, typeProgress,
} from '../security-checks.ts'
import { type Call, refuse, service } from '../service.ts'

const plan = '/api/api-security-duty-app/securityDuty/app/securityCheck/safetyCheckPlanGenerate'
const core = '/api/api-security-duty-core/securityDuty/core'

/**
 * The empty default lets a request without an id end in the same refusal as one with an unknown
 * id.
 */
const planWith = (id = ''): CheckPlan => {
  const found = checkPlanById(id)
  if (!found) throw refuse('该检查计划不存在')
  return found
}

/** Under which tab a plan stands; those that are changing stay where they were. */
export const tabOf = ({ executeCheckStatus: state, executeTimeStart }: CheckPlan): PlanState =>
  state === 'ywc' || state === 'ycx' ? state : executeTimeStart ? 'zxz' : 'dqd'

// The list compares tabs, not raw states. A plan in a state other than ywc or ycx goes by its
// start date: with one it stands under zxz, without one under dqd.
service(plan, {
  'GET getExecutePlansByType': ({ query }) =>
    checkPlans.filter(row => inspects(row, query.inspectedBy ?? '') && tabOf(row) === query.planStatus).map(planRecord),
  'GET getExecutePlan': ({ query }) => planRecord(planWith(query.pkId)),
  'GET checkIsAdmin': ({ user }) => user.unitId === groupId,
  /** Changes who takes part; with dates it confirms a plan that waits for that. */
  'POST updateExecutePlan'({ body }: Call<Participants | PlanConfirmation>) {
    const row = planWith(body.id)
    const { participant = '', participantName = '' } = body
    Object.assign(row, { participant, participantName })
    // The presence of the key decides, not its value: a body without it is a mere change of
    // participants and ends here, whatever state the plan is in.
    if (!('executeTimeStart' in body)) return
    // Confirming moves the plan from dqd to zxz, so a second confirmation fails this check and
    // cannot overwrite the dates.
    if (row.executeCheckStatus !== 'dqd') throw refuse('该计划已确认，请勿重复提交')
    const { executeTimeStart, executeTimeEnd } = body
    Object.assign(row, { executeTimeStart, executeTimeEnd, executeCheckStatus: 'zxz' })
  },
  'POST safetyCheckDicMaintenance/queryList': ({ body }: Call<{ params: { Q_DIC_TYPE__S_EQ: string } }>) =>
    (body.params.Q_DIC_TYPE__S_EQ === 'checkWay' ? checkWays : []),

  'GET getPositionByPlanId': ({ query }) => typeProgress(planWith(query.planId)),
  'GET getPositionByItem': ({ query }) => typeProgress(planWith(query.planId), query.checkItem),
  'GET getCheckItemsByPlanId': ({ query }) =>
    [...new Set(contentsOf(query.planId!).map(({ checkItem }) => checkItem)), '其他'].map(checkItem => ({ checkItem })),
})
// These lists do not depend on a plan. The floor list is empty, so a caller must cope with having
// nothing to choose from.
service(core, {
  'GET danger/mainRisk/getCheckTypeDict': () =>
    planTypes.map(({ checkTypeId, checkTypePath }) => ({ checkTypeId, checkTypePath })),
  'GET securityCheck/safetyCheckPlanGenerate/getSpaceFloorList': () => [],
})

// The name granted here must equal the permission key of the module entry below, which ties the
// entry to the right.
grant(['securityCheck'], 'manager', 'worker')
defineModules('security_duty', [[
  '安全检查', '检查计划与现场检查', 'bms-performance/xunjian',
  '/pages/subsystem/bms-performance/hidden-danger-manage/security-check/my-check',
  { PERMISSION_KEY_: 'securityCheck' },
]])
