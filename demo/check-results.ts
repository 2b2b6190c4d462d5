/*
 * Carries a finished check through its confirmations and turns the outcome into reports and
 * punishments. finishPlan stores a result and starts the list process; once that is agreed to, the
 * report process starts and, where daily work should have prevented dangers, a neglect is stored
 * and put to confirmation, which ends in a punishment. Processes know their record only by busKey,
 * the id of a row in results or neglects, so a row must be stored before its process starts. The
 * functions in the second half only read: they work out groups, tables and reports from the plan's
 * present dangers on each call.
 */
import type {
  CheckReport, DangerGroup, ExecutionReport, MissedDanger, PunishedCheck,
} from '../src/api/service/security-check.ts'
import { memberById, membersBelow } from './organisation.ts'
import { accounts } from './people.ts'
import { fileRefs } from './pictures.ts'
import { safety } from './processes.ts'
import { startPunishment } from './punishments.ts'
import {
  type CheckDanger, type CheckPlan, checkPlanById, checkPlans, dangersOf, foundDanger, percentOf, planTypeById,
} from './security-checks.ts'
import { refuse } from './service.ts'
import { soon } from './soon.ts'
import { newId, seeding, table } from './store.ts'
import { timeText } from './time.ts'
import { completeTask, defineProcess, matters, startProcess, tasks } from './workflow.ts'

// ---- what follows a check ------------------------------------------------------------------------------

/** A plan's list of dangers with those who sign it, which becomes the report. */
export interface CheckResult extends Pick<ExecutionReport, 'id' | 'confirmFile' | 'managerConfirmFile'> {
  planId: string
  /** User ids, in the order in which they sign. */
  approvers: string[]
  createTime: string
}
/** Who answers for dangers that his daily work should have prevented, or for one that his check has missed. */
export interface Neglect {
  id: string
  planId: string
  person: string
  dangerIds: string[]
  /**
   * Chooses both the process that confirms the neglect and the wording of the punishment.
   */
  isMissed: boolean
}
export const results = table<CheckResult>(() => [])
export const neglects = table<Neglect>(() => [])
export const planOf = ({ planId }: { planId: string }) => checkPlanById(planId)!

/** The engineers of the plaza answer for its dangers. */
const responsibleFor = ({ plaza }: Pick<CheckPlan, 'plaza'>) => {
  // Falls back to the first member when the plaza has no engineering department, and gives
  // undefined when it has no staff, which callers have to allow for.
  const staff = membersBelow(plaza)
  return staff.find(({ deptName }) => deptName === '工程部') ?? staff[0]
}

/** Every third danger is one that daily work should have prevented. */
const preventable = (planId: string) => dangersOf(planId).filter((_, at) => at % 3 === 0)

/**
 * Each step is a process of its own with a single node; the tables below are keyed by it and need
 * an entry for every step.
 */
type Step = 'list' | 'report' | 'neglect' | 'missed'
const codes: Record<Step, string> = {
  list: 'Process_93846208117285', report: 'Process_39437277988844', neglect: 'Process_6495122196148',
  missed: 'Process_6495122196149',
}
const names: Record<Step, string> = {
  list: '安全隐患清单确认', report: '安全检查报告审批', neglect: '未履职处罚确认', missed: '应发现未发现处罚确认',
}

function start(step: Step, record: CheckResult | Neglect) {
  const { checkPlanName } = planOf(record)
  startProcess(codes[step], { subject: `${names[step]}：${checkPlanName}`, starter: 'admin', busKey: record.id })
}

/** What the desk does once a step has been agreed to. */
const follows: Record<Step, (id: string) => void> = {
  // The report starts in any case, the accusation only if there is somebody to answer and
  // something to answer for. Of seven dangers those at 0, 3 and 6 are held against him.
  list(id) {
    const result = results.find(one => one.id === id)!
    start('report', result)
    const person = responsibleFor(planOf(result))
    const dangerIds = preventable(result.planId).map(danger => danger.id)
    if (person && dangerIds.length) accuse({ planId: result.planId, person: person.userId, dangerIds, isMissed: false })
  },
  report() {},
  neglect: id => punish(id),
  missed: id => punish(id),
}
function accuse(neglect: Omit<Neglect, 'id'>) {
  const kept = { ...neglect, id: newId() }
  neglects.push(kept)
  start(kept.isMissed ? 'missed' : 'neglect', kept)
}
function punish(id: string) {
  const neglect = neglects.find(one => one.id === id)!
  // Names three dangers at most, each as an entry of its own with the last part of its
  // classification.
  startPunishment(memberById(neglect.person)!, neglectedDangers(neglect).slice(0, 3).map(({ riskTail }) => ({
    punishEvent: `${neglect.isMissed ? '检查时未发现' : '未履职'}：${riskTail.split('/').at(-1)}`, punishMoney: '10%',
  })))
}

