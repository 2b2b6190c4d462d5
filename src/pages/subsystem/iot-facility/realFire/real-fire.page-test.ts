/*
 * Follows a suspected fire from the list through its record to the history, and checks what each
 * answer sends. Failures are mixed in on purpose: a broken refresh or answer must neither lose
 * typed text nor pass old rows off as new. The last test opens the record page directly, with
 * incomplete and with unreadable data.
 */
import { expect, test } from 'vitest'
import { controlRoomDelay } from '@demo/real-fires'
import { goBack, openPage } from '@/runtime'
import {
  breakNetwork, find, openApp, pull, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'

const list = 'pages/subsystem/iot-facility/realFire/index'
const detail = 'pages/subsystem/iot-facility/realFire/detail/index'
const tooEarly = '处理失败，接警中心暂未反馈，请等待接警中心反馈后再进行操作!'

test('a suspected fire is followed until it is settled, one answer for each report', async () => {
  await openApp(list, { as: 'manager' })
  await tap('云澜广场办公楼')
  await type('请输入内容', '核实起火点')
  // Going back with text typed brings up a question, and staying must keep the text for the steps
  // below.
  await goBack(1, 'key')
  await tap('留下')
  breakNetwork('getFireDetail')
  pull()
  await see('显示的可能不是最新')
  expect(find('刷新失败')).toBeDefined()
  reply('getFireDetail', () => undefined)
  await tap('重新加载')
  breakNetwork('addCommit')
  await tap('继续跟进')
  await see('可能已经提交')
  // The failed answer leaves the text in place, so it can be sent again as it is.
  expect((find('请输入内容') as HTMLTextAreaElement).value).toBe('核实起火点')
  reply('addCommit', () => undefined)
  await seeNot('可能已经提交')
  // The filter picks the button among the elements with this text. It is looked up on each call,
  // because the record is closed and opened again in between.
  const follow = () => find('继续跟进', ({ className }) => className.includes('van-button'))!.click()
  follow()
  await until(() => !find('报警记录详情'), 'the record closes')
  expect(requests('addCommit').at(-1)!.body)
    .toEqual({ commitId: expect.any(String), recoverMessage: '核实起火点', handlerStatus: '1' })
  await seeNot('云澜广场办公楼')

  await tap('处理中')
  await tap('云澜广场办公楼')
  await see('消控室处理进度')
  follow()
  await see(tooEarly)
  // These two are the broken attempt and its repetition; the answer refused as too early was not
  // sent at all.
  expect(requests('addCommit')).toHaveLength(2)
  await goBack()

  // Without a delay the control room has answered by the next opening, which is what allows the
  // record to be settled.
  controlRoomDelay.value = 0
  await tap('云澜广场办公楼')
  await see('起火点为后厨灶台，已用灭火毯扑灭，未蔓延，现场留人监护。')
  // The text sent earlier must not return when the record is opened again.
  expect((find('请输入内容') as HTMLTextAreaElement).value).toBe('')
  await type('请输入内容', '好')
  // The ready phrase replaces what was typed: the request below carries it without 好.
  await tap('妥善处理')
  await tap('处理完成')
  await until(() => !find('报警记录详情'), 'the record closes')
  expect(requests('addCommit').at(-1)!.body).toMatchObject({ recoverMessage: '妥善处理', handlerStatus: '2' })

  await tap('历史报警')
  await see('处理完成')
  await tap('云澜广场办公楼')
  await see('评论人：')
  // A settled record takes no further answer.
  expect(find('请输入内容')).toBeUndefined()
})

test('a tab that fails shows no rows of the former one; the history comes in pages', async () => {
  await openApp(list, { as: 'manager' })
  await see('云澜广场购物中心')
  breakNetwork('recentRealFireAlarmNearly')
  await tap('处理中')
  await see('重新加载')
  // The rows of the first tab must go even though the new tab has nothing to put in their place.
  expect(find('云澜广场购物中心')).toBeUndefined()
  reply('recentRealFireAlarmNearly', { code: 200, success: true, data: { data: [], totalCount: 0 } })
  await tap('重新加载')
  await tap('点击刷新')
  // The three are the broken request, the retry and this refresh.
  await until(() => requests('recentRealFireAlarmNearly').length === 3, 'the same tab is asked for again')
  await tap('历史报警')
  // No tap asks for the second page; opening the history is enough here.
  await until(() => requests('historyRealFireAlarm').length === 2, 'the next page is asked for')
  expect(requests('historyRealFireAlarm')[1]!.body).toEqual({ pageNo: 2, pageSize: 10 })
})

test('a record says what is missing, and one that nobody can read is empty', async () => {
  await openApp('', { as: 'manager' })
  // The upper-case ending must still be recognised, and the entry without a name must not break
  // the others. The tiles come with the picture first, then the video and the sound.
  const media = JSON.stringify([
    ...['a.MP4', 'b.mp3', 'c.jpg'].map(fileName => ({ fileId: fileName, fileName })), { fileId: '4', fileName: null },
  ])
  reply('getFireDetail', { code: 200, success: true, data: {
    relations: [{ createTime: '2026-12-01 08:00:00', pointTypeStr: '烟感,手报' }],
    commits: [{ id: '1', createTime: '2026-12-01 08:05:00', handlerImages: media }],
  } })
  await openPage(detail, { data: JSON.stringify({ id: '7', buildName: '云澜', handlerStatus: '0', canEdit: false }) })
  await see('手报')
  expect([...document.querySelectorAll('figure, [aria-label$=jpg], [aria-label$=MP4], [aria-label$=mp3]')]
    .map(tile => tile.getAttribute('aria-label'))).toEqual(['c.jpg', 'a.MP4', 'b.mp3'])
  expect(find('暂无数据')).toBeDefined()
  await goBack()
  const asked = requests('getFireDetail').length
  // This is not valid JSON. The page must still open, but without asking for a record, so the
  // count stays as it was.
  await openPage(detail, { data: '%7Bbroken' })
  await see('报警记录详情')
  expect([requests('getFireDetail').length, find('首次报警时间')]).toEqual([asked, undefined])
})
