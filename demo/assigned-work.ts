/*
 * Keeps work that one person assigns to another, from draft through submission and review to
 * evaluation. A form's body becomes a row of assignedWork, and submitting a row of type "1" also
 * creates a task, tied to it by taskId, that carries the work out. Rows are stored here as "0"
 * draft, "1" submitted or "4" approved; "2", awaiting review, is worked out from the task by
 * statusOf on reading. Changes to a kept row pass ownWork, which admits only its creator, and may
 * reach into the shared tasks table.
 */
import type { AssignedWork, AssignedWorkBody } from '../src/api/service/assigned-work.ts'
import { nameOf } from './dictionaries.ts'
import { memberById } from './organisation.ts'
import { type Account, accounts } from './people.ts'
import { reportContexts, reportPlans, summaryRecord } from './report-plans.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { claimSoon, createTask, departmentName, listedTask, taskById, type TaskRow, tasks } from './tasks.ts'
import { hoursAgo, timeText } from './time.ts'

/** As it is kept: names of codes come with the answer. */
interface WorkRow extends Omit<AssignedWork, 'statusName' | 'resultName' | 'wtaskList' | 'reportPlanList'> {
  result: string
  /** The task that carries it out, of a submitted one that is no plan. */
  taskId: string
}

const day = (days: number) => timeText(days).slice(0, 10)
const [, manager, worker] = accounts as [Account, Account, Account]
/** Those that are seeded are carried out by tasks that are there. */
function seed(): WorkRow[] {
  const by = { createBy: manager.userId, createByName: manager.fullName }
  // Gives a list of one row or none, so that a task not found spreads to nothing. days sets the
  // report day and shifts the creation with it: 2 is due in two days and created four days ago.
  const ofTask = (task: TaskRow | undefined, status: string, days: number, result = ''): WorkRow[] => (task ? [{
    id: newId(), type: '1', taskName: `${task.name}（交办）`, taskContent: task.expectations ?? '', status,
    eliminationUser: task.userId, eliminationUserName: task.userIdName, joinUser: '', joinUserName: '',
    reportRequire: '1', reportRequireName: '指定时间', reportDateAppointed: day(days), ...by,
    createTime: timeText(-6 + days), updateTime: timeText(-1), result, taskId: task.id,
  }] : [])
  const own = tasks.find(task => task.userId === worker.userId && task.taskStatus === '3')
  // These tasks stand at "5", so the row seeded on second with status "1" is answered as "2",
  // awaiting review.
  const [first, second, third] = tasks.filter(({ taskStatus }) => taskStatus === '5')
  const plan = (taskName: string, taskContent: string, back: number, status = '1'): WorkRow => ({
    id: newId(), type: '0', taskName, taskContent, status, eliminationUser: worker.userId,
    eliminationUserName: worker.fullName, ...by, createTime: timeText(-back), updateTime: timeText(-back + 1),
    result: '', taskId: '',
  })
  return [
    ...ofTask(own, '1', 2), ...ofTask(first, '4', -3, '1'), ...ofTask(second, '1', -4), ...ofTask(third, '4', -8),
    plan('春节前设备集中保养', '列出停机窗口，与商户确认时间。', 3), plan('地下车库照明改造摸底', '统计灯具数量与能耗，形成方案初稿。', 9),
    plan('节后复工检查方案', '', 10, '0'),
  ]
}
/** The newest first. */
export const assignedWork = table(seed)

export function findWork(id?: string) {
  const work = assignedWork.find(one => one.id === id)
  if (!work) throw refuse('任务不存在或已删除')
  return work
}
/** Once its task is done it waits for its review. */
const statusOf = ({ status, taskId }: WorkRow) =>
  (status === '1' && taskById(taskId)?.taskStatus === '5' ? '2' : status)
/** Yellow shortly before the day of its report, red after it. */
export const lightOf = ({ reportDateAppointed: due, status }: AssignedWork) =>
  (!due || status === '4' || due > day(3) ? '1' : due >= day(0) ? '2' : '3')

/**
 * result and taskId are taken out because the answer has no place for them, and handed back only
 * to statusOf, which looks at the task. The name is that of the worked-out status, not of the
 * stored one.
 */
export function workRecord({ result, taskId: _, ...work }: WorkRow): AssignedWork {
  const status = statusOf({ result, taskId: _, ...work })
  return {
    ...work, status, statusName: nameOf('crossProcess', status), resultName: nameOf('crossEvaluation', result),
  }
}
export function wholeWork(work: WorkRow): AssignedWork {
  const task = taskById(work.taskId)
  const reports = reportContexts.filter(({ reportId }) =>
    task && reportPlans.some(({ id, taskid }) => id === reportId && taskid === task.id))
  return {
    ...workRecord(work), wtaskList: task ? [listedTask(task)] : [],
    reportPlanList: reports.map(summaryRecord)
      .map(({ writeStatusName = '', ...summary }) => ({ ...summary, writeStatus: writeStatusName })),
  }
}

/**
 * Takes the account first and returns a test for rows. joinUser holds ids parted by commas and is
 * split, so that an id matches whole and not as a piece of a longer one.
 */
export const mayRead = ({ userId, account }: Account) => ({ createBy, eliminationUser, joinUser }: WorkRow) =>
  account === 'admin' || [createBy, eliminationUser, ...(joinUser ?? '').split(',')].includes(userId)
