import type { Component } from 'vue'
import {
  type Appraisal, type ClockFilter, type ClockRecord, orgProfileApi, type RewardRecord,
} from '@/api/service/org-profile'
import type { ReportPlan } from '@/api/service/report-plan'
import { taskOrgApi } from '@/api/service/task-organisation'
import type { PageQuery, PageReply } from '@/api/types'
import RowCard, { type CardFact, type CardMark } from '@/components/row-card/row-card.vue'
import { useLoad } from '@/hooks/useLoad'
import { storage } from '@/runtime'
import { timeText, toDate } from '@/utils/dates'
import { defineForm, type Field } from '@/utils/fields'
import type { Right } from '@/utils/permissions'
import { codeText } from '@/utils/text'
import LogDay from './log-day.vue'
import { logDays } from './log-days'
import TaskCard from './task-card.vue'

/** What the user narrows such a list by. */
interface Chosen {
  part: string
  text: string
  from: string
  to: string
}
interface Card {
  title?: string
  marks: CardMark[]
  facts: CardFact[]
}

/** One kind of what is kept about a person. */
interface Records<Row, Params, Figure, Shown = Row> {
  ask: (query: PageQuery<Params>) => Promise<PageReply<Row>>
  params: (chosen: Chosen) => Params
  /** A figure that is asked for with each page … */
  askFigure?: (query: PageQuery<Params>) => Promise<Figure>
  /** … and how it reads above the list: label, value and unit. Without a value it has not loaded. */
  figure?: (figure: Figure | undefined, part: string) => [label: string, value: unknown, unit?: string]
  /** Parts of which one is shown. */
  parts?: (figure?: Figure) => { id: string; name: string; right?: Right }[]
  /** Of `from` and `to`. */
  fields?: Field[]
  start?: { from: string; to: string }
  /** What the search field asks for. */
  search?: string
  /** Further pages come only at a tap. */
  tapped?: boolean
  after?: () => void
  /** What is shown of the rows that have come. */
  shape?: (rows: Row[]) => Shown[]
  /** What a row is drawn by, and what that takes. */
  is: Component
  card: (row: Shown) => object
}
// The list hands rows and figures from the one function to the other, and reads neither.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type AnyRecords = Records<any, any, any, any>
const define = <Row, Params, Figure, Shown = Row>(records: Records<Row, Params, Figure, Shown>): AnyRecords => records
const asCard = <Row>(card: (row: Row) => Card) => ({ is: RowCard, card })

const [blue, green, red] = ['#276EF4', '#3AC295', '#EA5757']
const signed = (score: unknown) => (Number(score) > 0 ? `+${Number(score)}` : codeText(score))
const withUnit = (score: unknown, unit: string) => (codeText(score) ? `${codeText(score)}${unit}` : '-')
const ago = (months: number) => toDate().subtract(months, 'month').format('YYYY-MM-DD')
const period = (label: string, format: (from: string, to: string) => string, more: object = {}) =>
  defineForm<{ from: string; to: string }>([{
    key: 'from', endKey: 'to', label, kind: 'range', max: ago(0), ...more,
    format: (from, { to }) => (from ? format(String(from), String(to)) : ''),
  }])

