/*
 * Plays a worker's round through the shops of one group: signing in by photo or code, finding a
 * shop by scanning, answering calls for help, and arriving from a notification. Before each test
 * the group is claimed and its list opened, so the tests start on the same page. Requests are held
 * back, broken or refused through `reply`, `delay` and `breakNetwork` to look at the moments in
 * between, while the simulated phone supplies codes and notifications. Some steps change the demo
 * tasks directly, and the page learns of it only by loading again.
 */
import { beforeEach, expect, test } from 'vitest'
import { merchants } from '@demo/places'
import { tasksOf } from '@demo/store-closing'
import { events, openPage, pageStack, storage } from '@/runtime'
import { openNotification, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { push } from '@/utils/push'
import {
  breakNetwork, delay, find, holdFiles, openApp, photo, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../../tests/app'
import { claim, closingPages, shopTask } from '../../../../../../tests/store-closing'

const page = `${closingPages}/detail-list/index`
const route = () => pageStack().at(-1)!.route
const last = (end: string) => requests(end).at(-1)?.body
/**
 * Puts a code before the simulated camera; it has to be set before the tap that scans.
 */
const hold = (text: string) => (simulated.code = { text, format: 'qr_code' })
const codeOf = (shop: string) => merchants.find(({ merchantName }) => merchantName === shop)!.code

useSimulatedPhone()
push.init()
beforeEach(async () => {
  await openApp('', { as: 'worker' })
  const { groupId, begin: beginTime, end: endTime } = claim('一层、二层')
  // The group travels as JSON text in the single field `params`, the same field that the last test
  // fills with unusable texts.
  await openPage(page, { params: JSON.stringify({ groupId, beginTime, endTime, allPoint: 7, piazzaName: '云澜广场' }) })
  await see('青禾童装')
})

test('signs in at a shop by photo, which is kept when it does not arrive, or by its code', async () => {
  await tap('青禾童装')
  await see('请先进行签到')
  holdFiles(await photo())
  const signIn = async (way: string) => {
    await tap('签到')
    await tap(way)
  }
  await signIn('拍照') // the last shop that has to: 悦动健身
  await until(() => route() === `${closingPages}/shop-detail/index`, 'its check is open')
  expect(last('signInTask')).toEqual({
    type: '1', taskId: shopTask('悦动健身').taskId, code: '',
    fileUrl: expect.stringMatching(/\/storeCloseTask\/.*\.jpg\?x-image-process=/) as string,
  })
  history.back()

  let fail = (_: Response) => {}
  // The first sign-in has already uploaded a photo, so only a count above this one shows that the
  // second is on its way.
  const uploads = requests('/obs').length
  reply('/obs', () => new Promise<Response>(resolve => (fail = resolve)))
  await signIn('拍照')
  await until(() => requests('/obs').length > uploads, 'the photo is on its way')
  // While the upload is still running there is nothing to retry; the notice may appear only after
  // it has failed.
  expect(find('青禾童装：照片签到未成功，点击重试')).toBeUndefined()
  fail(new Response('', { status: 500 }))
  await see('图片上传失败！')
  reply('/obs', () => undefined)
  // The upload works again but the sign-in itself is cut off, so the retry gets one step further
  // than the first attempt and fails there.
  breakNetwork('signInTask')
  await tap('签到')
  await see('二维码')
  // Looking at the ways to sign in and going back must not lose the kept photo: the retry is
  // tapped right after.
  history.back()
  await seeNot('二维码')
  await tap('青禾童装：照片签到未成功，点击重试')
  await see('可能已经提交')
  reply('signInTask', () => undefined)

  await tap('签到')
  await tap('请选择签到方式')
  await see('签到须知')
  await tap('确认')
  hold('')
  hold(codeOf('青禾童装'))
  const accepted = Response.json({ code: 200, success: true })
  // The answer takes 300 ms, which leaves room to go back while the sign-in is under way.
  reply('signInTask', () => new Promise<Response>(resolve => setTimeout(resolve, 300, accepted)))
  const before = requests('signInTask').length
  await tap('二维码')
  await until(() => requests('signInTask').length > before, 'the sign-in is on its way')
  history.back() // too late: the check belongs above this page
  await until(() => route() === `${closingPages}/shop-detail/index`, 'its check is open')
  // The step back must not have closed the list: it still lies directly below the check that the
  // sign-in opened.
  expect(pageStack().at(-2)!.route).toBe(page)
  expect(last('signInTask')).toEqual({ type: '2', taskId: shopTask('青禾童装').taskId, code: codeOf('青禾童装'), fileUrl: '' })
})

test('a shop is found by its code, its merchant heard, and the list filtered', async () => {
  const answer = delay('queryTaskListByGroup')
  // Makes the list load again while its answer is held. Until that arrives the shop is inert, so a
  // tap can't act on an outdated state.
  events.emit('refreshDetailList')
  await until(() => find('青禾童装')?.closest('[inert]'), 'a shop that was checked can\'t be opened as it was')
  answer()
  hold(codeOf('一间书店'))
  await tap('扫码查找商户')
  await see('注意：商户还未提交闭店任务')
  await tap('知道了')
  history.back()
  await until(() => route() === page, 'the list is back')
  hold('NV-SHOP plaza=9&no=9')
  await tap('扫码查找商户')
  await see('未找到对应的任务')

  await tap('延迟闭店')
  await see('包场聚餐，预计延迟一小时离店')
  await tap('确认')
  await tap('请求协助')
  await tap('认领')
  await see('协助任务已认领，请尽快到店')
  expect(last('assistDeal')).toEqual({ taskId: shopTask('悦动健身').taskId })

  await tap('筛选')
  await tap('已退回')
  await tap('确定')
  await seeNot('一间书店')
  expect(last('queryTaskListByGroup')).toMatchObject({ taskStatus: '2', merchantName: '' })
  // Who leaves the filter without an answer takes it off.
  await tap('筛选')
  await tap('关闭')
  await type('请输入商户名称', '书店')
  await tap('搜索')
  await see('一间书店')
  expect(last('queryTaskListByGroup')).toMatchObject({ taskStatus: '', merchantName: '书店' })
  await seeNot('青禾童装')
  // The search for '书店' has just hidden this shop. The scan finds it all the same, so it doesn't
  // depend on what the list shows.
  hold(codeOf('青禾童装'))
  await tap('扫码查找商户')
  await see('请先进行签到')
})

test('a second call for help is claimed while the first is on its way', async () => {
  const shops = ['悦动健身', '青禾童装'].map(name => shopTask(name))
  // Changes the demo tasks in place, with the texts '请协助0' and '请协助1'; the page sees it with the
  // refresh that follows.
  shops.forEach(({ wishes }, at) => Object.assign(wishes, { assistStatus: '1', assistDesc: `请协助${at}` }))
  await tap('刷新')
  await until(() => document.querySelectorAll('[aria-label="请求协助"]').length === 2, 'both call')
  let go = () => {}
  // Both claims wait for this one promise, so they are open at the same time and a single `go()`
  // releases them together.
  const later = new Promise<undefined>(resolve => (go = () => resolve(undefined)))
  reply('assistDeal', () => later as never)
  for (const first of [true, false]) {
    await tap('请求协助', { first })
    await tap('认领')
  }
  // One that is being claimed is asked about no more.
  await tap('请求协助', { first: true })
  expect(find('协助申请')).toBeUndefined()
  go()
  await until(() => shops.every(({ wishes }) => wishes.assistStatus === '3'), 'both are claimed')
  await seeNot('请求协助')
  // Three taps on a call for help, but two requests: the third tap found its claim already under
  // way.
  expect(requests('assistDeal')).toHaveLength(2)
})

test('a notification opens its group, whose end leads to the open ones', async () => {
  const { groupId } = claim('三层夜间')
  const opening = { pushCode: 'LZXT_QMTR', openType: '2', pkId: JSON.stringify({ groupId }), pageUrl: `/${page}` }
  openNotification({ notificationEventType: 'notificationArrived', extras: opening })
  await see('三层夜间闭店检查')
  // The record is emptied once the group has been opened from it, so it can't lead there a second
  // time.
  expect(storage.get('PUSH_LZXT_QMTR')).toBe('')
  await tap('小满烘焙')
  await see('未到任务开始时间，不能巡检')
  // Marks every shop of the group as done on the demo server, without which the group could not be
  // handed in.
  tasksOf(groupId).forEach(task => (task.state = '1'))
  await tap('提交任务')
  await until(() => route() === `${closingPages}/index`, 'the home page is open')
  await see('一层、二层')
  expect([find('撤销') !== undefined, storage.get('PUSH_LZXT_QMTR')]).toEqual([true, ''])
  // A shell may leave the record itself in place of its text.
  storage.set('PUSH_LZXT_QMTR', { groupId })
  // No `params` this time: the group can come only from the record stored just above.
  await openPage(page, { isPush: 1 })
  await see('小满烘焙')
})

// Three ways to have no group: text that isn't JSON, JSON that is no object, and nothing at all.
// Each must end in the message, with the two pages below left standing.
test.each(['{broken', '5', ''])('opened with %j it says that the group is missing and closes', async params => {
  await openPage(page, { params })
  await see('groupId不存在')
  await until(() => pageStack().length === 2, 'it has closed')
})
