/*
 * Answers the trainee screens of the demo backend: the trainee's record, attendance, leave and
 * supplement requests, approval history and work logs. The handlers take the signed-in user, the
 * query and the body apart and pass them on to the trainee stores, which keep the state; little is
 * held here. Lists are filtered and counted first and cut to a page last, so their totals cover
 * the whole selection. The registrations at the end give the trainee role its rights and add the
 * module entry that depends on one of them.
 */
import dayjs from 'dayjs'
import type {
  ApprovalCounts, LeaveBody, LeaveTimes, LogFilter, LogTexts, SupplementBody,
} from '../../src/api/service/intern.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { defineModules } from '../modules.ts'
import type { Account } from '../people.ts'
import { grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'
import { dayOf, isWorkday, punch, rule, statisticsOf } from '../trainee-attendance.ts'
import { logOn, logsFor, logsOf, sentLog, writeLog } from '../trainee-logs.ts'
import { apply, entryOf, historyFor, lengthOf, requestOf, requests, withdraw } from '../trainee-requests.ts'
import { evaluationsOf, traineeOf, trainees } from '../trainees.ts'

const task = '/api/jpaas-task/task'

/**
 * Counts the whole list before the page is cut: 23 found rows at a page size of 10 report a
 * totalCount of 23, whichever page is asked for.
 */
const rows = <Row>(found: Row[], { pageNo, pageSize }: Pick<PageQuery, 'pageNo' | 'pageSize'>) =>
  ({ data: pageOf(found, pageNo, pageSize), totalCount: found.length })

// ---- the record, and what is said of him -----------------------------------------------------------------

service(`${task}/core/internRecords`, {
  'GET entryDays': ({ user }) => ({
    userName: user.fullName,
    entryDays: dayjs(hoursAgo().slice(0, 10)).diff(dayjs(traineeOf(user)?.entryTime ?? hoursAgo().slice(0, 10)), 'day'),
  }),
  'POST listInternRecords'(
    { body }: Call<PageQuery<{ userName: string; userType: string; dutyStatus: string }>>,
  ) {
    const { userName, userType, dutyStatus } = body.params
    // The name is matched as a part, so an empty one lets every record through, while type and
    // duty status must be exactly equal.
    const found = trainees.filter(record =>
      record.userName.includes(userName) && record.userType === userType && record.dutyStatus === dutyStatus)
    // Evaluations are looked up after paging, thus only for the records that are sent. The spread
    // makes a new object, so the count never ends up on the stored record.
    return {
      records: pageOf(found, body.pageNo, body.pageSize)
        .map(record => ({ ...record, dailyEvaluationCount: evaluationsOf(record.id).length })),
    }
  },
})
service(`${task}/core/internEvaluation`, { 'POST allList': ({ query }) => evaluationsOf(query.id!) })

// ---- attendance ------------------------------------------------------------------------------------------

service(`${task}/intern`, {
  'POST internRule/getUserConfigRule': () => rule,
  'GET internAttendance/getAttendanceForApp': ({ user, query }) => dayOf(user, query.date!),
  'POST internAttendance/judgeNeedAttendance': ({ body }: Call<{ dateStr: string }>) => isWorkday(body.dateStr),
  'POST internAttendance/addAttendance'({ user, body }: Call<{ location: string; file: string }>) {
    // The refusal must come before punch, so that an account without a trainee record leaves no
    // attendance behind.
    if (!traineeOf(user)) throw refuse('您不在考勤名单中')
    punch(user, body.location, body.file)
  },
  'POST internAttendance/getPersonalStatistics': ({ user, body }: Call<{ startDate: string; endDate: string }>) =>
    statisticsOf(user.userId, body.startDate, body.endDate),
})

// ---- requests --------------------------------------------------------------------------------------------

const own = (user: Account, id: string) => {
  // requestOf gives the owner beside the request, which lets the owner be compared here before the
  // request is handed out.
  const { userId, request } = requestOf(id)
  if (userId !== user.userId) throw refuse('您没有查看该申请的权限')
  return request
}
/**
 * Leave and supplement share this handler and cancel below, because requestOf and withdraw find
 * either kind by its id alone.
 */
const detail = ({ user, query }: Call) => own(user, query.id!)
const cancel = ({ user, query }: Call) => withdraw(user, query.id!)

// Both kinds of request go through apply, told apart by its first argument: '1' for a leave, '2'
// for a supplement.
service(`${task}/intern`, {
  'POST internLeave/calculateVacation': ({ body }: Call<LeaveTimes>) => lengthOf(body),
  'POST internLeave/addLeave': ({ user, body }: Call<LeaveBody>) => apply('1', user, body),
  'POST internAttendanceSupplement/addSupplement': ({ user, body }: Call<SupplementBody>) => apply('2', user, body),
  'POST internLeave/listInitiatedApprovals'(
    { body }: Call<PageQuery<{ userId: string; approvalStatus: number | '' }>>,
  ) {
    const { userId, approvalStatus } = body.params
    const mine = requests.filter(row => row.userId === userId)
    // Counts run over all of the person's requests, not over the filtered ones, so the summary
    // stays the same whichever status is chosen. With two requests at '1' and three at '2', asking
    // for status 1 gives a totalCount of 2 in the list, but 5 in summaryMap.
    const count = (status: string) => mine.filter(({ request }) => request.approvalStatus === status).length
    const summaryMap: ApprovalCounts = {
      totalCount: mine.length, pendingCount: count('1'), approvedCount: count('2'), rejectedCount: count('3'),
      canceledCount: count('4'),
    }
    // An empty status selects everything. The filter may arrive as a number while requests hold
    // text, hence the String: 2 has to match '2'.
    const found = mine.filter(({ request }) => !approvalStatus || request.approvalStatus === String(approvalStatus))
    return { ...rows(found.map(entryOf), body), summaryMap }
  },
  'GET internLeave/detail': detail, 'GET internAttendanceSupplement/detail': detail,
  'GET internLeave/cancelApproval': cancel, 'GET internAttendanceSupplement/cancelApproval': cancel,
})
service('/api/api-bpm/bpm/core/bpmCheckHistory', {
  'GET getCheckHistorysResult': ({ query }) => historyFor(query.instId!),
})

// ---- logs ------------------------------------------------------------------------------------------------

service(`${task}/intern/internLog`, {
  'POST addLog': ({ user, body }: Call<LogTexts & { id?: string }>) => writeLog(user, body, 0),
  'POST addComplement': ({ user, body }: Call<LogTexts>) => writeLog(user, body, 1),
  'POST queryTodayLog': ({ user }) => logOn(user, 0)?.fillStatus === '1',
  'POST queryYesterdayLog': ({ user }) => logOn(user, 1)?.fillStatus === '1',
  'POST pageLog'({ body }: Call<PageQuery<LogFilter>>) {
    const { params } = body
    // The presence of userId in the filter decides the branch: with it the logs come from logsOf,
    // without it from logsFor. Even an empty userId takes the first way, since only the key is
    // tested.
    const asked = 'userId' in params ? logsOf(params) : logsFor(params)
    // Any fillStatus other than '1' counts as unfilled, so the two counts together always equal
    // the number of logs asked for, before the status filter below narrows the list.
    const count = (isFilled: boolean) => asked.filter(({ fillStatus }) => (fillStatus === '1') === isFilled).length
    // A filter by userId has no status to narrow by, so the empty text lets all of those logs
    // pass.
    const status = 'userId' in params ? '' : params.fillStatus
    return {
      ...rows(asked.filter(({ fillStatus }) => !status || fillStatus === status).map(sentLog), body),
      summaryMap: { filledCount: count(true), unfilledCount: count(false) },
    }
  },
})

// The first of these rights is also the PERMISSION_KEY_ of the module below; the two texts have to
// change together.
grant([
  'internTakePictures', 'internStatistics', 'internApprove', 'internApproveRecord', 'internWorkLogEdit',
  'teacherComment',
], 'trainee')
defineModules('task', [[
  'Ko足迹', '打卡、请假、日志与导师评语', 'bms-task/trainee/icon4',
  '/pages/subsystem/bms-task/process-matters/trainee-track/index', { PERMISSION_KEY_: 'internTakePictures' },
]])
