import { expect, test } from 'vitest'
import { openPage } from '@/runtime'
import { toDate } from '@/utils/dates'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../../tests/app'
import { degreeBounds, powerSeries, ringOption, usageOf } from '../component/overview/charts'
import { fillOf, lightOf } from '../component/overview/temperature'

const route = 'pages/subsystem/iot-mechatronicssd/index/index'
const card = (title: string) => find(title)?.closest('section')?.textContent ?? ''
const ask = async <Data>(path: string, body: object) => {
  const authorization = requests()[0]!.headers.get('authorization')!
  const reply = await fetch(path, {
    method: 'POST', body: JSON.stringify(body), headers: { 'content-type': 'application/json', authorization },
  })
  return ((await reply.json()) as { data: Data }).data
}

test('one plaza has one set of figures, and each card is that of the chosen one', async () => {
  await openApp(route, { as: 'admin' })
  await see('寒冷地区')
  await until(() => card('重要设备开关状态').includes('离心式冷水机组'), 'the devices are counted')
  const types = await ask<{ 名称: string; 统计: { 名称: string; 数量: number }[] }[]>(
    '/iot-mechatronicssd/Pj1101050001/api/pathApi/post', { path: ['基础对象', '设备', 'ACCC1', '设备类型'] },
  )
  const pumps = Object.fromEntries(types.find(({ 名称: name }) => name === '冷冻水泵')!.统计.map(one => [one.名称, one.数量]))
  expect(card('重要设备开关状态')).toContain(`${pumps.运行}/${pumps.总数}冷冻水泵`)

  const [now, month] = [toDate(), toDate().startOf('month')]
  const { dataArray } = await ask<{ dataArray: { realData: number; planData: number }[] }>(
    '/api/energy-app-manage/app/board/getAnalysisEnergyInfo', {
      orgId: '1601000000000000110', timeType: 2, timeFrom: month.format('YYYY-MM-DD HH:mm:ss'),
      timeTo: month.add(1, 'month').format('YYYY-MM-DD HH:mm:ss'),
    },
  )
  const { actualUsageList } = await ask<{ actualUsageList: { powerValue: number; ratedValue: number }[] }>(
    '/iot-mechatronicssd/Pj1101050001/energy/side/energy/statistical', {},
  )
  expect(actualUsageList.map(({ ratedValue }) => ratedValue)).toEqual(dataArray.map(({ planData }) => planData))
  expect(actualUsageList[0]!.powerValue).toBe(dataArray[0]!.realData)
  expect(requests('DayHistoryData')[0]!.body).toEqual({
    cityCode: '110105', dataType: 'all', startTime: month.format('YYYY-MM-DD 00:00:00'),
    endTime: now.format('YYYY-MM-DD 23:59:59'),
  })

  const before = requests('queryEngineInfo').length
  breakNetwork('selectEquipSwitchStatusList')
  await tap('朝阳里广场 >')
  await tap('云澜广场')
  await see('夏热冬冷地区')
  await until(() => card('重要设备开关状态').includes('重新加载'), 'the card that failed says so')
  expect(card('重要设备开关状态')).not.toContain('冷冻水泵')
  await until(() => card('子系统连通性').includes('冷源系统2#'), 'all others follow')
  expect(requests('queryEngineInfo')).toHaveLength(before + 1)
  reply('selectEquipSwitchStatusList', () => undefined)
  await tap('重新加载')
  await until(() => card('重要设备开关状态').includes('冷源系统2#'), 'it loads again')

  await tap('更多项目信息')
  await see('121.47°E 31.23°N')
  await see('07:12')
  await tap('本月')
  await until(() => requests('queryEngineInfo').length === before + 2, 'the counts load again')
  expect(/巡检任务/.test(card('工程信息化'))).toBe(true)
})

test('what replies lack breaks no card', async () => {
  await openApp('', { as: 'admin' })
  for (const end of [
    'selectSubSystemStatusList', 'selectEquipSwitchStatusList', 'selectEquipPlanStatusList', 'queryFloorData',
    'queryTemperatureData', 'queryTwentyFourPower', 'statistical', 'DayHistoryData',
  ]) reply(end, { code: 200 })
  for (const end of ['queryEngineInfo', 'api/pathApi/post', 'queryWeather']) {
    reply(end, { code: 200, success: true, data: null })
  }
  await openPage(route)
  await see('严寒地区')
  await until(() => card('子系统连通性').includes('0/0'), 'there are no subsystems')
  await see('暂无功率数据')
  await seeNot('设备计划开关状态')
  await seeNot('页面出错了')
})

test('temperatures are judged by the season of their day', () => {
  const on = (day: string, ...readings: unknown[]) => readings.map(reading => lightOf(reading, toDate(day)))
  expect(on('2026-07-01', 27, 28, 26, 25, 26.5, 26.96, 23.5, null, '', 'x'))
    .toEqual(['yellow', 'red', 'yellow', 'red', 'green', 'yellow', 'red', 'green', 'green', 'green'])
  expect(on('2026-01-20', 21.4, 22, 17, 16.9, 16, 18)).toEqual(['yellow', 'red', 'yellow', 'yellow', 'red', 'green'])
  expect([on('2026-04-01', 35), on('2026-11-01', 5), on('2026-10-15', 28), on('2026-03-15', 22)].flat())
    .toEqual(['green', 'green', 'red', 'red'])
  expect([-50, 50, 20, null, ''].map(fillOf)).toEqual([0, 100, 70, 0, 0])
})

test('charts show gaps as gaps, the excess above the plan, and a whole ring for no work', () => {
  const today = toDate('2026-05-07')
  const measured = Array.from({ length: 11 }, (_, hour) =>
    ({ timeFrom: `2026-05-07 ${String(hour).padStart(2, '0')}:00:00`, powerValue: hour + 0.456 }))
  const series = powerSeries({ type: 'e1_t1', twentyFourPower: measured }, today)
  expect(series).toHaveLength(24)
  expect(series.slice(10, 12)).toEqual([['2026/05/07 10:00', 10.46], ['2026/05/07 11:00', null]])
  expect(powerSeries({}, today)).toHaveLength(48)
  expect(usageOf({ actualUsageList: [{ timeFrom: '2026-05-07', powerValue: 12345.678, ratedValue: 10000 }] }))
    .toEqual([{ label: '7', planned: 10, used: 12.35, excess: 2.35 }])
  expect([degreeBounds([3, null, 36]), degreeBounds([])]).toEqual([{ min: -2, max: 41 }, { min: 5, max: 35 }])
  const values = (complete: number, uncomplete: number) =>
    (ringOption(complete, uncomplete).series as { data: { value: number }[] }[])[0]!.data.map(({ value }) => value)
  expect([values(5, 2), values(0, 0), values(0, 3)]).toEqual([[2, 5], [0, 1], [3, 0]])
})
