import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { openTasksOf } from '@demo/workflow'
import { busyTexts, goBack, openPage, pageStack, phone, storage } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { saveMenuAuth } from '@/utils/permissions'
import {
  breakNetwork, delay, find, holdFiles, loseAnswer, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type,
  until,
} from '../../../../../../tests/app'

const area = 'pages/subsystem/bms-task/process-matters/trainee-track'
const at = (time: string) => vi.setSystemTime(new Date(`2026-12-23T${time}`))
const isOnTop = (page: string) => until(() => pageStack().at(-1)!.route === `${area}/${page}`, `${page} is on top`)
const said = (data: unknown) => ({ code: 200, success: true, data })
const bodies = (end: string) => requests(end).map(({ body }) => body)

useSimulatedPhone()
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  at('08:40:00')
  resetSimulated()
  await openApp(`${area}/index`, { as: 'trainee' })
})
afterEach(() => void vi.useRealTimers())

/** Turns the last wheels of the sheet to these texts. */
async function pickWheels(...texts: string[]) {
  await until(() => document.querySelector('.van-picker-column'), 'the wheels are there')
  const wheels = [...document.querySelectorAll('.van-picker-column')].slice(-texts.length)
  texts.forEach((text, index) => [...wheels[index]!.querySelectorAll<HTMLElement>('li')]
    .find(({ textContent }) => textContent === text)!.click())
  await new Promise(resolve => setTimeout(resolve, 400)) // they come to rest
}

/** The approver decides on the newest of his items. */
async function decide(button: '批准' | '驳回', opinion = '') {
  await signInAs('manager')
  const { taskId, instId } = openTasksOf({ account: 'manager' }).at(-1)!
  await openPage('pages/main-platform/module/bpm/bpmApproveJson', { taskId, instId, flag: 'APPROVE' })
  await see('申请信息')
  if (opinion) await type('请填写您的审批意见...', opinion)
  await tap(button)
  await see('流程审批成功')
  await signInAs('trainee')
}

test('he clocks in with a photo that says when and where, but only at one of his places', async () => {
  simulated.position.latitude += 0.027
  await tap('考勤打卡')
  await see('当前位置不在考勤范围内')
  holdFiles(await photo('now.jpg'))
  find('拍照打卡')!.closest('button')!.click()
  expect(find('提交打卡')).toBeUndefined()
  await goBack()

  simulated.position.latitude -= 0.027
  await tap('考勤打卡')
  await see('已进入考勤范围：距云澜广场0米')
  at('08:40:10')
  await tap('拍照打卡')
  await see('提交打卡')
  reply('sysFile/upload', { code: 500, success: false, message: '文件过大' })
  await tap('提交打卡')
  await see('文件过大')
  breakNetwork('sysFile/upload')
  await tap('提交打卡')
  await see('网络开小差了')
  history.back()
  await see('照片尚未提交，打卡未完成，确定离开吗？')
  await tap('留下')
  reply('sysFile/upload', () => undefined)
  loseAnswer('addAttendance')
  await tap('提交打卡')
  await see('没有收到答复')
  reply('addAttendance', () => undefined)
  await tap('提交打卡')
  await see('打卡成功')
  expect(bodies('addAttendance'), 'it had arrived').toHaveLength(1)
  const [body] = bodies('addAttendance') as { location: string; file: string }[]
  expect(body!.location).toContain('北京市')
  expect(JSON.parse(body!.file)).toEqual([{ fileId: expect.any(String), fileName: 'now.jpg' }])
  await until(() => document.querySelectorAll('img[src*="attendance_c4"]').length === 1, 'one punch is in time')
  await see('看照片')
  // On a day off what he has done all the same stays to be seen, and nothing is missing.
  const arrive = delay('judgeNeedAttendance', said(false))
  await goBack()
  await tap('考勤打卡')
  await see('预备队考勤')
  expect(find('待打卡')).toBeUndefined()
  arrive()
  await see('当天无需打卡')
  await see('看照片')
  expect(find('待打卡')).toBeUndefined()
})

test('the days of the week stay in their place while the record of another one is on its way', async () => {
  await tap('考勤打卡')
  await see('下班打卡')
  const place = () => find('2026-12-22')!.getBoundingClientRect().top
  const before = place()
  const arrive = delay('getAttendanceForApp')
  await tap('2026-12-22')
  await seeNot('下班打卡')
  expect(place()).toBe(before)
  arrive()
  await see('补考勤')
  expect(place()).toBe(before)
})

