/*
 * Answers the calls of the task area: the task lists, changes to single tasks, their logs and
 * reports, and the figures on its home page. The lists share one builder, which checks a right,
 * picks the tasks that belong in the list, applies the filters and cuts a page. The handlers that
 * change something hand over to the task and report modules, and the lists read the same shared
 * tasks array. pageReply is exported so that other services answer pages in the same shape.
 */
import type { PageQuery } from '../../src/api/types.ts'
import type { InstitutionFilter, TaskBody, TaskFilter, TaskReport } from '../../src/api/service/task.ts'
import { dictionaries } from '../dictionaries.ts'
import { defineModules } from '../modules.ts'
import { childrenOf, groupId, memberById, type Unit, unitById, unitsBelow, unitsOf } from '../organisation.ts'
import { type Account, accounts } from '../people.ts'
import {
  planRecord, planReport, plansOf, reportContexts, reportPlans, reviewTeams, taskProcesses,
} from '../report-plans.ts'
import { demand, grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import {
  applyToEnd, changeTask, claimTask, createTask, departmentName, enterTask, findTask, institutionOf, isWithin,
  listedTask, logTask, takesPart, taskClasses, taskClassNames, type TaskRow, tasks, wholeTask,
} from '../tasks.ts'
import { timeText } from '../time.ts'
import { instanceOf, openTasksOf } from '../workflow.ts'
import { workLogs } from '../work-logs.ts'

/** A page as the whole task area answers it. */
export const pageReply = <Row>(rows: Row[], { pageNo, pageSize }: { pageNo: number; pageSize: number }) => ({
  data: pageOf(rows, pageNo, pageSize), pageNo, pageSize, totalPage: Math.ceil(rows.length / pageSize),
  totalCount: rows.length,
})

// ---- who may see what ------------------------------------------------------------------------------------

export const isAllAuthorised = ({ account }: Account) => account === 'admin'
/**
 * The values are the right names that list demands, so granting and checking share one spelling.
 */
const rights = {
  browse: 'TaskManagementBrowse', my: 'TaskManagementMy', involved: 'TaskManagementInvolved',
  others: 'TaskManagementOthers',
}
// Managers get all four lists; workers only their own tasks and those they are involved in.
grant(['homeOngoingTask', ...Object.values(rights)], 'manager')
grant([rights.my, rights.involved], 'worker')

/** One of the four lists: what belongs in it, and what the filters leave. */
const list = (right: string, belongs: (user: Account) => (task: TaskRow) => boolean) =>
  ({ user, body }: Call<PageQuery<TaskFilter>>) => {
    demand(user, right)
    const { name, status, startTime, endTime, userId, groupId, level } = body.params
    // An empty groupId leaves departments falsy and switches the unit filter off. Otherwise the
    // ids are collected once, not looked up again for each task.
    const departments = groupId && new Set(unitsBelow(groupId).map(({ id }) => id))
    // The two date conditions test for overlap, not containment. A task from 05-01 to 05-10 is
    // found by a search from 05-05 to 05-20, since it ends after the search starts and starts
    // before the search ends. A task without an end date counts by its start date. The dates are
    // compared as text, so both sides need the same year-first format.
    const found = tasks.filter(belongs(user)).filter(task =>
      task.name.includes(name.trim()) && (!status || task.taskStatus === status) && (!level || task.level === level)
        && (!userId || userId.split(',').includes(task.userId)) && (!departments || departments.has(task.groupId))
        && (!startTime || String(task.endDate || task.startDate) >= startTime)
        && (!endTime || String(task.startDate) <= endTime))
    return pageReply(found.map(listedTask), body)
  }
const isRunning = ({ taskStatus }: TaskRow) => taskStatus === '3'

service('/api/jpaas-task-app/task/app/task', {
  'POST queryBrowseTaskList': list(rights.browse, isWithin),
  'POST queryMyTaskList': list(rights.my, ({ userId }) => task => task.userId === userId),
  'POST queryInvolvedTaskList': list(rights.involved, user => task => takesPart(task, user)),
  'POST queryOthersTaskList': list(
    rights.others, ({ userId }) => task => task.createBy === userId && task.userId !== userId,
  ),
  'POST queryInstitutionTaskList'({ user, body }: Call<PageQuery<InstitutionFilter>>) {
    // Checked by account instead of by a granted right, with the same function the
    // isAllAuthorizedUser calls answer from.
    if (!isAllAuthorised(user)) throw refuse('您没有查看该机构任务的权限')
    const { Q_INSTITUTION_ID__S_EQ: institution, Q_LEVEL__S_EQ: level } = body.params
    // Has to stay the same condition as in countOf, or the number on the home page will differ
    // from the length of the list it stands for.
    const found = tasks.filter(task => isRunning(task) && institutionOf(task) === institution && task.level === level)
    return pageReply(found.map(listedTask), body)
  },
  'POST getTaskDetail': ({ body }) => wholeTask(findTask(String(body.id))),
  'POST claimTask'({ user, body }: Call<{ taskId: string }>) {
    claimTask(user, body.taskId)
    return true
  },
  'POST applyTaskComplete'({ user, body }: Call<{ pkId: string; approverDescription: string }>) {
    // Completion and closing go through the same applyToEnd and differ only in the code passed: 5
    // here, 12 in applyTaskClose.
    applyToEnd(user, body.pkId, '5', body.approverDescription)
    return true
  },
  'POST applyTaskClose'({ user, body }: Call<{ pkId: string; approverDescription: string }>) {
    applyToEnd(user, body.pkId, '12', body.approverDescription)
    return true
  },
  'POST createTemporaryTask': ({ user, body }: Call<TaskBody>) => createTask(user, body).id,
  'POST updateTemporaryTask': ({ user, body }: Call<TaskBody>) => changeTask(user, body),
  'POST getTaskClassList': () => Object.entries(taskClassNames).map(([id, name]) => ({ [id]: name })),
  'POST getTaskObjectList': ({ body }: Call<{ dutyType: string }>) =>
    Object.entries(taskClasses[body.dutyType] ?? {}).map(([id, name]) => ({ [id]: name })),
  'POST getTaskRecordPage': logs,
  'POST getTaskLogPage': logs,
  'POST saveTaskLog': ({ user, body }: Call<{ taskId: string; taskContent: string; process: number }>) =>
    logTask(user, body.taskId, body.taskContent, body.process),
  'POST getTaskReportPage': ({ body }: Call<PageQuery<{ taskId: string }>>) =>
    pageReply(reportPlans.filter(({ taskid }) => taskid === body.params.taskId).map(planRecord), body),
  'POST saveTaskReport'({ user, body }: Call<TaskReport>) {
    // Runs before the report is planned, so if it throws, nothing is stored.
    enterTask(user, body.taskid)
    planReport(user, body)
  },
})
/**
 * Serves both the record page and the log page. As a function declaration it is hoisted, which
 * lets the service table above refer to it.
 */
function logs({ body }: Call<PageQuery<{ Q_TASK_ID__S_EQ: string }>>) {
  return pageReply(workLogs.filter(({ taskId }) => taskId === body.params.Q_TASK_ID__S_EQ), body)
}

// ---- the home page of the area ----------------------------------------------------------------------------

const countOf = (institution: string, level: string) =>
  tasks.filter(task => isRunning(task) && institutionOf(task) === institution && task.level === level).length

// The figures are computed from the live arrays on each call, so a change to a task shows the next
// time the page loads. Reports still to be filled are the user's own whose write status is neither
// 1 nor 2.
service('/api/jpaas-task-app/task/app', {
  'GET homePage/taskStatistics': () => ['1', '2'].map(institutionId => ({
    institutionId,
    data: dictionaries.REPORT_LEVE_TYPE!
      .map(({ name, value }) => ({ levelName: name, count: countOf(institutionId, value) })),
  })),
  'GET homePage/todoReminder': ({ user }) => ({
    todoCount: openTasksOf(user).filter(({ instId }) => taskProcesses.includes(instanceOf(instId)!.code)).length,
    tobeClaimedCount: tasks.filter(({ taskStatus, userId }) => taskStatus === '1' && userId === user.userId).length,
    tobeFilledCount: reportContexts
      .filter(({ mainUser, writeStatus }) => mainUser === user.userId && !['1', '2'].includes(writeStatus)).length,
  }),
  'GET homePage/todayReportList': () => plansOf(timeText().slice(0, 10)).map(planRecord)
    .map(({ id, name, userName, dateTime, statusName }) => ({ id, name, userName, dateTime, statusName })),
  'GET homePage/taskCountByGroupId': () => [...new Set(tasks.map(({ groupId }) => groupId))].map(id => ({
    groupName: departmentName(id), groupCount: tasks.filter(({ groupId }) => groupId === id).length,
  })),
  'POST homePage/isAllAuthorizedUser': ({ user }) => ({ isAllAuthorizedUser: isAllAuthorised(user) }),
  'POST auth/isAllAuthorizedUser': ({ user }) => ({ isAllAuthorizedUser: isAllAuthorised(user) }),
  'GET reportPlan/reviewTeamList': () => reviewTeams,
  /** The manager looks after two plazas, outside people belong to their company. */
  'GET organizationalStructure/getOsGroupListByUserId'({ query }) {
    const person = memberById(query.userId!)
    if (!person) throw refuse('人员不存在')
    // The first unit is skipped because the person's own department is added separately below. In
    // each further unit the child with the same name as that department is taken, so someone
    // responsible for two plazas gets the matching department in both.
    const deputy = unitsOf(person).slice(1)
      .flatMap(({ id }) => childrenOf(id).filter(({ name }) => name === person.deptName))
    // The person's own department may not resolve to a unit, so undefined is filtered out before
    // the length is tested.
    const departments = [unitById(person.deptId), ...deputy].filter(unit => unit !== undefined)
    // Without any department the answer is the person's unit itself, named from their account, or
    // with an empty name if they have no account. The caller therefore gets at least one entry.
    return departments.length
      ? departments.map(({ id }) => ({ groupId: id, fullName: departmentName(id) }))
      : [{ groupId: person.unitId, fullName: accounts.find(({ userId }) => userId === person.userId)?.unitName ?? '' }]
  },
})

interface TreeNode {
  pkId: string
  name: string
  children: TreeNode[]
}
/**
 * Recurses until a unit has no children, so the unit data must not contain a cycle.
 */
const treeOf = ({ id, name }: Unit): TreeNode => ({ pkId: id, name, children: childrenOf(id).map(treeOf) })
service('/api/jpaas-task/task/core', { 'GET postAuthorized/deptTree': () => treeOf(unitById(groupId)!) })
// An unknown key gives an empty list, not an error.
service('/api/api-system/system/core', { 'GET sysDic/listByKey': ({ query }) => dictionaries[query.key!] ?? [] })

defineModules('task', [
  ['任务系统', '任务、汇报、会议与建言', 'bms-task/module1', '/pages/subsystem/bms-task/index/index'],
])
