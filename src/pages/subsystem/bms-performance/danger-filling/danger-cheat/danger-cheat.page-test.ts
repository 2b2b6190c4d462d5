import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openPage } from '@/runtime'
import { breakNetwork, openApp, reply, requests, see, tap, until } from '../../../../../../tests/app'

test('each card has a year of its own, and a failed one is asked for again', async () => {
  await openApp('pages/subsystem/bms-performance/danger-filling/danger-cheat/danger-cheat', { as: 'admin' })
  const sent = (request: string) => requests(request).map(({ body }) => (body as { year: unknown }).year)
  const year = dayjs().year()
  await until(() => document.querySelectorAll('canvas').length === 4, 'four charts are drawn')

  breakNetwork('getRepeatRiskByCity')
  await tap(`${year}年`)
  await tap(`${year - 4}年`)
  await see('重新加载')
  reply('getRepeatRiskByCity', () => undefined)
  await tap('重新加载')
  await until(() => document.querySelectorAll('canvas').length === 4, 'the chart is back')
  expect(sent('getRepeatRiskByCity')).toEqual([String(year), year - 4, year - 4])
  expect(sent('getRepeatRiskByRegion')).toEqual([String(year)])
})

test('a year without fakes has an empty chart', async () => {
  await openApp('', { as: 'admin' })
  reply('getRepeatRiskByCity', { code: 200, success: true, data: { likeList: null, fakerList: null } })
  await openPage('pages/subsystem/bms-performance/danger-filling/danger-cheat/danger-cheat')
  await see('城市公司总量累计表')
  await until(() => document.querySelectorAll('canvas').length === 4, 'all four are drawn')
})
