import dayjs from 'dayjs'
import { type Danger, dangersBelow } from './dangers.ts'
import { plazas } from './organisation.ts'
import { accounts } from './people.ts'
import { safety } from './processes.ts'
import { newId, seeding, table } from './store.ts'
import { completeTask, defineProcess, matters, startProcess, tasks } from './workflow.ts'

/** A plaza's dangers of one month ("2026-11"). Only this is kept: every figure is counted when it is asked for. */
export interface MonthlyReport {
  id: string
  plazaId: string
  month: string
  createTime: string
}

/** So many months before or, below zero, after. */
export const monthBefore = (month: string, months = 1) =>
  dayjs(`${month}-01`).subtract(months, 'month').format('YYYY-MM')

/** The first plaza's reports of the last two months, each made on the first day after it. */
export const monthlyReports = table<MonthlyReport>(() => [2, 1].map(back => {
  const month = monthBefore(dayjs().format('YYYY-MM'), back)
  return { id: newId(), plazaId: plazas()[0]!.id, month, createTime: `${monthBefore(month, -1)}-01 06:00:00` }
}))

export const filedIn = (plazaId: string, month: string) =>
  dangersBelow(plazaId).filter(({ fillTime }) => fillTime.startsWith(month))
export const rectifiedIn = (plazaId: string, month: string) =>
  dangersBelow(plazaId).filter(({ actualTime }) => actualTime.startsWith(month))

/** On average, from the report to the rectification. */
export function rectifyDays(dangers: Danger[]): number {
  const days = dangers.map(({ fillTime, actualTime }) => dayjs(actualTime).diff(dayjs(fillTime), 'day', true))
  return days.length ? Math.round(days.reduce((sum, one) => sum + one, 0) / days.length * 10) / 10 : 0
}

const code = 'Process_99848623321408'
defineProcess({
  code, name: '隐患月报审批', appId: safety,
  nodes: [{ key: 'UserTask_0report', name: '安全经理审批', executors: () => ['manager'] }],
})
matters[code] = { processType: '1', defaultProcessType: '1' }

/** The older one has been approved. */
seeding(() => monthlyReports.forEach(({ id, plazaId, month }, index) => {
  const name = plazas().find(plaza => plaza.id === plazaId)!.name
  startProcess(code, { subject: `${name}${month.replace('-', '年')}月隐患月报`, starter: 'admin', busKey: id })
  if (!index) completeTask(accounts[1]!, { taskId: tasks.at(-1)!.taskId, opinion: '同意' })
}))