/** Those of a person, by his user id; his attendance by his user number. */
export const recordKinds = {
  logs: userId => define({
    ask: orgProfileApi.postEmployeeLog, after: () => storage.remove('logCommentRefresh'),
    params: ({ from, to, text }) => (
      { userId, startTime: from || ago(3), endTime: to || ago(0), taskContent: text.trim() }
    ),
    fields: period(
      '时间段', (from, to) => `${timeText(from, 'YYYY.MM.DD')}-${timeText(to, 'MM.DD')}`, { placeholder: '请选择时间段' },
    ),
    search: '查询内容关键字', tapped: true, shape: rows => logDays(rows, 'profile'), is: LogDay, card: day => ({ day }),
  }),

  tasks: userId => define({
    ask: orgProfileApi.postResponsibilityTask, params: ({ part }) => ({ userId, type: part }),
    parts: () => [
      { id: '3', name: '逾期进行中', right: 'OrganizeOverdue' }, { id: '1', name: '进行中', right: 'OrganizeOngoing' },
      { id: '2', name: '已完成', right: 'OrganizeCompleted' },
    ],
    is: TaskCard, card: task => ({ task, look: 'profile' }),
  }),

  reports(userId) {
    const states = useLoad(() => taskOrgApi.getDic('Report_write_status'), [], { retry: true })
    const colours: Record<string, string | undefined> = { 1: green, 2: red, 3: red }
    return define({
      ask: orgProfileApi.postReportContext, params: () => ({ userId, startTime: ago(12), endTime: ago(0) }),
      ...asCard(({ name, score, userName, joinUserName, writeStatus, date, reportContext }: ReportPlan) => ({
        title: name, marks: [[withUnit(score, '分')]],
        facts: [
          ['汇报人', userName], ['参与人', joinUserName],
          [
            '填报状态', states.value.find(({ value }) => codeText(value) === codeText(writeStatus))?.name,
            { colour: colours[codeText(writeStatus)] ?? '#FE8511' },
          ],
          ['汇报日期', date], ['汇报纪要：', reportContext || '——'],
        ],
      })),
    })
  },

  appraisals: userId => define({
    ask: orgProfileApi.listArchivePage,
    params: ({ part }) => ({ userId, type: part, month: '', year: '', instStatus: '2' }),
    askFigure: async query => ({ ...(await orgProfileApi.avgScore(query)), type: query.params.type }),
    figure(average, part) {
      // That of the weeks is none of the months.
      const value = average?.type === part ? Number(average.averageData ?? 0) : undefined
      return [part === '1' ? '平均分：' : '平均绩效：', value && value.toFixed(2), part === '1' ? '分' : '']
    },
    parts: () => [{ id: '1', name: '周考核' }, { id: '2', name: '月考核' }],
    ...asCard((row: Appraisal) => {
      const counts = codeText(row.instStatus) === '2'
      const score = Number(row.rewardPunishmentScore ?? 0)
      const colour = !counts || !score ? blue : score < 0 ? red : green
      return {
        title: row.assessmentName,
        marks: [[withUnit(row.totalScore, codeText(row.type) === '1' ? '分' : ''), colour, 'solid']],
        facts: [
          ['考核周期：', row.cycle], ['任务得分', row.centerScore],
          ['奖罚得分', counts ? signed(row.rewardPunishmentScore) : '-', { colour }],
          ['组排名', row.groupRank], ['公司排名', row.companyRank],
        ],
      }
    }),
  }),

  rewards: userId => define({
    ask: orgProfileApi.recordListPage, params: ({ part }) => ({ userId, instStatus: '1', rewardType: part }),
    askFigure: ({ params: { rewardType: _, ...params }, ...page }) =>
      orgProfileApi.rewardPunishsummary({ ...page, params }),
    parts: counts => [
      { id: '1', name: `奖励(${counts ? counts.rewardTotal ?? 0 : '-'})` },
      { id: '2', name: `处罚(${counts ? counts.punishmentTotal ?? 0 : '-'})` },
    ],
    ...asCard((row: RewardRecord) => {
      const isReward = codeText(row.rewardType) === '1'
      const coefficient = codeText(row.performanceCoefficient)
      const colour = isReward ? green : red
      return {
        title: row.itemName, marks: [[coefficient && `${isReward ? '+' : ''}${coefficient}`, colour, 'solid']],
        facts: [
          ['奖罚原因明细：', row.reason],
          ['奖罚得分', withUnit(signed(row.penaltyDefinition), codeText(row.penaltyDefinitionUnit)), { colour }],
          ['生效日期', row.effectiveDate],
        ],
      }
    }),
  }),

  attendance: userCode => define({
    ask: (query: PageQuery<ClockFilter>) => orgProfileApi.getAttendance(clockQuery(query)),
    askFigure: (query: PageQuery<ClockFilter>) => orgProfileApi.avgWorkHours(clockQuery(query)),
    params: ({ from, to }) => ({ userCode, clockDateStart: from, clockDateEnd: to }),
    fields: period(
      '时间范围', (from, to) => `${timeText(from, 'YYYY.MM.DD')}-${timeText(to, 'YYYY.MM.DD')}`,
      { required: true, keeps: true },
    ),
    start: { from: toDate().startOf('month').format('YYYY-MM-DD'), to: ago(0) }, tapped: true,
    figure: average => ['平均出勤时长：', average && (average.avgDuration ?? 0), '小时'],
    ...asCard(({ clockDate, className, clockOnTime, clockOffTime, clockStatus, clockAddress }: ClockRecord) => ({
      title: clockDate, marks: [[className]],
      facts: [
        ['打卡时间', presence(clockOnTime, clockOffTime)], ['考勤状态', clockStatus || '--'],
        ['打卡位置：', clockAddress || '——'],
      ],
    })),
  }),
} satisfies Record<string, (id: string) => AnyRecords>

const clockQuery = ({ pageNo, pageSize, params }: PageQuery<ClockFilter>) => ({ pageNum: pageNo, pageSize, ...params })

/** When somebody came and went, and the hours between: who went earlier in the day than he came went the day after. */
function presence(from?: string, to?: string) {
  if (!from || !to) return '--'
  const hours = toDate(to).diff(toDate(from), 'hour', true)
  return `${from}-${to}(${(hours < 0 ? hours + 24 : hours).toFixed(1)}小时)`
}
