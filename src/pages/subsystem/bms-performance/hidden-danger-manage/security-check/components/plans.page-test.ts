import { beforeEach, expect, test } from 'vitest'
import { plazas } from '@demo/organisation'
import { checkPlans, type CheckPlan } from '@demo/security-checks'
import { openTasksOf } from '@demo/workflow'
import { goBack, openPage, pageStack, storage } from '@/runtime'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../../tests/app'
import { securityChecks } from '../plans'

const route = (page: string) => `${securityChecks}/${page}`
const planNamed = (name: string): CheckPlan => checkPlans.find(({ checkPlanName }) => checkPlanName === name)!
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>
const at = (page: string) => until(() => pageStack().at(-1)!.route === route(page), `${page} is on top`)
const walk = async (...texts: string[]) => {
  for (const text of texts) await tap(text)
}
const isLocked = () => find('提交')!.closest('button')!.disabled

beforeEach(() => openApp('', { as: 'worker' }))

test('an inspector confirms his plan, and finds it among those that run', async () => {
  const plan = planNamed('周末客流高峰安全检查')
  await openPage(route('my-check'))
  await walk(plan.checkPlanName, '确认计划')
  await until(() => find('提交') && !isLocked(), 'his only unit has been let through')
  await tap('提交')
  await see('请填写确认意见')
  await type('请输入提交确认意见', '按计划执行')
  breakNetwork('getExecutePlan')
  await tap('提交')
  await at('check-plan-waiting-confirm')
  await see('显示的可能不是最新')
  expect(find('确认计划')!.closest('[inert]')).not.toBeNull()
  reply('getExecutePlan', () => undefined)
  await tap('重新加载')
  await see('执行检查中')
  expect(body('updateExecutePlan')).toEqual({
    id: plan.id, executeTimeStart: plan.inspectedTimeSlotStart, executeTimeEnd: plan.inspectedTimeSlotEnd,
    adjustInstructions: '按计划执行', dangerUnit: plan.plaza, dangerUnitName: '云澜广场',
  })
  expect(find('确认计划')).toBeUndefined()
  history.back()
  await tap('执行中')
  await see(plan.checkPlanName)
})

test('people taken out of the picker leave a plan that is confirmed, and stay in one that is to change', async () => {
  const plan = planNamed('云澜广场第二季度安全大检查')
  await signInAs('manager')
  await openPage(route('check-plan-waiting-confirm'), { planId: plan.id })
  const takeOut = () => walk('参与人', '移除陈大勇', '确定')
  await tap('申请变更')
  await takeOut()
  await see('陈大勇')
  await tap('返回')
  await tap('确认计划')
  await takeOut()
  await see('请选择参与人')
  await type('请输入提交确认意见', '按计划执行')
  await until(() => !isLocked(), 'his only unit has been let through')
  await tap('提交')
  await until(() => plan.executeCheckStatus === 'zxz', 'the plan is confirmed')
  expect(Object.keys(body('updateExecutePlan'))).not.toContain('participant')
  expect(plan.participant).toBe('')
})

test('only the unit that the server has let through opens the form', async () => {
  await signInAs('admin')
  await openPage(route('check-plan-waiting-confirm'), { planId: planNamed('华东大区消防设施抽查').id })
  await tap('确认计划')
  await see('请选择隐患填报单位')
  expect(isLocked()).toBe(true)
  await walk('隐患填报单位', '商管集团')
  await see('校验填报单位不符合要求，请重选！')
  breakNetwork('checkFillUnit')
  await walk('隐患填报单位', '安全监督管理中心')
  await see('填报单位校验失败，点击重试')
  expect(isLocked()).toBe(true)
  reply('checkFillUnit', () => undefined)
  await tap('填报单位校验失败，点击重试')
  await until(() => !isLocked(), 'the form is open')
  await tap('组织组件选择')
  await until(isLocked, 'no unit is chosen there')
})

