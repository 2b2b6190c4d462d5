import { pickRange } from '@/hooks/pick'
import { toast } from '@/runtime'
import { toDate } from '@/utils/dates'
import type { PeriodName } from '@/utils/periods'

/** The years that reports are counted and listed for, to their last second. */
export function getReportPeriods() {
  const year = toDate().year()
  const period = (of: number) => ({ firstDay: `${of}-01-01 00:00:00`, lastDay: `${of}-12-31 23:59:59` })
  return { thisYear: period(year), lastYear: period(year - 1) }
}

/** Some days for a filter, from their first second to their last. */
export async function choosePeriodDays({ startTime, endTime }: Record<string, unknown>, periods?: PeriodName[]) {
  const range = await pickRange([String(startTime), String(endTime)], { periods })
  if (!range) return
  const [from, to] = range
  if (!from || !to) return void toast('日期不完整！')
  return { startTime: `${from} 00:00:00`, endTime: `${to} 23:59:59` }
}
