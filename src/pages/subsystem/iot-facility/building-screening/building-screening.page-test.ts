import { beforeEach, expect, test } from 'vitest'
import { openPage, pageStack } from '@/runtime'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../tests/app'

const chooser = 'pages/subsystem/iot-facility/building-screening/building-screening'
const asked = () => requests('appFistPageBuildingList').map(({ body }) => body)
beforeEach(() => openApp('', { as: 'admin' }))

test.each([
  ['', '0', ['今日待处理火警 5 条', '今日待处理火警 2 条']],
  ['run_some', '5', [undefined, '当前待反馈 2 条']],
  ['building', '4', [undefined, undefined]],
  ['kitchen', '6', ['9 条', '2 条']],
])('type "%s" counts in its own way', async (kind, module, [sum, count]) => {
  const tableData = [{ buildingId: '1', buildingName: '星汇', count: 2 }]
  reply('appFistPageBuildingList', { code: 200, data: { tableData, pageParam: { totalRows: 1 }, totalCount: 9 } })
  await openPage(chooser, { type: kind, num: 5 })
  await see('星汇')
  const before = requests('appFistPageBuildingList').at(-1)!
  expect(before.body).toEqual({ pageIndex: 1, pageRows: 10, module, buildingName: '' })
  expect([...document.querySelectorAll('.text-danger')].filter(mark => mark.checkVisibility())
    .map(mark => mark.parentElement!.textContent.trim())).toEqual([sum, count].filter(Boolean))
})

test('the list is narrowed by name and by organisation, down to the lowest choice', async () => {
  await openPage(chooser)
  await see('今日待处理火警 14 条')
  await tap('筛选')
  await tap('商管集团')
  await tap('华东大区')
  await tap('上海城市公司')
  await tap('华南大区')
  await seeNot('上海城市公司')
  await tap('筛选')
  await see('珠江汇广场购物中心')
  expect(find('云澜广场购物中心')).toBeUndefined()
  const region = asked().at(-1)
  expect(region).toMatchObject({ level: 3, parentId: '1601000000000000012', buildingName: '' })
  await type('搜索', ' 白云 ')
  await seeNot('珠江汇广场购物中心')
  expect(asked().at(-1)).toEqual({ ...(region as object), buildingName: '白云' })
  await tap('白云里广场购物中心')
  await until(() => pageStack().at(-1)!.route.endsWith('fire-alarm/index'), 'its alarms are opened')
  expect(pageStack().at(-1)!.query.name).toBe('白云里广场购物中心')
})

test('without the formats the page does not begin; another try brings the buildings', async () => {
  breakNetwork('queryOrgManageByLevel')
  await openPage(chooser)
  await see('重新加载')
  expect(asked()).toEqual([])
  await tap('重新加载')
  await see('云澜广场购物中心')
})