test('who cannot be found, or whose rule has not come, is not told that he is elsewhere', async () => {
  const { position } = phone
  phone.position = () => Promise.reject(new Error('refused'))
  reply('getUserConfigRule', said({ checkInRange: '500', locations: [{ location: '', address: '未定' }] }))
  await tap('考勤打卡')
  await see('未能获取当前位置')
  phone.position = position
  await tap('重新定位')
  // A place without coordinates is none.
  await see('当前位置不在考勤范围内')
  await goBack()
  breakNetwork('getUserConfigRule')
  await tap('考勤打卡')
  await see('未能获取考勤范围')
  const arrive = delay('getUserConfigRule')
  holdFiles(await photo('now.jpg'))
  find('拍照打卡')!.closest('button')!.click()
  await see('正在获取考勤范围...')
  arrive()
  await see('提交打卡')
})

test('a missed punch is made up once its request is approved, and counts', async () => {
  await tap('考勤打卡')
  await tap('2026-12-22')
  await tap('补考勤')
  await see('2026-12-22 下班卡')
  await tap('提交审批')
  await see('请选择实际出勤时间！')
  await tap('实际出勤时间')
  await tap('确定')
  await tap('补考勤原因')
  await tap('忘记打卡')
  await type('不超过500字', '离开时手机没电')
  holdFiles(await photo('监控.jpg'))
  await tap('点击上传')
  await tap('从相册选择照片')
  await see('大小：(')
  await tap('提交审批')
  await isOnTop('clock-in')
  const [sent] = bodies('addSupplement') as Record<string, string>[]
  expect(sent).toMatchObject({
    attendanceDate: '2026-12-22', type: '2', typeName: '下班卡', reason: '1', reasonName: '忘记打卡',
    desc: '离开时手机没电',
  })
  expect(sent!.attendanceTime).toMatch(/^\d\d:\d\d:00$/)
  expect(JSON.parse(sent!.file!))
    .toEqual([expect.objectContaining({ fileName: '监控.jpg', totalBytes: expect.any(Number) })])
  expect((bodies('sysFile/upload')[0] as FormData).get('isGetExif')).toBe('0')

  await goBack()
  await tap('审批')
  await see('补考勤申请')
  await see('审批中(1)')
  await goBack()
  await tap('审批')
  await see('请假申请')
  await seeNot('审批中(1)')

  await decide('批准')
  await openPage(`${area}/clockInStatistics`)
  await see('0次')
  expect(find('4小时')).toBeUndefined()
  expect(bodies('getPersonalStatistics').at(-1)).toEqual({ startDate: '2026-12-21', endDate: '2026-12-27' })
})

test('leave is counted by half-days, refused with a reason, filed anew and withdrawn', async () => {
  const choose = async (field: string, day: string, half: string) => {
    await tap(field)
    await pickWheels(day, half)
    await tap('确定')
  }
  await openPage(`${area}/ask-for-leave`)
  await choose('开始时间', '23日', '下午')
  await choose('结束时间', '24日', '上午')
  await see('1天')
  await choose('结束时间', '23日', '上午')
  await see('结束时间不能早于开始时间！')
  await choose('结束时间', '24日', '上午')
  await type('不超过500字', '回校答辩')
  await tap('取消')
  await see('填写的内容尚未保存，确定离开吗？')
  await tap('留下')
  await tap('提交审批')
  await until(() => storage.get('showApproveList') === '1', 'it is filed')
  expect(bodies('addLeave')).toEqual([{
    startTime: '2026-12-23', endTime: '2026-12-24', startTimeType: '下午', endTimeType: '上午', reason: '回校答辩',
    duration: 1,
  }])

  await decide('驳回', '当天有联动测试')
  await openPage(`${area}/examine-approve`)
  await tap('已发起')
  await tap('回校答辩')
  await see('未通过')
  await see('审批意见：当天有联动测试')
  await tap('重新发起')
  await isOnTop('ask-for-leave')
  await choose('开始时间', '25日', '上午')
  await choose('结束时间', '25日', '下午')
  await type('不超过500字', '回校答辩改期')
  await tap('提交审批')
  await isOnTop('components/approveInfo')
  await goBack()
  await see('回校答辩改期')
  const before = openTasksOf({ account: 'manager' }).length
  await tap('回校答辩改期')
  await tap('撤回')
  await tap('确认撤销')
  await see('撤销成功')
  expect(busyTexts.size, 'nothing can be tapped until the page has closed').toBe(1)
  await isOnTop('examine-approve')
  expect(openTasksOf({ account: 'manager' })).toHaveLength(before - 1)
  await see('已撤销')
})

