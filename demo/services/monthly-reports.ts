/*
 * Answers the requests behind a plaza's monthly danger report. Each handler hands its call to
 * reportOf, which finds the report and gathers the dangers filed and rectified in its month and in
 * the month before. The handlers then count, group or average those lists and turn pairs of months
 * into percentages with changeOf. Nothing is stored here: the figures are worked out again on each
 * request.
 */
import dayjs from 'dayjs'
import type { FrequentFinding, RankedUser, ReportedDanger } from '../../src/api/service/risk-monthly-report.ts'
import { type Danger, isMajor, isOpen, lightOf, statuses } from '../dangers.ts'
import { filedIn, monthBefore, monthlyReports, rectifiedIn, rectifyDays } from '../monthly-reports.ts'
import { memberById, unitById } from '../organisation.ts'
import { type Call, refuse, service } from '../service.ts'

/** The report that a request names, and its dangers. */
function reportOf({ query }: Call) {
  // The id may come as id or as pkId; pkId counts only when id is absent, not when it is an empty
  // text.
  const report = monthlyReports.find(({ id }) => id === (query.id ?? query.pkId))
  if (!report) throw refuse('该隐患月报不存在')
  const { plazaId, month } = report
  const before = monthBefore(month)
  // The month before is fetched along with the month itself because the ratios compare the two.
  return {
    ...report, before, filed: filedIn(plazaId, month), filedBefore: filedIn(plazaId, before),
    rectified: rectifiedIn(plazaId, month), rectifiedBefore: rectifiedIn(plazaId, before),
  }
}

/** The change from one month to the next. */
const changeOf = (now: number, before: number) =>
  (before ? `${((now - before) / before * 100).toFixed(2)}%` : now ? '100%' : '0%')
const isRed = (danger: Danger) => lightOf(danger) === 'red'
const listed = (danger: Danger): ReportedDanger => ({
  lightStatus: lightOf(danger), riskDescribe: danger.riskDescribe, rectifyUnitName: danger.rectifyUnitName,
  rectifyDeadlineTime: danger.rectifyDeadlineTime,
})

/**
 * Groups by key, largest group first. Groups of equal size stay in the order in which their keys
 * first appeared, as a Map keeps insertion order and the sort is stable.
 */
function groupsOf(dangers: Danger[], keyOf: (danger: Danger) => string): [key: string, dangers: Danger[]][] {
  const groups = new Map<string, Danger[]>()
  // keyOf runs twice for a danger, so it must give the same key both times.
  for (const danger of dangers) groups.set(keyOf(danger), [...groups.get(keyOf(danger)) ?? [], danger])
  return [...groups].sort(([, one], [, other]) => other.length - one.length)
}
/**
 * The five largest groups. The ratio is a share of all the dangers, not of those five, so the
 * ratios can add up to less than 100%: 3 of 8 gives 38%. An empty list has no groups and so never
 * divides by zero.
 */
const frequent = (dangers: Danger[], keyOf: (danger: Danger) => string): FrequentFinding[] =>
  groupsOf(dangers, keyOf).slice(0, 5).map(([content, { length }]) =>
    ({ content, count: length, ratio: `${Math.round(length / dangers.length * 100)}%` }))
/**
 * Keeps the dangers beside the person, so that a caller can work out more from them, such as the
 * average days. Unlike frequent, it does not cut the list.
 */
const ranked = (dangers: Danger[], keyOf: (danger: Danger) => string) =>
  groupsOf(dangers, keyOf).map(([userId, some]): [RankedUser, Danger[]] => {
    // Someone no longer found among the members keeps a row and a count, with an empty name and
    // number.
    const person = memberById(userId)
    return [{ userName: person?.fullName ?? '', userNo: person?.userNo ?? '', count: some.length }, some]
  })

/** What has been put right of all that was filed in the year, up to the end of the month. */
function completionOf(plazaId: string, month: string) {
  // For 2026-03 the length is 3, and going back 0, 1 and 2 months gives March, February and
  // January, so the count never crosses into the year before.
  const year = Array.from({ length: Number(month.slice(5)) }, (_, index) => monthBefore(month, index))
    .flatMap(one => filedIn(plazaId, one))
  // A year without dangers counts as fully complete, which also avoids dividing by zero. Three
  // closed out of four give 75.
  return year.length ? year.filter(danger => !isOpen(danger)).length / year.length * 100 : 100
}

