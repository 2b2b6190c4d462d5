import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { breakNetwork, find, openApp, reply, requests, see, tap, until } from '../../../../../../tests/app'
import { dangerTodoApi } from '@/api/service/hidden-danger'
import { openPage, pageStack } from '@/runtime'

const area = 'pages/subsystem/bms-performance/danger-filling'
const lists = () => requests('getAppRiskList').map(({ body }) => (body as { params: object }).params)
const rows = () => [...document.querySelectorAll('[role=row]')].filter(row => row.checkVisibility())
const rowOf = (unit: string) =>
  until(() => rows().find(row => row.firstElementChild!.textContent.trim() === unit), `${unit} is listed`)
const pick = async (unit: string) => userEvent.click(await rowOf(unit))
const cellsOf = async (unit: string) => [...(await rowOf(unit)).children].map(cell => Number(cell.textContent))

test('goes down from region to plaza, each choice filtering what lies below', async () => {
  await openApp(`${area}/danger-table/danger-table`, { as: 'admin' })
  await see('华东大区')
  await until(() => lists().length === 1, 'all levels are asked for')

  // A failed choice leaves everything as it was and can be tapped again.
  breakNetwork('getAppCityRiskStatisticsList')
  await pick('华东大区')
  await see('网络开小差了')
  expect(lists()).toEqual([{}])
  reply('getAppCityRiskStatisticsList', () => undefined)
  await pick('华东大区')
  await see('杭州城市公司')
  await until(() => lists().length === 2, 'the list follows')
  await pick('华东大区')
  expect(find('广州城市公司')).toBeUndefined()

  await pick('杭州城市公司')
  await pick('钱江新城广场')
  await until(() => lists().length === 4, 'the list has followed')
  expect(lists().map(params => Object.keys(params)[0])).toEqual([
    undefined, 'belongRegionId', 'belongCityId', 'belongPiazzaId',
  ])
})

test('a reply to a former choice never stands under the newer one', async () => {
  await openApp(`${area}/danger-table/danger-table`, { as: 'admin' })
  await see('华东大区')
  await until(() => lists().length === 1, 'all levels are asked for')
  let arrive = () => {}
  const wait = new Promise<undefined>(resolve => (arrive = () => resolve(undefined)))
  let isFirst = true
  reply('getAppCityRiskStatisticsList', () => {
    if (!isFirst) return
    isFirst = false
    return wait.then(() => Response.json({ code: 200, success: true, data: [{ areaId: '1', areaName: '迟到的公司' }] }))
  })
  await tap('华东大区')
  await until(() => !isFirst, 'its companies are asked for')
  await tap('华南大区')
  await see('广州城市公司')
  arrive()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(find('迟到的公司')).toBeUndefined()
  expect(lists()).toHaveLength(2)
})

test('counts a danger as soon as it is confirmed as a major one', async () => {
  await openApp(`${area}/danger-table/danger-table`, { as: 'manager' })
  const before = await cellsOf('华东大区')
  history.back()
  await until(() => !pageStack().at(-1)!.route.includes('danger'), 'the page has closed')

  const { data } = await dangerTodoApi.getAppUnconfirmedRiskList({ pageNo: 1, pageSize: 1, params: { type: '商户提交隐患' } })
  await dangerTodoApi.confirmMerchantRisk({
    id: data[0]!.id, riskTail: '1', riskTailName: '消防', riskLevel: '3', riskLevelName: '重大隐患A', comment: '',
    punishType: '', punishTypeName: '', rectifyTime: '2099-01-01',
  })
  await openPage(`${area}/danger-table/danger-table`)
  const [, count, , , majorA, , waitMajorA] = await cellsOf('华东大区')
  expect([count, majorA, waitMajorA]).toEqual([before[1]! + 1, (before[4] || 0) + 1, (before[6] || 0) + 1])
})