const write = async (...texts: string[]) => {
  const fields = [...document.querySelectorAll('textarea')].filter(field => field.checkVisibility())
  for (const [index, text] of texts.entries()) {
    fields[index]!.value = text
    fields[index]!.dispatchEvent(new Event('input'))
    await nextTick()
  }
}

test("today's log takes the mark away, changes as it was typed, and a missed one is filled in once", async () => {
  await see('今日未填报')
  await tap('工作日志')
  await tap('我已知晓，继续填报')
  await tap('提交')
  await see('请填写今日已完成，没有请填无')
  await write('点位核对', '台账', '测试')
  await tap('提交')
  await see('填写成功')
  await see('点位核对')
  await tap('编辑')
  await isOnTop('components/editLog')
  await write('方案输出80% & 图纸#2')
  await tap('提交')
  await isOnTop('workLog')
  await see('方案输出80% & 图纸#2')

  await tap('补填')
  await see('昨日已完成')
  await see('2026-12-22')
  await tap('返回填写今日日志')
  await see('今日正在做')
  await tap('日志填报记录')
  await tap('填写日志')
  await see('今日正在做')
  await tap('点击补填')
  await see('昨日已完成')
  await write('昨日巡检', '无', '今日测试')
  await tap('提交')
  await see('补')
  expect(bodies('addComplement')).toEqual([{ content1: '昨日巡检', content2: '无', content3: '今日测试' }])
  await tap('填写日志')
  await tap('点击补填')
  await see('昨日日志已经填报，无需补填')
  await goBack()
  await seeNot('今日未填报')
  // Who has taken note is not reminded again.
  await tap('工作日志')
  await see('今日已完成')
  expect(find('日志填报提醒')).toBeUndefined()
})

test('outside its hours a log is refused, and what was typed stays', async () => {
  await openPage(`${area}/workLog`)
  at('18:59:59')
  await write('点位核对', '台账', '测试')
  at('19:00:00')
  await tap('提交')
  await see('当前时间不在填报时间范围内，无法补填')
  expect(requests('addLog')).toEqual([])
  expect([...document.querySelectorAll('textarea')].map(({ value }) => value)).toContain('点位核对')
  history.back()
  await see('填写的内容尚未保存，确定离开吗？')
})

test('a log that is open overnight is that of the day on which it was begun', async () => {
  await openPage(`${area}/workLog`)
  await write('点位核对', '台账', '测试')
  vi.setSystemTime(new Date('2026-12-24T08:10:00'))
  await tap('提交')
  await see('填写成功')
  expect([requests('addLog').length, bodies('addComplement')])
    .toEqual([0, [{ content1: '点位核对', content2: '台账', content3: '测试' }]])
  // A look at the list leads back to today's, unless the list itself asked for yesterday's.
  await tap('填写日志')
  await see('2026-12-24')
  await see('今日已完成')
  // One that stood empty until the next morning is that day's.
  vi.setSystemTime(new Date('2026-12-25T08:10:00'))
  await write('巡检', '无', '演练')
  await see('2026-12-25')
  await tap('提交')
  await see('填写成功')
  expect([requests('addLog').length, requests('addComplement').length]).toEqual([1, 1])
})

test('an intern who is quicker than his record is told all the same how the log works', async () => {
  const arrive = delay('internRecords/listInternRecords')
  await openPage(`${area}/index`)
  await tap('工作日志')
  arrive()
  await see('日志填报提醒')
})

test('tiles and what they load come with the rights', async () => {
  saveMenuAuth([])
  await openPage(`${area}/index`)
  await see('欢迎你')
  const before = requests('internRecords/listInternRecords').length
  reply('internRecords/listInternRecords', said(null))
  saveMenuAuth(['teacherComment'])
  await see('导师评语')
  await until(() => requests('internRecords/listInternRecords').length > before, 'his record is asked for')
  // Who has no record has no comments either.
  await tap('导师评语')
  await isOnTop('mentorComment')
})

test('he reads as many comments as the tile counts, without names', async () => {
  await see('2')
  breakNetwork('internRecords/listInternRecords')
  await openPage(`${area}/index`)
  await tap('导师评语')
  expect(find('优点标签')).toBeUndefined()
  reply('internRecords/listInternRecords', () => undefined)
  await tap('导师评语')
  await see('细致认真')
  expect(document.body.innerText.match(/评价于/g)).toHaveLength(2)
  expect(find('林晓岚')).toBeUndefined()
})
