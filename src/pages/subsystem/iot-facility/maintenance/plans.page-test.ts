/*
 * Follows maintenance plans through the pages: booking a test, stepping through test mode, taking
 * photos of a check and reading the reports. `tests` and `checkItems` are the demo's own records;
 * a test changes them to play the reviewer or another user, and the page learns of it only when
 * its list loads again. `requests` tells what was sent. Answers that are held, refused or lost
 * show that the pages keep to the newest state whatever the order of arrival.
 */
import { expect, test } from 'vitest'
import { checkItems } from '@demo/check-items'
import { pace, tests } from '@demo/maintenance'
import { minutesAfter, monthsAgo, timeText } from '@demo/time'
import { appInFront, goBack, openPage, pageStack } from '@/runtime'
import {
  delay, find, holdFiles, loseAnswer, openApp, photo, pull, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'
import { isOnTop, pickMoment } from '../../../../../tests/moment'

const area = 'pages/subsystem/iot-facility/maintenance'
const building = '云澜广场购物中心'
const plan = { buildingId: '170001', effectiveTime: monthsAgo() }
const top = () => pageStack().at(-1)!
const bodies = (request: string) => requests(request).map(({ body }) => body)
/** The list loads again once the search has another text. */
const search = async (text: string) => {
  // Counted before typing, so that an earlier load cannot pass for the new one.
  const asked = requests('selectMaintenancePlan').length
  await type('搜索', text)
  await until(() => requests('selectMaintenancePlan').length > asked, 'the list loads again')
}

test('a pull loads the ring above the rows again, too', async () => {
  await openApp(`${area}/wb-test`, { as: '13900000000' })
  await see('9%')
  // Only the request without `pageNo`, the one for the ring, gets this answer; `undefined` leaves
  // the rows to the demo. One point of two gives 50%.
  reply('selectMaintenancePlan', ({ body }) =>
    ((body as { pageNo?: number }).pageNo
      ? undefined : { code: 200, success: true, data: [{ maintenancePoint: 1, pointNum: 2 }] }))
  pull()
  await see('50%')
})

test('a test is booked, approved, started, paused, resumed and ended; what it left goes to repair', async () => {
  await openApp(`${area}/wb-test`, { as: '13900000000' })
  await see('9%')
  await tap('去预约')
  await isOnTop('loop')
  const now = timeText()
  expect(await pickMoment('开始时间', now)).toBe('loopTimeStart')
  await tap('维保范围')
  await tap('消火栓系统')
  await tap('提交')
  await tap('维保内容')
  await tap('2#机2回路')
  await tap('提交')
  // The tap before this one submits the sheet, this one the form, which still lacks its end time.
  await tap('提交')
  await see('请补充完整申请内容')
  expect(await pickMoment('结束时间', minutesAfter(now, 60))).toBe('loopTimeEnd')

  // Another system takes the content along, and a late answer about the former one is dropped.
  let answerLate = (_: Response) => {}
  reply('getScopeTest', () => new Promise<Response>(resolve => (answerLate = resolve)))
  await tap('维保范围')
  await tap('自动喷水灭火系统')
  await tap('提交')
  // Given back to the demo before the third system is chosen, so that only the request for
  // 自动喷水灭火系统 stays open.
  reply('getScopeTest', () => undefined)
  await tap('维保范围')
  await tap('火灾报警系统')
  await tap('提交')
  answerLate(Response.json({ code: 200, success: true, data: [{ deviceTypeName: '水流指示器', deviceTypeCode: '87' }] }))
  await tap('提交')
  // Had the former content stayed, or the late 水流指示器 been taken in, this submit could have booked
  // it under the wrong system.
  expect(requests('appointmentApply/insert')).toHaveLength(0)
  await tap('维保内容')
  // One tap picks three loops: in system 66 those of the same name go together, one for each kind
  // of device. The text therefore repeats the name and three ids are sent, while `loopCount`
  // counts different names and is 1.
  await tap('1#机1回路')
  await tap('提交')
  await see('1#机1回路、1#机1回路、1#机1回路')
  await tap('提交')
  await see('新增成功')
  expect(bodies('appointmentApply/insert')).toEqual([{
    endDate: minutesAfter(now, 60), fireproofSysId: 66, startDate: now, ...plan, scheduling: 0,
    scopeTestIdList: ['点型感烟探测器', '点型感温探测器', '手动火灾报警按钮'].map(
      kind => expect.stringContaining(kind) as string,
    ),
    loopCount: 1,
  }])

  await see('待审核')
  const [booked] = tests
  // Approval happens on the record alone; the search that follows makes the page load it.
  booked!.review = 2
  await search('云澜')
  pace.seconds = 0.01
  // Each row has the button, the answer to its question and the `run` that the record must reach,
  // the same numbers as in `nextStart`.
  for (const [button, confirmed, run] of [
    ['进入测试', '开始测试', 2], ['退出测试', '确定暂停', 3], ['进入测试', '开始测试', 2], ['结束', '确定结束', 4],
  ] as const) {
    await tap(button)
    await tap(confirmed)
    await until(() => booked!.run === run, `${button} has arrived`)
    // The question has to be gone before the next button is tapped.
    await seeNot(confirmed)
  }
  await see('可预约新的维保测试计划')
  await search('')
  await see('23%') // with three points that were done before

  await tap(building)
  await tap('火灾报警系统')
  await tap('1#机1回路')
  await see('已维保')
  await tap('1#机2回路')
  await tap('未维保')
  await see('所在回路')
  await tap('去维修')
  await isOnTop('fault-report-repair1')
  // The repair form is told the building and the point by the query, and must show that point.
  expect(top().query).toMatchObject({ id: plan.buildingId, name: building, pointName: expect.any(String) as string })
  await see(top().query.pointName!)
  await goBack(2)

  await tap('按月统计')
  await see('本月测试完成率')
  await tap('按年统计')
  await see('本年测试完成率')
  await see(`${monthsAgo().replace('-', '年')}月维保测试计划`)
  // The statistics only tell how far the work is: they offer neither a booking nor a step.
  expect(['去预约', '结束', '审核已结束'].map(text => find(text))).toEqual([undefined, undefined, undefined])
})

test('a new state lands on its own test, wherever that stands by then; a refusal changes nothing', async () => {
  await openApp(`${area}/wb-test`, { as: '13900000000' })
  const start = timeText()
  // Its start lies nine minutes back because a test with `run` 1 offers 进入测试 only once it has
  // begun.
  const booked = {
    ...tests[0]!, id: 'mine', review: 2, run: 1, startTime: minutesAfter(start, -9), endTime: minutesAfter(start, 90),
  }
  tests.unshift(booked)
  await search('云')
  await tap('进入测试')
  await see('开始测试')
  // Put above the first while the question is open: a page that remembered the position instead of
  // the id would now change the wrong test.
  tests.unshift({ ...booked, id: 'other', review: 1 })
  pull()
  await see('待审核') // the list has loaded again, below the question
  const answer = delay('updateStatus', { code: 500, success: false, message: '主机离线' })
  await tap('开始测试')
  // A held row lies inside an element marked `inert`; the other test must stay usable meanwhile.
  const isHeld = (text: string) => Boolean(find(text)?.closest('[inert]'))
  await until(() => isHeld('进入测试'), 'no step is taken twice')
  expect(isHeld('待审核')).toBe(false)
  answer()
  await see('主机离线')
  await tap('进入测试')
  reply('updateStatus', () => undefined)
  await tap('开始测试')
  await see('退出测试')
  // The other test stands first now and has kept its state.
  await see('待审核')

  // A list that was asked for before says what was: it is asked for again.
  const arrive = delay('selectMaintenancePlan')
  appInFront(false)
  appInFront(true)
  const count = () => requests('selectMaintenancePlan').length
  // Read only while the loading text is in sight, so that the held request is already counted and
  // the wait below needs a further one.
  const before = await until(() => find('正在加载...') && count(), 'it is on its way')
  await tap('退出测试')
  await tap('确定暂停')
  await until(() => count() > before, 'it is asked for again')
  // The old answer arrives last and still has the test in test mode; 进入测试 shows that it did not
  // win.
  arrive()
  await see('进入测试')
  // Nor is it offered again when only the answer to it got lost.
  loseAnswer('updateStatus')
  await tap('进入测试')
  await tap('开始测试')
  await see('可能已经提交')
  await see('退出测试')
})

test('a test is booked for months that have begun, while something is left to test', async () => {
  await openApp(`${area}/wb-test`, { as: '13900000000' })
  expect(await pickMoment(monthsAgo(), `${monthsAgo(-1)}-01 00:00:00`)).toBe('shiftMonth')
  await see(monthsAgo(-1))
  // The pattern takes a leading zero along: -03 becomes 年3, and -11 becomes 年11.
  await see(`${monthsAgo(-1).replace(/-0?/, '年')}月测试完成率`)
  await tap('去预约')
  await see('只可预约当月及之前计划')
  // The month is still the next one, so an answer of 0 is reported ahead of the month's own
  // refusal.
  reply('checkApply', { code: 200, success: true, data: 0 })
  await tap('去预约')
  await see('暂无可预约计划')
})

test('the last photo of a check is taken; the check is complete, and the report says that it passed', async () => {
  await openApp(`${area}/wb-test`, { as: '13900000000' })
  await tap('检查计划')
  await tap('去检查')
  await tap('火灾报警系统')
  await see('图片(2/3)')
  await tap('去拍照')
  await isOnTop('photo')
  // The user looks back: all is folded at once, and what he opens before the systems have come again stays open.
  let answer = (_: Response) => {}
  // Set before going back, because the return makes the page ask for its systems again.
  reply('getMaintenanceSysByParam', () => new Promise<Response>(resolve => (answer = resolve)))
  await goBack()
  await seeNot('去拍照')
  await tap('火灾报警系统')
  await see('去拍照')
  // Only one system is in this answer, so the disappearance of 消火栓系统 proves that it has been
  // drawn; 去拍照 can then be tapped only if the opened system stayed open.
  const systems = [{ fireproofSysId: 66, fireproofSysName: '火灾报警系统' }]
  answer(Response.json({ code: 200, success: true, data: { maintenancePlanSysVos: systems } }))
  await seeNot('消火栓系统')
  reply('getMaintenanceSysByParam', () => undefined)
  await tap('去拍照')
  await tap('确认')
  await see('未选择上传照片')
  holdFiles(await photo())
  await tap('添加图片')
  await tap('从相册选择照片')
  await see('上传成功')
  await tap('确认')
  await isOnTop('examination')
  // Everything travels in the query and the body is empty; `detailId` ties the photo to its item.
  expect(requests('maintenance-details/upload').at(-1)).toMatchObject({ body: {}, query: {
    url: expect.stringMatching(/^http.*previewPublicFile\?fileId=\d+$/) as string, isScale: 'false',
    detailId: checkItems[0]!.id,
  } })
  await tap('火灾报警系统')
  await see('图片(3/3)')
  expect(find('去拍照')).toBeUndefined()
  await goBack()

  await tap('查看检查')
  await tap('火灾报警系统')
  await tap('消防控制室主机外观及运行状态')
  await see('照片3')
  await goBack()
  await tap('维保报告')
  await tap(building)
  const row = await until(() => find('消防控制室主机外观及运行状态')?.closest('[role=row]'), 'the report is shown')
  expect(row.lastElementChild!.textContent).toBe('合格')
  await tap('维保测试')
  await tap('3/12')
  await see('1#机1回路功能测试(3/12)')
})

test('who may see no plans still finds linkage tests and contracts', async () => {
  await openApp(`${area}/index`, { as: 'worker' })
  await see('当日22:00-次日09:00 每月总时长12小时')
  for (const entry of ['维保计划', '现场检查模式']) {
    await tap(entry)
    await see('联系管理员配置权限菜单')
    // Waits until the message has gone, or the one from the first entry would pass for that of the
    // second.
    await seeNot('联系管理员配置权限菜单')
  }
  await tap('临时测试计划')
  await isOnTop('linkage')
  expect(top().query).toEqual({ scheduling: '3' })
})

test('only as many as asked for pass', async () => {
  await openApp('', { as: 'manager' })
  // Photos taken against photos asked for, the latter as text or number: 3 of '3' passes, 4 of 3
  // is too many and 0 of 3 too few.
  const items = [[3, '3'], [4, 3], [0, 3]].map(([finishedPhoto, photographBig], id) =>
    ({ id, fireproofSysName: '消火栓系统', maintenanceContent: `第${id}项`, finishedPhoto, photographBig }))
  // The second group has no items at all and must not break the report.
  reply('getMaintenanceReportDetails', { code: 200, success: true, data: [{ planDetailsVos: items }, {}] })
  await openPage(`${area}/wb-test-Detail2`, { ...plan, buildingName: building })
  await tap('维保测试')
  const rows = await until(() => find('第0项')?.closest('[role=row]')?.parentElement?.children, 'the tests are shown')
  // The last three rows are the items; what stands above them in the table is left out.
  expect([...rows].slice(-3).map(row => row.lastElementChild!.textContent)).toEqual(['合格', '不合格', '不合格'])
  await tap('3/3')
  await tap('4/3')
  await see('第1项(4/3)')
  // The item with 3/3 has id 0, and tapping it asks for no points; 4/3 opens under its own title.
  expect(requests('getScopeTestPoint/0')).toHaveLength(0)
})

test('of many photos the first seven are shown, and all on a page of their own', async () => {
  await openApp('', { as: 'manager' })
  const photos = Array.from({ length: 9 }, (_, at) => ({ photoAddress: `${at ? 'http://' : ''}localhost/${at}.jpg` }))
  reply('selectPhotos', { code: 200, success: true, data: photos })
  await openPage(`${area}/examination`, { ...plan, type: 1 })
  await tap('火灾报警系统')
  await tap('消防控制室主机外观及运行状态')
  await see('照片7')
  expect(find('照片8')).toBeUndefined()
  await tap('查看全部')
  await see('照片9')
  expect(find('照片1')!.querySelector('img')!.src).toBe('http://localhost/0.jpg')
})
