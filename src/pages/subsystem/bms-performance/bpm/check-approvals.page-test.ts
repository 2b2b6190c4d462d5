import { beforeEach, expect, test } from 'vitest'
import { neglects, results } from '@demo/check-results'
import { punishments } from '@demo/punishments'
import { checkPlanById, checkPlans, contentsOf, dangersOf } from '@demo/security-checks'
import { desk } from '@demo/soon'
import { instances, openTasksOf, tasks } from '@demo/workflow'
import { securityCheckApi } from '@/api/service/security-check'
import { openPage, relaunch } from '@/runtime'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, signInAs, tap, until,
} from '../../../../../tests/app'
import { signByHand } from '../../../../../tests/sign'

const codes = { list: '93846208117285', report: '39437277988844', neglect: '6495122196148', missed: '6495122196149' }
const pageOf = (step: keyof typeof codes, page = 'index') =>
  `pages/subsystem/bms-performance/bpm/Process_${codes[step]}/${page}`
/** The latest instance of a step's process, by its record. */
const instanceOf = (step: keyof typeof codes, busKey: string) =>
  instances.findLast(one => one.code === `Process_${codes[step]}` && one.busKey === busKey)!
async function open(step: keyof typeof codes, busKey: string, flag = 'APPROVE') {
  const { instId } = instanceOf(step, busKey)
  const { taskId, nodeKey: key } = tasks.findLast(task => task.instId === instId)!
  await openPage(pageOf(step), { instId, taskId, key, flag })
  await see('基本信息')
}
const resultOf = (name: string) => results.find(({ planId }) => checkPlanById(planId)!.checkPlanName === name)!
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>
const home = () => relaunch('pages/main-platform/tabBar/main')

beforeEach(() => openApp('', { as: 'manager' }))

test('a list of dangers is signed, then approved; its report and its punishments follow', async () => {
  const result = resultOf('上月安全大检查')
  const found = dangersOf(result.planId)
  await open('list', result.id)
  await see('11月份检查·安全隐患清单确认')
  await see(found[0]!.riskDescribe)
  await tap('按部位分类')
  await see(found[0]!.positionType)
  await tap('批准')
  await see('请完成电签并提交后再审批！')
  breakNetwork('saveSignPic')
  await signByHand()
  await see('可能已经提交')
  await tap('批准')
  await see('请完成电签并提交后再审批！')
  reply('saveSignPic', () => undefined)
  await tap('重新提交电签')
  await see('电签提交成功！')
  const { params } = body('saveSignPic') as { params: Record<string, string> }
  expect(params).toEqual({
    id: result.id, pkId: expect.any(String), userId: '1600000000000000002', confirmFile: expect.any(String),
  })
  expect(Object.keys((JSON.parse(params.confirmFile!) as object[])[0]!)).toEqual([
    'fileId', 'fileName', 'createTime', 'createUser',
  ])
  await tap('批准')
  await see('流程审批成功')

  await home()
  await open('report', result.id)
  await see(`【${found.length}】项一般隐患`)
  await see(found[1]!.riskAddressCode)
  await tap('折叠隐患清单表格')
  await seeNot(found[1]!.riskAddressCode)

  await home()
  const neglect = neglects.at(-1)!
  await open('neglect', neglect.id)
  await see('11月份检查·处罚确认')
  const [problem] = found.filter(({ id }) => neglect.dangerIds.includes(id))
  await see(problem!.riskDescribe)
  await tap('批准')
  await see('流程审批成功')
  expect(punishments[0]!.mergeList[0]!.punishEvent).toContain(problem!.riskTail.split('/').at(-1))
  expect(openTasksOf({ account: 'worker' }).some(({ instId }) => instId === punishments[0]!.instId)).toBe(true)
})

test('of two approvers the second must sign, too; a refusal needs no signature', async () => {
  const result = resultOf('餐饮后厨燃气专项检查')
  result.confirmFile = '[{"fileId":"signature-1","createUser":"林晓岚"}]'
  await open('list', result.id)
  await see('电签人：林晓岚')
  await tap('批准')
  await see('请完成电签并提交后再审批！')
  await tap('驳回')
  await see('流程审批成功')

  await signInAs('worker')
  await open('list', result.id, 'DETIAL')
  await see('电签人：林晓岚')
  expect(find('请点击进行电签')).toBeUndefined()
})

test('who has signed before, and has read the dangers in one order, waits for nothing else', async () => {
  const result = resultOf('餐饮后厨燃气专项检查')
  result.managerConfirmFile = '[{"fileId":"signature-2","createUser":"林晓岚"}]'
  const arrive = delay('checkPlanExecuteReport/queryExecute')
  delay('getCheckListByPlanId')
  await open('list', result.id)
  await see('审批意见')
  await tap('按部位分类')
  await tap('批准')
  arrive()
  await see('流程审批成功')
})

test('a missed danger is read on both pages of its process; without a check nothing more is asked', async () => {
  const missed = neglects.find(({ isMissed }) => isMissed)!
  const { instId } = instanceOf('missed', missed.id)
  await openPage(pageOf('missed', 'default'), { instId, flag: 'DETIAL' })
  await see('11月份检查·处罚确认 (应发现未发现隐患问题)')
  await until(() => find('履职不到位'), 'the danger is shown')
  await home()
  reply('getConfirmBaseInfo', { code: 200, success: true, data: null })
  const asked = requests('safetyCheckItemConfirm/get').length
  await openPage(pageOf('missed'), { instId, flag: 'DETIAL' })
  await see('该检查不存在或已被删除')
  expect(requests('safetyCheckItemConfirm/get')).toHaveLength(asked)
})

test('the last mark of a plan ends its check, and brings its dangers to who signs for them', async () => {
  await signInAs('worker')
  const plan = checkPlans.find(({ checkPlanName }) => checkPlanName === '疏散通道专项检查')!
  const { id, checkNum, checkLocationRecords } = contentsOf(plan.id).at(-1)!
  desk.seconds = 0
  await securityCheckApi.saveDangerContent([{ id, checkLocationRecords, checkProcess: `${checkNum}/${checkNum}` }])
  const result = await until(() => results.find(({ planId }) => planId === plan.id), 'the desk has ended it')
  expect(plan.executeCheckStatus).toBe('ywc')
  await signInAs('manager')
  await open('list', result.id)
  await see(dangersOf(plan.id)[0]!.riskDescribe)
})