/** Fills in what both applications ask for; the open step then stands on the page of the plan. */
async function applyTo(reason: string) {
  await type(reason, '人员冲突')
  await walk('审批人', '华东大区', '上海城市公司', '云澜广场', '安全管理部', '林晓岚', '提交表单')
  await see('未审批')
}
async function decide(button: string) {
  await signInAs('manager')
  const { taskId, instId } = openTasksOf({ account: 'manager' }).at(-1)!
  await openPage('pages/main-platform/module/bpm/bpmApproveJson', { taskId, instId, flag: 'APPROVE' })
  await see('人员冲突')
  await tap(button)
  await see('流程审批成功')
  await signInAs('worker')
}
const approver = { approvedBy: '1600000000000000002', approvedByName: '[{"id":"1600000000000000002","name":"林晓岚"}]' }

test('a refused cancellation leaves the plan as it was', async () => {
  const plan = planNamed('周末客流高峰安全检查')
  plan.checkPlanName = '出勤率100%专项检查'
  const before = { ...plan }
  const openPlan = () => openPage(route('check-plan-waiting-confirm'), { planId: plan.id })
  await openPlan()
  await walk('撤销计划', '提交表单')
  await see('请输入完整信息')
  await see(plan.checkPlanName)
  await applyTo('请输入撤销说明')
  await see('计划撤销中')
  expect(find('申请变更')).toBeUndefined()
  expect(body('cancleExecutePlan')).toEqual({
    id: plan.id, inspectedWay: 'onSite', checkedUnit: plan.plaza, checkedUnitName: '云澜广场', adjustInstructions: '人员冲突',
    ...approver,
  })
  await decide('驳回')
  await openPlan()
  await see('计划待确定')
  expect(plan).toEqual(before)
})

test('an application from a waiting plan starts with its planned dates, and is not left by mistake', async () => {
  const plan = planNamed('周末客流高峰安全检查')
  const { id: _, ...record } = { ...plan, executeTimeStart: '2020-01-01', executeTimeEnd: '2020-01-02' }
  reply('getExecutePlan', { code: 200, success: true, data: record })
  await openPage(route('check-plan-waiting-confirm'), { planId: plan.id })
  await walk('申请变更', '检查物业', '商管集团', '华东大区', '上海城市公司', '选择星汇广场', '确定(1)', '返回')
  await see('填写的内容尚未保存，确定离开吗？')
  await tap('留下')
  await applyTo('请输入申请变更说明')
  const { id: plaza } = plazas().find(({ name }) => name === '星汇广场')!
  expect(body('applyUpdateExecutePlan')).toMatchObject({
    id: plan.id, checkedUnit: plaza, checkedUnitName: '星汇广场', plaza, plazaName: '星汇广场',
    inspectedTimeSlotStart: plan.inspectedTimeSlotStart, inspectedTimeSlotEnd: plan.inspectedTimeSlotEnd,
  })
})

test('a running plan gets other dates once the approver agrees, and keeps who has joined since', async () => {
  const plan = planNamed('设备机房远程检查')
  Object.assign(plan, { participant: '7', participantName: '甲' })
  const day = plan.executeTimeStart!
  async function openPlan() {
    await openPage(route('my-check'))
    await walk('执行中', plan.checkPlanName, '检查基础信息')
  }
  await openPlan()
  await walk('申请变更', '检查结束日期')
  // No other bound than the new start.
  const firstDay = () => document.querySelector<HTMLElement>('[role=gridcell]:not([class*=disabled])')
  await until(firstDay, 'the calendar is open')
  firstDay()!.click()
  await tap('确定')
  const people = { participant: '7,8', participantName: '甲,刚加入的同事' }
  Object.assign(plan, people)
  await applyTo('请输入申请变更说明')
  expect(body('applyUpdateExecutePlan')).toEqual({
    ...people,
    id: plan.id, inspectedWay: 'remote', checkedUnit: plan.plaza, checkedUnitName: '云澜广场', plaza: plan.plaza,
    plazaName: '云澜广场', inspectedTimeSlotStart: day, inspectedTimeSlotEnd: day, adjustInstructions: '人员冲突', ...approver,
  })
  await decide('批准')
  await openPlan()
  await see('申请变更')
  expect(plan).toMatchObject({ inspectedTimeSlotEnd: day, executeTimeEnd: day, executeCheckStatus: 'zxz' })
})

