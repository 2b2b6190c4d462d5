import { expect, test } from 'vitest'
import { openTasksOf } from '@demo/workflow'
import { busyTexts, goBack, openPage, storage } from '@/runtime'
import { toDate } from '@/utils/dates'
import {
  breakNetwork, delay, find, loseAnswer, openApp, reply, requests, see, seeNot, show, signInAs, tap, type, until,
} from '../../../../../tests/app'
import CustomCalendar from './CustomCalendar.vue'

const home = 'pages/subsystem/bms-construction/index/index'
const day = (by = 0) => toDate().add(by, 'day').format('YYYY-MM-DD')
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>

async function walk(...texts: string[]) {
  for (const text of texts) await tap(text)
}
async function openSettings() {
  await openPage(home)
  await walk('编辑', '设置')
  await see('日期选择')
}
const press = async (selector: string, holds: (element: HTMLElement) => boolean, what: string) =>
  (await until(() => [...document.querySelectorAll<HTMLElement>(selector)].find(holds), what)).click()
/** Turns the wheels of the three times to full hours. */
async function pickHours(...hours: string[]) {
  for (const [at, field] of ['大商业开店时间', '大商业闭店时间', '娱乐闭店时间'].entries()) {
    await tap(field)
    await press('.van-picker-column__item', one => one.textContent === `${hours[at]}时`, `${hours[at]} can be chosen`)
    await tap('确定')
  }
}
/** Taps days of the calendar, counted from today. */
async function tapDays(...days: number[]) {
  await tap('日期选择')
  const open = '[role=gridcell]:not([class*=disabled])'
  for (const at of days) await press(open, one => one === document.querySelectorAll(open)[at], `day ${at} is there`)
  await tap('确定')
}
/** What the calendar says of a day; later months are looked for. */
async function cellOf(date: string) {
  // The page above it may still be on its way out.
  await see('下个月')
  while (!find(toDate(date).format('YYYY年MM月'))) await tap('下个月')
  return until(() => {
    const { textContent = '' } = document.querySelector(`[aria-label="${date}"]`) ?? {}
    return textContent.includes(':') && textContent.replace(/\s+/g, ' ')
  }, `${date} has hours`)
}

test('days get hours of their own at once, others by approval, and too many are refused', async () => {
  await openApp('', { as: 'manager' })
  await openSettings()
  await tapDays(1, 2)
  await see(`${day()},${day(1)},${day(2)}`)
  await walk('自定义', '应用')
  await see('大商业闭店时间必须大于大商业开店时间')
  await pickHours('09', '20', '21')
  loseAnswer('updateStoreHoursSetting')
  await tap('应用')
  await see('可能已经提交')
  await walk('返回', '仍然离开')
  for (const date of [day(), day(1), day(2)]) expect(await cellOf(date)).toMatch(/自定义.*09:00.*20:00.*21:00/)
  reply('updateStoreHoursSetting', () => undefined)
  await tap('设置')
  await tapDays(1, 2)
  await tap('应用')
  await see('修改成功')
  expect(body('updateStoreHoursSetting')).toEqual({
    type: 'custom', name: '自定义', dateList: [day(), day(1), day(2)], isEmergencyEvent: '0', storeOpenTime: '09:00',
    storeCloseTime: '20:00', entertainmentCloseTime: '21:00', year: '', projectId: 'Pj3101010001',
  })
  await seeNot('日期选择')
  for (const date of [day(), day(1), day(2)]) expect(await cellOf(date)).toMatch(/自定义.*09:00.*20:00.*21:00/)
  await goBack()
  await see('本日开闭店时间信息')
  await see('09:00')

  await signInAs('worker')
  await openPage(home)
  await walk('编辑', '下个月', '设置')
  await see('日期选择')
  expect(find('应用')).toBeUndefined()
  // It begins with what holds today, whatever the calendar shows.
  await tapDays(0, 3, 4, 5)
  await pickHours('11', '19', '21')
  await tap('发起流程')
  await see(`【${day(1)}】【${day(2)}】已设置为“自定义开闭店时间”，剩余配置权限(含本次修改)【2】日`)
  await tap('确定')
  await see('请填写调改说明')
  await type('调改说明', '盘点')
  await tap('取消')
  await tap('发起流程') // the text is still there
  await tap('确定')
  await see('发起流程成功')
  expect(body('startStoreHoursSettingProcess')).toMatchObject({ dateList: [day(3), day(4), day(5)], desc: '盘点' })
  expect(body('startStoreHoursSettingProcess')).not.toHaveProperty('year')
  await seeNot('日期选择')
  await tap('本月')
  expect(await cellOf(day(3))).not.toContain('11:00')

  await signInAs('manager')
  const { taskId, instId } = openTasksOf({ account: 'manager' }).at(-1)!
  await openPage('pages/main-platform/module/bpm/bpmApproveJson', { taskId, instId, flag: 'APPROVE' })
  await see('盘点')
  await tap('批准')
  await see('流程审批成功')

  await signInAs('worker')
  await openPage(home)
  await tap('编辑')
  for (const date of [day(3), day(4), day(5)]) expect(await cellOf(date)).toMatch(/自定义.*11:00.*19:00/)
  await tap('设置')
  await see('日期选择')
  await tapDays(0, 6, 7, 8)
  await walk('自定义', '发起流程')
  await see(`【${day(5)}】已设置为“自定义开闭店时间”，无法继续添加！(含本次修改天数大于7)`)
  expect([find('调改说明'), find('确定')]).toEqual([undefined, undefined])
})

