import { expect, test } from 'vitest'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, signInAs, tap, tapTwice, type, until,
} from '../../../../tests/app'
import { choosePerson, decide } from '../../../../tests/office'
import { busyTexts, dialogs, goBack, openPage, pageStack, storage } from '@/runtime'
import { toDate } from '@/utils/dates'
import { hasMenuAuth, saveMenuAuth } from '@/utils/permissions'
import { accounts } from '@demo/people'
import { tasks } from '@demo/tasks'

const home = 'pages/subsystem/bms-task/index/index'
const folder = 'pages/subsystem/bms-task/process-matters/task-manage'
const [manager, worker] = accounts.slice(1, 3).map(({ fullName }) => fullName) as [string, string]
const taskOf = (name: string) => tasks.find(task => task.name === name)!
const isOnTop = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `${end} is on top`)
/** The number beside a label. */
const figure = async (label: string) => {
  await see(label)
  const text = () => find(label, undefined, { first: true })!.parentElement!.textContent.replace(label, '').trim()
  await until(() => /^\d+$/.test(text()), `the figure of ${label}`)
  return Number(text())
}
async function pick(field: string, option: string) {
  await tap(field)
  await tap(option)
}
async function act(action: string) {
  await tap('任务操作')
  await tap(action)
}

async function addNode(nodeName: string, user: string) {
  await tap('添加任务节点')
  await type('请输入节点名称', nodeName)
  await pick('节点起止时间', '今天')
  await tap('确定')
  await see('1天')
  await type('请输入此任务的完成标准', '全部完成')
  await choosePerson('节点负责人', user)
  await tap('提交')
  await isOnTop('create-temporary-task/index')
}
async function fillIn(name: string, owner: string, approver: string) {
  await type('请输入任务名称', name)
  await choosePerson('任务负责人', owner)
  await pick('所在部门', '云澜工程部')
  await pick('工作事项/任务分类', '机电设备维保')
  await pick('对象', '配电室')
  await choosePerson('审批人', approver)
  await choosePerson('牵头人', approver)
  await type('请输入此任务解决的问题', '接头过热')
  await type('请输入对完成任务的目标期望', '温度正常')
}

test('a task from its creation to its approval', { timeout: 120_000 }, async () => {
  await openApp(home, { as: 'worker' })
  const waiting = await figure('待认领')
  await signInAs('manager')
  await openPage(home)
  const running = await figure('乙类')

  await signInAs('admin')
  await openPage(`${folder}/index`)
  await tap('创建任务')
  await fillIn('配电柜接头检修', worker, manager)
  await tap('任务节点')
  await addNode('停电准备', worker)
  await addNode('检修', worker)
  await tap('提交')
  await isOnTop('task-manage/index')
  await tap('给他人创建的')
  await see('配电柜接头检修')
  const { nodeList, ...sent } = requests('createTemporaryTask')[0]!.body as Record<string, unknown>
  expect(sent).toEqual({
    name: '配电柜接头检修', userId: accounts[2]!.userId, userIdName: worker, groupId: accounts[2]!.deptId,
    groupIdName: '云澜工程部', taskClass: '102', taskClassName: '机电设备维保', objectClass: '1021', objectClassName: '配电室',
    presidentAssign: '0', level: '2', levelName: '乙', startDate: toDate().format('YYYY-MM-DD'),
    approver: accounts[1]!.userId, approverName: manager, leader: accounts[1]!.userId, leaderName: manager,
    solututuinToTheProplem: '接头过热', expectations: '温度正常', taskCategory: '2', taskCategoryName: '临时任务',
  })
  expect(nodeList).toMatchObject([{ nodeName: '停电准备', duration: 1 }, { nodeName: '检修', userName: worker }])

  await signInAs('worker')
  await openPage(home)
  expect(await figure('待认领')).toBe(waiting + 1)
  await tap('任务管理')
  await tap('配电柜接头检修')
  await tap('认领')
  await seeNot('认领')
  await act('日志')
  await type('进度:', '140')
  await type('工作日志', '已检修两面柜')
  await see('已完成工作进度100%')
  await type('进度:', '40')
  const arrive = delay('getTaskDetail')
  await tap('提 交')
  await isOnTop('task-detail/index')
  expect(requests('saveTaskLog')[0]!.body)
    .toEqual({ process: 40, taskContent: '已检修两面柜', taskId: taskOf('配电柜接头检修').id })
  await tap('任务记录')
  await see('已检修两面柜')
  // Who writes again without a word on the progress leaves it where it is, however late the page hears of it.
  await act('日志')
  arrive()
  await see('已完成工作进度40%')
  await goBack()
  await isOnTop('task-detail/index')
  await goBack()
  await see('40%')

  await signInAs('manager')
  await openPage(home)
  expect(await figure('乙类')).toBe(running + 1)

  await signInAs('worker')
  await openPage(`${folder}/index`)
  await tap('配电柜接头检修')
  await act('完成')
  await tap('提交')
  await see('申请描述不能为空')
  await type('请输入内容', '检修完毕')
  await tap('提交')
  await until(() => taskOf('配电柜接头检修').taskStatus === '2', 'it waits for its approver')

  await signInAs('manager')
  await openPage(home)
  expect(await figure('乙类')).toBe(running)
  await decide('任务完成申请：配电柜接头检修', '同意')
  await signInAs('worker')
  await openPage(`${folder}/index`)
  await tap('任务状态')
  await tap('已完成')
  expect((await see('配电柜接头检修')).closest('article')!.textContent).toContain('100%')
})

