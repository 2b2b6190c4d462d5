import { expect, test } from 'vitest'
import { permits } from '@demo/fire-operation'
import { accounts } from '@demo/people'
import { completeTask, instanceOf, openTasksOf, tasks } from '@demo/workflow'
import { type FireOperationRecord, fireOperationApi } from '@/api/service/fire-operation'
import { openPage, pageStack } from '@/runtime'
import {
  breakNetwork, delay, find, holdFiles, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'

const area = 'pages/subsystem/bms-performance/decoration/fire-operation'
const top = () => pageStack().at(-1)!.route
const userId = (account: string) => accounts.find(one => one.account === account)!.userId

/** Opens the user's task of a permit. */
async function openTask({ instId }: FireOperationRecord, account: string) {
  await signInAs(account)
  const task = openTasksOf({ account }).find(one => one.instId === instId)!
  await openPage(`pages/subsystem/bms-performance/bpm/${instanceOf(instId)!.code}/index`, {
    instId, taskId: task.taskId, key: task.nodeKey, flag: 'APPROVE',
  })
  await see('节点1信息')
}
async function agree() {
  await tap('批准')
  await see('流程审批成功')
}
const nodeOf = ({ instId }: FireOperationRecord) => tasks.find(task => task.instId === instId && task.isOpen)?.nodeKey

/** Puts the phone's file into an upload field. */
async function attach(label: string) {
  const field = await until(
    () => [...document.querySelectorAll('section')].findLast(one => one.firstElementChild?.textContent.includes(label)),
    `${label} is asked for`,
  )
  field.querySelector<HTMLButtonElement>('button:last-child')!.click()
  await tap(label.includes('视频') ? '拍摄视频' : '拍照')
  await until(() => field.textContent.includes('1/9'), `${label} has its file`)
}

test('a draft is submitted, its people are named, and it is walked to its end', async () => {
  await openApp(`${area}/list/index`, { as: 'worker' })
  const permit = permits[0]!
  await tap(permit.projectName)
  await until(() => top() === `${area}/apply`, 'the draft opens in the form')
  await type('备注', '先关燃气阀')
  const answer = delay('getFireOperationPage')
  await tap('提交')
  await see('提交成功')
  await until(() => find(permit.projectName)?.closest('[inert]'), 'the draft can\'t be opened again')
  answer()
  expect(requests('submitFireOperation')[0]!.body).toMatchObject({
    id: permit.id, saveOrSubmit: '1', riskAnalysis: '火灾,灼烫', riskAnalysisArray: ['火灾', '灼烫'],
    fillUser: userId('worker'), fillUserName: '陈大勇(worker)', workProve: expect.stringContaining('特种作业操作证.jpg'),
    checkUserUser: [{ id: userId('manager'), title: '林晓岚' }, {}, {}], copyUserUser: '',
  })
  const now = () => permits.find(({ id }) => id === permit.id)!
  expect(now()).toMatchObject({ status: '1', isEdit: '0' })

  await openTask(now(), 'manager')
  await tap('批准')
  await see('请填写负责人信息')
  await tap('负责人')
  await tap('陈大勇(NV00003)')
  await tap('批准')
  await see('请填写监火人信息')
  await tap('监火人')
  await tap('林晓岚(NV00002)')
  await agree()
  expect(requests('updateFireOperation')[0]!.body).toEqual({
    leader: userId('worker'), leaderName: '陈大勇(NV00003)', leaderPhoneNumber: '13800000003', leaderDuty: '工程主管',
    fireWatch: userId('manager'), fireWatchName: '林晓岚(NV00002)', fireWatchPhoneNumber: '13800000002',
    fireWatchDuty: '安全经理', id: permit.id,
  })

  for (const account of ['worker', 'worker', 'manager']) {
    await openTask(now(), account)
    await agree()
  }
  expect(requests('updateFireOperation')).toHaveLength(1)

  await openTask(now(), 'worker')
  holdFiles(await photo('现场.jpg'))
  await tap('现场作业人员与申请一致')
  await tap('否')
  await type('作业人姓名', '临时工')
  await type('请输入作业人员手机号', '1234')
  await tap('批准')
  await see('请输入正确的手机号')
  await tap('现场作业人员与申请一致')
  await tap('是')
  for (const label of [
    '持证上岗', '证书校验', '技术交底', '防护用品', '消防器材', '作业设备', '作业环境', '监护人员到位',
  ]) await attach(label)
  await tap('批准')
  await see('请上传警示标识设立情况')
  await attach('警示标识')
  await agree()
  expect(requests('updateFireOperation')[1]!.body).toMatchObject({
    id: permit.id, isConsistent: '是', workUserName: permit.workUserName, workPersonDetectSituation: '否',
    workUserPhoneNumber: permit.workUserPhoneNumber, waringSign: expect.stringContaining('现场.jpg'),
    otherSafetyMeasure: '', schedule: 'safetyConfirm', checkUser: '', checkUserUser: '',
  })

  await openTask(now(), 'manager')
  await see('警示标识设立情况')
  await agree()
  await openTask(now(), 'worker')
  await attach('消控室投屏')
  await type('备注', '先关燃气阀；喷淋已关闭')
  await agree()
  await openTask(now(), 'worker')
  await attach('作业后检查记录')
  await agree()
  for (const account of ['manager', 'manager']) {
    await openTask(now(), account)
    await agree()
  }
  expect(now()).toMatchObject({
    status: '2', leaderName: '陈大勇(NV00003)', checkUser: permit.checkUser, suggestion: '先关燃气阀；喷淋已关闭',
  })
  expect(nodeOf(now())).toBeUndefined()
})

test('a refused application comes back to its applicant, who corrects it and sends it on', async () => {
  await openApp('', { as: 'manager' })
  const permit = permits.find(({ status, fillUser }) => status === '1' && fillUser === userId('worker'))!
  await openTask(permit, 'manager')
  await tap('驳回')
  await see('流程审批成功')
  await openTask(permit, 'worker')
  await tap('作业许可证类型')
  await tap('甲类不可燃幕墙')
  await tap('批准')
  await see('作业许可证类型为甲类不可燃幕墙审批人需包含')
  await tap('作业许可证类型')
  await tap('甲类其他')
  await type('请输入作业单位', '新单位')
  await agree()
  await see('保存成功')
  expect(requests('updateFireOperation').map(({ body }) => body)).toMatchObject([
    { id: permit.id, workUnit: '新单位', workPermitType: '甲类其他', projectName: expect.stringContaining('甲类其他') },
  ])
  expect([permit.workUnit, nodeOf(permit)]).toEqual(['新单位', 'UserTask_1cr9a00'])
})

test('the first process names people, too, and asks its forms even for a refusal', async () => {
  await openApp('', { as: 'manager' })
  const permit = permits.find(({ instId }) => instId && instanceOf(instId)!.code === 'Process_85161504350368')!
  await openTask(permit, 'manager')
  await tap('批准')
  await see('请填写负责人信息')
  while (nodeOf(permit) === 'UserTask_1cr9a00') {
    const { taskId, executors } = tasks.find(task => task.instId === permit.instId && task.isOpen)!
    completeTask(accounts.find(({ account }) => account === executors[0])!, { taskId })
  }
  await openTask(permit, 'worker')
  await tap('驳回')
  await see('请上传作业人员持证上岗情况')
  expect([nodeOf(permit), ...requests('completeTask')]).toEqual(['UserTask_0qiplj3'])
})

test('the history tells since when each step is open, and what came of it', async () => {
  reply('getCheckHistorys', { code: 200, success: true, data: [
    {
      hisId: '1', nodeName: '发起', jumpTypeName: '同意', createTime: '2026-12-20 08:00:00',
      completeTime: '2026-12-20 09:00:00',
    },
    {
      hisId: '2', nodeName: '申请审批', jumpTypeName: '未审批', checkStatus: 'UNHAND', createTime: '2026-12-21 10:00:00',
      taskExecutors: [{ name: '甲' }, { name: '乙' }],
    },
  ] })
  await openPage(`${area}/detail`, { fromListPkId: permits.find(({ status }) => status === '1')!.id, instId: '1' })
  await see('2026-12-21 10:00:00')
  await see('2026-12-20 08:00:00')
  await see('甲,乙')
  const mark = [...document.querySelectorAll<HTMLElement>('.van-icon-checked')].at(-1)!
  expect(getComputedStyle(mark).color).toBe('rgb(78, 133, 255)')
})

test('a draft is its applicant\'s own, and a permit is changed by who has it in hand', async () => {
  await openApp('', { as: 'worker' })
  const [draft, judged] = [permits.find(({ status, fillUser }) => status === '0' && fillUser !== userId('worker'))!,
    permits.find(({ instId }) => nodeOf({ instId } as FireOperationRecord) === 'UserTask_1cr9a00')!]
  await openPage(`${area}/detail`, { fromListPkId: draft.id })
  await see('只有申请人可以查看草稿')
  await expect(fireOperationApi.updateFireOperation({ id: judged.id, workUnit: '别的单位' })).rejects.toThrow('当前不由您处理')
  expect(judged.workUnit).not.toBe('别的单位')
})

test('nobody approves or records what has not loaded', async () => {
  await openApp('', { as: 'manager' })
  const judged = permits.find(({ instId }) => nodeOf({ instId } as FireOperationRecord) === 'UserTask_1cr9a00')!
  reply('getFireOperationStage', { code: 500, success: false, message: '流程服务繁忙' })
  await openTask(judged, 'manager')
  await tap('批准')
  await see('流程服务繁忙')
  await tap('确定') // without the stage nobody knows whom he has to name
  await see('请先查看审批信息')
  await seeNot('请先查看审批信息')
  reply('getFireOperationStage', () => new Promise<undefined>(resolve => setTimeout(resolve, 600)))
  await openTask(judged, 'manager')
  await tap('批准')
  await see('请先查看审批信息')
  const watched = permits.find(({ instId }) => nodeOf({ instId } as FireOperationRecord) === 'UserTask_0tx9uub')!
  breakNetwork('getFireOperationStage')
  await openTask(watched, 'worker')
  await see('部分数据未能加载')
  breakNetwork('getFireOperationInfo')
  await openTask(watched, 'worker')
  await tap('批准')
  await see('加载失败，请检查网络后重试')
  expect([...requests('updateFireOperation'), ...requests('completeTask')]).toEqual([])
})

test('a permit is handed on by those who named its people, and closed', async () => {
  await openApp(`${area}/list/index`, { as: 'worker' })
  const isUnderWay = ({ status, leader }: FireOperationRecord) => status === '1' && leader !== ''
  const permit = permits.find(isUnderWay)!
  const controlOf = (name: string) => until(() => [
    ...find(permit.projectName)?.closest('article')?.querySelectorAll('button') ?? [],
  ].find(button => button.textContent.trim() === name), `${name} is offered`)
  ;(await controlOf('转派')).click()
  await see('您暂时没有转派权限')

  await signInAs('manager')
  await openPage(`${area}/list/index`)
  ;(await controlOf('转派')).click()
  await tap('监火人')
  await tap('陈大勇(NV00003)')
  await type('监火人手机号', '123')
  await tap('关闭')
  history.back()
  await tap('留下')
  ;(await controlOf('转派')).click()
  await tap('保存')
  await see('请输入正确的手机号')
  await seeNot('请输入正确的手机号')
  await type('监火人手机号', '13900000001')
  permit.leaderPhoneNumber = '13900000009' // by a colleague
  await tap('保存')
  await see('保存成功')
  await until(() => requests('getFireOperationPage').length === 3, 'the list comes anew')
  expect(requests('updateFireOperation')[0]!.body).toEqual({
    id: permit.id, leader: permit.leader, leaderName: permit.leaderName, leaderPhoneNumber: '13900000009',
    leaderDuty: permit.leaderDuty, fireWatch: userId('worker'), fireWatchName: '陈大勇(NV00003)',
    fireWatchPhoneNumber: '13900000001', fireWatchDuty: '工程主管',
  })

  ;(await controlOf('关闭')).click()
  await tap('确定')
  await see('关闭成功')
  await until(() => !find(permit.projectName)!.closest('article')!.textContent.includes('转派'), 'it is shown as closed')
  expect([permit.status, nodeOf(permit)]).toEqual(['3', undefined])
  await tap('筛选')
  await tap('动火类型')
  await tap('甲类不可燃幕墙')
  await tap('确认')
  await until(() => requests('getFireOperationPage').at(-1)!.body, 'the list is asked for')
  expect(requests('getFireOperationPage').at(-1)!.body).toEqual({
    projectName: '', workPermitType: '甲类不可燃幕墙', startTime: '', endTime: '', fillUserName: '', fillUtil: '', type: '1',
    page: '1', pageSize: '10',
  })
})