for (const step of Object.keys(codes) as Step[]) {
  defineProcess({
    code: codes[step], name: names[step], appId: safety,
    nodes: [{
      key: `UserTask_${step}`, name: names[step], inTurn: true, back: () => undefined,
      // Approvers are stored as user ids while the workflow wants account names, hence the lookup.
      // Their order is kept, since inTurn makes them sign one after another. All other steps go to
      // the manager.
      executors: ({ busKey }) => step === 'list'
        ? results.find(({ id }) => id === busKey)!.approvers.map(
          id => accounts.find(({ userId }) => userId === id)!.account
        )
        : ['manager'],
    }],
    // Does nothing while there is a further node. At the end, agreement sets off what follows the
    // step, and a refusal starts the same step again.
    moved({ busKey }, node, isRefusal) {
      if (node) return
      if (!isRefusal) return follows[step](busKey)
      // The desk corrects what was refused, and asks again.
      const record = [...results, ...neglects].find(({ id }) => id === busKey)!
      // Starts a new process on the same record, so its id and contents are kept.
      soon(() => start(step, record))
    },
  })
  matters[codes[step]] = { processType: '1', defaultProcessType: '1' }
}

/** Ends a check: its dangers go to those who sign for them. */
export function finishPlan(plan: CheckPlan, approvers = ['manager']) {
  // Set first, because finishWhenDone asks for "zxz": a plan ended here is not ended a second time
  // by a call still waiting.
  plan.executeCheckStatus = 'ywc'
  const result: CheckResult = {
    id: newId(), planId: plan.id, confirmFile: '[]', managerConfirmFile: '[]', createTime: timeText(),
    approvers: approvers.map(name => accounts.find(({ account }) => account === name)!.userId),
  }
  // Has to precede start, as the executors of the list step look the result up by its id.
  results.push(result)
  start('list', result)
  return result
}
/** The desk ends a running check soon after its last mark. */
export function finishWhenDone(planId: string) {
  // Asked twice, now and when the delayed call runs, since several marks may each have set one off
  // or the plan may have changed in between.
  const isDone = () => checkPlanById(planId)?.executeCheckStatus === 'zxz' && percentOf(planId) === '100%'
  if (isDone()) soon(() => void (isDone() && finishPlan(checkPlanById(planId)!)))
}

export function signResult(id: string, userId: string, signature: string) {
  const result = results.find(one => one.id === id)
  const at = result?.approvers.indexOf(userId) ?? -1
  if (!result || at < 0) throw refuse('您不是该清单的审批人')
  // The first approver's signature goes to confirmFile, that of anyone after him to
  // managerConfirmFile. With manager and admin as approvers, admin fills the second.
  result[at ? 'managerConfirmFile' : 'confirmFile'] = signature
}

// ---- as the services answer it -------------------------------------------------------------------------

const groupBy = <Row>(rows: Row[], keyOf: (row: Row) => string) => {
  // A Map keeps the order of insertion, so groups stand in the order of their first rows, and no
  // group is ever empty.
  const groups = new Map<string, Row[]>()
  for (const row of rows) groups.set(keyOf(row), [...(groups.get(keyOf(row)) ?? []), row])
  return [...groups]
}
export const byPosition = (dangers: CheckDanger[]): DangerGroup[] =>
  groupBy(dangers, ({ positionType }) => positionType).map(([positionType, some]) => ({
    positionType, children: groupBy(some, ({ riskAddressCode }) => riskAddressCode).map(([riskAddress, found]) =>
      ({ riskAddress, questionNum: found.length, children: found.map(foundDanger) })),
  }))
/** A classification's number stands before its groups. */
export const byClass = (dangers: CheckDanger[]): DangerGroup[] =>
  groupBy(dangers, ({ riskTail }) => riskTail.split('/')[1] ?? '其他').map(([riskType, some]) => ({
    riskType, children: groupBy(some, ({ riskTail }) => riskTail).map(([riskTail, found]) =>
      ({ riskTail, questionNum: found.length, children: found.map(foundDanger) })),
  }))
/**
 * Follows the order of the plan's dangers, not that of dangerIds, and leaves out ids that are no
 * longer among them.
 */
export const neglectedDangers = ({ planId, dangerIds }: Neglect) =>
  dangersOf(planId).filter(({ id }) => dangerIds.includes(id))

export const dangerTable = (planId: string) => {
  const rectifyUserName = responsibleFor(checkPlanById(planId)!)?.fullName ?? ''
  // Groups by the whole classification, number included, and drops the number only for display.
  // Number and level are read from the first danger of each group.
  return groupBy(dangersOf(planId), ({ riskTail }) => riskTail).map(([riskTail, found]) => ({
    riskNo: found[0]!.riskNo, riskTail: riskTail.split('/').slice(1).join('/'), riskLevelName: found[0]!.riskLevelName,
    children: found.map(({ positionType, riskAddressCode, riskDescribe }) =>
      ({ positionType, riskAddressCode, riskDescribe, rectifyUserName })),
  }))
}

const peopleText = (ids: string[]) => JSON.stringify(ids.map(id => ({ id, name: memberById(id)?.fullName ?? '' })))

