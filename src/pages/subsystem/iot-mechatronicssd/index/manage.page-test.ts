import { expect, test } from 'vitest'
import { handoversOf } from '@demo/handovers'
import { accounts } from '@demo/people'
import { openPage } from '@/runtime'
import { toDate } from '@/utils/dates'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../tests/app'
import { modelsByDay, receivedDays } from '../component/manage/month'

const route = 'pages/subsystem/iot-mechatronicssd/index/index'
const card = (title: string) => find(title)?.closest('section')?.textContent ?? ''
const text = '2#冷却水泵盘根渗水，请每两小时巡视一次'
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>
const worker = accounts.find(({ account }) => account === 'worker')!
const marks = (alt: string) => document.querySelectorAll(`img[alt=${alt}]`).length

test('a handover is written once, received once, and marks its day', async () => {
  await openApp(route, { as: 'worker' })
  await tap('运维管理')
  await until(() => card('交接班记录').includes('请添加交接班记录'), 'nobody has handed over today')
  await tap('新建交接班记录')
  await tap('班次')
  await tap('早班（08:00-16:00）')
  await type('交接内容', text)
  breakNetwork('saveHandoverRecord')
  await tap('确认')
  await until(() => requests('saveHandoverRecord').length === 1, 'it is sent')
  await see('重置')
  await tap('关闭')
  await tap('机电管理')
  await tap('运维管理')
  await tap('新建交接班记录')
  await until(() => (find('交接内容') as HTMLTextAreaElement).value === text, 'what was typed is still there')
  reply('saveHandoverRecord', () => undefined)
  await new Promise(resolve => setTimeout(resolve, 1500))
  await tap('确认')
  await see('未接班')
  expect(body('saveHandoverRecord')).toMatchObject({
    projectId: 'Pj3101010001', handoverPersonId: 'worker', handoverContent: text, handoverAlarm: '', remark: '',
    userId: 'worker', personId: 'worker', shiftType: '1',
  })
  expect(card('交接班记录').split(text)).toHaveLength(2)

  const today = toDate().format('YYYYMMDD')
  expect(body('queryHandoverRecord')).toMatchObject({
    projectId: 'Pj3101010001', startTime: `${today}00000000`, endTime: `${today}23595959`, page: 1, size: 10,
  })
  // A colleague has it before him, too, when its author confirms it himself.
  const seenByColleague = handoversOf(worker.unitId, `${today}00000000`, `${today}23595959`)
  const cell = (date: string) => document.querySelector(`[aria-label="${date}"]`)!
  const markToday = () => cell(toDate().format('YYYY-MM-DD')).querySelector('img')?.alt
  await tap('月')
  await until(() => markToday() === '未交接', 'nobody has received it')
  await tap('未接班')
  await see('是否确认接班？')
  await tap('确认')
  await see('已接班')
  await until(() => markToday() === '已交接', 'the calendar knows of it')
  expect(card('交接班记录')).toMatch(/接班人\s*陈大勇/)
  await signInAs('manager')
  let asked = 0
  reply('queryHandoverRecord', () => (asked++ ? undefined : { code: 200, data: seenByColleague }))
  await openPage(route)
  await tap('运维管理')
  await tap('未接班')
  await tap('确认')
  await see('该班次已由陈大勇接班')
  await see('已接班')

  await tap('月')
  const passed = toDate().date()
  await until(() => marks('已交接') + marks('未交接') === passed, 'each day that has come has a mark')
  expect(markToday()).toBe('已交接')
  await tap('上个月')
  const last = toDate().subtract(1, 'month')
  await until(() => marks('已交接') + marks('未交接') === last.daysInMonth(), 'the last month has its marks')
  expect(marks('未交接')).toBeGreaterThan(0)
  expect(marks('未交接')).toBeLessThan(5)
  const colour = () =>
    cell(last.format('YYYY-MM-15')).querySelector<HTMLElement>('span:last-child')!.style.background
  const before = colour()
  await tap('切换系统')
  await tap('公共照明')
  await until(() => colour() !== before, 'the modes are those of the other system')

  await tap('日', { first: true })
  await tap('上一周')
  const day = toDate().subtract(1, 'day')
  if (toDate().day()) await tap('下一周')
  await tap(day.format('YYYY-MM-DD'))
  await until(() => card('本日时间信息').includes('大商业闭店时间23:00'), 'the plazas closed late')
  await until(() => card('交接班记录').includes(day.format('YYYY.MM.DD')), 'its handovers load')
  expect(body('workCalendarDate/list')).toMatchObject({
    workDateStart: day.format('YYYYMMDD'), workDateEnd: day.format('YYYYMMDD'), dictType: 'shop',
  })
  await seeNot(text)
})

