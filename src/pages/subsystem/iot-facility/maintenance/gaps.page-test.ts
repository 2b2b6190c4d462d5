/*
 * Puts answers in the server's place, some with values missing and some held back, and checks what
 * the pages make of them. `reply` has to be set before the page asks, so tests that need it at the
 * first load open the app elsewhere and go to the page afterwards. A held answer is a promise
 * whose `resolve` is kept in `answer` and called once the user has moved on.
 */
import { expect, test } from 'vitest'
import { monthsAgo } from '@demo/time'
import { openPage, pageStack, type QueryInput } from '@/runtime'
import { find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../tests/app'

const area = 'pages/subsystem/iot-facility/maintenance'
const plan = { buildingId: '170001', buildingName: '甲楼', effectiveTime: monthsAgo() }
const contract = {
  id: '1', buildId: '170001', buildName: '甲楼', ownerName: '甲方公司', ownerPhone: '13800000000', partybName: '乙方公司',
  partybPhone: '13900000000', province: '上海市', city: '上海市', area: '黄浦区', addressDetail: '人民路1号',
  startTime: '2026-01-01 00:00:00', endTime: '2036-01-01 23:59:59', contractConfigs: null, wbCount: 0,
}

// A booked test with nothing but an id has no `applicationStatus`, which the rules of
// `appointmentStates` read as 待审核; a total of 5 with no count of what is done has to give 0%.
test.each<[page: string, query: QueryInput, request: string, data: object, taps: string[], text: string]>([
  ['contract-detail', { id: '1' }, 'getContractInfoById', { ...contract, startTime: null, endTime: null }, [], '甲楼'],
  ['wb-test-mDetail', { ...plan, selectVal: 1 }, 'getScopeTestDetails', [{ fireproofSysName: '消火栓系统', totalCt: 5 }], [
    '消火栓系统',
  ], '0%'],
  ['linkage', {}, 'getAppTestPlanPage', { data: [{ ...plan, time: null }] }, ['去预约'], '预约时间已用尽'],
  ['linkage', {}, 'getAppTestPlanPage', { data: [{ ...plan, appointmentApplyVoList: [{ id: '1' }] }] }, [], '待审核'],
  ['examination', { ...plan, type: 1 }, 'selectPhotos', [{ photoAddress: null }], [
    '火灾报警系统', '消防控制室主机外观及运行状态', '消防控制室主机外观及运行状态', '消防控制室主机外观及运行状态',
  ], '暂无数据'],
])('%s %o: %s may lack values', async (page, query, request, data, taps, text) => {
  await openApp('', { as: '13900000000' })
  reply(request, { code: 200, success: true, data })
  // The cast only satisfies the type of the route; at run time the page of the row is opened.
  await openPage(`${area}/${page}` as `${typeof area}/linkage`, query)
  for (const one of taps) await tap(one)
  await see(text)
  // Filtered rather than tested one by one, so that a failure names the words that were found.
  expect(['NaN', 'undefined', 'null'].filter(word => find(word))).toEqual([])
  expect(requests(request)).toHaveLength(1)
})

test('a contract of old is corrected without its party\'s id; one that is gone is not added anew', async () => {
  await openApp('', { as: 'manager' })
  reply('getContractInfoById', { code: 200, success: true, data: contract })
  reply('wb-contract/update', { code: 200, success: true })
  await openPage(`${area}/contract-add`, { id: '1' })
  await type('请输入甲方联系电话', '13700000000')
  await tap('提交')
  await see('处理成功')
  // Nothing goes back as nothing.
  const { contractConfigs: _, ...kept } = contract
  // `wbCount` is 0 and stays in the body: a zero is a value, and only the null is left out.
  expect(requests('wb-contract/update').map(({ body }) => body)).toEqual([{ ...kept, ownerPhone: '13700000000' }])

  // The form goes back by itself after saving; a page opened sooner would get in the way of that
  // move.
  await until(() => pageStack().at(-1)!.route.endsWith('maintenance/contract'), 'the contracts are shown')
  // A success without data is how a contract that is gone looks to the page.
  reply('getContractInfoById', { code: 200, success: true })
  await openPage(`${area}/contract-add`, { id: '1' })
  await see('该合同不存在或已被删除')
  await seeNot('提交')
  await openPage(`${area}/contract-detail`, { id: '1', index: 0 })
  await see('合同详情')
  await see('该合同不存在或已被删除')
  expect(find('编辑')).toBeUndefined()
})

test('who has asked for a booking and goes back stays where he is, also when the answer comes', async () => {
  await openApp(`${area}/wb-test`, { as: '13900000000' })
  // Does nothing until the request arrives and puts its own `resolve` here.
  let answer = (_: Response) => {}
  reply('checkApply', () => new Promise<Response>(resolve => (answer = resolve)))
  await tap('去预约')
  await see('加载中...')
  history.back()
  await seeNot('加载中...')
  answer(Response.json({ code: 200, success: true, data: '1' }))
  // That nothing happens cannot be waited for, so a wrong move to the booking page gets 300 ms to
  // show itself before the route is read.
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(pageStack().at(-1)!.route).toBe(`${area}/wb-test`)
})

test('what can be tested is still under way: the user waits, and chooses once', async () => {
  await openApp(`${area}/loop`, { as: '13900000000', query: plan })
  let answer = (_: Response) => {}
  reply('getScopeTest', () => new Promise<Response>(resolve => (answer = resolve)))
  await tap('维保范围')
  await tap('消火栓系统')
  await tap('提交')
  await tap('维保内容')
  await see('加载中...')
  // Without `scopeTestVoList` the group becomes one item for its type of devices, as `itemsOf`
  // does it.
  answer(Response.json({ code: 200, success: true, data: [{ deviceTypeName: '消火栓按钮', deviceTypeCode: '7' }] }))
  await tap('消火栓按钮')
  await tap('提交')
  // A second sheet, opened by the same tap once the answer came, would still show this title.
  await seeNot('选择维保内容')
})
