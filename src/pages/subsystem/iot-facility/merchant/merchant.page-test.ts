/*
 * Drives the app as a user would, finding things by their visible text, and checks both what is
 * shown and what is sent. `reply`, `breakNetwork` and `delay` govern the answers of one endpoint,
 * so they have to come before the tap that asks it. Within a test every step builds on the page
 * that the former one left, which makes the order binding. The tests cover answering a store
 * alarm, the time span of a record, registering a host and ending alarm time tests.
 */
import { expect, test } from 'vitest'
import { busyTexts, goBack, openPage } from '@/runtime'
import { toDate } from '@/utils/dates'
import {
  breakNetwork, delay, find, holdFiles, openApp, photo, pull, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'

const query = { id: '170001', name: '云澜广场购物中心' }
const area = 'pages/subsystem/iot-facility'

async function takePhotos() {
  for (const name of ['a.jpg', 'b.jpg', 'c.jpg']) {
    holdFiles(await photo(name))
    await tap('添加图片')
    await see('上传成功')
    // The message has to go first, or the next round could take it for its own.
    await seeNot('上传成功')
  }
}

test('a store alarm is answered with photos once, and shown among the processed ones', async () => {
  await openApp(`${area}/merchant/index`, { as: '13900000000', query })
  await tap('闭店异常')
  await see('电流回归异常报警')
  await tap('照片选取')
  await takePhotos()
  await type('请输入现场情况描述', '冷柜常开')
  // When the connection breaks, nobody knows whether the answer arrived, so the page says it may
  // have been sent and has to keep the photos for another try.
  breakNetwork('pointFeedback')
  await tap('确定')
  await see('可能已经提交')
  expect(find('a.jpg')).toBeTruthy()
  reply('pointFeedback', () => undefined)
  await tap('确定')
  await see('跑点反馈成功！')
  // The last request is the one that got through. Its photo addresses are joined by commas, so
  // three photos give three parts.
  const { picUrls, ...body } = requests('pointFeedback').at(-1)!.body as Record<string, string>
  expect([picUrls!.split(',').length, body.runResult, Number(body.runTime) >= 0]).toEqual([3, '冷柜常开', true])
  await tap('照片选取')
  await see('添加图片')
  // The form was opened again after a successful answer and must not show the photos already sent.
  expect(find('a.jpg')).toBeUndefined()
  history.back()
  await tap('已处理')
  await tap('查看反馈')
  // A processed record is only read: its description is there, but no field to type in.
  await until(() => document.querySelector('textarea') === null && find('现场情况描述'), 'the feedback is shown')
})

test('a record covers three days at most, and a refused span changes nothing', async () => {
  const item = JSON.stringify({ buildId: '170001', devTypeName: '闭店监测设备B', pointId: 'p', midMerchantName: '鲜渔小馆' })
  await openApp(`${area}/merchant/detail`, { as: '13900000000', query: { item } })
  await see('恒定')
  // The start of the first request is kept, to show at the end that the refused span did not
  // replace it.
  const span = (requests('getCloseInfluxConstantData')[0]!.body as { params: { beginTime: string } }).params.beginTime
  await tap('~')
  // The first year of the column moves one end of the span far enough to exceed three days.
  const year = document.querySelector<HTMLElement>('.van-picker-column li')!
  year.click()
  await new Promise(resolve => setTimeout(resolve, 400)) // the wheel comes to rest
  await tap('确定')
  await see('查询时间段不得大于三天,请重新选择')
  await tap('取消')
  await see(span)
})

test('a host is checked, and registered with the channel that was confirmed', async () => {
  await openApp(`${area}/merchant-manage/kitchen`, { as: '13900000000', query })
  await tap('注册主机')
  await type('请输入主机ID', 'KH9001')
  reply('sendCommand', { code: 400, message: '动火离人设备接线存在问题' })
  await tap('校验')
  await see('请按接线图检查后重新校验')
  await tap('知道了')
  // The command succeeds this time, but no channel turns up for this id, which leads to another
  // tip than the faulty wiring did.
  reply('sendCommand', () => undefined)
  await tap('校验')
  await see('未找到该主机的通道')
  await tap('知道了')
  await type('请输入主机ID', 'KH2001')
  await tap('校验')
  await see('B版设备-通道3')
  await tap('取消')
  await tap('所在楼栋')
  await tap('室外步行街')
  // Floors that come late open no sheet above another page.
  const floors = delay('getFloors/170001')
  await tap('楼层区域')
  await until(() => requests('getFloors/170001').length, 'they are on their way')
  await openPage(`${area}/merchant/index`, query)
  floors()
  // `find` looks only once, so the missing floor proves something only after the late answer has
  // come in.
  await until(() => !busyTexts.size, 'they have come')
  expect(find('B2')).toBeUndefined()
  await goBack()
  await tap('楼层区域')
  await tap('B2')
  await tap('西区')
  await tap('商户')
  await tap('鲜渔小馆')
  await tap('有效期至')
  // It may be valid for years.
  for (let ahead = 1; ahead <= 3; ahead++) {
    // Each click goes one year ahead, and the heading is awaited before the next one.
    document.querySelector<HTMLElement>('.van-calendar__header-action:last-child')!.click()
    await see(`${toDate().year() + ahead}年${toDate().month() + 1}月`)
  }
  await tap('15')
  await tap('确定')
  await see(`${toDate().add(3, 'year').format('YYYY-MM')}-15`)
  await type('请输入设备安装位置', '后厨入口')
  await tap('下一步')
  await see('内部动火离人')
  await tap('B版设备-通道1')
  await type('请输入设备安装位置', '灶台')
  await tap('确定')
  // What was entered waits while the sheet is closed, and outlasts another check.
  await tap('上一步')
  await tap('取消')
  await tap('注册主机')
  await tap('已校验')
  await see('B版设备-通道3')
  await tap('取消')
  // The host counted as checked until this attempt failed. The button then offers the check again,
  // yet the channel entered before must still be there.
  breakNetwork('sendCommand')
  await tap('已校验')
  await see('网络开小差了')
  await see('校验')
  await tap('下一步')
  await see('灶台')
  await tap('提交')
  await see('设备注册成功')
  const body = requests('addBasePointInfo')[0]!.body as { list: object[] }
  // The floor chosen as B2 is sent as '-2'.
  expect(body).toMatchObject({ hostId: 'KH2001', floor: '-2', merchantName: '鲜渔小馆', vekBuildingName: '室外步行街' })
  // An array has to match in length too, so the channels that were not confirmed may not appear in
  // the list.
  expect(body.list).toMatchObject([{ hostType: '2', equipAPosition: '灶台' }])
  await tap('全部设备')
  await see('KH2001-1')
})

test('the tests of two kitchens are ended one after the other, however long the first takes', async () => {
  await openApp(`${area}/merchant-manage/kitchen`, { as: '13900000000', query })
  await tap('全部设备')
  await see('CF-001')
  // Collects the resolvers of the pending commands, so the test decides when each one ends.
  const answers: ((answer: Response) => void)[] = []
  reply('sendUpdateAlarmTimeCommand', () => new Promise<Response>(resolve => void answers.push(resolve)))
  const held = () => document.querySelectorAll('[inert]').length
  for (const first of [true, false]) {
    await tap('切换报警时间测试', { first })
    await tap('确定')
    await until(() => held() === (first ? 1 : 2), 'it is held until its own command has ended')
  }
  const sent = () => requests('sendUpdateAlarmTimeCommand').map(({ body }) => (body as { pointId: string }).pointId)
  for (const count of [1, 2]) {
    // The count must be met exactly: two commands sent at once would skip 1 and the wait would
    // fail.
    await until(() => answers.length === count, 'a command goes out')
    answers.at(-1)!(Response.json({ code: 200, success: true }))
  }
  // Two different points were asked, not one of them twice.
  expect(new Set(sent()).size).toBe(2)
  await until(() => !held(), 'both are free again')

  // The pull starts a list request that is held back, so its answer may predate the command.
  // Ending the test must therefore ask for the list once more and not rely on the one under way.
  const asked = requests('getPointList').length
  await tap('切换报警时间测试')
  const arrive = delay('getPointList')
  pull()
  await until(() => requests('getPointList').length > asked, 'the list is on its way, and says what was')
  reply('sendUpdateAlarmTimeCommand', () => undefined)
  await tap('确定')
  await until(() => requests('getPointList').length > asked + 1, 'it is asked for again')
  arrive()
})
