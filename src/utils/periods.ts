/*
 * Turns a period's name into its first and last day as texts. Each entry of `named` computes two
 * moments from today, and `periodCalled` formats them by day, which drops the hours.
 */
import type { Dayjs } from 'dayjs'
import { dateFormats, toDate } from './dates'

const months = [
  '一月', '二月', '三月', '四月', '五月', '六月', '七月', '八月', '九月', '十月', '十一月', '十二月',
] as const
type Month = (typeof months)[number]

/**
 * Widens to full months; with one argument, to that month alone.
 */
const whole = (from: Dayjs, to = from) => [from.startOf('month'), to.endOf('month')]
const named = {
  今天: today => [today, today],
  本日: today => [today, today],
  // Weeks run from Monday, while `day()` counts Sunday as 0: a Sunday goes back 6 days and ahead
  // 0, a Wednesday back 2 and ahead 4.
  本周: today => [today.subtract((today.day() + 6) % 7, 'day'), today.add((7 - today.day()) % 7, 'day')],
  本月: today => whole(today),
  近三月: today => whole(today.subtract(2, 'month'), today),
  本年: today => [today.startOf('year'), today.endOf('year')],
  // Today counts as one of the seven, hence 6.
  近7天: today => [today.subtract(6, 'day'), today],
  近30天: today => [today.subtract(29, 'day'), today],
  未来7天: today => [today, today.add(6, 'day')],
  ...Object.fromEntries(
    months.map((name, month) => [name, (today: Dayjs) => whole(today.startOf('year').month(month))])),
} satisfies Record<string, (today: Dayjs) => Dayjs[]>

/** A period that users know by name; the months are those of this year. */
export type PeriodName = keyof typeof named | Month

/** Its first and its last day. */
export const periodCalled = (name: PeriodName) =>
  (named as Record<PeriodName, (today: Dayjs) => Dayjs[]>)[name](toDate())
    .map(day => day.format(dateFormats.day)) as [from: string, to: string]
