import { beforeEach, expect, test } from 'vitest'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'
import { pageStack, storage } from '@/runtime'

const list = 'pages/main-platform/module/message/list'
const pages = () =>
  requests('pageMessageRecord').map(({ body }) => body as { pageNo: number; params: Record<string, string> })
const scroller = () =>
  [...document.querySelectorAll('.overscroll-y-contain')].find(element => element.checkVisibility())!
const toEnd = () => scroller().scrollTo(0, scroller().scrollHeight)

beforeEach(() => openApp(list, { as: 'manager' }))

test('pages through the unread messages, asks for a failed page again, and stops at the end', async () => {
  expect(pages()).toEqual([{ pageNo: 1, pageSize: 10, params: { isRead: '0' } }])
  await see('您有一条隐患待整改')
  breakNetwork('pageMessageRecord')
  toEnd()
  await see('加载失败，点击重试')
  await see('网络开小差了')
  reply('pageMessageRecord', () => undefined)
  await tap('加载失败，点击重试')
  await see('已经到底了')
  expect(pages().map(({ pageNo }) => pageNo)).toEqual([1, 2, 2])
  toEnd()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(pages()).toHaveLength(3)
})

test('a late reply to another tab or filter changes nothing, and later pages keep the first filters', async () => {
  let arrive = () => {}
  const wait = new Promise<void>(resolve => (arrive = resolve))
  reply('pageMessageRecord', ({ body }) =>
    (body as { params: { isRead: string } }).params.isRead === '0'
      ? wait.then(() => Response.json({ code: 200, success: true, data: { data: [], totalCount: 0 } }))
      : undefined,
  )
  await tap('历史消息')
  await tap('未读消息')
  await tap('历史消息')
  await see('流程已通过')
  arrive()
  await seeNot('当前没有消息记录')

  await type('请输入你要查询的关键字', '消防水泵')
  await until(() => pages().at(-1)?.params.keyWord === '消防水泵' && !find('流程已通过'), 'the search has run')
  await tap('全部系统')
  await tap('消防设施管理平台')
  await until(() => pages().at(-1)?.params.senderInfo === 'FIRE', 'the filter has run')
  const before = pages().length
  await see('消防水泵房压力异常')
  expect(pages().slice(before).every(({ params }) => params.keyWord === '消防水泵' && params.senderInfo === 'FIRE'))
    .toBe(true)
})

test('a message that was left before its text came stays unread', async () => {
  const arrive = delay('getByIds')
  await tap('您有一条隐患待整改')
  await until(() => requests('getByIds').length, 'its text is asked for')
  history.back()
  await until(() => pageStack().at(-1)!.route === list, 'the list is there')
  arrive()
  await tap('您有一条隐患待整改')
  await until(() => requests('setReadStatusByIdList').length, 'who reads it marks it')
  expect(requests('setReadStatusByIdList')).toHaveLength(1)
})

test('opens a message and marks it read, and clears all only when the back end has done so', async () => {
  await tap('您有一条隐患待整改')
  await see('中台-安全履职系统')
  await until(() => requests('setReadStatusByIdList').length, 'the message is marked read')
  history.back()
  await until(() => find('11'), 'one less is unread')

  reply('setReadStatus', { code: 500, success: false, message: '暂时不能清理' })
  await tap('清理未读')
  await see('暂时不能清理')
  expect(storage.get('clearAllUnRead')).toBe('')
  reply('setReadStatus', () => undefined)
  await tap('清理未读')
  await see('操作成功')
  await until(() => pageStack().length === 1, 'the page closes')
  await until(() => find('消息')?.textContent.trim() === '', 'the home tab counts no unread message')
})