function ownWork(user: Account, id?: string) {
  const work = findWork(id)
  if (work.createBy !== user.userId) throw refuse('只有创建人可以进行此操作')
  return work
}

/** What a form sends of an item; all else is the service's. */
function contentOf({
  type = '1', taskName = '', taskContent = '', eliminationUser, eliminationUserName, joinUser, joinUserName,
  reportRequire, reportRequireName, reportDateAppointed, reportDateCycle, reportDateCycleName,
}: AssignedWorkBody) {
  // Naming each field keeps a body from setting status, createBy, result or taskId. A field the
  // body lacks is still copied by Object.assign, as undefined or as its default, so a change has
  // to send the whole form.
  return {
    type, taskName, taskContent, eliminationUser, eliminationUserName, joinUser, joinUserName, reportRequire,
    reportRequireName, reportDateAppointed, reportDateCycle, reportDateCycleName,
  }
}

export function saveDraft(user: Account, body: AssignedWorkBody) {
  const draft = body.id ? ownWork(user, body.id) : undefined
  if (draft && draft.status !== '0') throw refuse('任务已提交，不能暂存')
  if (draft) return Object.assign(draft, contentOf(body), { updateTime: hoursAgo() })
  const work: WorkRow = {
    ...contentOf(body), id: newId(), status: '0', createBy: user.userId, createByName: user.fullName,
    createTime: hoursAgo(), updateTime: hoursAgo(), result: '', taskId: '',
  }
  assignedWork.unshift(work)
  return work
}

/** The task of its closing person, which its creator approves. */
function taskOf(user: Account, { taskName, taskContent, eliminationUser = '', reportDateAppointed, ...work }: WorkRow) {
  const person = memberById(eliminationUser)
  // submitWork has saved the draft by the time this refuses, so the work stays at "0" and has no
  // task.
  if (!person) throw refuse('销项人员不存在')
  const [start, end] = [day(0), reportDateAppointed || day(30)]
  // duration counts the first and the last day: a task due today lasts 1 day, and one without a
  // report day, which gets thirty days from today, lasts 31.
  return {
    name: taskName, taskCategory: '2', taskCategoryName: '临时任务', level: '2', levelName: '乙', userId: person.userId,
    userIdName: person.fullName, groupId: person.deptId, groupIdName: departmentName(person.deptId), startDate: start,
    approver: user.userId, approverName: user.fullName, presidentAssign: '0', expectations: taskContent,
    nodeList: [{
      nodeName: taskName.slice(0, 30), user: person.userId, userName: person.fullName, joinUser: work.joinUser,
      joinUserName: work.joinUserName, nodeTimeStart: start, nodeTimeEnd: end, standard: taskContent.slice(0, 100),
      duration: Math.round((Date.parse(end) - Date.parse(start)) / 86_400_000) + 1,
    }],
  }
}

export function submitWork(user: Account, { pkId, ...body }: AssignedWorkBody) {
  // The form names its draft by pkId. saveDraft does the checking too, so work already submitted
  // or created by somebody else stops here, before a task is made.
  const work = saveDraft(user, { ...body, id: pkId })
  if (work.type === '1') work.taskId = createTask(user, taskOf(user, work)).id
  // Comes last, so that the work remains a draft if its task cannot be made.
  work.status = '1'
}

export function changeWork(user: Account, body: AssignedWorkBody) {
  const work = ownWork(user, body.id)
  if (work.status === '4') throw refuse('任务已复核通过，不能修改')
  // A copy, because the next line writes into the same row and the comparisons below need the
  // people from before.
  const former = { ...work }
  Object.assign(work, contentOf(body), { updateTime: hoursAgo() })
  const task = taskById(work.taskId)
  if (!task) return
  // Somebody else has to claim it first.
  if (former.eliminationUser !== work.eliminationUser)
    return claimSoon(Object.assign(task, taskOf(user, work), { taskStatus: '1', process: '' }))
  Object.assign(task, { name: work.taskName, expectations: work.taskContent })
  const { joinUser, joinUserName } = work
  if (former.joinUser !== joinUser) Object.assign(task.nodeList[0] ?? {}, { joinUser, joinUserName })
}

export function deleteWork(user: Account, id?: string) {
  const { taskId } = ownWork(user, id)
  assignedWork.splice(assignedWork.findIndex(work => work.id === id), 1)
  // Who has begun with it goes on.
  const at = tasks.findIndex(task => task.id === taskId && task.taskStatus === '1')
  // Without the test a task not found would mean splice(-1, 1), which removes the last task of the
  // list.
  if (at >= 0) tasks.splice(at, 1)
}

export function reviewWork(user: Account, id: string, passes: boolean) {
  const work = ownWork(user, id)
  if (statusOf(work) !== '2') throw refuse('任务不在待复核状态')
  // Approval is stored on the work, while a rejection only sets the task back to "3". statusOf
  // then answers "1" again until the task returns to "5".
  if (passes) work.status = '4'
  else taskById(work.taskId)!.taskStatus = '3'
}
export function evaluateWork(user: Account, id: string, result: string) {
  const work = ownWork(user, id)
  if (work.status !== '4' || work.result) throw refuse(work.result ? '任务已评价' : '复核通过后才能评价')
  work.result = result
}