test('the holidays of the year on display are made, and the calendar names them', async () => {
  await openApp('', { as: 'manager' })
  await openPage(home)
  await tap('编辑')
  const year = String(toDate().year() + 1)
  while (!find(`${year}年01月`)) await tap('下个月')
  await walk('设置', '节假日开闭设置')
  await see(`${year}年暂无节假日`)
  await tap('年度节假日初始化')
  await see(`元旦: ${year}-01-01 至 ${year}-01-03`)
  await tap('应用')
  await see(`确定要把节假日开闭店时间设置为${year}年吗?`)
  await tap('确定')
  await see('修改成功')
  expect(busyTexts.size, 'nothing can be tapped until the page has closed').toBe(1)
  expect(requests('holidaysStoreHoursSetting/apply/1')[0]!.body).toMatchObject({ year, isInitialized: '1' })
  await seeNot('年度节假日初始化')
  // The month on display, not that of today.
  expect(await cellOf(`${year}-01-02`)).toMatch(/元旦.*09:30/)
})

test('hours that a plaza has not settled are refused, the default ones go out', async () => {
  await openApp(home, { as: 'admin' })
  await tap('云澜广场')
  await type('请输入你想要搜索的关键字', '星汇')
  await walk('搜索', '确认选择', '编辑', '设置', '节假日')
  await tap('应用')
  await see('请输入节假日名称')
  await type('节假日名称', '店庆')
  await tap('应用')
  await see('获取数据失败')
  expect(requests('updateStoreHoursSetting')).toEqual([])
  await walk('默认', '应用')
  await see('修改成功')
  // On weekends it closes later.
  const [storeCloseTime, entertainmentCloseTime] = toDate().day() % 6 ? ['22:00', '23:30'] : ['22:30', '23:50']
  expect(body('updateStoreHoursSetting')).toMatchObject({
    type: 'default', projectId: 'Pj3101050001', storeOpenTime: '10:00', storeCloseTime, entertainmentCloseTime,
  })
})

test('each day of the week belongs to one group, and all of them to some', async () => {
  await openApp('', { as: 'manager' })
  // As an app leaves it that was ended on the calendar.
  storage.set('selYear', '2031')
  reply('getDefaultSettingByDate', { code: 200, success: true, data: {
    storeOpenTime: '10:00', storeCloseTime: '22:00', entertainmentCloseTime: '23:00', isEmergencyEvent: 1,
  } })
  await openSettings()
  // Nothing has been changed yet.
  await tap('返回')
  await seeNot('日期选择')
  await tap('设置')
  await tap('默认开闭店时间设置')
  await tap('周五', { first: true })
  await tap('返回')
  await see('填写的内容尚未保存，确定离开吗？')
  await tap('留下')
  await tap('应用')
  await see('您还有没归类的日期请选择并设置')
  // What is saved on another tab takes nothing of this one along; it is asked about where it stands.
  const saved = delay('updateStoreHoursSetting')
  await walk('自定义', '应用')
  await see('提交中...')
  await openPage(home)
  saved()
  await until(() => !busyTexts.size, 'the user may go on')
  expect(find('填写的内容尚未保存，确定离开吗？')).toBeUndefined()
  await goBack()
  await tap('应用')
  await see('填写的内容尚未保存，确定离开吗？')
  expect(body('updateStoreHoursSetting')).toMatchObject({ type: 'default', isEmergencyEvent: '1' })
  await walk('留下', '默认开闭店时间设置')
  await tap('周五')
  await tap('周一')
  await walk('应用', '确定')
  await seeNot('默认开闭店时间设置')
  expect(body('defaultStoreHoursSetting/apply')).toMatchObject({
    weekday: '2,3,4', weekdayName: '周二,周三,周四', weekend: '1,5,6,7', weekendName: '周一,周五,周六,周日',
    year: toDate().format('YYYY'),
  })
})

