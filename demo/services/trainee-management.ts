/*
 * Serves the records of trainees, the evaluations written about them and their attendance figures.
 * Record queries start from the shared trainee list, are narrowed by traineesBy or by user type,
 * and are then counted or cut into pages. Evaluations live in two separate arrays: daily ones,
 * which can be added, changed and deleted, and hire evaluations, where a user only fills in a row
 * that already exists for them. The handlers that write check a right first.
 */
import type {
  AttendanceFilter, AttendanceSummary, DailyEvaluation, DeptCount, HireEvaluation, RecordFilter,
} from '../../src/api/service/intern.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { defineModules } from '../modules.ts'
import { demand, grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { workPlaces } from '../staff-files.ts'
import { newId, pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'
import { statisticsOf } from '../trainee-attendance.ts'
import { recruitmentOf } from '../trainee-origins.ts'
import {
  allLabels, evaluated, evaluations, evaluationsOf, hireEvaluations, hireEvaluationsOf, lastDayOf, positions,
  type TraineeRow, trainees, traineesBy,
} from '../trainees.ts'

const task = '/api/jpaas-task/task'

// ---- who they are ----------------------------------------------------------------------------------------

function countsOf(rows: TraineeRow[]) {
  const count = (duty: string) => rows.filter(({ dutyStatus }) => dutyStatus === duty).length
  return { total: rows.length, active: count('1'), resigned: count('4'), internToFullTime: count('5') }
}
const ofKind = (kind: string) => trainees.filter(({ userType }) => userType === kind)

/**
 * Handles the two filters that need more than a plain match and leaves the rest to traineesBy. The
 * filter carries the name of a work place while a record holds its key, so the name is translated
 * first.
 */
function recordsBy({ label, workPlaceName, ...filter }: RecordFilter) {
  const placeKey = workPlaces.find(({ workPlace }) => workPlace === workPlaceName)?.workPlaceKey
  // Both label lists are comma-separated strings. They are joined and split again so that whole
  // labels are compared: a search for one label does not hit a longer label that contains it.
  return traineesBy(filter).map(evaluated).filter(({ workPlace, strengthsLabels, weaknessesLabels }) =>
    (!workPlaceName || workPlace === placeKey)
      && (!label || [strengthsLabels, weaknessesLabels].join().split(',').includes(label)))
}

service(`${task}/core/internRecords`, {
  'GET app/total': ({ query }) => countsOf(ofKind(query.userType!)),
  'GET app/deptTotal'({ query }) {
    const counts = new Map<string, DeptCount>()
    for (const { dept = '', deptName = '' } of ofKind(query.userType!)) {
      // Adds one to the department's count, starting from 0 at its first trainee. Trainees without
      // a department are gathered under the empty key. A Map keeps the place of a key that is set
      // again, so departments stay in order of first appearance.
      counts.set(dept, { dept, deptName, num: (counts.get(dept)?.num ?? 0) + 1 })
    }
    return [...counts.values()]
  },
  'GET positionName': () => positions,
  'POST app/recruitmentStats': ({ body }: Call<{ userType: string }>) => recruitmentOf(body.userType),
  'POST app/list'({ body }: Call<PageQuery<RecordFilter>>) {
    const { dutyStatus, isHire, ...filter } = body.params
    const found = recordsBy(filter).filter(record =>
      (!dutyStatus || record.dutyStatus === dutyStatus) && (!isHire || record.isHire === isHire))
    // The total is taken before the page is cut, so the client can tell how many pages there are.
    return { data: pageOf(found, body.pageNo, body.pageSize), totalCount: found.length }
  },
  'POST app/appListTotal': ({ body }: Call<PageQuery<RecordFilter>>) => countsOf(recordsBy(body.params)),
  'GET app/get'({ query }) {
    const record = trainees.find(({ id }) => id === query.pkId)
    if (!record) throw refuse('预备队档案不存在')
    return evaluated(record)
  },
})

// ---- what is said of them --------------------------------------------------------------------------------

function evaluation(id: string) {
  // Refuses instead of returning undefined, which the update and delete handlers rely on.
  const found = evaluations.find(one => one.id === id)
  if (!found) throw refuse('评价不存在或已删除')
  return found
}
const judges = 'internEvaluate'

service(`${task}/core/internEvaluation`, {
  'GET evaluationStatistics': ({ query }) => evaluationsOf(query.id!).length,
  'GET allLabel': allLabels,
  'POST insert'({ user, body }: Call<Omit<DailyEvaluation, 'id'>>) {
    demand(user, judges)
    if (!trainees.some(({ id }) => id === body.refId)) throw refuse('预备队档案不存在')
    // The id comes after the spread, so a new one is used whatever the body holds. Adding at the
    // front puts the newest evaluation first.
    evaluations.unshift({ ...body, id: newId(), createByName: user.fullName, updateTime: hoursAgo() })
  },
  'POST updateSave'({ user, body }: Call<DailyEvaluation>) {
    demand(user, judges)
    // Only these five fields are taken over; the id, the trainee and the author's name stay as
    // first written.
    const { strengthsLabels, strengths, weaknessesLabels, weaknesses, otherAreas } = body
    Object.assign(evaluation(body.id), {
      strengthsLabels, strengths, weaknessesLabels, weaknesses, otherAreas, updateTime: hoursAgo(),
    })
  },
  'GET del/:id'({ user, params }) {
    demand(user, judges)
    // The lookup throws for an unknown id before splice runs. Without that, indexOf would give -1
    // and the last evaluation would be removed.
    evaluations.splice(evaluations.indexOf(evaluation(params.id!)), 1)
  },
})

service(`${task}/core/intern/internEvaluationHired`, {
  'GET getEvaluationList': ({ query }) => hireEvaluationsOf(query.internId!),
  'POST submitEvaluation'({ user, body }: Call<HireEvaluation>) {
    demand(user, 'hireEvaluate')
    // Both the row id and the evaluator have to match, so knowing the id of a colleague's row is
    // not enough to fill it in.
    const row = hireEvaluations.find(({ id, evalutionId }) => id === body.id && evalutionId === user.userId)
    if (!row) throw refuse('只能填写本人的录用评价')
    const score = Number(body.evalutionScore)
    // Written as a negation so that text which is not a number is refused as well: NaN fails both
    // comparisons. 0 and 100 themselves are accepted.
    if (!(score >= 0 && score <= 100)) throw refuse('评分须在0至100之间')
    Object.assign(row, {
      evalutionScore: score, hiringRecommendation: body.hiringRecommendation, evalutionTime: hoursAgo(),
    })
  },
})

// ---- when they are there ---------------------------------------------------------------------------------

service(`${task}/intern/internAttendance`, {
  'POST getAttendanceStatistics'({ body }: Call<PageQuery<AttendanceFilter>>) {
    const { startDate, endDate, ...filter } = body.params
    const found = traineesBy(filter)
      .filter(record => record.entryTime! <= endDate && lastDayOf(record) >= startDate)
    // The page is cut first, so attendance is worked out only for the rows that are shown.
    const data = pageOf(found, body.pageNo, body.pageSize).map((record): AttendanceSummary => {
      const { middlePlatformId: userId = '', userName, deptName: dept, positionName: position } = record
      // perDaysHour is taken out under an unused name so that the spread below does not carry it
      // into the summary.
      const { perDaysHour: _, ...counts } = statisticsOf(userId, startDate, endDate)
      return { userName, dept, position, ...counts }
    })
    return { data, totalCount: found.length }
  },
})

grant(['internFiles', judges], 'manager', 'worker')
// Workers can write daily evaluations, but the hire evaluation and the statistics rights are
// granted to managers only.
grant([
  'internWorkLog', 'internKQStatistics', 'internPersonStatistics', 'internRecruitStatistics', 'hireEvaluate',
], 'manager')
defineModules('task', [[
  '预备队管理', '人数、档案、日志与考勤', 'bms-task/module13',
  '/pages/subsystem/bms-task/process-matters/trainee-manage/index', { PERMISSION_KEY_: 'internFiles' },
]])
