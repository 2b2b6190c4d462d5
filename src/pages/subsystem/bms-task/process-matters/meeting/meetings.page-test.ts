import { expect, test } from 'vitest'
import { openApp, reply, requests, see, seeNot, tap, until } from '../../../../../../tests/app'
import { pageStack } from '@/runtime'
import { toDate } from '@/utils/dates'

const folder = 'pages/subsystem/bms-task/process-matters/meeting'

test('from a marked day to a meeting, and on to a task that it has set', async () => {
  await openApp(`${folder}/my-meeting/index`, { as: 'manager' })
  const today = toDate()
  await until(() => document.querySelector(`[aria-label="${today.format('YYYY-MM-DD')}"] [role=img]`), 'today is marked')
  // The fifteenth of a month lies in none of its neighbours.
  await tap(today.date(15).format('YYYY-MM-DD'))
  await tap(today.format('YYYY-MM-DD'))
  expect(requests('getMyMeetingCalendar')).toHaveLength(1)
  await tap('安全生产周例会')
  await see('云澜广场工程部,云澜广场运营部,周明远,林晓岚,陈大勇')
  await see('自由发言')
  await tap('B1层消防泵房渗水治理')
  await see('任务节点')
  expect(pageStack().at(-1)!.route).toContain('task-detail/index')
})

test('another month begins at its first day; a meeting may lack things', async () => {
  await openApp(`${folder}/my-meeting/index`, { as: 'worker' })
  await see('安全生产周例会')
  reply('getMyMeetingCalendar', ({ body }) => ({ code: 200, success: true, data: [{
    date: `${(body as { month: string }).month}.01`, hasMeeting: '1',
    meetingList: [{ id: '1', meetingName: '年度总结会', instStatus: '9', meetingTime: '09:00', meetingEndTime: '10:00' }],
  }] }))
  await tap('下个月')
  await see('年度总结会')
  expect(requests('getMyMeetingCalendar').at(-1)!.body).toEqual({ month: toDate().add(1, 'month').format('YYYY.MM') })
  reply('getMeetingDetail', { code: 200, success: true, data: {
    id: '1', meetingName: '年度总结会', topicList: null, ccUserName: '何敏', meetingAttachment: null,
    taskList: [{ id: '7', name: '总结材料', nodeList: null, taskStatus: '13', taskStatusName: '已逾期', process: 0 },
      { id: '8', name: '颁奖', nodeList: [{ joinUserName: '甲一,乙二' }, { joinUserName: '乙二' }, { joinUserName: null }] }],
  } })
  await tap('年度总结会')
  await see('甲一,乙二,乙二')
  await see('何敏')
  const folds = [...document.querySelectorAll('header')].find(({ textContent }) => textContent.includes('抄送人'))!
  folds.click()
  await seeNot('何敏')
})
