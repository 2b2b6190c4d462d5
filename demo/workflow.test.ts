/*
 * Drives the process engine through its exported functions, using three small processes that are
 * registered once, when the module loads. A test starts an instance, looks up the open task of
 * whoever must act, completes it, and reads the effect from open tasks, history, copies, messages
 * or `decided`. The definitions outlive the single test, while `resetDemo` runs and `decided` is
 * emptied before each one. Task ids have to be looked up anew after a completion, because the next
 * turn or step opens a new task.
 */
import { beforeEach, expect, test } from 'vitest'
import { messages } from './messages.ts'
import { accounts, type Account } from './people.ts'
import { resetDemo } from './store.ts'
import {
  completeTask, copiesOf, defineApproval, defineProcess, historyOf, infoOf, instanceOf, openTasksOf, startProcess,
  taskItemOf, tasks,
} from './workflow.ts'

const person = (name: string): Account => accounts.find(({ account }) => account === name)!
const [manager, worker, admin] = ['manager', 'worker', 'admin'].map(person) as [Account, Account, Account]
const decided: [string, boolean][] = []

defineProcess({
  code: 'Process_turns', name: '会签', appId: '0', hasNoSteps: true,
  nodes: [
    { key: 'sign', name: '签字', inTurn: true, executors: () => ['manager', 'admin'] },
    {
      key: 'check', name: '核对',
      // `completeTask` stores the form before it enters the next step, so this sees the answer
      // just given: '{"next":"to worker"}' becomes an entry whose data is 'to worker', and the
      // worker checks. Without it the admin does.
      executors: ({ form }) => [form.some(({ data }) => data === 'to worker') ? 'worker' : 'admin'],
    },
  ],
})
defineProcess({
  code: 'Process_steps', name: '逐级审批', appId: '0',
  nodes: ['1', '2', '3'].map(key => ({ key, name: key, executors: () => ['manager'] })),
})
defineApproval({
  code: 'Process_leave', name: '换班申请', approvers: ['manager', 'admin'],
  blocks: busKey => [{ type: 'kv_table', rows: [{ key: '编号', content: busKey }] }],
  decided: (busKey, isAgreed) => decided.push([busKey, isAgreed]),
})

beforeEach(() => {
  resetDemo()
  // Emptied in place, since the callback of `Process_leave` keeps pushing to this same array.
  decided.length = 0
})
const taskOf = (account: Account, instId: string) => openTasksOf(account).find(task => task.instId === instId)

test('approvers act in turn, the form leads on, and a refusal leads back to the step last passed', () => {
  const { instId } = startProcess('Process_turns', { subject: '安全检查', starter: 'worker' })
  expect(taskOf(admin, instId)).toBeUndefined()
  const first = taskOf(manager, instId)!
  expect([taskItemOf(first).key, taskItemOf(first).nodeId]).toEqual([undefined, undefined])
  expect(infoOf(instanceOf(instId)!, first).bpmTask!.assignee).toBe(manager.userId)
  completeTask(manager, { taskId: first.taskId, copyUserAccounts: worker.userId })
  completeTask(admin, { taskId: taskOf(admin, instId)!.taskId, formJson: '{"next":"to worker"}' })
  // The only step before 'check' is 'sign', passed last by the admin. A refusal enters it afresh
  // with its whole list of executors, so the manager is first in turn again.
  completeTask(worker, { taskId: taskOf(worker, instId)!.taskId, checkType: 'REFUSE' })
  expect(taskOf(manager, instId)!.nodeKey).toBe('sign')
  expect(historyOf(instId).map(({ jumpTypeName }) => jumpTypeName)).toEqual(['通过', '通过', '通过', '驳回', '未审批'])
  expect(copiesOf(worker).filter(copy => copy.instId === instId)).toHaveLength(1)
})

test('refused again and again, a process goes back step by step, and ends at the first', () => {
  const { instId } = startProcess('Process_steps', { subject: '整改方案', starter: 'worker' })
  const decide = (checkType: string) => {
    completeTask(manager, { taskId: taskOf(manager, instId)!.taskId, checkType })
    return taskOf(manager, instId)?.nodeKey
  }
  // Refusing at '3' leads to '2'. Refusing there looks only at steps before '2', so its own
  // earlier approval does not count and '1' opens. Before '1' there is nothing, so the instance
  // ends and no task is found.
  expect(['AGREE', 'AGREE', 'REFUSE', 'REFUSE', 'REFUSE'].map(decide)).toEqual(['2', '3', '2', '1', undefined])
})

test('a task that has been decided takes no other verdict, but the same one again', () => {
  const { instId } = startProcess('Process_turns', { subject: '安全检查', starter: 'worker' })
  completeTask(manager, taskOf(manager, instId)!)
  const { taskId } = taskOf(admin, instId)!
  // Makes the worker an executor of the open task, so that his later attempt passes the check of
  // who may act and fails because the task is closed.
  tasks.find(task => task.taskId === taskId)!.executors.push('worker')
  completeTask(admin, { taskId })
  const history = historyOf(instId)
  completeTask(admin, { taskId })
  expect(() => completeTask(admin, { taskId, checkType: 'REFUSE' })).toThrow('该任务已处理')
  expect(() => completeTask(worker, { taskId })).toThrow('该任务已处理')
  expect(historyOf(instId)).toEqual(history)
})

test('who has to act hears of it, the applicant of the outcome, and nobody of what was there before', () => {
  const heard = () => messages.filter(({ msgContent }) => msgContent.includes('换休'))
    .map(({ userId, msgTitle }) => [accounts.find(one => one.userId === userId)!.account, msgTitle]).reverse()
  expect(messages.filter(({ msgTitle }) => msgTitle.includes('待办'))).toEqual([])
  const { instId } = startProcess('Process_leave', { subject: '换休', starter: 'worker' })
  completeTask(manager, { taskId: taskOf(manager, instId)!.taskId })
  completeTask(admin, { taskId: taskOf(admin, instId)!.taskId, checkType: 'REFUSE' })
  expect(heard()).toEqual([['manager', '您有一条新的待办'], ['admin', '您有一条新的待办'], ['worker', '流程已被驳回']])
})

test('an application is decided by its last approver, or by the first who refuses', () => {
  const start = (busKey: string) => startProcess('Process_leave', { subject: busKey, starter: 'worker', busKey })
  const agreed = start('1')
  completeTask(manager, { taskId: taskOf(manager, agreed.instId)!.taskId })
  expect(decided).toEqual([])
  completeTask(admin, { taskId: taskOf(admin, agreed.instId)!.taskId })
  const refused = start('2')
  completeTask(manager, { taskId: taskOf(manager, refused.instId)!.taskId, checkType: 'REFUSE' })
  // `refused` is the object that `startProcess` returned, and ending the instance changes that
  // same object, so its status needs no new lookup.
  expect([decided, refused.status]).toEqual([[['1', true], ['2', false]], 'ENDED'])
})