test('an administrator goes down to the plans of a plaza, joins one, and is back at his own in one step', async () => {
  await signInAs('admin')
  await openPage(route('my-check'))
  await tap('全部检查')
  await see('进行中：')
  await walk('华东大区', '上海城市公司', '星汇广场')
  await tap('检查中')
  await at('check-list')
  expect(storage.get('$ExecutePlan')).toMatchObject({ regionName: '华东大区', cityName: '上海城市公司' })
  await goBack()
  await tap('参与检查')
  const plan = checkPlans.findLast(({ plazaName, executeCheckStatus }) =>
    plazaName === '星汇广场' && executeCheckStatus === 'zxz')!
  await see(`安全检查计划: ${plan.checkPlanName}-星汇广场, 是否参与？`)
  Object.assign(plan, { participant: '8', participantName: '刚加入的同事' })
  breakNetwork('updateExecutePlan')
  await tap('参与')
  await see('可能已经提交')
  reply('updateExecutePlan', () => undefined)
  await seeNot('可能已经提交')
  await tap('参与')
  await see('已参与')
  expect([plan.participant, plan.participantName]).toEqual(['8,1600000000000000001', '刚加入的同事,周明远'])
  await tap('我的检查')
  await at('my-check')
  expect(pageStack()).toHaveLength(2)
})

test('regions stand in their order, those without one first', async () => {
  const units = ['北区公司', '东区公司', '海外公司'].map((unitName, unit) => ({
    unit: `${unit}`, unitName, doingNum: 1, doneNum: 0,
  }))
  reply('allCheckPlan', { code: 200, success: true, data: units })
  await openPage(route('components/AllCheckRegion'))
  await see('北区公司')
  const shown = [...document.querySelectorAll('b')].map(({ textContent }) => textContent)
  expect(shown.filter(text => text.endsWith('公司'))).toEqual(['海外公司', '东区公司', '北区公司'])
  // Nothing lies below to go back to.
  await tap('我的检查')
  await at('my-check')
  expect(pageStack()).toHaveLength(2)
})

test('people leave a plan and join it; a failed save keeps the list', async () => {
  const plan = planNamed('星汇广场节前交叉检查（含地下半覆盖楼层）')
  Object.assign(plan, { participant: '1600000000000000002,7,8', participantName: '林晓岚,甲,刚加入的同事' })
  storage.set('$ExecutePlanInfo', { id: plan.id, participant: '1600000000000000002,7', participantName: '林晓岚' })
  await openPage(route('components/ParticipantUserList'))
  expect(storage.get('$ExecutePlanInfo')).toBe('')
  await tap('删除林晓岚')
  await walk('添加参与人', '移除7')
  await type('请选择', '陈大勇')
  await walk('选择陈大勇', '确定(1)')
  breakNetwork('updateExecutePlan')
  await tap('确认修改')
  await see('可能已经提交')
  reply('updateExecutePlan', () => undefined)
  await seeNot('可能已经提交')
  await tap('确认修改')
  await until(() => pageStack().length === 1, 'the page closes')
  expect(body('updateExecutePlan')).toEqual({
    id: plan.id, participant: '8,1600000000000000003', participantName: '刚加入的同事,陈大勇',
  })
})

test('who takes part without a name still does after an unchanged save', async () => {
  const plan = { id: '1', participant: '7,8', participantName: null }
  storage.set('$ExecutePlanInfo', plan)
  reply('getExecutePlan', { code: 200, success: true, data: plan })
  await openPage(route('components/ParticipantUserList'))
  await tap('确认修改')
  await until(() => requests('updateExecutePlan').length, 'it is sent')
  expect(body('updateExecutePlan')).toEqual({ id: '1', participant: '7,8', participantName: '' })
})