async function openOwnTask() {
  await openApp('', { as: 'worker' })
  const task = tasks.find(({ userIdName, taskStatus }) => userIdName === worker && taskStatus === '3')!
  await openPage(`${folder}/task-detail/index`, { id: task.id })
  return task
}

test('a refused application leaves the task in progress', async () => {
  const { name } = await openOwnTask()
  await act('终止')
  await see(manager)
  await type('请输入内容', '设备已更换')
  reply('applyTaskClose', { code: 200, success: true, data: false })
  await tap('提交')
  await see('操作失败，请稍后重试')
  await seeNot('操作失败，请稍后重试')
  reply('applyTaskClose', () => undefined)
  await tap('提交')
  await until(() => taskOf(name).taskStatus === '2', 'it waits for its approver')
  await tap('任务操作')
  await see('汇报')
  expect(find('终止')).toBeUndefined()
  await decide(`任务终止申请：${name}`, '驳回')
  await until(() => taskOf(name).taskStatus === '3', 'it goes on')
})

test('what keeps a task from being saved is said, and nothing of it is lost', async () => {
  await openApp(`${folder}/create-temporary-task/index`, { as: 'manager' })
  await tap('提交')
  await see('必填项不能为空')
  await fillIn('临时用电检查', worker, manager)
  await tap('提交')
  await see('至少添加一条任务节点')
  await addNode('检查', worker)
  // The task is to begin after its node: on the last day of a month the next one is out of the wheel's sight.
  const today = toDate()
  const next = today.add(1, 'day')
  const format = next.month() === today.month() ? 'DD日' : 'YYYY年'
  const later = format === 'DD日' ? next : today.add(1, 'year')
  const begin = async (day: typeof today) => {
    await tap('任务信息')
    await pick('任务开始时间', day.format(format))
    await tap('确定')
    await see(day.format('YYYY-MM-DD'))
  }
  await begin(later)
  await tap('提交')
  await see('节点开始时间不能早于任务开始时间')
  await begin(today)
  const before = tasks.length
  breakNetwork('createTemporaryTask')
  await tap('提交')
  await see('可能已经提交')
  await tap('任务节点')
  await addNode('复查', worker)
  await addNode('验收', worker)
  await tapTwice('删除', { first: true })
  await see('复查')
  reply('createTemporaryTask', () => undefined)
  await tap('提交')
  await until(() => tasks.length > before, 'it is saved')
  expect([tasks.length, tasks[0]!.name, tasks[0]!.nodeList.length]).toEqual([before + 1, '临时用电检查', 2])
})

test('a change keeps its place; what did not load is not saved over', async () => {
  const name = 'B1层消防泵房渗水治理'
  await openApp('', { as: 'worker' })
  breakNetwork('getTaskDetail')
  const { id } = taskOf(name)
  const [, last] = taskOf(name).nodeList
  taskOf(name).nodeList.push({ ...last!, id: 'x', nodeName: '复查' })
  await openPage(`${folder}/create-temporary-task/index`, { id })
  await see('重新加载')
  await tap('提交')
  expect(requests('updateTemporaryTask')).toHaveLength(0)
  reply('getTaskDetail', () => undefined)
  await tap('提交')
  await see('申请描述')
  await tap('任务节点')
  await tap('删除', { within: '复查' })
  await tap('修改', { within: '现场排查' })
  await tap('节点起止时间')
  await see('未来7天')
  expect(find('清空日期')).toBeUndefined()
  await tap('取消')
  await type('请输入节点名称', '全面排查')
  await tap('提交')
  await see('全面排查')
  expect(storage.get('taskNodeDetail')).toBe('')
  // Meanwhile somebody else has worked on it.
  const [, second] = taskOf(name).nodeList
  Object.assign(taskOf(name), { expectations: '三天不渗水' })
  Object.assign(second!, { standard: '通过闭水试验' })
  await tap('提交')
  await until(() => taskOf(name).nodeList[0]!.nodeName === '全面排查', 'the node is changed')
  // Two nodes: the one that he has taken out stays away.
  expect(taskOf(name)).toMatchObject({
    taskStatus: '3', expectations: '三天不渗水', nodeList: [{}, { nodeName: '整改实施', standard: '通过闭水试验' }],
  })
})