test('a handover that was received is not offered again when its list fails to load', async () => {
  await openApp(route, { as: 'worker' })
  reply('queryHandoverRecord', { code: 200, data: [{ handoverShiftId: '1', handoverState: '0' }] })
  reply('saveRecipientRecord', { code: 200 })
  await tap('运维管理')
  await tap('未接班')
  breakNetwork('queryHandoverRecord')
  await tap('确认')
  await until(() => card('交接班记录').includes('重新加载'), 'it has failed')
  expect(find('未接班')!.closest('[inert]')).not.toBeNull()
})

test('modes and people on duty; a failure shows none of the former plaza', async () => {
  await openApp(route, { as: 'manager' })
  await tap('运维管理')
  await until(() => card('模式运行').includes('2#冷源系统'), 'the modes are read')
  expect(body('systemManual')).toEqual({
    projectId: 'Pj3101010001', subSystem: ['ACCC1', 'ACCC2', 'HVAC', 'SELT', 'SEYJ'],
  })
  expect(card('模式运行')).toMatch(/空调末端\s*部分手动.*公共照明\s*自动.*夜景照明\s*手动\s*未设置/)
  const rows = () => find('当前班次')!.closest('section')!.querySelectorAll('li').length
  await until(() => rows() === 3, 'three people are named')
  await tap('展开')
  await until(() => rows() > 3, 'all are named')

  await tap('新建交接班记录')
  await type('备注', text)
  await tap('关闭')
  const states = (...data: unknown[]) =>
    reply('systemManual', { code: 200, success: true, data: data.map(status => ({ status })) })
  states(1, 0, '0', 2)
  await tap('云澜广场 >')
  await tap('星汇广场')
  await until(() => /手动.*自动.*部分手动.*部分手动/.test(card('模式运行')), 'only numbers are known states')
  await tap('新建交接班记录')
  await until(() => find('备注') instanceof HTMLTextAreaElement, 'the form opens')
  expect((find('备注') as HTMLTextAreaElement).value).toBe('')
  await tap('关闭')
  states(0)
  breakNetwork('queryOnDutyPersonnel')
  await tap('星汇广场 >')
  await tap('云澜广场')
  await until(() => card('模式运行').includes('重新加载') && card('当前班次').includes('重新加载'), 'both say that they failed')
  expect(card('模式运行')).not.toMatch(/#冷源系统|自动|手动/)

  // Where the next plaza has fewer systems, none is at the place of the chosen one: another can be chosen.
  await tap('月')
  await tap('切换系统')
  await tap('夜景照明')
  reply('queryModelTab', { code: 200, content: [{ tabName: '一号冷源' }] })
  await tap('云澜广场 >')
  await tap('星汇广场')
  await until(() => find('切换系统')!.textContent.trim() === '', 'no system is named')
  await tap('切换系统')
  await tap('一号冷源')
  await until(() => find('切换系统')!.textContent.trim() === '一号冷源', 'it is chosen')

  // What there is to choose comes late: it opens above no other page.
  const arrive = delay('queryModelTab')
  await tap('星汇广场 >')
  await tap('云澜广场')
  await tap('切换系统')
  await openPage('pages/main-platform/module/mine/setting')
  arrive()
  await seeNot('加载中...')
  expect([find('退出') !== undefined, find('选择系统')]).toEqual([true, undefined])
})

test('a day is handed over when all of its records were received', () => {
  const record = (handoverTime: unknown, handoverState?: string) =>
    ({ handoverShiftId: '', handoverTime: handoverTime as string, handoverState })
  expect([...receivedDays([
    record('20260501080000', '1'), record('20260501160000', '0'), record('20260501200000', '1'),
    record('20260502080000', '1'), record(null, '1'), record('2026', '1'),
    record(20260504080000, '1'), record('20260503080000'),
  ])]).toEqual([['20260501', false], ['20260502', true], ['20260504', true], ['20260503', false]])
  expect([...modelsByDay({ 五月: [{ date: 20260504 as never }] }).keys()]).toEqual(['20260504'])
})
