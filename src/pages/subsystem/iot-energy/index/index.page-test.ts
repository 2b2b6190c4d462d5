import { expect, test } from 'vitest'
import { alarms } from '@demo/energy-alarms'
import { projectsOf } from '@demo/energy'
import { accounts } from '@demo/people'
import { openPage, storage } from '@/runtime'
import { toDate } from '@/utils/dates'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../../tests/app'
import { readItems, readSeries } from './board'

const route = 'pages/subsystem/iot-energy/index/index'
const [plaza, second] = projectsOf(accounts.find(({ account }) => account === 'manager')!)
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>
const count = (state: string) => Number(
  [...document.querySelectorAll('[role=tab]')].find(({ textContent }) => textContent.trim().startsWith(state))
    ?.querySelector('b')?.textContent,
)

test('the board follows the project, and its days agree with the analysis of an item', async () => {
  await openApp(route, { as: 'manager' })
  await see('尚未选择项目')
  expect(requests('board/getOrgEnergyInfo')).toHaveLength(0)
  await tap('切换用户组')
  await tap('选择云澜广场')
  await tap('确认')
  await see('云澜广场-第')
  expect(body('getAnalysisEnergyInfo')).toMatchObject({ orgId: plaza!.projectId, timeType: 4 })
  await tap('按日')
  await until(() => requests('getEnergyItemSort').length === 2, 'the items are asked for by day')
  const { timeFrom, timeTo, timeType } = body('getEnergyItemSort')
  expect(timeType).toBe(2)
  // The same month as the item analysis asks for it.
  const ask = async <Data>(path: string, sent: object) => {
    const answer = await fetch(`/api/energy-app-manage/app/${path}`, {
      method: 'POST', body: JSON.stringify(sent),
      headers: { 'content-type': 'application/json', authorization: `Bearer ${storage.get<string>('$token')}` },
    })
    return ((await answer.json()) as { data: Data }).data
  }
  const { dataList } =
    await ask<{ dataList: { name: string; realData: number }[] }>('board/getEnergyItemSort', body('getEnergyItemSort'))
  const { datasForTotal } = await ask<{ datasForTotal: { totalEnergy: number } }>('energyAnalysis/getItemEnergy', {
    orgId: plaza!.projectId, itemId: 'E1', density: 1, timeFrom, timeTo,
  })
  expect(dataList.find(({ name }) => name === '大商业公区')!.realData).toBe(datasForTotal.totalEnergy)

  breakNetwork('getEnergyRatioSort')
  await tap('切换用户组')
  await tap('选择星汇广场')
  await tap('确认')
  await see('加载失败，请检查网络后重试')
  await seeNot('云澜广场-第')
  expect(body('getOrgEnergyInfo')).toMatchObject({ orgId: second!.projectId })
})

test('an alarm leaves the open ones once it is confirmed, also on the board', async () => {
  await openApp('', { as: 'manager' })
  storage.set('energyUserProjectData', plaza)
  await openPage(route)
  await tap('更多')
  await until(() => count('未修复') > 30, 'the open alarms are counted')
  expect(requests('queryTemperatureAlarm').at(-1)!.query).toMatchObject({
    orgId: plaza!.projectId, alarmType: '0', childrenAlarmType: '1', pageIndex: '1', pageSize: '30', state: '1',
  })
  const before = count('未修复')
  const repaired = count('已修复')
  const newest = alarms.find(({ plazaId, childType }) => plazaId === plaza!.projectId && childType === '1')!
  const refusal = { code: 500, success: false, message: '该报警已处理或已过期' }
  await tap(newest.warningTimeFrom)
  reply('updateStatus', refusal)
  await tap('确定')
  await see('该报警已处理或已过期')
  await see(newest.warningTimeFrom)
  reply('updateStatus', () => undefined)
  await tap(newest.warningTimeFrom)
  await tap('确定')
  await see('已修复！')
  expect(body('updateStatus')).toEqual({ alarmType: '0', keyId: newest.keyId })
  await until(() => count('未修复') === before - 1 && count('已修复') === repaired + 1, 'both counts have moved')
  await seeNot(newest.warningTimeFrom)
  await tap('已修复')
  await see(newest.warningTimeFrom)
  await tap('首页')
  await see('未修复报警')
  await seeNot(newest.warningTimeFrom)

  await tap('报警')
  await tap('报警大类')
  await tap('能耗异常报警')
  await see('夜景照明本月用电已超过计划进度')
  expect(requests('queryTemperatureAlarmNumber').at(-1)!.query)
    .toMatchObject({ alarmType: '1', childrenAlarmType: '0' })
  await tap('日期')
  await tap('清空日期')
  await see('日期不完整！')
})

test('at first the types of a category stand as they come, then with all of them before them', async () => {
  await openApp('', { as: 'manager' })
  reply('getAlarmTypeHierarchy', { code: 200, success: true, data: ['7', '8'].map(value => (
    { name: `大类${value}`, value, children: [{ label: '甲', value: `${value}1` }] }
  )) })
  await openPage(route, { key: 'alarm' })
  const type = () => requests('queryTemperatureAlarm').at(-1)?.query.childrenAlarmType
  await until(() => type() === '71', 'its first type is asked for')
  for (const value of ['8', '7']) {
    await tap('报警大类')
    await tap(`大类${value}`)
    await until(() => requests('queryTemperatureAlarm').at(-1)!.query.alarmType === value, 'the other is asked for')
    expect(type()).toBe('0')
  }
})

