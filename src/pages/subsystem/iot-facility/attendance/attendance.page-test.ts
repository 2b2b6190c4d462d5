import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { goBack, openPage, pageStack } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../../tests/app'

useSimulatedPhone()
const start = { longitude: 116.397, latitude: 39.909 }
const at = (time: string) => vi.setSystemTime(new Date(`2026-12-23T${time}`))
beforeEach(() => {
  resetSimulated()
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  at('10:45:00')
  simulated.position = { ...start }
})
afterEach(() => void vi.useRealTimers())

test('out of range nothing is sent; at the building a punch counts once for each half of the day', async () => {
  simulated.position.latitude += 0.018
  await openApp('pages/subsystem/iot-facility/attendance/index', { as: '13900000000' })
  await see('当前位置不在考勤范围内')
  await tap('无法打卡')
  simulated.position = { ...start }
  await tap('重新定位')
  await see('打卡')
  expect(requests('punchCard')).toEqual([])
  at('10:45:10')
  await until(() => document.body.innerText.includes('10:45:1'), 'the clock goes on')
  await tap('打卡')
  await see('已打卡')
  const body = requests('punchCard')[0]!.body as Record<string, string>
  expect(Object.keys(body)).toEqual(['buildId', 'buildName', 'clockOnTime', 'recordAddress'])
  await see(`${body.clockOnTime}打卡成功`)

  // The evening begins while the page is open.
  at('17:30:00')
  await see('打卡')
  at('23:59:58')
  await see('超时打卡')
  at('00:00:01')
  vi.setSystemTime(new Date('2026-12-24T00:00:01'))
  await tap('超时打卡').catch(() => {})
  expect(requests('punchCard')).toHaveLength(1)

  at('10:50:00')
  await tap('何敏')
  await tap('确定')
  await until(() => pageStack().at(-1)!.route.endsWith('attendance/detail'), 'the record of the day opens')
  await see(`${body.clockOnTime}打卡成功`)
  await goBack()
})

test('who has refused positioning reads how to allow it', async () => {
  Object.assign(simulated, { platform: 'ios' }).permissions.position = 'refusedForGood'
  await openApp('pages/subsystem/iot-facility/attendance/index', { as: '13900000000' })
  await tap('重新定位')
  await see('位置信息已禁止')
  // Back from there the page looks for its place by itself.
  simulated.permissions.position = 'granted'
  await tap('取消')
  await see('打卡')
})

test('a punch that was made is not made again, whatever the page knew of it, and none without a building', async () => {
  await openApp('', { as: '13900000000' })
  breakNetwork('selectByDate')
  await openPage('pages/subsystem/iot-facility/attendance/index')
  await see('北京市')
  reply('selectByDate', { code: 200, success: true, data: { clockOnTime: '08:01:02' } })
  await tap('打卡')
  await see('08:01:02打卡成功')
  at('18:00:00')
  await see('打卡')
  reply('relateInfo', { code: 200, success: true, data: null })
  await openPage('pages/subsystem/iot-facility/attendance/detail', { queryDate: '2026-12-23' })
  await goBack()
  await tap('无范围')
  expect(requests('punchCard')).toEqual([])
})

test('a building that did not load is asked for again with the place', async () => {
  await openApp('', { as: '13900000000' })
  breakNetwork('relateInfo')
  await openPage('pages/subsystem/iot-facility/attendance/index')
  await see('无范围')
  reply('relateInfo', () => undefined)
  await tap('重新定位')
  await seeNot('无范围')
  await tap('打卡')
  await see('已打卡')
})

test('the indicator ends with the building, however long the address takes', async () => {
  await openApp('', { as: '13900000000' })
  reply('/reverse_geocoding/v3/', () => new Promise<Response>(() => {}))
  await openPage('pages/subsystem/iot-facility/attendance/index')
  await until(() => requests('/reverse_geocoding/v3/').length, 'the address is asked for')
  await seeNot('定位中,请稍候')
  await see('无法打卡')
  await see('正在获取当前位置...')
  expect([find('当前位置不在考勤范围内'), find('获取位置失败')]).toEqual([undefined, undefined])
})

test('a sentry confirms his post as often as he likes', async () => {
  await openApp('pages/subsystem/iot-facility/inspectSentries/index', { as: 'manager' })
  await see('暂无打卡记录')
  for (const count of [1, 2]) {
    await tap('点击打卡')
    await until(() => document.body.innerText.split('打卡时间').length === count + 1, 'the entry is listed')
  }
  const { body } = requests('saveClockRecord')[0]!
  expect(body).toMatchObject({
    userName: '林晓岚', longitude: expect.closeTo(116.403, 2), dimension: expect.closeTo(39.91, 2),
  })
})