service('/api/api-security-duty-app/securityDuty/app/danger/riskMonthlyReport', {
  'GET get'(call) {
    const { plazaId, month, createTime } = reportOf(call)
    const name = unitById(plazaId)?.name ?? ''
    // The last day depends on the month: 2026-02 gives 2026.02.28.
    const end = dayjs(`${month}-01`).endOf('month').format('YYYY.MM.DD')
    return {
      piazzaName: name, reportName: '隐患月报', timeRange: `${month.replace('-', '.')}.01 - ${end}`,
      createTime: createTime.slice(0, 10), dataSource: '安全履职系统',
    }
  },
  'GET queryRiskCoreFill'(call) {
    const { filed, filedBefore } = reportOf(call)
    const [major, majorBefore] = [filed, filedBefore].map(some => some.filter(isMajor).length) as [number, number]
    // Going from 4 to 5 gives 25.00%. With nothing the month before, changeOf answers 100% for a
    // rise and 0% when both are zero.
    return {
      fillCount: filed.length, fillRatio: changeOf(filed.length, filedBefore.length),
      majorCount: major, majorRatio: changeOf(major, majorBefore),
    }
  },
  'GET queryRiskCoreRectify'(call) {
    const { rectified, rectifiedBefore } = reportOf(call)
    const days = rectifyDays(rectified)
    return {
      rectifyCount: rectified.length, rectifyRatio: changeOf(rectified.length, rectifiedBefore.length),
      averageCount: days, averageRatio: changeOf(days, rectifyDays(rectifiedBefore)),
    }
  },
  'GET queryRiskCoreRectifyRed'(call) {
    const { filed, filedBefore } = reportOf(call)
    const red = filed.filter(isRed)
    return {
      redCount: red.length, redRatio: changeOf(red.length, filedBefore.filter(isRed).length), list: red.map(listed),
    }
  },
  'GET queryRiskCoreRectifyYear'(call) {
    const { plazaId, month, before } = reportOf(call)
    const completion = completionOf(plazaId, month)
    // For a January report the month before is December, so the comparison is with the whole
    // previous year.
    return {
      year: month.slice(0, 4), ratio: `${completion.toFixed(2)}%`,
      qoqRatio: changeOf(completion, completionOf(plazaId, before)),
    }
  },
  'GET queryRiskCoreMajorList': call => ({ list: reportOf(call).filed.filter(isMajor).map(listed) }),
  'GET queryRiskCoreDistribution'(call) {
    const { filed } = reportOf(call)
    const count = (holds: (danger: Danger) => boolean) => filed.filter(holds).length
    const types = groupsOf(filed, ({ riskTypeName }) => riskTypeName)
    const done = count(({ riskStatus }) => riskStatus === statuses.done)
    // The three statuses add up to statusSum as long as a red danger is also an open one, because
    // red is taken out of the on-time count and counted by itself.
    return {
      levelGeneral: count(({ riskLevel }) => riskLevel === '1'),
      levelLarger: count(({ riskLevel }) => riskLevel === '2'),
      levelSerious: count(isMajor), levelSum: filed.length,
      statusDone: done, statusOnTime: count(danger => isOpen(danger) && !isRed(danger)), statusExpireTime: count(isRed),
      statusSum: done + count(isOpen),
      typeList: types.map(([name, { length }]) => ({ name, value: length })), typeSum: filed.length,
    }
  },
  'GET queryRiskCoreTrend'(call) {
    const { plazaId, month: last } = reportOf(call)
    // Six months, oldest first, ending with the report's own: a report for 2026-02 starts at
    // 2025-09, shown as month 9.
    return {
      list: [5, 4, 3, 2, 1, 0].map(back => {
        const month = monthBefore(last, back)
        const rectified = rectifiedIn(plazaId, month)
        return {
          month: Number(month.slice(5)), fillCount: filedIn(plazaId, month).length, rectifyCount: rectified.length,
          rectifyDays: rectifyDays(rectified),
        }
      }),
    }
  },
  'GET queryRiskHighlight'(call) {
    const { filed } = reportOf(call)
    // Types are grouped by the first two steps of their path, so a/b/c and a/b/d both count as
    // a/b.
    return {
      highlightType: frequent(filed, ({ riskTailName }) => riskTailName.split('/').slice(0, 2).join('/')),
      highlightLocation: frequent(filed, ({ controlAreaName }) => controlAreaName),
      highlightUser: ranked(filed, ({ fillUser }) => fillUser).map(([user]) => user),
    }
  },
  'GET queryRiskRectifyUser': call => ({
    highlightUser: ranked(reportOf(call).rectified, ({ rectifyUser }) => rectifyUser)
      .map(([user, dangers]) => ({ ...user, averageRecDay: rectifyDays(dangers) })),
  }),
})
