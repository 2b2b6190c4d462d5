import { expect, test } from 'vitest'
import { tests } from '@demo/maintenance'
import { desk } from '@demo/soon'
import { minutesAfter, monthsAgo, timeText } from '@demo/time'
import { appInFront, openPage, pageStack } from '@/runtime'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'
import { isOnTop, pickMoment } from '../../../../../tests/moment'

const area = 'pages/subsystem/iot-facility/maintenance'
const [own, other] = ['云澜广场购物中心', '云澜广场办公楼']
const buildingId = '170001'
const bodies = (request: string) => requests(request).map(({ body }) => body)

/** What the user reads of each booked test of a building: its state, and the buttons. */
const statesIn = (name: string) => [...find(name)!.closest('article')!.querySelectorAll('section')].map(section => [
  section.querySelector('i')?.textContent ?? '',
  ...[...section.querySelectorAll(':scope > div:last-child button')].map(button => button.textContent.trim()),
].join(' '))

const appointmentStates = [
  '审核已通过 结束 进入测试', '审核已通过 结束 退出测试', '审核已通过 结束 进入测试', '审核已通过 结束', '待审核', '审核未通过', '审核已失效',
  '审核已结束', '',
]
test.each([
  ['wb-test', {}, appointmentStates],
  ['linkage', { scheduling: '3' }, appointmentStates],
  ['check-mode', {}, [
    '已通过 结束 进入测试', '已通过 结束', '已通过（未到时间） 结束', '未审批', '待审核', '审核未通过', '已过期 结束', '已结束', '',
  ]],
])('%s: each state has its words and its buttons', async (page, query, expected) => {
  await openApp(`${area}/${page}`, { as: 'manager', query })
  await see(other)
  if (page === 'linkage') await tap(`展开${other}`)
  expect(await until(() => statesIn(other).length > 1 && statesIn(other), 'the tests are shown')).toEqual(expected)
})

test('a linkage test is refused, corrected, approved, entered, left and ended, and takes its time', async () => {
  desk.seconds = 0
  await openApp(`${area}/linkage`, { as: '13900000000', query: { scheduling: '2' } })
  await see('剩余 12:00:00')
  reply('getTimeLimit', { code: 200, success: true, data: null })
  await tap('去预约')
  await isOnTop('link-temporary')
  await see('提示')
  expect(find('请选择提示'), 'what nobody can choose').toBeUndefined()
  await tap('提交')
  await see('请补充完整申请表')
  const now = timeText()
  expect(await pickMoment('开始时间', now)).toBe('linkTemporaryTimeStart')
  await pickMoment('结束时间', minutesAfter(now, -60))
  await tap('测试范围')
  await tap('提交') // with nothing ticked, which counts as filled
  await tap('提交')
  await see('结束时间不能早于开始时间')
  await see(now)
  expect(await pickMoment('结束时间', minutesAfter(now, 90))).toBe('linkTemporaryTimeEnd')
  await tap('提交')
  await see('请选择测试范围')
  await tap('测试范围')
  await tap('消火栓系统')
  await tap('火灾报警系统')
  await tap('提交')
  await see('消火栓系统,火灾报警系统')
  await tap('提交')
  await see('提交成功')
  const application = {
    buildingId, effectiveTime: monthsAgo(), endDate: minutesAfter(now, 90), fireproofSysIdList: [69, 66],
    scheduling: '2',
    startDate: now,
  }
  expect(bodies('insertTestApply').slice(-2)).toEqual([{ ...application, fireproofSysIdList: [] }, application])

  await isOnTop('linkage')
  await see('90分钟')
  await type('搜索', own)
  await see('剩余 10:30:00')
  for (const [button, confirmed, state] of [['进入测试', '进入测试', 2], ['退出测试', '确认退出', 3], ['结束', '确认退出', 4]] as const) {
    await tap(button)
    await tap(confirmed)
    await until(() => tests[0]!.run === state, `${button} has arrived`)
    await seeNot(confirmed === button ? '取消操作' : '取消退出')
  }
  await see('审核已结束')
  await see('剩余 10:30:00')
  await see('可预约新的联动测试计划')
  expect(bodies('updateStatus')).toEqual([2, 3, 4].map(maintenanceStart => ({ id: tests[0]!.id, maintenanceStart })))
})

