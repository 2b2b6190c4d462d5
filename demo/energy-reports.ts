/*
 * Seeds monthly, quarterly and yearly energy reports for each plaza and computes the document
 * behind one of them. A stored report holds its period, its status and what people have entered;
 * consumption, plans and comparisons are computed from the meters on reading. Totals climb from
 * the months: a quarter or a year without a total of its own gets the sums once all its months are
 * approved.
 */
import dayjs from 'dayjs'
import { degreesIn, degreesOutside, passed, plannedIn, slotsOf, type Span, spanOf, treeOf, usedIn } from './energy.ts'
import { plazas, type Unit, unitById } from './organisation.ts'
import { newId, table } from './store.ts'

interface Totals {
  total?: string | number
  totalCost?: string | number
  filpath?: string
}
export interface Report {
  id: string
  name: string
  orgId: string
  /** 0 monthly, 1 quarterly, 2 yearly. */
  type: 0 | 1 | 2
  /**
   * Kept as YYYY-MM-DD, so that comparing the texts compares the days.
   */
  from: string
  /** The first day after it. */
  to: string
  /**
   * Seeded as 0 for open, 2 for waiting for review and 4 for approved.
   */
  status: number
  /** What people have entered; all else is computed whenever it is read. */
  elecTotal?: Totals
  waterTotal?: Totals
  monthSummary?: string
  remark?: string
}

const day = 'YYYY-MM-DD'
const rounded = (value: number) => Math.round(value * 100) / 100
const plazaOf = ({ orgId }: Pick<Report, 'orgId'>) => [unitById(orgId)!]
const spanOfReport = ({ from, to }: Pick<Report, 'from' | 'to'>) => spanOf(from, to)

function seedReport(plaza: Unit, type: Report['type'], start: dayjs.Dayjs, months: number): Report {
  const end = start.add(months, 'month')
  const now = dayjs()
  const lastDecember = now.startOf('year').subtract(1, 'month')
  const lastMonth = now.startOf('month').subtract(1, 'month')
  // Of most plazas the latest month waits for its review; the first has been quicker.
  const inReview = plaza.id === plazas()[0]!.id ? [lastDecember] : [lastDecember, lastMonth]
  const isWaiting = inReview.some(month => !month.isBefore(start) && month.isBefore(end))
  // Seen in the middle of May, the first plaza's report for last December gets 2. The quarter and
  // the year around that December stay at 0, because one of their months is waiting. The first
  // quarter of this year gets 4, and the current one 0, as it has not ended.
  const isOpen = end.isAfter(now) || (type > 0 && isWaiting)
  const status = isOpen ? 0 : isWaiting ? 2 : 4
  const year = `${plaza.name}${start.year()}年`
  return {
    id: newId(), orgId: plaza.id, type, status, from: start.format(day), to: end.format(day),
    name: [`${year}${start.month() + 1}月`, `${year}第${start.month() / 3 + 1}季度`, year][type] + '能耗报表',
  }
}
/** What has been filled in is entered from the meters, once somebody looks at it. */
const entered = (report: Report, kind: 'E' | 'W', price: number): Totals => {
  const total = usedIn(plazaOf(report), kind, passed(spanOfReport(report)))
  return { total, totalCost: rounded(total * price), filpath: '' }
}

export const reports = table<Report>(() => {
  const now = dayjs()
  const first = now.startOf('year').subtract(1, 'year')
  // In May this gives 12 + 4 + 1 = 17 months, from January of last year to the current one. Every
  // third of them starts a quarter.
  const months = Array.from({ length: 12 + now.month() + 1 }, (_, index) => first.add(index, 'month'))
  return plazas().flatMap(plaza => [
    ...months.map(month => seedReport(plaza, 0, month, 1)),
    ...months.filter((_, index) => index % 3 === 0).map(month => seedReport(plaza, 1, month, 3)),
    seedReport(plaza, 2, first, 12),
  ]).sort((a, b) => b.from.localeCompare(a.from))
})

const monthsOf = ({ orgId, from, to }: Report) =>
  reports.filter(one => one.orgId === orgId && one.type === 0 && one.from >= from && one.to <= to)
/** Of a quarter or a year: all its months are approved. */
export const hasAllReports = (report: Report) =>
  monthsOf(report).filter(({ status }) => status === 4).length === dayjs(report.to).diff(report.from, 'month')

