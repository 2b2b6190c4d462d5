/*
 * Answers the pages on which a person's work is looked up: posts, logs, tasks, report plans,
 * appraisals, rewards and clock records. Most handlers filter a shared table by user and period or
 * type, then let pageReply cut out the page. The look-up history is the one thing changed here. It
 * is a single table for all users, so whatever reads or clears it must go by owner.
 */
import dayjs from 'dayjs'
import type { FoundPerson } from '../../src/api/service/org-profile.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { isInGroup } from '../groups.ts'
import { memberById, members } from '../organisation.ts'
import { orgTree, postsOf } from '../person-posts.ts'
import { appraisals, clockRecordsOf, rewards } from '../person-records.ts'
import { planRecord, reportPlans } from '../report-plans.ts'
import { grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { table } from '../store.ts'
import { listedTask, type TaskRow, tasks } from '../tasks.ts'
import { millisecondsOf, timeText } from '../time.ts'
import { logsOf } from '../work-logs.ts'
import { pageReply } from './tasks.ts'

grant(['OrganizeLog', 'OrganizeOverdue', 'OrganizeOngoing', 'OrganizeCompleted', 'OrganizeSummary'], 'manager')

/** Whom each user has looked up, the latest first. */
const history = table<{ owner: string; person: FoundPerson }>(() => [])

type Period = { userId: string; startTime: string; endTime: string }
/**
 * Both ends count. Days are compared as text, so all three must be written YYYY-MM-DD.
 */
const isWithin = (day: string, from: string, to: string) => day >= from && day <= to

/** A day without a log has an entry of its own, unless a word is searched for. */
function logsByDay({ userId, startTime, endTime, taskContent }: Period & { taskContent: string }) {
  // The log's taskName goes out as name.
  const logs = logsOf(userId).map(({ taskName: name, ...log }) => ({ ...log, name }))
  if (taskContent) {
    return logs.filter(log =>
      isWithin(log.createTime.slice(0, 10), startTime, endTime) && log.taskContent.includes(taskContent))
  }
  // Both ends are included, hence the plus one: the 1st to the 3rd gives three days, listed from
  // the 3rd back. An end before the start gives none.
  const days = Array.from({ length: dayjs(endTime).diff(dayjs(startTime), 'day') + 1 }, (_, back) =>
    dayjs(endTime).subtract(back, 'day').format('YYYY-MM-DD'))
  return days.flatMap((day): object[] => {
    const written = logs.filter(({ createTime }) => createTime.startsWith(day))
    // Several logs on one day all stay; a day with none gets one entry at midnight, so it still
    // shows up in the list.
    return written.length ? written : [{ resumeType: '工作日志', createTime: `${day} 00:00:00` }]
  })
}

/**
 * A task due today is not late yet, and one without an end date never is.
 */
const isLate = ({ endDate }: TaskRow) => Boolean(endDate) && endDate! < timeText().slice(0, 10)
/**
 * Types 1 and 3 split the tasks in status 2 or 3 by whether they are late, so no task is in both;
 * type 2 is status 5. An unknown type has no test here and finds no tasks.
 */
const taskTypes: Record<string, (task: TaskRow) => boolean> = {
  1: task => ['2', '3'].includes(task.taskStatus) && !isLate(task), 2: ({ taskStatus }) => taskStatus === '5',
  3: task => ['2', '3'].includes(task.taskStatus) && isLate(task),
}

/**
 * An empty list gives 0 instead of NaN. Going back through Number drops trailing zeros: 8, 9 and 9
 * to three digits give 8.667, while 8 and 9 give 8.5.
 */
const mean = (values: number[], digits: number) =>
  (values.length ? Number((values.reduce((sum, value) => sum + value, 0) / values.length).toFixed(digits)) : 0)
/**
 * The stored type is turned into text because the request sends it as text.
 */
const ofPerson = ({ params }: PageQuery<{ userId: string; type: string }>) =>
  appraisals.filter(({ userId, type }) => userId === params.userId && String(type) === params.type)

/**
 * Unlike the other paged requests, these fields lie directly in the body and the page is called
 * pageNum, so getAttendance renames it for pageReply.
 */
interface ClockQuery {
  pageNum: number
  pageSize: number
  userCode: string
  clockDateStart: string
  clockDateEnd: string
}
function clockRecords({ userCode, clockDateStart, clockDateEnd }: ClockQuery) {
  // The userCode of the request is the member's userNo, not the userId used by the other requests.
  const person = members.find(({ userNo }) => userNo === userCode)
  if (!person) throw refuse('人员不存在')
  return clockRecordsOf(person).filter(({ clockDate }) => isWithin(clockDate, clockDateStart, clockDateEnd))
}

// The average of working hours leaves out days that lack a clock-on or clock-off time, so they do
// not pull it down. From 09:00 to 18:30 counts as 9.5 hours.
service('/api/jpaas-task-app/task/app/orgProfile', {
  'POST getOrgUserTree': orgTree,
  'POST postUserInfo'({ body }: Call<PageQuery<{ userId?: string; userName?: string }>>) {
    const { userId, userName = '' } = body.params
    // A user id wins over the name. The name is sought in full name and number together, ignoring
    // case, and an empty one matches everybody.
    const found = userId ? [memberById(userId)] : members
      .filter(({ fullName, userNo }) => `${fullName} ${userNo}`.toLowerCase().includes(userName.toLowerCase()))
    // A person has one row for each post, so paging counts posts, not people. An id that is not
    // found gives an empty page.
    return pageReply(found.flatMap(person => (person ? postsOf(person) : [])), body)
  },
  'POST getHistoryData': ({ user }) =>
    history.filter(({ owner }) => owner === user.userId).slice(0, 10).map(({ person }) => person),
  'POST addHistory'({ user, body }: Call<FoundPerson>) {
    const at = history.findIndex(({ owner, person }) => owner === user.userId && person.userId === body.userId)
    // The old entry goes before the new one is put in front, so looking someone up again moves
    // them to the top without a duplicate. The table keeps all entries, though getHistoryData
    // returns ten.
    if (at >= 0) history.splice(at, 1)
    history.unshift({ owner: user.userId, person: body })
  },
  'POST deleteHistory': ({ user }) =>
    void history.splice(0, history.length, ...history.filter(({ owner }) => owner !== user.userId)),

  'POST postEmployeeLog': ({ body }: Call<PageQuery<Period & { taskContent: string }>>) =>
    pageReply(logsByDay(body.params), body),
  'POST postResponsibilityTask'({ body }: Call<PageQuery<{ userId: string; type: string }>>) {
    const { userId, type } = body.params
    return pageReply(tasks.filter(task => task.userId === userId && taskTypes[type]?.(task)).map(listedTask), body)
  },
  'POST postReportContext'({ body }: Call<PageQuery<Period>>) {
    const { userId, startTime, endTime } = body.params
    const found = reportPlans.filter(({ user, date }) => user === userId && isWithin(date, startTime, endTime))
    return pageReply(found.map(planRecord), body)
  },

  'POST avgScore': ({ body }: Call<PageQuery<{ userId: string; type: string }>>) =>
    ({ averageData: mean(ofPerson(body).map(({ totalScore }) => Number(totalScore)), 3) }),
  'POST listArchivePage': ({ body }: Call<PageQuery<{ userId: string; type: string }>>) =>
    pageReply(ofPerson(body), body),
  'POST rewardPunishsummary'({ body }: Call<PageQuery<{ userId: string }>>) {
    const own = rewards.filter(({ userId }) => userId === body.params.userId)
    const rewardTotal = own.filter(({ rewardType }) => rewardType === 1).length
    // Whatever is not of type 1 counts as a punishment.
    return { rewardTotal, punishmentTotal: own.length - rewardTotal }
  },
  'POST recordListPage': ({ body }: Call<PageQuery<{ userId: string; rewardType: string }>>) => pageReply(
    rewards.filter(({ userId, rewardType }) =>
      userId === body.params.userId && String(rewardType) === body.params.rewardType), body,
  ),
  'POST avgWorkHours': ({ body }: Call<ClockQuery>) => ({
    avgDuration: mean(clockRecords(body).filter(({ clockOnTime, clockOffTime }) => clockOnTime && clockOffTime)
      .map(({ clockDate, clockOnTime, clockOffTime }) =>
        (millisecondsOf(`${clockDate} ${clockOffTime}`) - millisecondsOf(`${clockDate} ${clockOnTime}`)) / 3_600_000), 1),
  }),
  'POST getAttendance': ({ body }: Call<ClockQuery>) =>
    pageReply(clockRecords(body), { pageNo: body.pageNum, pageSize: body.pageSize }),
})

service('/api/jpaas-task/task/core', {
  'GET interviewInfo/isTargetUser': ({ user, query }) => isInGroup(user, query.groupCode!),
})