test('what loads late fills no form that the user has begun, and is no change of his', async () => {
  await openApp('', { as: 'manager' })
  breakNetwork('getStoreHoursSetting')
  breakNetwork('getDefaultStoreHoursSetting')
  await openSettings()
  await tap('应用')
  await see('获取数据失败')
  reply('getStoreHoursSetting', () => undefined)
  await tap('重新加载')
  await seeNot('重新加载')

  await tap('默认开闭店时间设置')
  reply('getDefaultStoreHoursSetting', () => undefined)
  await tap('重新加载')
  await see('10:00')
  await tap('返回')
  await seeNot('默认开闭店时间设置')

  breakNetwork('getDefaultStoreHoursSetting')
  await tap('设置')
  await tap('默认开闭店时间设置')
  await tap('周六', { first: true })
  reply('getDefaultStoreHoursSetting', () => undefined)
  await tap('重新加载')
  await seeNot('重新加载')
  expect(find('10:00')).toBeUndefined()
  expect(requests('updateStoreHoursSetting')).toEqual([])
})

test('why one process is to start is not said of another', async () => {
  await openApp('', { as: 'manager' })
  await openSettings()
  await walk('默认开闭店时间设置', '发起流程', '确定')
  await type('调改说明', '换季')
  await walk('取消', '自定义', '自定义')
  await pickHours('09', '20', '21')
  await tap('发起流程')
  expect((await see('请填写调改说明(必填)') as HTMLTextAreaElement).value).toBe('')
})

test('the sheet of a process opens above no page that has come meanwhile', async () => {
  await openApp('', { as: 'manager' })
  await openSettings()
  await tap('自定义')
  await pickHours('09', '20', '21')
  const arrive = delay('getCustomSettingList')
  await tap('发起流程')
  await openPage(home)
  arrive()
  await until(() => !busyTexts.size, 'the days that are set are known')
  expect(find('调改说明')).toBeUndefined()
})

test('a month that fails shows no hours and says so; a late one is dropped', async () => {
  await openApp('', { as: 'manager' })
  let answer = () => {}
  reply('getStoreHoursSetting', ({ body }) => {
    if ((body as { date: string }).date !== day().slice(0, 7)) return
    return new Promise(resolve => (answer = () => resolve(Response.json({
      code: 200, success: true, data: { [day()]: { name: '店庆', storeOpenTime: '01:11', type: 'custom' } },
    }))))
  })
  await openPage(home)
  await walk('编辑', '下个月')
  const next = toDate().add(1, 'month').startOf('month').format('YYYY-MM-DD')
  await cellOf(next)
  answer()
  breakNetwork('getStoreHoursSetting')
  await tap('下个月')
  await see('获取数据失败')
  expect([find('01:11'), storage.get('curDateData'), storage.get('selYear')])
    .toEqual([undefined, '', toDate().add(2, 'month').format('YYYY')])
  await goBack()
  expect(localStorage.getItem('selYear')).toBeNull()
})

test('without a plaza nothing is asked for', async () => {
  await openApp('pages/subsystem/bms-construction/opening-time/index', { as: '13900000000' })
  await see('请选择项目')
  await openPage('pages/subsystem/bms-construction/opening-time/setting/index')
  await see('请选择项目')
  expect(requests().filter(({ path }) => path.includes('StoreHours'))).toEqual([])
})

test('several days up to a number, or a first and a last one', async () => {
  await openApp('', { as: 'worker' })
  const heard: unknown[] = []
  const tapDay = (date: string) => press(`[aria-label="${date}"]`, () => true, `${date} is shown`)
  const options = {
    defaultValue: ['2025-3-10'], disabledDate: ['2025/3/7'], onClick: (tapped: unknown) => heard.push(tapped),
  }
  show(CustomCalendar, {
    ...options, model: 'day', multiple: true, max: 2, dateStyle: [{ date: '2025-03-04', isEmergencyEvent: 1 }],
  })
  await see('(急)')
  await tapDay('2025-03-05')
  await tapDay('2025-03-06')
  await see('只可选择2天')
  await tapDay('2025-03-10')
  await tapDay('2025-03-07')
  await see('无法选中')
  expect(heard).toEqual([['2025/03/10', '2025/03/05'], ['2025/03/10', '2025/03/05'], ['2025/03/05']])

  await openApp('', { as: 'worker' })
  show(CustomCalendar, { ...options, model: 'rang', onConfirm: (range: unknown) => heard.push(range) })
  await see('开始')
  await tapDay('2025-03-05')
  await see('结束')
  await tap('确认')
  expect(heard.slice(3, 5)).toEqual(['2025/03/05', ['2025/03/05', '2025/03/10']])
  await tapDay('2025-03-20')
  await tapDay('2025-03-20')
  await see('始/止')
})
