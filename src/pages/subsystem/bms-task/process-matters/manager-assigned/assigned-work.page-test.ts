/*
 * Plays assigned work through in the running app, from the manager's draft to the worker's claim,
 * the approval, the review and the evaluation. The tests drive the pages by their visible texts,
 * then compare the request bodies and the demo's own records, which they also change to set up a
 * case. Later tests cover deletion, an item that fails to load, filters and drafts with gaps.
 */
import { expect, test } from 'vitest'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, swipe, tap, type, until,
} from '../../../../../../tests/app'
import { isOnTop } from '../../../../../../tests/moment'
import { choosePerson, decide } from '../../../../../../tests/office'
import { goBack, openPage, pageStack } from '@/runtime'
import { assignedWork } from '@demo/assigned-work'
import { accounts } from '@demo/people'
import { tasks } from '@demo/tasks'

const folder = 'pages/subsystem/bms-task/process-matters'
const [, manager, worker] = accounts as [typeof accounts[0], typeof accounts[0], typeof accounts[0]]
const name = '配电室年检整改'
/**
 * Changes the account before opening the page, so one test can pass the same task between manager
 * and worker.
 */
const open = async (as: string, route: string) => {
  await signInAs(as)
  await openPage(`${folder}/${route}/index` as never)
}

/**
 * Needs the worker's page of the claimed task to be open. The status read from the demo's record
 * goes from 3 to 2 while the approval is pending, and to 5 once it is given.
 */
async function finishTask() {
  const task = tasks.find(one => one.name === name)!
  await tap('任务操作')
  await tap('完成')
  await type('请输入内容', '已全部整改')
  await tap('提交')
  await until(() => task.taskStatus === '2', 'it waits for its approver')
  await decide(`任务完成申请：${name}`, '同意')
  await until(() => task.taskStatus === '5', 'it is done')
}
/**
 * Signs in as the manager by itself, so whoever goes on as the worker afterwards has to open his
 * page anew.
 */
async function review(verdict: string) {
  await open('manager', 'manager-assigned')
  await see('任务待复核')
  await tap(name)
  await tap('复核')
  await tap(verdict)
  await tap('确认选择')
  await see('复核成功')
}

test('a task that is handed out, failed, passed and evaluated', { timeout: 150_000 }, async () => {
  await openApp(`${folder}/manager-assigned/index`, { as: 'manager' })
  await tap('新增指派任务')
  await type('任务名称', name)
  await tap('暂存')
  await see('暂存成功')
  // A draft goes out with nothing but a name: the other texts are empty strings, the id is empty
  // because the item is new, and no report date or cycle is among the keys.
  expect(requests('saveAssignedWorkDraft')[0]!.body).toEqual({
    taskName: name, taskContent: '', type: '1', reportRequire: '', reportRequireName: '', id: '', oriManagerId: '',
    eliminationUser: '', eliminationUserName: '', joinUser: '', joinUserName: '',
  })
  await tap(name)
  await tap('修改')
  await see('暂存')
  await tap('提交')
  // The requirement and the other compulsory fields are still empty, so the form must hold the
  // request back.
  expect(requests('submitAssignedWork')).toHaveLength(0)
  await type('任务要求', '两日内完成')
  await tap('汇报要求')
  await tap('指定时间')
  await tap('汇报时间')
  await tap('确定')
  // Another choice leaves nothing of the first.
  await tap('汇报要求')
  await tap('周期汇报')
  await tap('汇报时间')
  await tap('每月')
  await tap('每周')
  await tap('确定')
  await choosePerson('销项人员', worker.fullName)
  await tap('提交')
  await see('提交成功')
  const { id: draft } = assignedWork.find(({ taskName }) => taskName === name)!
  const sent = requests('submitAssignedWork')[0]!.body as Record<string, unknown>
  // Monthly was tapped before weekly, yet codes and names go out as "1,3" and "每周,每月": their order
  // is not that of the taps, and the two lists must match place by place.
  expect(sent).toMatchObject({
    pkId: draft, oriManagerId: draft, type: '1', taskName: name, taskContent: '两日内完成', reportRequire: '2',
    reportDateCycle: '1,3', reportDateCycleName: '每周,每月', eliminationUser: worker.userId,
  })
  // The id travels as pkId instead, the appointed day was given up for the cycle, and the tasks
  // below the item stay out.
  expect(['id', 'reportDateAppointed', 'wtaskList'].filter(key => key in sent)).toEqual([])

  await open('worker', 'task-manage')
  await tap(name)
  // The list below says "待认领".
  await see('基本信息')
  await tap('认领')
  await until(() => tasks.find(task => task.name === name)!.taskStatus === '3', 'it is claimed')
  await seeNot('认领')
  await finishTask()
  await review('不通过')
  await see('进行中')
  // Sending work back is status 5 of the assigned item; it is a different scale from taskStatus,
  // where 5 means done.
  expect(requests('reviewAssignedWork')[0]!.body).toEqual({ id: draft, status: '5' })

  await open('worker', 'task-manage')
  await tap(name)
  await finishTask()
  await review('通过')
  await tap('评价')
  await tap('良好')
  await tap('确定')
  await see('评价成功')
  await see('评价结果:')
  // Counts a word only inside a button, so the same word in plain text cannot keep the wait from
  // ending.
  const isButton = (element: Element) => element.closest('button') !== null
  await until(() => !find('修改', isButton) && !find('评价', isButton), 'nothing is left to do')
})

