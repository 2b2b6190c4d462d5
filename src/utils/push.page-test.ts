import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { openPage, pageStack, phone, type PushExtras, questions, storage } from '@/runtime'
import { deliver, openNotification, resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { openApp, see, tap, type, until } from '../../tests/app'
import { isWithinBusinessHours, push } from './push'

const list = 'pages/main-platform/module/message/list'
const open = (extras: PushExtras) => openNotification({ notificationEventType: 'notificationArrived', extras })
const topRoute = () => pageStack().at(-1)!.route

beforeAll(() => {
  push.setBadgeNumber(5) // a phone without the service: nothing happens
  useSimulatedPhone()
  push.init()
})
beforeEach(async () => {
  resetSimulated()
  await openApp('', { as: 'manager' })
})

test.each([
  ['10:00', '22:00', ['09:59 no', '10:00 yes', '21:59 yes', '22:00 no']],
  // Open past midnight.
  ['22:00', '02:00', ['21:59 no', '22:00 yes', '01:59 yes', '02:00 no', '12:00 no']],
  ['10:00', '10:00', ['10:00 no', '15:00 no']],
  ['', '', ['12:00 no']],
  ['10', '22', ['12:00 no']],
])('opening hours %j to %j', (openTime, closeTime, moments) => {
  const told = moments.map(moment => {
    const time = moment.split(' ')[0]!
    return `${time} ${isWithinBusinessHours(openTime, closeTime, new Date(`2026-03-01T${time}:30`)) ? 'yes' : 'no'}`
  })
  expect(told).toEqual(moments)
})

test('an alarm sounds outside the opening hours, on iOS through the one background player', async () => {
  await until(() => storage.get('$open-close-time'), 'the home tab has stored the opening hours')
  storage.remove('$open-close-time')
  const [play, playInBackground] = [
    vi.spyOn(phone.audio, 'play').mockReturnValue(undefined),
    vi.spyOn(phone.audio, 'playInBackground').mockReturnValue(undefined),
  ]
  deliver('火警', '一层', { alertSound: 'aqxc1' })
  deliver('火警', '一层', { alertSound: 'unknown' })
  expect(play.mock.calls).toEqual([[expect.stringContaining('common/mp3/aqxc1.mp3')]])
  storage.set('$open-close-time', { openTime: '00:00', bizCloseTime: '23:60' })
  deliver('火警', '一层', { alertSound: 'aqxc1' })
  expect(play).toBeCalledTimes(1)

  storage.remove('$open-close-time')
  simulated.platform = 'ios'
  deliver('火警', '一层', { alertSound: 'bdrw' })
  await until(() => playInBackground.mock.calls.length, 'the sound follows')
  expect(play).toBeCalledTimes(1)
})

test('a notification opens the to-do tab or a page of the app, and nothing else', async () => {
  open({ pushCode: 'LZXT', openType: 2, pkId: '7', pageUrl: `/${list}` })
  await until(() => topRoute() === list, 'the page opens')
  expect(pageStack().at(-1)!.query).toEqual({ isPush: '1' })
  expect([storage.get('PUSH_LZXT'), storage.get('PUSH_ID')]).toEqual(['7', '7'])

  for (const extras of [
    { pushCode: 'OTHER', openType: '2', pkId: '8', pageUrl: 'https://example.com/' },
    { pushCode: 'OTHER', openType: '2', pkId: '8', pageUrl: 'javascript:alert(1)' },
    { pushCode: 'OTHER', openType: '1', pkId: '8', pageUrl: `/${list}` },
    { openType: '2', pkId: '8', pageUrl: `/${list}` },
  ]) open(extras)
  await new Promise(resolve => setTimeout(resolve, 100))
  expect([pageStack().length, storage.get('PUSH_OTHER'), storage.get('PUSH_ID')]).toEqual([2, '', '7'])

  open({ pushCode: 'bpm', openType: '2', pkId: '9', pageUrl: `/${list}` })
  await until(() => topRoute() === 'pages/main-platform/tabBar/pended', 'the to-do tab opens')
  expect(storage.get('PUSH_ID')).toBe('7')
})

test('a message about a to-do closes no half-filled page unasked', async () => {
  const report = 'pages/subsystem/bms-performance/safety-report/index'
  await openPage(report)
  await type('请输入标题（50字以内）', '通道堵塞')
  await openPage(list)
  const toDo = { pushCode: 'bpm', openType: '2', pkId: '9' }
  for (const message of [toDo, { ...toDo, pushCode: 'OTHER', pageUrl: '/pages/main-platform/tabBar/main' }]) {
    open(message)
    open(message)
    await see('安全举报')
    await tap('留下')
    expect(questions).toHaveLength(0)
    expect(pageStack().map(({ route }) => route).slice(1)).toEqual([report, list])
  }
  open(toDo)
  await tap('仍然离开')
  await until(() => topRoute() === 'pages/main-platform/tabBar/pended', 'the to-do tab opens')
})

test('the badge and local notifications reach the phone', () => {
  push.setBadgeNumber(3)
  expect(simulated.badge).toBe(3)
  expect(push.addLocalNotification('版本提示', '')).toBe(false)
  push.addLocalNotification(undefined, '当前已是最新版本', { userId: 'mine' })
  expect(simulated.notifications).toMatchObject([{ title: 'Norvane', content: '当前已是最新版本', extras: { userId: 'mine' } }])
})