/** Whom a plan's check concerns, for the confirmations of punishments. */
export function punishedCheck(neglect: Neglect): PunishedCheck {
  const {
    inspectedTimeSlotStart, inspectedTimeSlotEnd, inspectedType, checkTypeCluster, inspectedWay, inspectedByName,
    plazaName,
  } = planOf(neglect)
  const person = memberById(neglect.person)
  return {
    inspectedTimeSlotStart, inspectedTimeSlotEnd, inspectedType, checkTypeCluster, inspectedWay, inspectedByName,
    plazaName,
    rectifyPositionName: person?.positionName ?? '', rectifyUserName: person?.fullName ?? '',
  }
}
export function missedDanger(neglect: Neglect): MissedDanger {
  const { checkPlanName, inspectedType, checkTypeCluster, inspectedTimeSlotStart, inspectedWay } = planOf(neglect)
  // Only the first danger is shown; if none is left, its fields become empty texts.
  const [danger] = neglectedDangers(neglect)
  return {
    positionType: danger?.positionType ?? '', location: danger?.riskAddressCode ?? '', inspectedType, checkTypeCluster,
    checkPlanName, checkItem: danger?.riskTail.split('/').at(-1) ?? '', isDanger: '有',
    dangerDescribe: danger?.riskDescribe ?? '',
    checkUserName: memberById(neglect.person)?.fullName ?? '', checkTime: danger?.checkTime ?? '',
    assessmentLabelName: '履职不到位', isFind: '是', inspectedTimeSlotStart, inspectedWay,
  }
}

export function reportOf(result: CheckResult): CheckReport & ExecutionReport {
  const { id, planId, approvers, confirmFile, managerConfirmFile, createTime } = result
  const plan = planOf(result)
  const found = dangersOf(planId)
  // Pairs of level and count, made into one object further down: three dangers of level A and one
  // of B give [{"A":3,"B":1}] as text.
  const levels = groupBy(found, ({ riskLevelName }) => riskLevelName).map(([level, some]) => [level, some.length])
  const person = responsibleFor(plan)
  // Counted in two ways: three such dangers under two classifications give a safetyItemCount of 3
  // and a safetyItemMajorCount of 2.
  const neglected = preventable(planId)
  return {
    id, refId: planId, confirmFile, managerConfirmFile, approvedByName: peopleText(approvers),
    reportName: `${plan.checkPlanName}·安全检查报告`, inspectedDept: planTypeById(plan.inspectedType)?.checkTypeCluster === 'W'
      ? '安全监督管理中心' : `${plan.plazaName}安全管理部`,
    inspectedByName: plan.inspectedByName, inspectedTimeStart: plan.executeTimeStart ?? '',
    inspectedTimeEnd: plan.executeTimeEnd ?? '',
    checkedUnitName: plan.plazaName, contentScopeName: null, inspectedType: plan.inspectedType,
    inspectedWay: plan.inspectedWay,
    dangerLevelCount: JSON.stringify([Object.fromEntries(levels)]),
    dangerDept: JSON.stringify(person ? [person.deptName] : []),
    dangerDeptCount: person ? 1 : 0, dangerPostCount: person ? 1 : 0,
    safetyItemMajorCount: groupBy(neglected, ({ riskTail }) => riskTail).length, safetyItemCount: neglected.length,
    lastRectifyDate: timeText(15), inspectedUnitName: '商管集团安全监督管理中心', reportCreateDate: createTime,
    editorDeptFullName: '商管集团/安全监督管理中心', editorByName: '周明远', contactByName: peopleText(person ? [person.userId] : []),
    copyByName: peopleText(plan.inspectedBy.split(',')),
  }
}

// ---- the first days ---------------------------------------------------------------------------------------

/** One list waits for one approver, another for two; a third plan has gone on to its report and punishments. */
seeding(() => {
  // Needs at least three finished plans at the plaza of the first plan; the cast below does not
  // check it.
  const done =
    checkPlans.filter(({ plaza, executeCheckStatus }) => plaza === checkPlans[0]!.plaza && executeCheckStatus === 'ywc')
  const [last, kitchens, earlier] = done as [CheckPlan, CheckPlan, CheckPlan]
  const manager = accounts.find(({ account }) => account === 'manager')!
  finishPlan(kitchens, ['manager', 'admin'])
  const signed = finishPlan(earlier)
  const [{ fileId, fileName }] =
    JSON.parse(fileRefs('signature', 'signature.png')) as [{ fileId: string; fileName: string }]
  signResult(signed.id, manager.userId, JSON.stringify([{
    fileId, fileName, createTime: timeText(), createUser: manager.fullName,
  }]))
  // Takes the newest task to be the one that finishPlan(earlier) has just started, so no other
  // process may be started in between. As the manager is its only approver, completing it ends the
  // list step and sets off the report and the neglect.
  completeTask(manager, { taskId: tasks.at(-1)!.taskId, opinion: '情况属实' })
  const [missed] = dangersOf(earlier.id)
  if (missed) accuse({
    planId: earlier.id, person: earlier.inspectedBy.split(',')[0]!, dangerIds: [missed.id], isMissed: true,
  })
  // Comes after the completed task, so that this list is left waiting for the manager.
  finishPlan(last)
})
