import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { checkPlans } from '@demo/security-checks'
import { delay, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../../tests/app'
import { goBack, openPage, pageStack, storage } from '@/runtime'
import { securityChecks } from './plans'

const success = (data: unknown) => ({ code: 200, success: true, data })
const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')
const at = (page: string) => until(() => pageStack().at(-1)!.route.endsWith(`/${page}`), `${page} is open`)

test('plans stand by state with their counts, and one that starts later can not be opened', async () => {
  const plans = [
    ['今日开始', day(0)], ['今日九点开始', `${day(0)} 09:00:00`], ['明日开始', day(1)], ['尚无日期', ''],
  ].map(([checkPlanName, executeTimeStart], index) => ({
    id: String(index), pkId: String(index), plaza: '7', plazaName: '云澜广场', checkPlanName, executeTimeStart,
    executeCheckStatus: 'zxz', checkProcess: index ? 'unknown' : '45%', inspectedWay: 'remote',
  }))
  await openApp('', { as: 'worker' })
  reply('getExecutePlansByType', ({ query }) =>
    success(query.planStatus === 'zxz' ? plans : query.planStatus === 'ywc' ? Array(100).fill(plans[0]) : []))
  await openPage(`${securityChecks}/my-check`)
  await see('99+')
  await see('尝试使用下拉刷新!')
  await tap('执行中')
  await see('45%')
  const tagOf = (name: string) => find(name)!.nextElementSibling!.textContent.trim()
  expect(plans.map(({ checkPlanName }) => tagOf(checkPlanName!))).toEqual(['检查中', '未开始', '未开始', '检查中'])
  await tap('明日开始')
  await see('未在检查时间范围')

  await type('请输入你要查询的关键字', '今日')
  expect(find('明日开始')).toBeTruthy()
  await userEvent.keyboard('{Enter}')
  await seeNot('明日开始')
  await tap('今日开始')
  await at('check-list')
  expect(storage.get('$ExecutePlan')).toMatchObject({ id: '0', inspectedWayName: '远程检查' })
})

test('who may see all checks finds the way there, also after a failure', async () => {
  await openApp('', { as: 'admin' })
  reply('checkIsAdmin', new Response('', { status: 500 }))
  await openPage(`${securityChecks}/my-check`)
  await see('未能确认是否可查看全部检查')
  reply('checkIsAdmin', () => undefined)
  await tap('重新加载')
  await tap('全部检查')
  await at('AllCheckRegion')
})

const open = (name: string, addToCheckStatus?: string) => {
  const plan = checkPlans.find(({ checkPlanName }) => checkPlanName.includes(name))!
  storage.set('$ExecutePlan', plan)
  return openPage(`${securityChecks}/check-list`, {
    planId: plan.id, plaza: plan.plaza, plazaName: plan.plazaName, addToCheckStatus,
  })
}

test('the server is asked once which types have positions; what has none is grey and opens all the same', async () => {
  await openApp('', { as: 'worker' })
  await open('云澜广场月度')
  await see('问题数：2')
  expect(requests('getSpaceTypeListV3').length).toBe(7)
  await tap('疏散条件')
  await see('位置 3/8')
  await tap('全部')
  await tap('屋面广告牌')
  await at('check-info')
  await see('提示：无点位信息，可不检查')
  expect(find('扫码签到')).toBeUndefined()
  await goBack()
  await see('检查项数 0/0')
  expect(requests('getSpaceTypeListV3').length).toBe(7)
  await tap('疏散条件')
  await see('位置 3/8')
  await tap('重新检测点位')
  await until(() => requests('getSpaceTypeListV3').length === 8, 'only the type without positions is asked for again')
})

test('other items wait for the types; that the phone is done is told on this page alone', async () => {
  await openApp('', { as: 'worker' })
  let arrive = delay('getPositionByPlanId')
  await open('云澜广场月度')
  await tap('其他项')
  expect(requests('getPositionByPlanId')).toHaveLength(1)
  arrive()
  await at('check-info')
  expect(storage.get('$ExecutePlanPositionList')).toHaveLength(7)

  arrive = delay('getPositionByPlanId', success([{
    id: '1', positionType: '公共区域', positionTypeCode: '2', checkProcess: '3/3', totalProcess: '100%', questionNum: 0,
  }]))
  await goBack()
  await tap('公共区域')
  await at('check-info')
  arrive()
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(find('您已完成手机端检查，请在电脑端进行后续流程操作！')).toBeUndefined()
  await goBack()
  await see('您已完成手机端检查，请在电脑端进行后续流程操作！')
})

test('a remote check offers no sign-in on site, however late its way is known', async () => {
  await openApp('', { as: 'worker' })
  const arrive = delay('safetyCheckDicMaintenance/queryList')
  await open('设备机房远程检查')
  await tap('设备机房', { first: true })
  arrive()
  await at('check-info')
  await see('选择位置')
  expect(find('拍照签到')).toBeUndefined()
})

test('after a failure only the types that have not been answered for are asked again', async () => {
  await openApp('', { as: 'worker' })
  reply('getSpaceTypeListV3', () => (requests('getSpaceTypeListV3').length === 4 ? Response.error() : undefined))
  await open('云澜广场月度')
  await tap('重新加载')
  await see('问题数：2')
  expect(requests('getSpaceTypeListV3').length).toBe(8)
})

test('who does not take part sees the progress, and can join', async () => {
  await openApp('', { as: 'admin' })
  await open('星汇广场节前', '0')
  await tap('设备机房')
  reply('updateExecutePlan', { code: 500, success: false, message: '人数已满' })
  await tap('参与检查')
  await tap('参与')
  await see('人数已满')
  reply('updateExecutePlan', () => undefined)
  await tap('参与')
  await see('执行成功！')
  expect(requests('updateExecutePlan').at(-1)!.body).toMatchObject({
    participant: '1600000000000000002,1600000000000000001', participantName: '林晓岚,周明远',
  })
  await see('其他项')
  await tap('检查基础信息')
  await see('林晓岚,周明远')

  await tap('申请变更')
  await at('PlanChange')
  const params = JSON.parse(pageStack().at(-1)!.query.params!) as Record<string, string>
  expect(Object.keys(params).join()).toBe('planId,select,planTitle,timeSlotStart,timeSlotEnd,executeTimeStart,'
    + 'executeTimeEnd,inspectedType,inspectedWay,checkWay,participant,participantName,executeCheckStatus')
  expect([params.inspectedType, params.inspectedWay]).toEqual(['外部监督检查/总部随机检查', '{"label":"现场检查","value":"onSite"}'])
})
