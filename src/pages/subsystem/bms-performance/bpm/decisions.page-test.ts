import { expect, test } from 'vitest'
import { accidentProcess, accidents } from '@demo/accidents'
import { dangers } from '@demo/dangers'
import { dangerSteps, startRectification } from '@demo/danger-processes'
import { accounts } from '@demo/people'
import { copyTo, instanceOf, instances, matters, openTasksOf } from '@demo/workflow'
import { dialogs, openPage, questions } from '@/runtime'
import { delay, find, openApp, reply, requests, see, tap, type, until } from '../../../../../tests/app'

test.for([
  ['a reported danger', dangerSteps.approve, 'getMainSubDetail', '批准'],
  ['a rectified danger', dangerSteps.accept, 'getRiskDetailById', '批准'],
  ['a permit', 'UserTask_1cr9a00', 'getFireOperationInfo', '驳回'],
  ['the punishments for an accident', 'UserTask_1v9r8bd', 'getUndutyPunishList', '批准'],
] as const)('nobody decides on %s that he has not seen', async ([, step, request, button]) => {
  await openApp('', { as: 'manager' })
  startRectification(dangers[0]!, { account: 'worker' }, dangerSteps.approve)
  const { instId, taskId, nodeKey: key } = openTasksOf({ account: 'manager' }).find(({ nodeKey }) => nodeKey === step)!
  const [begin, arrive] = [delay('getTaskInfo'), delay(request)]
  await openPage(`pages/subsystem/bms-performance/bpm/${instanceOf(instId)!.code}/index`, {
    instId, taskId, key, flag: 'APPROVE',
  })
  await see('加载中...')
  expect(find('审批意见')).toBeUndefined()
  begin()
  await tap(button)
  arrive()
  await see('请先查看审批信息')
  expect(requests('completeTask')).toEqual([])
})

const refusal = (message: string) => ({ code: 200, success: false, show: false, message })
const deleted = { code: 200, success: true, data: null }
test.for([
  ['Process_52499104690798', dangerSteps.approve, 'getMainSubDetail', refusal('您没有权限查看'), '驳回'],
  ['Process_52499104690798', dangerSteps.accept, 'getRiskDetailById', deleted, '批准'],
  ['Process_94330615784671', 'UserTask_confirm', 'getBusManageRiskDetail', refusal('未找到该隐患'), '隐患关闭'],
  ['Process_6495122196148', '', 'getBaseInfo', refusal('系统异常，请联系管理员'), '驳回'],
  ['Process_6495122196149', '', 'getConfirmBaseInfo', deleted, '批准'],
  ['Process_39437277988844', '', 'checkPlanExecuteReport/query', deleted, '批准'],
  ['Process_99848623321408', '', 'riskMonthlyReport/get', deleted, '批准'],
  ['Process_69233751565553', '', 'getEventFill', deleted, '驳回'],
  ['Process_69233751565553', 'UserTask_1v9r8bd', 'getEventSurvey', deleted, '批准'],
] as const)('who decides on what never comes is asked first: %s, %s', async row => {
  const [code, step, request, answer, button] = row
  await openApp('', { as: 'manager' })
  startRectification(dangers[0]!, { account: 'worker' }, dangerSteps.approve)
  reply(request, answer)
  const { instId, taskId, nodeKey: key } = openTasksOf({ account: 'manager' })
    .find(({ instId, nodeKey }) => (!step || nodeKey === step) && instanceOf(instId)!.code === code)!
  await openPage(`pages/subsystem/bms-performance/bpm/${code}/index`, { instId, taskId, key, flag: 'APPROVE' })
  await tap(button)
  await tap('取消')
  expect(requests('completeTask')).toEqual([])
  await tap(button)
  await tap('确定')
  if (button === '隐患关闭') {
    await see('请确认是否要关闭当前隐患？')
    await tap('确定')
  }
  await see('流程审批成功')
  expect(requests('completeTask')).toHaveLength(1)
})

test('nobody is asked while a part of it may still come', async () => {
  await openApp('', { as: 'manager' })
  reply('getEventSurvey', refusal('系统繁忙'))
  const arrive = delay('getEventFill')
  const { instId } = instances.find(({ busKey }) => busKey === accidents[1]!.id)!
  const { taskId, nodeKey: key } = openTasksOf({ account: 'manager' }).find(task => task.instId === instId)!
  await openPage(`pages/subsystem/bms-performance/bpm/${accidentProcess}/index`, { instId, taskId, key, flag: 'APPROVE' })
  await tap('批准')
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(questions).toEqual([])
  arrive()
  await see('请先查看审批信息')
  await tap('批准')
  await see('看不到审批信息，仍要继续吗？')
  expect(requests('completeTask')).toEqual([])
})

test('who has to sign what never comes reads why he can’t, though the page says so, too', async () => {
  await openApp('', { as: 'manager' })
  reply('queryExecutePlanId', deleted)
  const code = 'Process_93846208117285'
  const { instId, taskId } = openTasksOf({ account: 'manager' })
    .find(task => instanceOf(task.instId)!.code === code)!
  await openPage(`pages/subsystem/bms-performance/bpm/${code}/index`, { instId, taskId, flag: 'APPROVE' })
  await tap('批准')
  await tap('确定')
  await until(() => dialogs.message, 'he is told')
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(dialogs.message?.lines).toEqual(['该检查计划不存在或已被删除'])
})

test('so is who answers a copy of it', async () => {
  await openApp('', { as: 'manager' })
  reply('getBaseInfo', deleted)
  const { code, instId } = instances.find(({ code }) => code === 'Process_6495122196148')!
  copyTo(instanceOf(instId)!, ['manager'], accounts[0]!)
  await openPage(`pages/subsystem/bms-performance/bpm/${code}/index`, { instId, flag: 'COPY' })
  await tap('提交')
  await see('该检查不存在或已被删除')
  await tap('确定')
  await see('流程回复成功')
})

/** A punishment is between the plaza and who is punished: its page takes no answers. */
const answered = Object.keys(matters)
  .filter(code => matters[code]!.processType === '1' && code !== 'Process_49117044873464')
test.for(answered)('a copy of %s can be answered', async code => {
  await openApp('', { as: 'manager' })
  const instance = instances.find(one => one.code === code)!
  copyTo(instance, ['manager'], accounts[0]!)
  await openPage(`pages/subsystem/bms-performance/bpm/${code}/index`, { instId: instance.instId, flag: 'COPY' })
  await type('请填写您的审批意见...', '已了解')
  await tap('提交')
  await see('流程回复成功')
  expect(requests('replyCc')[0]!.body).toMatchObject({ replyContent: '已了解' })
})
