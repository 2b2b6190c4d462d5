/*
 * Follows an alarm through the feedback of its photos, alone and in a batch, up to the report
 * filed on it. The first test runs on the demo data, so that each step finds what the step before
 * it has stored; the others script replies where they need a certain answer. Photos are made with
 * a chosen time, because the run time, the seconds from alarm to photo, decides what may be
 * submitted. The helper that fills a slot returns only once the upload has been sent and the
 * photo's time is on the page.
 */
import { expect, test } from 'vitest'
import { alarms, countsOf } from '@demo/fire-alarms'
import { answerNo, goBack, openPage, pageStack, questions } from '@/runtime'
import { toDate } from '@/utils/dates'
import {
  delay, find, holdFiles, openApp, photo, reply, requests, see, seeNot, tap, until,
} from '../../../../../tests/app'

const area = 'pages/subsystem/iot-facility'
const building = { id: '170001', name: '云澜广场购物中心' }
const secondsAfter = (time: string, seconds: number) =>
  toDate(time).add(seconds, 'second').format('YYYY-MM-DD HH:mm:ss')
/**
 * A photo is addressed by its position here: 0, 1 and 2 are also the marks that go out with the
 * photos.
 */
const slots = ['报警设备照片(上传原图)1', '现场环境照片(上传原图)', '报警区域商户门头']
/** Puts a photo into a slot, taken so long after an alarm!. */
async function add(at: number, taken: string) {
  holdFiles(await photo(`${at}.jpg`, undefined, taken))
  // Counted before the click, so that the wait below ends with this upload and not with an earlier
  // one.
  const before = requests('sysFile/upload').length
  const section = (await see(slots[at]!)).closest('section')!
  // A filled slot has to be emptied before its dashed tile comes back; an empty one has no such
  // button, and the optional call passes over it.
  section.querySelector<HTMLElement>('[aria-label="删除"]')?.click()
  await until(() => section.querySelector<HTMLElement>('.border-dashed'), 'the slot is free').then(tile => tile.click())
  await until(() => requests('sysFile/upload').length > before, 'the photo is sent')
  // Cuts the date off: '2026-01-05 08:00:40' becomes '08:00:40', the text expected beside the
  // photo.
  await see(taken.slice(11))
}