const totalsOf = (report: Report, key: 'elecTotal' | 'waterTotal'): Totals => {
  // An entered total wins over a computed one. Empty text or the number 0 does not count as
  // entered and falls through.
  if (report[key]?.total) return report[key]
  const [kind, price] = key === 'elecTotal' ? ['E', 0.83] as const : ['W', 4.6] as const
  if (report.type === 0) return report.status > 1 && !report[key] ? entered(report, kind, price) : report[key] ?? {}
  if (!hasAllReports(report)) return report[key] ?? {}
  // The months are of type 0, which returns above, so the recursion goes one level deep.
  const months = monthsOf(report).map(month => totalsOf(month, key))
  const sum = (name: 'total' | 'totalCost') => rounded(months.reduce((all, one) => all + Number(one[name] ?? 0), 0))
  // The order matters: an entered filpath replaces the empty default, while the sums replace a
  // cost that was entered without a total.
  return { filpath: '', ...report[key], total: sum('total'), totalCost: sum('totalCost') }
}

/**
 * Change in percent: from 100 to 110 gives 10. Without an earlier value it is 0, which avoids a
 * division by zero.
 */
const change = (now: number, before: number) => (before ? rounded(((now - before) / before) * 100) : 0)

/** The document of a report: its figures are those that the analyses show. */
export function documentOf(report: Report) {
  const places = plazaOf(report)
  const months = dayjs(report.to).diff(report.from, 'month')
  const span = passed(spanOfReport(report))
  // As much of the other periods as has passed of this one.
  const before = (count: number): Span => {
    // Read on 10 May at 14:30, a May report covers 9 * 24 + 15 = 231 hours, so the earlier period
    // is cut to 231 hours as well.
    const { from } = spanOf(dayjs(report.from).subtract(count, 'month').format(day), report.to)
    return { from, to: from + span.to - span.from }
  }
  const [lastYear, lastPeriod] = [before(12), before(months)]
  const whole = spanOfReport(report)
  const itemEnergy = treeOf('E').map(({ id, name }) => {
    const realEnergyData = usedIn(places, id, span)
    // The plan covers the whole period, the consumption what has passed of it, so the ratio of a
    // running period tells how much of its plan is used up. An item without a plan has 0 here,
    // hence the guard before the division.
    const controlData = plannedIn(places, id, whole)
    return {
      itemName: name, realEnergyData, controlData, sameRatio: change(realEnergyData, usedIn(places, id, lastYear)),
      ringRatio: change(realEnergyData, usedIn(places, id, lastPeriod)),
      energyRatioControl: controlData ? rounded((realEnergyData / controlData) * 100) : 0,
    }
  })
  // Quarters and years are shown by month in units of 10,000 kWh, months by day in kWh.
  const unit = report.type ? 10_000 : 1
  const dayEnergy = slotsOf(report.from, report.to, report.type ? 2 : 1).map(slot => {
    const controlData = rounded(plannedIn(places, 'E', slot) / unit)
    return {
      date: slot.time.slice(0, 10), realEnergyData: rounded(usedIn(places, 'E', slot) / unit), controlData,
      targetData: controlData, inDoorTemp: degreesIn(places, 'T', slot), outDoorTemp: degreesOutside(slot),
    }
  })
  const area = 62_000
  // Relies on E1 being the first item of the tree; the figures for last year and the running year
  // ask for 'E1' by its id.
  const publicAreas = itemEnergy[0]!
  const year = { from: spanOf(`${report.from.slice(0, 4)}-01-01`, report.to).from, to: span.to }
  // The main meters are set against the sum of the branches; the gap is shown below as a
  // percentage of the main meters.
  const [meter, branches] = [usedIn(places, 'M', span), usedIn(places, 'B', span)]
  // Only an undefined summary calls for the default text, so one that somebody has emptied stays
  // empty.
  const hasText = report.status > 1 && report.type === 0 && report.monthSummary === undefined
  return {
    energyGw: {
      itemEnergy, dayEnergy: report.type ? dayEnergy.reverse() : dayEnergy,
      monthSummary: hasText ? '公区用电与计划基本一致，空调运行时间按营业时间控制。' : report.monthSummary ?? '',
      remark: report.remark ?? '',
    },
    summary: {
      publicGW: publicAreas.controlData, publicEnergy: publicAreas.realEnergyData,
      lowerThanGW: rounded(publicAreas.realEnergyData - publicAreas.controlData),
      syncUp: rounded(publicAreas.realEnergyData - usedIn(places, 'E1', lastYear)),
      publicSingle: rounded(publicAreas.realEnergyData / area), microclimateZone: -2.4,
      publicCumulativeGw: plannedIn(places, 'E1', { from: year.from, to: whole.to }),
      publicCumulativeEnergy: usedIn(places, 'E1', year),
      totalBranchRatio: meter ? rounded((Math.abs(meter - branches) / meter) * 100) : 0,
    },
    elecTotal: totalsOf(report, 'elecTotal'), waterTotal: totalsOf(report, 'waterTotal'),
  }
}
