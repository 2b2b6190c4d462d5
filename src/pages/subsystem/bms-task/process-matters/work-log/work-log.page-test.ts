import { expect, test, vi } from 'vitest'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'
import { isOnTop } from '../../../../../../tests/moment'
import { goBack, openPage, storage } from '@/runtime'
import { signOut } from '@/utils/session'
import { accounts } from '@demo/people'
import { messages } from '@demo/messages'
import { logOf, workLogs } from '@demo/work-logs'

const folder = 'pages/subsystem/bms-task/process-matters'
const worker = accounts[2]!
const box = () => (find('今日日志', element => element instanceof HTMLTextAreaElement) as HTMLTextAreaElement).value
async function openLog(as: string) {
  await signInAs(as)
  await openPage(`${folder}/work-log/index`)
  await see('日志记录')
}

test('a log is saved once, and what is unsent waits for its writer', async () => {
  await openApp(`${folder}/work-log/index`, { as: 'worker' })
  await tap('提交')
  await see('暂无日志需要提交')
  await type('今日日志', '上午巡检泵房，压力<b区，流量>30\n下午更换灯具')
  breakNetwork('saveWorkLog')
  await tap('提交')
  await see('可能已经提交')
  reply('saveWorkLog', { code: 400, success: false, message: '系统维护中' })
  await tap('提交')
  await see('系统维护中')
  expect(box()).toBe('上午巡检泵房，压力<b区，流量>30\n下午更换灯具')
  reply('saveWorkLog', () => undefined)
  await tap('提交')
  await see('编辑')
  await until(() => box() === '', 'the box is empty')
  expect(workLogs.filter(({ taskContent }) => taskContent.startsWith('上午巡检')).length).toBe(1)
  const text = find('压力<b区，流量>30')!
  expect(text.getBoundingClientRect().height).toBeGreaterThan(1.8 * parseFloat(getComputedStyle(text).lineHeight))

  await type('今日日志', '明天再补')
  await signOut()
  await openLog('manager')
  expect([box(), storage.get('workLog')]).toEqual(['', ''])
  await openLog('worker')
  expect(box()).toBe('明天再补')
})

test('a form that was only looked at shows what was written since', async () => {
  await openApp('', { as: 'worker' })
  const log = logOf(worker, '早班巡检')
  workLogs.unshift(log)
  await openPage(`${folder}/work-log/index`)
  const written = () => (find('工作日志', element => element instanceof HTMLTextAreaElement) as HTMLTextAreaElement).value
  await tap('编辑', { first: true })
  await until(() => written() === '早班巡检', 'his text is there')
  await tap('取消')
  log.taskContent = '早班巡检，更换压力表'
  await openPage(`${folder}/work-log/log-comment`, { id: log.id, type: 'detail' })
  await goBack()
  await see('早班巡检，更换压力表')
  await tap('编辑', { first: true })
  await until(() => written() === '早班巡检，更换压力表', 'so is the newer one')
})

test('one odd record keeps nobody from writing', async () => {
  await openApp('', { as: 'worker' })
  reply('queryWorkLogPage', { code: 200, success: true, data: { pageSize: 10, data: [
    { id: '1', taskContent: 5, createTime: '2026-12-21 17:00:00' },
    { id: '2', taskContent: '照常', createTime: '2026-12-18 17:00:00' },
  ] } })
  await openPage(`${folder}/work-log/index`)
  await see('照常')
  await see('2026-12-21 星期一')
  await type('今日日志', '巡检')
  expect(box()).toBe('巡检')
})

test('yesterday is made up by day only, and only once', async () => {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  try {
    const at = (time: string) => vi.setSystemTime(new Date(`2026-12-23T${time}`))
    at('19:00:00')
    await openApp(`${folder}/work-log/index`, { as: '13900000000' })
    await see('工作日志仅限当天08:00-19:00之间提交')
    await tap('补填昨日日志')
    await see('当前时间不在填报时间范围内，无法补填')
    at('18:59:58')
    await tap('补填昨日日志')
    await see('2026.12.22')
    await tap('保存')
    await see('补填日志不能为空！')
    await type('日志内容：', '昨日测试喷淋')
    at('19:00:01')
    await tap('保存')
    await see('当前时间不在填报时间范围内，无法补填')
    expect(requests('addComplement')).toHaveLength(0)
    await tap('取消')
    at('12:00:00')
    await tap('补填昨日日志')
    await tap('保存')
    await see('2026-12-22 星期二')
    await see('补')
    await tap('补填昨日日志')
    await see('昨日日志已经填报，无需补填')
  } finally {
    vi.useRealTimers()
  }
})

test('a manager comments on a log, its writer reads it', async () => {
  await openApp(`${folder}/organizational-structure/index`, { as: 'manager' })
  await tap('输入姓名关键字或Brimtalk号查询')
  await isOnTop('person-search/index')
  await type('输入姓名关键字或Brimtalk号查询', worker.fullName)
  await tap('工程主管')
  await isOnTop('framework/index')
  expect(requests('addHistory')[0]!.body)
    .toEqual({ userId: worker.userId, userNo: 'NV00003', userName: worker.fullName })
  await tap('日志评论(0)', { first: true })
  await tap('新增评论')
  await tap('保存')
  await see('评论内容不能为空！')
  await type('评论内容', '请附上照片')
  reply('saveLogComment', { code: 200, success: true, data: '稍后再试' })
  await tap('保存')
  await see('操作失败，请稍后重试')
  reply('saveLogComment', () => undefined)
  await tap('保存')
  await see('评论人：林晓岚')
  await see('编辑')
  await goBack()
  await see('日志评论(1)')
  expect(storage.get('logCommentRefresh')).toBe('')
  expect(messages.find(({ userId }) => userId === worker.userId)!.msgContent).toBe('请附上照片')

  await openLog('worker')
  await tap('日志评论(1)')
  await see('请附上照片')
  expect([find('新增评论'), find('编辑'), find('删除')]).toEqual([undefined, undefined, undefined])

  await signInAs('admin')
  await openPage(`${folder}/organizational-structure/framework/index`, { id: worker.userId })
  await tap('日志评论(1)')
  await see('请附上照片')
  await until(() => requests('isTargetUser').length > 1, 'the group is asked for')
  expect(find('新增评论')).toBeUndefined()
})

test('what somebody has typed runs nowhere', async () => {
  const ran = vi.fn()
  Object.assign(window, { ran })
  await openApp('', { as: 'worker' })
  workLogs.unshift(logOf(worker, '<img src=x onerror="ran()">巡检<script>ran()</script>完毕'))
  const pages = [['work-log/index', {}], ['organizational-structure/framework/index', { id: worker.userId }]] as const
  for (const [as, [page, query]] of [['worker', pages[0]], ['manager', pages[1]]] as const) {
    await signInAs(as)
    await openPage(`${folder}/${page}`, query)
    const image = (await see('巡检完毕')).querySelector('img')!
    await until(() => image.complete, 'the picture has failed')
    await seeNot('ran()')
  }
  expect(ran).not.toHaveBeenCalled()
})
