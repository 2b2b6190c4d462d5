/*
 * Runs tasks through their life in the in-memory back end, from creation through claiming and
 * logging to the request that ends them. The tests call the functions of `tasks.ts` directly, with
 * an account as the acting user, and read the outcome from the stored row. Those rows are shared
 * module state, so the reset before each test keeps one test's tasks out of the next.
 */
import { beforeEach, expect, test } from 'vitest'
import type { TaskBody } from '../src/api/service/task.ts'
import { members } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { desk } from './soon.ts'
import { resetDemo } from './store.ts'
import { applyToEnd, changeTask, claimTask, createTask, logTask, taskById, wholeTask } from './tasks.ts'
import { openTasksOf } from './workflow.ts'

const [admin, manager, worker, outsider] = accounts as [Account, Account, Account, Account]
type Person = Pick<Account, 'userId' | 'fullName'>
/**
 * The manager is both approver and helper. `more` is spread last, so `{ approver: '' }` replaces
 * the approver and leaves the other fields.
 */
const bodyOf = ({ userId, fullName }: Person, more: Partial<TaskBody> = {}): TaskBody => ({
  name: '泵房检修', userId, userIdName: fullName, approver: manager.userId, taskCategory: '2',
  nodeList: [{
    nodeName: '检修', user: userId, userName: fullName, joinUser: manager.userId, joinUserName: manager.fullName,
    nodeTimeStart: '2026-12-01', nodeTimeEnd: '2026-12-09', duration: 9, standard: '完好',
  }], ...more,
})
beforeEach(() => {
  resetDemo()
  desk.seconds = 0
})

test('only those whom a task concerns act on it, and each at his time', () => {
  const { id } = createTask(admin, bodyOf(worker))
  expect(wholeTask(taskById(id)!)).toMatchObject({
    taskStatusName: '待认领', endDate: '2026-12-09', nodeUserName: `${worker.fullName},${manager.fullName}`,
  })
  expect(() => claimTask(manager, id)).toThrow('只有负责人')
  expect(() => applyToEnd(worker, id, '5', '完成')).toThrow('不在进行中')
  claimTask(worker, id)
  expect(() => logTask(outsider, id, '路过', 10)).toThrow('未参与')
  logTask(manager, id, '已到场', 30)
  // State and progress in the body are ignored: '5' and 0 are sent, yet '3' and the logged 30
  // stay.
  changeTask(admin, { ...wholeTask(taskById(id)!), name: '泵房大修', taskStatus: '5', process: 0, nodeList: [] })
  expect(taskById(id)).toMatchObject({ name: '泵房大修', taskStatus: '3', process: 30 })
  expect(() => changeTask(manager, { ...bodyOf(worker), id })).toThrow('只有负责人和创建人')
})

test('who has no account claims by himself and is stood in for; no approver grants at once', async () => {
  const colleague = members.find(({ userId }) => !accounts.some(account => account.userId === userId))!
  const { id } = createTask(worker, bodyOf(colleague))
  // The claim for a colleague without an account is handed to `soon`, hence the polling.
  await expect.poll(() => taskById(id)!.taskStatus).toBe('3')
  // Seeded tasks may already await this manager's approval, so only the difference counts.
  const before = openTasksOf(manager).length
  const own = createTask(admin, bodyOf(worker, { approver: colleague.userId }))
  claimTask(worker, own.id)
  applyToEnd(worker, own.id, '12', '停用')
  expect([own.taskStatus, openTasksOf(manager).length]).toEqual(['2', before + 1])
  const free = createTask(admin, bodyOf(worker, { approver: '' }))
  claimTask(worker, free.id)
  applyToEnd(worker, free.id, '12', '停用')
  expect(free.taskStatus).toBe('12')
})