test('a late answer about the categories changes nothing that belongs to the newest', async () => {
  await openApp('', { as: 'manager' })
  storage.set('energyUserProjectData', plaza)
  const arrivals: ((value: string) => void)[] = []
  reply('getAlarmTypeHierarchy', () => new Promise<object>(resolve => arrivals.push(
    value => resolve({ code: 200, success: true, data: [{ name: `大类${value}`, value }] }),
  )))
  await openPage(route, { key: 'alarm' })
  await tap('切换用户组')
  await tap('选择星汇广场')
  await tap('确认')
  await until(() => arrivals.length === 2, 'both are asked for')
  arrivals[1]!('8')
  await see('大类8')
  arrivals[0]!('7')
  await new Promise(resolve => setTimeout(resolve, 100))
  await see('大类8')
  expect(requests('queryTemperatureAlarm').map(({ query }) => query.alarmType)).toEqual(['8'])
})

test('alarms without their categories are asked for again', async () => {
  await openApp('', { as: 'manager' })
  reply('getAlarmTypeHierarchy', { code: 200, success: true, data: [] })
  await openPage(route, { key: 'alarm' })
  await see('获取报警信息枚举失败！')
  reply('getAlarmTypeHierarchy', () => undefined)
  await tap('重新加载')
  await see('暂无数据')
  expect(requests('queryTemperatureAlarm').at(-1)!.query.orgId).toBe('')
})

test('no count stands for another category, and an alarm with a number for its state can be repaired', async () => {
  await openApp('', { as: 'manager' })
  storage.set('energyUserProjectData', plaza)
  reply('queryTemperatureAlarm', { code: 200, success: true, data: { records: [
    { keyId: '7', redPos: '机房过热', alarmStatus: 1, warningTimeFrom: null },
  ] } })
  await openPage(route, { key: 'alarm' })
  await until(() => count('未修复') > 0, 'the open alarms are counted')
  await tap('机房过热')
  await tap('确定')
  await until(() => requests('updateStatus').length, 'it is repaired')
  breakNetwork('queryTemperatureAlarmNumber')
  await tap('报警大类')
  await tap('能耗异常报警')
  await until(() => Number.isNaN(count('未修复')), 'the old counts are gone')
})

test('each kind of reports is counted for its own year; one that fails has no number', async () => {
  await openApp('', { as: 'manager' })
  storage.set('energyUserProjectId', plaza!.projectId)
  let arrive = () => {}
  const counted = new Promise<void>(resolve => (arrive = resolve))
  reply('countReport', async ({ query: { reportType } }) => {
    await counted
    if (reportType === '1') throw new TypeError('Failed to fetch')
    return Response.json({ code: 200, success: true, data: reportType === '0' ? 99 : 0 })
  })
  await openPage(route, { key: 'report' })
  const badge = (title: string) => find(title)?.querySelector('i')?.textContent
  await see('年度报表')
  expect(badge('年度报表')).toBeUndefined()
  arrive()
  await see('99+')
  await until(() => badge('年度报表') === '0' && badge('季度报表') === '', 'a count of none, and none')
  const year = toDate().year()
  const asked = (of: number, reportType: string) =>
    ({ orgId: plaza!.projectId, startTime: `${of}-01-01 00:00:00`, endTime: `${of}-12-31 23:59:59`, reportType })
  expect(requests('countReport').slice(0, 3).map(({ query }) => query))
    .toEqual([asked(year, '0'), asked(year, '1'), asked(year - 1, '2')])
})

test('what replies lack is neither a wrong number nor a code', async () => {
  await openApp('', { as: 'manager' })
  storage.set('energyUserProjectData', plaza)
  reply('getEnergyRatioSort', { code: 200, success: true, data: { dataList: [{ name: '云澜广场', self: true }] } })
  reply('getAlarmTypeHierarchy', { code: 200, success: true, data: [{ name: '温度异常报警', value: '0' }] })
  await openPage(route)
  await see('云澜广场-第1名')
  await seeNot('NaN%')
  await tap('更多')
  await until(() => document.querySelector('[aria-label=报警类型]')?.textContent.trim() === '无', 'there are no types')
})

test('one large value changes the unit of a chart; each column of the items has its own', () => {
  const rows = [{ time: '2025-03-01 00:00:00', realData: 950, planData: 1200 }, { currentPlanData: 10_000 }]
  expect(readSeries(rows.slice(0, 1), 'month')).toEqual({
    unit: 'kWh', rows: [{ label: '03月', real: '950.00', plan: '1200.00', ratio: 0 }],
  })
  expect(readSeries(rows, 'day').unit).toBe('万kWh')
  const item = (realData: number, planData: number) => ({ name: '', realData, planData, radio: 33.333 })
  const units = (...items: ReturnType<typeof item>[]) => Object.values(readItems(items).units)
  expect(readItems([item(12_000, 5000), item(800, 9000)]).rows).toMatchObject([
    { real: 1.2, plan: '5000.00', ratio: 33.33 }, { real: 0.08, plan: '9000.00' },
  ])
  expect(units(item(800, 12_000))).toEqual(['kWh', '万kWh'])
  expect(units(item(800, 900))).toEqual(['kWh', 'kWh'])
  expect(units(item(10_000, 10_000))).toEqual(['万kWh', '万kWh'])
})
