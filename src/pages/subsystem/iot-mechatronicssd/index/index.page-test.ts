import { expect, test } from 'vitest'
import { liveAlarms, takeStep } from '@demo/machine-alarms'
import { machineById } from '@demo/machines'
import { plazas } from '@demo/organisation'
import { goBack, openPage } from '@/runtime'
import { toDate } from '@/utils/dates'
import {
  breakNetwork, find, openApp, pull, reply, requests, see, seeNot, signInAs, tap, until,
} from '../../../../../tests/app'

const route = 'pages/subsystem/iot-mechatronicssd/index/index'
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>
const favourite = plazas().find(({ name }) => name === '朝阳里广场')!
const countOn = (label: string) => Number(find(label)!.closest('button')!.querySelector('b')!.textContent)
const cards = () => [...document.querySelectorAll('article.border')].filter(card => card.checkVisibility())
const isChosen = (label: string) => find(label)!.closest('button')!.getAttribute('aria-pressed') === 'true'

test('a state narrows the alarms to as many as its tile says; another plaza has its own', async () => {
  await openApp(route, { as: 'admin' })
  await see('子系统连通性')
  await tap('报警列表')
  await see('朝阳里广场 >')
  await until(() => countOn('未处理') === 9, 'the untreated are counted')
  expect(body('realTimeAlarmRecord')).toEqual({
    groupCode: 'KD', projectId: 'Pj1101050001', orders: [{ column: 'triggerTime', asc: false }], size: 10, current: 1,
    userId: 'admin',
  })
  await tap('未处理')
  await until(() => cards().length === 9, 'the list has only these')
  expect(body('realTimeAlarmRecord')).toMatchObject({ realState: 0, orders: [{ asc: true }] })

  breakNetwork('recordCount')
  await tap('朝阳里广场 >')
  await tap('云澜广场')
  await see('报警数量未能加载')
  await until(() => !isChosen('未处理') && find('未处理')!.closest('button')!.textContent.includes('-'), 'no count is known')
  expect(body('realTimeAlarmRecord')).toMatchObject({ projectId: 'Pj3101010001' })
  expect(body('realTimeAlarmRecord')).not.toHaveProperty('realState')
  reply('recordCount', () => undefined)
  await tap('重新加载')
  await until(() => countOn('未处理') === 9, 'the counts are those of the other plaza')
})

test('a new alarm is counted and marked everywhere, and ends in the history', async () => {
  await openApp(route, { as: 'admin' })
  await tap('报警列表')
  await until(() => countOn('未处理') === 9 && cards().length >= 10, 'all has loaded')
  takeStep()
  const [alarm] = liveAlarms(favourite.id)
  const machine = machineById(alarm!.machineId)!
  pull()
  await until(() => countOn('未处理') === 10, 'one more is counted')
  await see(machine.localName)
  await tap('机电管理')
  const counts = () => [...document.querySelectorAll('button')].flatMap(({ textContent }) =>
    /未处理：\s*(\d+)/.exec(textContent)?.[1] ?? []).reduce((sum, count) => sum + Number(count), 0)
  await until(() => counts() === 10, 'a business unit counts it')
  await tap('搜索设备')
  const row = await see(machine.localName)
  expect(row.closest('button')!.textContent).toContain('报警')

  await goBack()
  await tap('报警列表')
  alarm!.treatState = 2
  const end = toDate()
  alarm!.triggerTime = end.subtract(49 * 3600 + 5 * 60 + 9, 'second').format('YYYY-MM-DD HH:mm:ss')
  alarm!.endTime = end.format('YYYY-MM-DD HH:mm:ss')
  await tap('查看历史报警')
  await tap(alarm!.triggerTime)
  await see('49:05:09')
  await see(end.format('YYYY.MM.DD HH:mm'))
})

test('after a failure the page of alarms that is missing comes, and none is left out', async () => {
  await openApp(route, { as: 'admin' })
  breakNetwork('realTimeAlarmRecord')
  await tap('报警列表')
  await see('加载失败，请检查网络后重试')
  reply('realTimeAlarmRecord', ({ body: sent }) => ((sent as { current: number }).current === 2
    ? Promise.reject(new TypeError('Failed to fetch')) : undefined))
  await tap('重新加载')
  await until(() => cards().length === 10, 'the first page is there')
  cards().at(-1)!.scrollIntoView()
  await see('加载失败，点击重试')
  reply('realTimeAlarmRecord', () => undefined)
  await tap('加载失败，点击重试')
  await until(() => {
    cards().at(-1)!.scrollIntoView()
    return cards().length === 23
  }, 'all alarms are there')
})

test('who has no plaza reads so, and nobody reads the alarms of another one', async () => {
  await openApp(route, { as: '13900000000' })
  await see('无Quelmir系统对您授权')
  await signInAs('manager')
  await openPage('pages/subsystem/iot-mechatronicssd/component/alarm/AlarmHistory', { projectId: 'Pj1101050001' })
  await see('您没有查看该广场的权限')
  reply('getUserInfoByToken', { code: 200, success: true, data: {} })
  await openPage(route)
  await see('网络故障')
  reply('getUserInfoByToken', () => undefined)
  await tap('重新加载')
  await see('子系统连通性')
  await seeNot('网络故障')
})