test('a new check on the spot closes the one that was never ended; its detail counts the tested points', async () => {
  desk.seconds = 0
  await openApp(`${area}/check-mode`, { as: '13900000000' })
  const former = tests.find(({ kind, month }) => kind === 'site' && month === monthsAgo(1))!
  await tap('去预约')
  await isOnTop('check-mode-temporary')
  const now = timeText()
  expect(await pickMoment('开始时间', now)).toBe('checkModeTemporaryTimeStart')
  await tap('提交')
  await see('请补充完整申请表')
  expect(await pickMoment('结束时间', minutesAfter(now, 60))).toBe('checkModeTemporaryTimeEnd')
  await tap('测试模式')
  await tap('全覆盖模式')
  const notice = '是否确认开启此门店的全覆盖模式，此操作会强制关闭您此前申请的，请慎重选择！'
  await tap('提交')
  await see(notice)
  await tap('取消')
  expect(requests('wbCheckApply/apply')).toHaveLength(0)
  await tap('提交')
  await see(notice)
  const answer = delay('getWbCheckApplyPage')
  await tap('确定')
  await isOnTop('check-mode')
  await until(() => find(own)?.closest('[inert]'), 'the list is known to be of before')
  answer()
  expect(bodies('wbCheckApply/apply')).toEqual([{
    buildingId, buildingName: own, effectiveTime: `${monthsAgo()}-01 00:00:00`, endTime: minutesAfter(now, 60),
    modeType: '2',
    startTime: now,
  }])
  expect(former.run).toBe(4)

  await see('进入测试')
  await type('搜索', own)
  await until(() => JSON.stringify(bodies('getWbCheckApplyPage').at(-1)).includes(own), 'the search has begun')
  await tap('进入测试')
  await see('正在进入检查测试模式')
  const count = requests('getWbCheckApplyPage').length
  const arrive = delay('getWbCheckApplyPage')
  appInFront(false)
  appInFront(true)
  await until(() => requests('getWbCheckApplyPage').length > count, 'a list is on its way that says what was')
  await tap('进入测试')
  await until(() => requests('getWbCheckApplyPage').length > count + 1, 'it is asked for again')
  arrive()
  expect(tests[0]!.run).toBe(2)
  await until(() => !find('结束')!.closest('[inert]'), 'it has come')
  tests[0]!.done = 5
  const [before] = requests('getWbCheckApplyPage').slice(-1)
  await tap('结束')
  await tap('确认退出')
  await see('已结束')
  expect(requests('getWbCheckApplyPage').at(-1)).toBe(before) // the entry changes by itself
  expect(bodies('wbCheckApply/updateStatus')).toEqual([1, 2].map(checkStatus => ({ id: tests[0]!.id, checkStatus })))
  await tap('已结束')
  const total = () => find('总计已测试')?.textContent.replace(/\s/g, '')
  await until(() => total() === '总计已测试5个点位', 'the tested points are counted')
  expect(pageStack().at(-1)!.query.maintenanceStart).toBe('4')
})

test('without the buildings no plans load; booking needs time that is left, and this month', async () => {
  await openApp('', { as: '13900000000' })
  breakNetwork('appFistPageBuildingList')
  await openPage(`${area}/linkage`, { scheduling: '3' })
  await see('重新加载')
  expect(requests('getAppTestPlanPage')).toHaveLength(0)
  reply('appFistPageBuildingList', () => undefined)
  const answer = (time: string, appointmentApplyVoList?: object[]) => reply('getAppTestPlanPage', {
    code: 200, success: true, data: { data: [{ buildingId, buildingName: own, time, appointmentApplyVoList }] },
  })
  answer('0:00:00')
  await tap('重新加载')
  await tap('去预约')
  await see('预约时间已用尽')

  answer('0:30')
  const month = Number(monthsAgo().slice(5))
  await tap(monthsAgo())
  await tap(`${String(month === 1 ? 2 : month - 1).padStart(2, '0')}月`)
  await tap('确定')
  await seeNot(monthsAgo())
  await tap('去预约')
  await see('只可预约当月计划')

  answer('0:30', [{ id: '1' }, { id: '2', applicationStatus: '2', maintenanceStart: '1' }])
  await type('搜索', '云')
  await see('进入测试') // what has no start has begun
  await tap('待审核')
  await see('该计划还未通过审核')

  const [startTime, endTime] = [-9, 9].map(minutes => minutesAfter(timeText(), minutes))
  const check = { id: '3', applyStatus: '1', checkStatus: '0', startTime, endTime }
  reply('getWbCheckApplyPage', {
    code: 200, success: true, data: { data: [{ buildingId, buildingName: own, wbCheckApplyVoList: [check] }] },
  })
  await openPage(`${area}/check-mode`)
  await see('进入测试')
})