test('one deletes only what is his own, and a namesake is somebody else', async () => {
  await openApp('', { as: 'manager' })
  const [first, second] = assignedWork as [typeof assignedWork[0], typeof assignedWork[0]]
  // Only the creator's id changes; the name shown is still the manager's. A check by name would
  // let him delete the item.
  Object.assign(first, { createBy: worker.userId, joinUser: manager.userId })
  expect(first.createByName).toBe(manager.fullName)
  await openPage(`${folder}/manager-assigned/index`)
  await swipe(first.taskName)
  await tap('删除', { within: first.taskName })
  await see('只能删除自己创建的任务')
  await swipe(second.taskName)
  await tap('删除', { within: second.taskName })
  await tap('确定')
  await see('删除成功')
  // The refused attempt must not have sent anything, so the second item's id is the only one here.
  expect(requests('deleteAssignedWork').map(({ body }) => body)).toEqual([{ id: second.id }])
  await seeNot(second.taskName)
})

test('an item that has not loaded is not saved over; filters hold for both kinds', async () => {
  await openApp('', { as: 'manager' })
  const plan = assignedWork.find(({ type }) => type === '0')!
  breakNetwork('getAssignedWorkDetail')
  await openPage(`${folder}/manager-assigned/components/CreateManagerAssigned`, { id: plan.id })
  await see('重新加载')
  // Nothing has loaded yet, so this tap must not save; the single update expected further down
  // proves it.
  await tap('提交')
  reply('getAssignedWorkDetail', () => undefined)
  await tap('重新加载')
  await type('工作事项', '列出停机窗口')
  await tap('关闭')
  await tap('留下')
  // Submitting asks for the item again. An empty answer means it is gone, and the form has to say
  // so instead of saving.
  reply('getAssignedWorkDetail', { code: 200, success: true, data: null })
  await tap('提交')
  await see('任务不存在或已删除')
  reply('getAssignedWorkDetail', () => undefined)
  // The name changes at the service while the form is open. The update must carry this new name
  // together with the content typed here, so an untouched field does not overwrite newer data.
  plan.taskName = '改过的名称'
  await tap('提交')
  await see('修改成功')
  expect(requests('updateAssignedWork').map(({ body }) => body)).toEqual([{
    id: plan.id, oriManagerId: plan.id, type: '0', taskName: '改过的名称', taskContent: '列出停机窗口',
    eliminationUser: worker.userId, eliminationUserName: worker.fullName,
  }])
  await isOnTop('manager-assigned/index')
  await tap('任务进度')
  await tap('复核通过')
  await tap('意向工作')
  await see('没有符合条件的数据')
  // The progress was chosen before the change of kind, and its code 4 still stands beside type 0.
  expect(requests('getAssignedWorkPage').at(-1)!.body).toEqual({ pageNo: 1, pageSize: 10, params: {
    Q_TYPE__S_EQ: '0', Q_TASK_NAME__S_LK: '', Q_ELIMINATION_USER__S_EQ: '', Q_STATUS__S_EQ: '4', Q_LIGHT__S_EQ: '',
    Q_CREATE_TIME__S_GE: '', Q_CREATE_TIME__S_LE: '',
  } })
})

test('what the server leaves out of a draft is empty in its form', async () => {
  await openApp('', { as: 'manager' })
  const { id } = Object.assign(assignedWork[0]!, { status: '0' })
  reply('getAssignedWorkDetail', { code: 200, success: true, data: {
    id, type: '1', status: '0', statusName: '暂存', taskName: name, taskContent: null, eliminationUser: null,
    joinUser: null, joinUserName: null, reportRequire: null, reportDateCycle: null,
  } })
  await openPage(`${folder}/manager-assigned/components/CreateReport`, { id })
  await see('暂存')
  // The phone's way back leads to where he came from, the button to the list.
  await goBack(1, 'key')
  // The form was opened on top of a single page, so one step back leaves a stack of one.
  expect(pageStack()).toHaveLength(1)
  await openPage(`${folder}/manager-assigned/components/CreateReport`, { id })
  await tap('关闭')
  await isOnTop('manager-assigned/index')
  await openPage(`${folder}/manager-assigned/components/CreateReport`, { id })
  await tap('暂存')
  await see('暂存成功')
  expect(requests('saveAssignedWorkDraft')[0]!.body).toEqual({
    taskName: name, taskContent: '', type: '1', reportRequire: '', reportRequireName: '', id, oriManagerId: id,
    eliminationUser: '', eliminationUserName: '', joinUser: '', joinUserName: '',
  })
})
