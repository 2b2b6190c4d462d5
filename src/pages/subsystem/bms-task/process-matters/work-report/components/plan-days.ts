import { type ReportPlan, reportPlanApi } from '@/api/service/report-plan'
import type { CardMark } from '@/components/row-card/row-card.vue'
import { levelOptions, levelPicture } from '../../../components/levels'

/** What the lists of today's and of tomorrow's reports have of their own. */
interface PlanDay {
  ask: typeof reportPlanApi.queryToDayReportPlanList
  count: typeof reportPlanApi.getTodayPlanCount
  /** Parts of the list: name, what it is filtered by, and the name of its count where that differs. */
  parts: [name: string, code: string, count?: string][]
  picture: (plan: ReportPlan) => string | undefined
  marks: (plan: ReportPlan) => CardMark[]
  /** Managers follow the reports up. */
  acts?: boolean
  empty: string
}

const stateColours: Record<string, string | undefined> = { 未开始: '#3175FC', 进行中: '#00BD87' }

export const planDays = {
  today: {
    ask: reportPlanApi.queryToDayReportPlanList, count: reportPlanApi.getTodayPlanCount,
    parts: [['总数', ''], ['未开始', '0'], ['进行中', '1'], ['已结束', '2'], ['免报', '4']],
    picture({ reportLevelName }) {
      const level = levelOptions.find(({ text }) => text === reportLevelName)
      return level && levelPicture(level.value)
    },
    marks: ({ statusName = '' }) => [[statusName, stateColours[statusName] ?? '#777777']],
    acts: true, empty: '今日暂无汇报',
  },
  tomorrow: {
    ask: reportPlanApi.queryTomorrowReportPlanList, count: reportPlanApi.getTomorrowPlanCount,
    parts: [['总数', ''], ['甲类', '3', '甲'], ['乙类', '2', '乙'], ['丙类', '1', '丙']],
    picture: ({ level }) => levelPicture(level), marks: () => [], empty: '到底了~',
  },
} satisfies Record<string, PlanDay>
export const planDay = (name: keyof typeof planDays): PlanDay => planDays[name]