test('from the alarm to the filed report: photos, confirmation, form, and every count follows', async () => {
  await openApp('', { as: 'manager' })
  const [alarm] = alarms.filter(({ infoType, handling, isAnswered }) =>
    infoType === '0' && handling === 'pending' && !isAnswered)
  // Changes the shared array in place, as an import can't be assigned to, so the demo data that
  // reads it is left with this one alarm. The counts at the end can then be exact: 1 false alarm,
  // 0 pending.
  alarms.splice(0, alarms.length, alarm!)
  const chooser = `${area}/building-screening/building-screening`
  await openPage(chooser, { type: 'run_some' })
  await see('当前待反馈')
  await tap(building.name)
  await tap(alarm!.pointDesc)
  await tap('立即处理')
  await tap('照片选取')
  await tap('确定')

  // One photo is older than the alarm: it is replaced, and the others stay.
  await add(0, secondsAfter(alarm!.firstTime, 95))
  // One second before the alarm is enough to have the whole submission refused, though the other
  // two photos are in order.
  await add(1, secondsAfter(alarm!.firstTime, -1))
  await add(2, secondsAfter(alarm!.firstTime, 140))
  await tap('误报火警')
  await tap('提交')
  await see('图片非报警核实照片：照片拍摄时间早于设备报警时间')
  await add(1, secondsAfter(alarm!.firstTime, 120))
  await tap('提交')
  await see('请核实现场报警原因如实填报，如为真实火情须点击确认火警。警示：将真实火警处理为误报、测试火警视为瞒报，对填报人解除劳动关系！')
  await tap('确定')
  await see('已反馈')
  // The detail that offered to handle the alarm has gone with the form.
  await until(() => pageStack().length === 4, 'the detail has closed')
  // The first two pages are the start and the chooser; above them the list is expected twice, with
  // the detail and the form gone.
  expect(pageStack().slice(2).map(({ route }) => route)).toEqual(Array(2).fill(`${area}/fire-alarm/run-some`))
  const body = requests('commitPics').at(-1)!.body as { picPaths: { path: string; pathJson: object }[] }
  // 95 comes from the photo in slot 0, the earliest of 95, 120 and 140 seconds.
  expect(body).toMatchObject({ id: alarm!.id, checkTime: '95', fireType: '0' })
  // Addresses differ with each upload and are blanked; of pathJson only the keys are compared, in
  // their order.
  expect(body.picPaths.map(one => ({ ...one, path: '', pathJson: Object.keys(one.pathJson) }))).toEqual(
    ['0', '1', '2'].map(mark => ({ mark, path: '', pathJson: ['name', 'extname', 'url', 'fileId', 'fileName'] })),
  )
  await tap('已反馈')
  await tap(alarm!.pointDesc)
  await see('跑点用时：95秒')
  await see('误报火警')

  await openPage(`${area}/fire-alarm/index`, building)
  await tap(alarm!.pointDesc)
  await see('误报火警')
  await see(alarm!.uploadTime)
  await tap('立即处理')
  await tap('误报火警')
  await see('是否误报火警')
  await tap('确定')
  await see('误报火警成功')
  await until(() => pageStack().at(-1)!.route.endsWith('fire-alarm/index'), 'the detail has closed')
  await seeNot(alarm!.pointDesc)
  await tap('待填报')
  await tap(alarm!.pointDesc)
  await see('95')
  await tap('误报原因')
  await tap('灰尘积聚')
  await tap('步行街点位')
  await tap('是')
  // Nobody types this value: answering yes to the walking street fills it in, where no would give
  // 180秒.
  expect((find('标准用时', element => element.matches('input')) as HTMLInputElement).value).toBe('150秒')
  await tap('提交')
  await see('提交成功！')
  // The report repeats the addresses sent with the feedback, joined by commas, and the same run
  // time of 95.
  expect(requests('commitAttentionManually').at(-1)!.body).toEqual({
    fireRemark: '灰尘积聚', checkUser: '林晓岚', checkerId: alarm!.checkerId, isWalkingStreet: '1', id: alarm!.id,
    paths: body.picPaths.map(({ path }) => path).join(','), checkTime: '95', isBatch: '',
  })
  await tap('已完成')
  await see(alarm!.pointDesc)

  expect(countsOf(building.id, 7).reduce((sum, { wrongCounts }) => sum + wrongCounts, 0)).toBe(1)
  await openPage(chooser)
  await see('今日待处理火警 0 条')
  expect(find('今日待处理火警 1 条')).toBeUndefined()
})

test('the same photos answer several alarms; one of the same second proves nothing', async () => {
  await openApp(`${area}/fire-alarm/photo`, {
    as: 'manager',
    query: {
      ids: '7,8', type: '2', name: building.name, buildingId: building.id, batchFlag: 'true',
      minTime: '2026-01-05 08:00:00',
    },
  })
  reply('commitList', { code: 200, data: 2 })
  // Taken in the second of the alarm, this photo gives a run time of 0. The photos 40 and 60
  // seconds after it don't make up for that, and the submission is refused.
  await add(0, '2026-01-05 08:00:00')
  await add(1, '2026-01-05 08:00:40')
  await add(2, '2026-01-05 08:01:00')
  await tap('确认火警')
  await tap('提交')
  await see('跑点时间不能为空')
  await add(0, '2026-01-05 08:00:01')
  await tap('提交')
  await see('已反馈')
  const body = requests('commitList').at(-1)!.body as { picPaths: Record<string, { checkTime: number }[]>[] }
  // One run time for each alarm, in the order of the ids: two alarms and 1 second give '1,1'.
  expect(body).toMatchObject({ id: '7,8', fireType: '2', checkTime: '1,1' })
  // Each entry is an object with one key, the id of an alarm, that holds all three photos.
  expect(body.picPaths.map(entry => Object.entries(entry).map(([id, photos]) => [id, photos.length])))
    .toEqual([[['7', 3]], [['8', 3]]])
  // The last photo was taken 60 seconds after the alarm and still carries 1, the run time of the
  // feedback as a whole.
  expect(body.picPaths[1]!['8']![2]).toMatchObject({ mark: '2', checkTime: 1, imgJson: { fileName: '2.jpg' } })
  expect(pageStack().at(-1)!.query).toEqual({ id: building.id, name: building.name })
})

