/*
 * Answers the calls of a patrol task app from the patrolTasks list and registers the app's module
 * entries. The first service lists tasks and changes who holds them: a free task is claimed or
 * handed out, and one found through ownTask can be passed on, given a second person or released.
 * These handlers write executor and otherPerson into the task objects themselves. The second
 * service changes nothing: tasksOf narrows the list to the units and filters of the query, and
 * isDue then sorts what is left by due state, either as rows or as counts.
 */
import type { DueState, StatisticsQuery, TaskCounts, TaskStatistics } from '../../src/api/service/check-task.ts'
import { defineModules } from '../modules.ts'
import { childrenOf, memberById, type Unit, unitById } from '../organisation.ts'
import {
  isBelow, isDue, mayAllot, ownTask, patrolTask, type PatrolTask, patrolTasks, rowOf, worksOn,
} from '../patrol.ts'
import type { Account } from '../people.ts'
import { grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'

/**
 * Days are compared as text on the first ten characters of endTime, so a task ending late on the
 * last day asked for still passes. Both bounds are inclusive, and an empty one leaves that side
 * open.
 */
const isWanted = (task: PatrolTask, { taskName = '', startTime = '', endTime = '' }: Partial<Record<string, string>>) =>
  task.taskName.toLowerCase().includes(taskName.toLowerCase())
    && task.endTime.slice(0, 10) >= startTime && (!endTime || task.endTime.slice(0, 10) <= endTime)

/** Of those that wait to be claimed, what lies in one's own unit. */
const kinds: Record<string, (user: Account, task: PatrolTask) => boolean> = {
  0: ({ unitId }, task) => !task.executor && isBelow(unitId, task.piazza),
  // An empty doneTime marks an open task, which keeps kinds 1 and 2 apart for the same user.
  1: (user, task) => !task.doneTime && worksOn(user, task),
  2: (user, task) => task.doneTime !== '' && worksOn(user, task),
}

/**
 * Callers that know only the id leave out the name, which is then looked up. An id without a
 * member still becomes the executor, with an empty name.
 */
const give = (task: PatrolTask, executor: string, executorName = memberById(executor)?.fullName ?? '') =>
  void Object.assign(task, { executor, executorName })
/**
 * An empty executor means free, which is the state taskCancle puts back, so a released task can be
 * claimed or handed out again.
 */
function freeTask(id: string) {
  const task = patrolTask(id)
  if (task.executor) throw refuse(`【${task.taskName}】已被${task.executorName}领取，请刷新`)
  return task
}

service('/api/api-security-duty-app/securityDuty/app/duty/appCheckTask', {
  'GET getTaskList'({ user, query }) {
    // The type must be 0, 1 or 2, the keys of kinds. The count is taken before paging, so it
    // covers all pages.
    const found = patrolTasks.filter(task => kinds[query.type!]!(user, task) && isWanted(task, query))
    return {
      count: found.length, taskList: pageOf(found, query.pageNo!, query.pageSize).map(task => rowOf(user, task)),
      isAllotPerson: user.account === 'admin' || user.account === 'manager',
    }
  },
  'POST acceptTask': ({ user, body }: Call<{ taskId: string }>) =>
    // All or none: each is looked at before the first is taken.
    body.taskId.split(',').map(id => {
      const task = freeTask(id)
      if (!isBelow(user.unitId, task.piazza)) throw refuse('只能领取本单位的任务')
      return task
    }).forEach(task => give(task, user.userId, user.fullName)),
  'POST distributeTask': ({ user, body }: Call<{ idList: string[]; dutyUser: string }>) =>
    body.idList.map(id => {
      // Nothing is assigned until the whole list has passed, so an id listed twice does not
      // collide with itself.
      const task = freeTask(id)
      if (!mayAllot(user, task)) throw refuse(`${task.taskName}无权限派发，请调整`)
      return task
    }).forEach(task => give(task, body.dutyUser)),
  'POST taskTransferTo': ({ user, body }: Call<{ id: string; executor: string }>) =>
    give(ownTask(user, body.id), body.executor),
  'POST addCheckPerson': ({ user, body: { id, otherPerson, otherPersonName } }: Call<Record<string, string>>) =>
    void Object.assign(ownTask(user, id), { otherPerson, otherPersonName }),
  'POST taskCancle': ({ user, body }: Call<{ id: string }>) =>
    void Object.assign(ownTask(user, body.id), {
      executor: '', executorName: '', otherPerson: '', otherPersonName: '',
    }),
  'GET taskRemark': () => null,
})

// ---- how the tasks of the units stand -----------------------------------------------------------------

const states: Record<keyof TaskCounts, DueState> = {
  todayNum: 'today', threeNum: 'three', uncompleteOverTimeNum: 'uncompleteOverTime', uncompleteAllNum: 'uncompleteAll',
  completeOnTimeNum: 'completeOnTime', completeOverTime: 'completeOverTime',
}
/**
 * Runs through the tasks once per state, and each test stands alone: nothing here makes the six
 * counts add up to the number of tasks.
 */
const counted = (tasks: PatrolTask[], query: StatisticsQuery) =>
  Object.fromEntries(Object.entries(states).map(([name, state]) =>
    [name, tasks.filter(task => isDue(task, state, query)).length])) as unknown as TaskCounts

/** The tasks below the unit that the query names, as far as they are the user's to see. */
function tasksOf(user: Account, { region, city, piazza, taskName = '', executor = '' }: StatisticsQuery) {
  // The narrowest unit named wins, and the user's own unit is the fallback. The filter tests the
  // user's unit as well, so naming a unit elsewhere does not widen the view.
  const unitId = piazza || city || region || user.unitId
  return patrolTasks.filter(task =>
    isBelow(user.unitId, task.piazza) && isBelow(unitId, task.piazza) && task.taskName.includes(taskName)
      && (!executor || executor.split(',').includes(task.executor)))
}

service('/api/api-security-duty-core/securityDuty/core/duty', {
  'POST appCheckTask/appTaskStatics'({ user, body }: Call<StatisticsQuery>) {
    const above = unitById(body.city || body.region || user.unitId)
    // A level 1 unit gets a single row for itself. Higher units get one row per child, without
    // children of level 0.
    const units: Unit[] = !above
      ? []
      : above.level === 1
      ? [above]
      : childrenOf(above.id).filter(({ level }) => level > 0)
    // The row's id goes in as piazza whatever its level, because tasksOf looks at piazza first. It
    // thus overrides the city or region still in the body.
    return units.map(({ id, name, level }): TaskStatistics => ({
      level: String(level), orgId: id, orgName: name, ...counted(tasksOf(user, { ...body, piazza: id }), body),
    }))
  },
  'POST appCheckTask/appTaskSelect': ({ user, body }: Call<StatisticsQuery>) =>
    tasksOf(user, body).filter(task => isDue(task, body.type || 'uncompleteAll', body)).map(task => rowOf(user, task)),
  'POST appCheckTask/appTaskCount': ({ user, body }: Call<StatisticsQuery>) => [counted(tasksOf(user, body), body)],
  'POST dutyPatrolTask/updatePoint'({ body }: Call<{ id: string }>) {
    const { points, taskName } = patrolTask(body.id)
    return `${taskName}\n点位更新完成，现有点位${points.length}个\n新增0个，移除0个`
  },
})

// This key is the one the first module names in PERMISSION_KEY_, so the two have to change
// together.
grant(['patrolTask'], 'manager', 'worker')
defineModules('security_duty', [[
  '安全巡查测试', '领取任务，逐点测试', 'bms-performance/xunjian',
  '/pages/subsystem/bms-performance/kitchen-scheduled-task/index/index', { PERMISSION_KEY_: 'patrolTask' },
], [
  '履职更多', '履职系统与动火作业入口', 'bms-performance/gengduo', '/pages/subsystem/bms-performance/index/indexMore',
]])
