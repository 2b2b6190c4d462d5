/*
 * Exercises the home page of the closing checks as worker and manager: claiming groups, giving
 * them back, submitting and reporting on them, and the overview of all shops. The tests change the
 * demo data or the prepared answers, make the page load again by an event, a pull or a return to
 * the front, and then compare the tabs, the list and the requests. Counts on the tabs serve as the
 * sign that a change has come through. `beforeEach` signs in as worker; tests for the manager open
 * the app anew.
 */
import { beforeEach, expect, test } from 'vitest'
import { groups, tasksOf } from '@demo/store-closing'
import { appInFront, events, glance, openPage, pageStack, phone } from '@/runtime'
import {
  delay, find, openApp, pull, reply, requests, see, seeNot, swipe, tap, type, until,
} from '../../../../../tests/app'
import { claim, closingPages } from '../../../../../tests/store-closing'

const home = `${closingPages}/index`
/**
 * A tab reads as its name followed by its count, and a count of zero leaves the bare name:
 * '待领3,待办,已办1' means three, none and one.
 */
const badges = () => [...document.querySelectorAll('.van-tab')].map(tab => tab.textContent.trim())
const route = () => pageStack().at(-1)!.route

beforeEach(() => openApp('', { as: 'worker' }))

test('groups are claimed together and given back; one that has not begun opens no shop', async () => {
  await openApp(home, { as: 'worker' })
  await until(() => badges().join() === '待领3,待办,已办1', 'the counts are shown')
  await tap('领取任务')
  await see('请选择一条任务')
  for (const name of ['三层夜间', '一层、二层', '本周随机']) await tap(name)
  await tap('领取任务')
  await see('暂无可领取的任务')
  const [{ groupId }] = requests('drowDownTaskBatch')
    .map(({ body }) => body as { groupId: string }) as [{ groupId: string }]
  // Three ticked groups go out as one request, their ids joined by commas.
  expect(groupId).toBe('1801000000000000002,1801000000000000001,1801000000000000003')
  await until(() => badges().join() === '待领,待办3,已办1', 'the counts follow')

  await tap('待办')
  await tap('三层夜间')
  await tap('初见美发')
  await see('未到任务开始时间，不能巡检')
  history.back()
  await until(() => route() === home, 'the groups are back')
  await tap('撤销')
  await seeNot('本周随机')
  await until(() => badges().join() === '待领1,待办2,已办1', 'one can be claimed again')

  // A group that moves up must not stand in a cell that was swiped open for another.
  const cell = await until(() => document.querySelector<HTMLElement>('.van-swipe-cell'), 'the others are there')
  // Which group stands in the first cell isn't fixed, so its name is looked up from the cell's
  // text.
  await swipe(groups.find(({ name }) => cell.textContent.includes(name))!.name)
  // A cell that is swiped open is shifted to the left, so its transform has a minus sign right
  // after the bracket, as in '(-80px'. A closed one at '(0px' doesn't match.
  const isOpen = () => [...document.querySelectorAll<HTMLElement>('.van-swipe-cell__wrapper')]
    .some(({ style }) => /\(-\d/.test(style.transform))
  await until(isOpen, 'the cell is open')
  // Takes the swiped group away from the worker, so the other moves up into its place. The cell's
  // text must be read before the refresh, while it still names the old group.
  groups.find(({ name }) => cell.textContent.includes(name))!.owner = ''
  events.emit('refreshPageDeal')
  await until(() => document.querySelectorAll('.van-swipe-cell').length === 1, 'one is left')
  expect(isOpen()).toBe(false)
})

test('a ticked group that a colleague has claimed meanwhile is not claimed again', async () => {
  await openApp(home, { as: 'worker' })
  for (const name of ['三层夜间', '一层、二层']) await tap(name)
  await see('领取任务（2）')
  claim('三层夜间', 'manager')
  // Leaving the app and coming back makes the page ask again, and the colleague's claim drops the
  // count on the button from 2 to 1.
  appInFront(false)
  appInFront(true)
  await tap('领取任务（1）')
  await until(() => requests('drowDownTaskBatch').length, 'the other is claimed')
  expect(requests('drowDownTaskBatch')[0]!.body).toEqual({ groupId: claim('一层、二层').groupId })
})

test('a group is submitted when its last shop is done, and then reported on', async () => {
  const group = claim('一层、二层')
  await openApp(home, { as: 'worker', query: { page: 'detailList' } })
  claim('一层、二层')
  await tap('已办')
  await tap('待办')
  await tap('一层、二层')
  await tap('提交任务')
  await see('还有7家商户未完成闭店检查')
  tasksOf(group.groupId).forEach(task => (task.state = '1'))
  await tap('提交任务')
  await until(() => route() === home, 'the groups are back')
  // The submitted group goes from the second tab to the third: none is left to do, and the
  // finished ones rise from 1 to 2.
  await until(() => badges().join() === '待领2,待办,已办2', 'the counts follow')
  await tap('已办')
  await tap('一层、二层')
  await tap('提交')
  await see('请选择报备原因分类')
  await tap('报备原因分类')
  await tap('调动')
  await type('报备描述', '已调往星汇广场')
  await tap('提交')
  await until(() => route() === home, 'the report is filed')
  expect(requests('reportTask')[0]!.body).toEqual({
    id: `${group.groupId}9`, reportingReason: '已调往星汇广场', reportingFile: '', reportingIsFile: '0', reportingType: 2,
    reportingTypeName: '调动',
  })
})

test('who answers for the night finds every shop, and calls its manager', async () => {
  const dialled: string[] = []
  // Collects the numbers in place of dialling, so the last step can check whose phone would ring.
  phone.dial = number => void dialled.push(number)
  await openApp(home, { as: 'manager' })
  await tap('任务总览')
  await see('3/15')
  await seeNot('南风米线')
  await tap('筛选')
  await tap('已完成')
  await tap('确定')
  await see('南风米线')
  // An empty group id asks across all groups; the filter '已完成' is sent as '1'.
  expect(requests('queryAllGroupViewTask').at(-1)!.body).toEqual({ groupId: '', taskStatus: '1', merchantName: '' })
  await tap('南风米线')
  await tap('低压配电箱')
  await see('商管检查')
  await until(() => document.querySelectorAll('[aria-label="照片"]').length === 3, 'the photos of both are there')
  await tap('王磊')
  await until(() => dialled.length, 'the number is dialled')
  expect(dialled[0]).toMatch(/^1360000\d{4}$/)
})

test('shops that have changed places within their group take no tap at once', async () => {
  // The name doubles as the task id, so the same two shops can come back in another order and
  // still be known as the same.
  const shops = (...names: string[]) => reply('queryAllGroupViewTask', { code: 200, success: true, data: {
    casinoCloseDate: '23:00', businessCloseDate: '22:00',
    list: [{
      groupId: '1', groupName: '一组', detailList: names.map(merchantName => ({ taskId: merchantName, merchantName })),
    }],
  } })
  await openApp('', { as: 'manager' })
  shops('甲店', '乙店')
  await openPage(home)
  await tap('任务总览')
  await tap('一组')
  await see('乙店')
  // Stretches the time to a minute, so that the closed state can't be over before the test looks
  // for it.
  glance.ms = 60_000
  shops('乙店', '甲店')
  pull()
  await until(() => find('乙店')?.closest('[inert]'), 'they are closed')
})

test('the tabs show once it is known which there are; what stands below them does not wait', async () => {
  let go = () => {}
  // The question about the right stays open until `go()`. Meanwhile the groups must already be
  // listed, with no tabs above them.
  const later = new Promise<undefined>(resolve => (go = () => resolve(undefined)))
  await openApp('', { as: 'manager' })
  reply('verifyPurview', () => later as never)
  await openPage(home)
  await see('本周随机')
  expect(find('待领')).toBeUndefined()
  go()
  await see('任务总览')
  expect(badges()).toHaveLength(4)
})

test('the tabs stay while the right to another is asked for again', async () => {
  // The first answer is a refusal, and the tabs show nevertheless: a failed question must not keep
  // them away for good.
  reply('verifyPurview', { code: 500, success: false, message: '' })
  await openPage(home)
  await see('待领')
  delay('verifyPurview')
  events.emit('refreshRole')
  // The second request is out and its answer held, which is the moment in which the tabs could
  // vanish.
  await until(() => requests('verifyPurview').length === 2, 'it is asked for again')
  expect(find('待领')).toBeDefined()
})

test('the overview comes and goes with the right to it', async () => {
  const purview = (flag: boolean) =>
    reply('verifyPurview', {
      code: 200, success: true, data: { flag, typeCount1: 0, typeCount2: '0', typeCount3: 120 },
    })
  await openApp(home, { as: 'worker' })
  // Set only after the page has opened, so it is the later counts that fail, while the claims
  // themselves go through.
  reply('queryGroupTaskCountByStatus', { code: 500, success: false, message: '统计暂不可用' })
  const open = () => document.querySelector('.van-tab[aria-selected=true]')!.textContent
  // Each round changes the right and then claims a group, after which the overview tab has to
  // appear or go. The open tab must stay '待领' both times, though the number of tabs changes beside
  // it.
  for (const [flag, group] of [[true, '一层、二层'], [false, '本周随机']] as const) {
    purview(flag)
    await tap(group)
    await tap('领取任务')
    await (flag ? see('任务总览') : seeNot('任务总览'))
    expect(open()).toContain('待领')
  }
  // It is asked for again soon: nobody need hear of it.
  expect([requests('queryGroupTaskCountByStatus').length > 2, find('统计暂不可用')]).toEqual([true, undefined])
})
