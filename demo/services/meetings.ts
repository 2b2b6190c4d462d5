/*
 * Builds a table of sample meetings around the current day and serves them as a month calendar and
 * as single records. Rows keep ids of attendees and tasks; recordOf turns a row into the record
 * sent out, adding the state by the clock and the tasks as they are at that moment. Both handlers
 * show a user only meetings he attends.
 */
import dayjs from 'dayjs'
import type { Meeting, MeetingDay } from '../../src/api/service/meeting.ts'
import { accounts } from '../people.ts'
import { fileRefs } from '../pictures.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, table } from '../store.ts'
import { tasks, wholeTask } from '../tasks.ts'
import { hoursAgo, timeText } from '../time.ts'

interface MeetingRow extends Omit<Meeting, 'instStatus' | 'taskList'> {
  /**
   * Wins over the clock: recordOf reports '4' for such a meeting whatever the time.
   */
  isCancelled: boolean
  /** User ids. */
  attendees: string[]
  taskIds: string[]
}

/**
 * days counts from today, with negative numbers in the past, so the calendar stays filled whenever
 * the demo is started. The position in the list matters too, as the table derives attendees,
 * attachments, tasks and the cancelled meeting from it.
 */
const seeds: [days: number, time: string, end: string, name: string, place: string][] = [
  [0, '09:30', '10:30', '安全生产周例会', '云澜广场三层会议室'], [0, '15:00', '16:00', '元旦假期值守安排', '线上会议'],
  [-1, '14:00', '15:30', '消防设施维保季度评审', '云澜广场三层会议室'], [2, '10:00', '11:30', '年度疏散演练筹备会', '云澜广场中庭'],
  [-5, '09:30', '10:30', '重大隐患整改推进会', '集团总部1208会议室'], [7, '09:30', '10:30', '安全生产周例会', '云澜广场三层会议室'],
  [-9, '16:00', '17:00', '餐饮商户用火用电专题会', '商户服务中心'], [-20, '10:00', '11:00', '冬季防冻防滑部署会', '线上会议'],
  [16, '14:00', '16:00', '一季度安全工作计划会', '集团总部1208会议室'],
]
const [admin, manager, worker] = accounts as [typeof accounts[0], typeof accounts[0], typeof accounts[0]]

const meetings = table<MeetingRow>(() => seeds.map(([days, time, end, meetingName, meetingLocation], at) => {
  const isOver = days < 0
  // Of the past meetings, positions 2, 4 and 7 get a summary, while 6 is divisible by 3 and stays
  // without one. Today's meetings have days 0 and do not count as over here, even when their end
  // time has passed.
  const isSummed = isOver && at % 3 !== 0
  // Positions 3 and 7 leave out the third account, so its calendar lacks those two meetings.
  const people = at % 4 === 3 ? [admin, manager] : [admin, manager, worker]
  // Needs at least nine tasks. Both indexes can meet: position 4 gives 0 and 0. recordOf filters
  // the task list by id, so such a task is still listed once.
  const [first, second] = [tasks[at % 4]!, tasks[(at + 5) % 9]!]
  return {
    id: newId(), isCancelled: at === 7, meetingName, meetingDate: timeText(days).slice(0, 10), meetingTime: time,
    meetingEndTime: end, meetingLocation, meetingNumber: at % 2 ? `88${at}-204-61${at}` : '',
    attendeesDeptName: at % 2 ? '' : '云澜广场工程部,云澜广场运营部', attendees: people.map(({ userId }) => userId),
    attendeesUserName: people.map(({ fullName }) => fullName).join(','), summaryStatus: isSummed ? '1' : '0',
    summary: isSummed ? '1. 通报上周隐患整改情况，逾期2项限三日内完成。\n2. 泵房渗水治理方案通过，本月底前完工。\n3. 假期值守表于周五前报备。' : '',
    createByName: manager.fullName, createTime: timeText(days - 3),
    topicList: [
      { topicName: '上期事项跟进', itemList: [
        { content: '隐患整改完成情况', startTime: time, endTime: '', isFreeSpeech: 0, speakerName: worker.fullName },
      ] },
      { topicName: '本期重点工作', itemList: [
        { content: `${first.name}进展`, startTime: '', endTime: '', isFreeSpeech: 0, speakerName: first.userIdName },
        { content: '困难与需要的支持', startTime: '', endTime: end, isFreeSpeech: 1, speakerName: '' },
      ] },
    ],
    taskIds: [first.id, second.id], meetingAttachment: at % 3 ? fileRefs('document', '会议材料.pdf') : '',
    ccDeptName: at % 2 ? '' : '安全监督管理中心', ccUserName: at % 2 ? '' : '何敏',
  }
}))

/** By the clock: to come, under way, over. */
function recordOf({ isCancelled, attendees: _, taskIds, ...meeting }: MeetingRow): Meeting {
  // Cut to the minute so that it has the same form as date plus time and can be compared as text.
  // A meeting from 09:30 to 10:30 is '1' at 09:29, '2' from 09:30 and '3' from 10:30 on.
  const now = hoursAgo().slice(0, 16)
  const { meetingDate, meetingTime, meetingEndTime } = meeting
  const state = now < `${meetingDate} ${meetingTime}` ? '1' : now < `${meetingDate} ${meetingEndTime}` ? '2' : '3'
  return {
    ...meeting, instStatus: isCancelled ? '4' : state,
    taskList: tasks.filter(({ id }) => taskIds.includes(id)).map(wholeTask),
  }
}

service('/api/jpaas-task-app/task/app/meeting', {
  'POST getMyMeetingCalendar'({ user, body }: Call<{ month: string }>): MeetingDay[] {
    // The month arrives with a dot: '2024.05' becomes '2024-05-01T00:00'. The days go back with
    // dots as well, while the stored dates they are matched against use hyphens.
    const first = dayjs(`${body.month.replace('.', '-')}-01T00:00`)
    return Array.from({ length: first.daysInMonth() }, (_, at) => {
      const day = first.add(at, 'day')
      const meetingList = meetings
        .filter(({ meetingDate, attendees }) =>
          meetingDate === day.format('YYYY-MM-DD') && attendees.includes(user.userId))
        .map(recordOf)
      return { date: day.format('YYYY.MM.DD'), hasMeeting: meetingList.length ? '1' : '0', meetingList }
    })
  },
  'POST getMeetingDetail'({ user, body }: Call<{ id: string }>) {
    // An unknown id and a meeting the user does not attend end in the same refusal.
    const meeting = meetings.find(({ id, attendees }) => id === body.id && attendees.includes(user.userId))
    if (!meeting) throw refuse('会议不存在，或您未参加该会议')
    return recordOf(meeting)
  },
})