test.each([
  ['误报火警', 'is asked nothing there'], ['确认火警', 'has sent it all the same'],
])('who reads a message by the time the last photo comes: after %s he %s', async verdict => {
  await openApp(`${area}/fire-alarm/photo`, { as: 'manager', query: { ids: '7', minTime: '2026-01-05 08:00:00' } })
  await add(0, '2026-01-05 08:00:40')
  await add(1, '2026-01-05 08:00:50')
  // Holds the upload back until arrive() is called, so the submission is made while a photo is
  // still under way.
  const arrive = delay('sysFile/upload')
  holdFiles(await photo('2.jpg', undefined, '2026-01-05 08:01:00'))
  await tap('选择照片')
  await see('上传中,请稍后...')
  answerNo()
  await tap(verdict)
  await tap('提交')
  await see('上传中,请稍后...')
  // Another page now covers the form when the upload ends. A verdict that needs a question must
  // not ask it there, while one that needs none goes out.
  await openPage('pages/main-platform/module/mine/about') // as a message does
  arrive()
  await see('上传成功')
  if (verdict === '确认火警') return void (await until(() => requests('commitList').length, 'it goes out'))
  // That something doesn't happen can't be awaited, so the test gives it a second before it looks.
  await new Promise(resolve => setTimeout(resolve, 1000)) // for a question that should not come
  expect([...questions]).toEqual([])
  await goBack()
  await tap('提交')
  await see('请核实现场报警原因如实填报')
})

test('the list of alarms to answer: tabs by right, several ticked in order, the next page ends it', async () => {
  // Row 0 alone has infoType '6', and rows 0 to 2 alone have an empty lastTime. The ids follow the
  // times, which lets the batch at the end show both order and earliest time.
  const rows = Array.from({ length: 20 }, (_, index) => ({
    id: String(index), buildingId: '1', buildingName: `第${index}处`, infoType: index ? '0' : '6',
    firstTime: `2026-01-0${index}`,
    lastTime: index > 2 ? 'later' : '', pointCode: '1',
  }))
  await openApp('', { as: 'manager' })
  // Page 1 answers rows 0 to 9 and page 2 rows 10 to 19; the total of 20 tells the list that a
  // second page exists.
  reply('getFireTreatmentWindow', ({ query }) => ({
    code: 200, data: {
      tableData: rows.slice(Number(query.pageIndex) * 10 - 10, Number(query.pageIndex) * 10),
      pageParam: { totalRows: 20 },
    },
  }))
  await openPage(`${area}/fire-alarm/run-some`, building)
  await see('第0处')
  expect(requests('getFireTreatmentWindow')[0]!.query).toEqual({
    buildingId: building.id, fireStatus: '4', pageIndex: '1', pageRows: '10',
  })
  // A pointerdown without a pointerup is a long press. It starts the batch without ticking the
  // row, so the count stays what it was.
  async function hold(text: string, ticked: number) {
    find(text)!.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
    await see(`已选${ticked}条`)
  }
  await hold('第0处', 0)
  await tap('批量处理')
  await see('暂无选择')
  await tap('第5处')
  await see('已选1条')
  // Changing the tab clears the ticks but leaves the batch running: the bar is still there and
  // says 0.
  await tap('已反馈')
  await tap('待反馈')
  await see('已选0条')
  for (const name of ['第5处', '第1处', '第2处']) await tap(name)
  // Loading page 2 ends the batch yet keeps the ticks, which is why the next long press finds 3
  // already chosen.
  find('第9处')!.closest('.overflow-y-auto')!.scrollTo(0, 10_000)
  await see('第19处')
  expect(find('取消')).toBeUndefined()
  await hold('第0处', 3)
  await tap('批量处理')
  await tap('拍照反馈')
  await see('火警核实反馈')
  // Ticked as 5, 1, 2 but sent as 1, 2, 5, in the order of the list; minTime is the earliest
  // firstTime of the three, that of row 1.
  expect(pageStack().at(-1)!.query).toEqual({
    ids: '1,2,5', type: '1', name: building.name, buildingId: building.id, batchFlag: 'true', minTime: '2026-01-01',
  })
})