test('a count leads to exactly as many tasks, for those who may see them', async () => {
  await openApp(home, { as: 'admin' })
  const count = await figure('甲类')
  breakNetwork('homePage/isAllAuthorizedUser')
  await tap('甲类', { first: true })
  await see('网络开小差了')
  // The answer comes when he is somewhere else.
  const letGo = delay('homePage/isAllAuthorizedUser')
  await tap('甲类', { first: true })
  await openPage(`${folder}/index`)
  letGo()
  await until(() => !busyTexts.size && !dialogs.opening, 'what it leads to')
  await isOnTop('task-manage/index')
  await goBack()
  await tap('甲类', { first: true })
  await isOnTop('TaskDetail')
  await see('到底了~')
  expect([...document.querySelectorAll('article')].filter(card => card.checkVisibility())).toHaveLength(count)
  expect(requests('queryInstitutionTaskList')[0]!.body).toEqual({
    pageNo: 1, pageSize: 10, params: { Q_INSTITUTION_ID__S_EQ: '1', Q_LEVEL__S_EQ: '3' },
  })
  await signInAs('manager')
  await openPage(home)
  await figure('甲类')
  await tap('甲类', { first: true })
  await until(() => requests('homePage/isAllAuthorizedUser').length === 4, 'the right is asked for')
  await isOnTop('bms-task/index/index')
})

test('a report on a task stands among its records and among those of today', async () => {
  await openOwnTask()
  await act('汇报')
  await type('请输入汇报名称', '泵房治理阶段汇报')
  await pick('汇报级别', '乙')
  await tap('汇报时间')
  await tap('确定')
  await pick('评审小组', '工程评审小组')
  await pick('所在部门', '安全监督管理中心')
  await choosePerson('汇报人', worker)
  await choosePerson('审批人', manager)
  await tap('提交')
  await see('请输入申请描述')
  await type('申请描述', '汇报阶段成果')
  await tap('提交')
  await isOnTop('task-detail/index')
  const sent = requests('saveTaskReport')[0]!.body as Record<string, unknown>
  expect(Object.keys(sent)).toEqual([
    'taskid', 'name', 'appoverDesc', 'reportLevel', 'date', 'dateTime', 'reviewTeam', 'reviewTeamName', 'groupId',
    'groupIdName', 'user', 'userName', 'approverUser', 'approverUserName',
  ])
  await tap('汇报记录')
  await see('泵房治理阶段汇报')
  await openPage(home)
  await see('泵房治理阶段汇报')
})

test('filters narrow one list alone, and what failed reads as no 0', async () => {
  await openApp(`${folder}/index`, { as: 'manager' })
  await pick('任务等级', '甲')
  await until(() => requests('queryBrowseTaskList').length === 2, 'the list loads anew')
  expect(requests('queryBrowseTaskList')[1]!.body).toMatchObject({
    params: { name: '', status: '', startTime: '', endTime: '', userId: '', groupId: '', level: '3' },
  })
  await tap('我负责的')
  await see('任务等级')
  await until(() => requests('queryMyTaskList').length, 'the other list loads')
  expect(requests('queryMyTaskList')).toHaveLength(1)
  expect(requests('queryMyTaskList')[0]!.body).toMatchObject({ params: { level: '' } })
  await tap('筛选')
  await see('起止时间')
  expect(find('选择负责人')).toBeUndefined()
  breakNetwork('taskStatistics')
  breakNetwork('todayReportList')
  await openPage(home)
  await see('重新加载')
  expect(find('暂无今日汇报数据')).toBeUndefined()
  expect(find('甲类', undefined, { first: true })!.parentElement!.textContent).toContain('-')
})


test('rights may come late, and records may lack things', async () => {
  await openApp('', { as: 'worker' })
  await until(() => hasMenuAuth('TaskManagementMy'), 'his rights have come')
  saveMenuAuth([])
  reply('getMenuByCurrUser', { code: 200, success: true, data: [] })
  await openPage(`${folder}/index`)
  await see('暂无权限')
  expect(requests('queryMyTaskList')).toHaveLength(0)
  saveMenuAuth(['TaskManagementMy'])
  await see('到底了~')
  await pick('任务等级', '甲')
  await until(() => requests('queryMyTaskList').length === 2, 'the filter asks anew')

  const answer = (data: unknown) => ({ code: 200, success: true, data })
  reply('getTaskDetail', answer(null))
  await openPage(`${folder}/task-detail/index`, { id: '1' })
  await see('任务不存在或已删除')
  expect(find('重新加载')).toBeUndefined() // another try would not bring it back
  await goBack()
  reply('getTaskDetail', answer({ id: '1', name: '值守', taskStatus: 3, nodeList: [{ nodeName: '排班' }] }))
  reply('getTaskRecordPage', answer({ totalPage: 1, data: [
    { id: '1', createByName: worker, taskContent: '<p>水压<b>正常</b></p>' }, { id: '2', taskContent: '水压<b级' },
  ] }))
  await openPage(`${folder}/task-detail/index`, { id: '1' })
  await tap('任务节点')
  await see('排班')
  expect(find('undefined-undefined')).toBeUndefined()
  await tap('任务记录')
  await see('正常')
  await see('水压<b级')
  // Its tabs stay as they were found, though it has become a task without nodes.
  reply('getTaskDetail', answer({ id: '1', name: '值守', taskStatus: 3, taskCategory: 4 }))
  const before = requests('getTaskDetail').length
  await openPage(home)
  await goBack()
  await until(() => requests('getTaskDetail').length > before, 'the task loads again')
  await tap('任务信息')
  await see('任务内容')
  await see('任务节点')
})
