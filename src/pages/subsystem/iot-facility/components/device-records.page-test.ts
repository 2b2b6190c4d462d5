import { expect, test } from 'vitest'
import { buildings } from '@demo/buildings'
import { openPage, storage } from '@/runtime'
import { saveMenuAuth } from '@/utils/permissions'
import { find, openApp, requests, see, tap, until } from '../../../../../tests/app'

const area = 'pages/subsystem/iot-facility'
const last = (path: string) => requests(path).at(-1)!.body

test('the records of a building are narrowed to one day', async () => {
  await openApp('', { as: 'worker' })
  const [{ buildingId, buildingName } = { buildingId: '', buildingName: '' }] = buildings
  storage.set('linkInfo', { buildingId, buildingName })
  await openPage(`${area}/linkage-info/linkage`)
  await see('联动信息')
  await see('启动')
  expect(requests('findDevLinkageByBuildId')[0]!.body)
    .toEqual({ page: 1, pageSize: 10, requestParam: { buildingId, startTime: '', endTime: '' } })
  const today = new Date().toLocaleDateString('sv').replaceAll('-', '.')
  for (const end of ['开始日期', '结束日期']) {
    await tap(end)
    await tap('确定')
  }
  await until(() => requests('findDevLinkageByBuildId').length > 2 && find('已经到底了'), 'the day has been read')
  expect(last('findDevLinkageByBuildId'))
    .toEqual({ page: 1, pageSize: 10, requestParam: { buildingId, startTime: today, endTime: today } })

  await openPage(`${area}/info/supervision`)
  await see(buildingName)
  await see('监管')
})

test('without the right there is no list', async () => {
  await openApp('', { as: 'worker' })
  await until(() => storage.get('COMMON_AUTH'), 'the codes have arrived')
  saveMenuAuth([])
  await openPage(`${area}/linkage-info/linkage`)
  await see('暂无权限')
  await tap('开始日期')
  await tap('确定')
  await until(() => find('开始日期', ({ textContent }) => /\d/.test(textContent)), 'the day is chosen')
  expect(requests('findDevLinkageByBuildId')).toEqual([])
})
