import type { Dayjs } from 'dayjs'
import type { Metrics } from '@/api/service/recruit-board'
import { toDate } from '@/utils/dates'

/** What the board works out of its replies, and how it draws them. */

/** The rate of a text like "42%"; nothing counts as 0. */
export const rateOf = (text?: string) => parseFloat(text ?? '') || 0
/** To so many decimals, without zeros at their end. */
export const share = (part: number, whole: number, decimals: number) =>
  (whole ? Number(((part / whole) * 100).toFixed(decimals)) : 0)
export const total = (counts: (number | undefined)[]) => counts.reduce<number>((sum, count = 0) => sum + count, 0)

/** A day of a month, or its last one. */
const dayIn = (month: Dayjs, day: number) => month.date(Math.min(day, month.daysInMonth()))
/** The month of recruitment that a day lies in, as "2024.02.26-03.25". */
export function recruitmentMonth({ starDays, endDays }: Metrics, today = toDate()) {
  const [first, last] = [Number(starDays), Number(endDays)]
  if (!first || !last) return ''
  const month = today.startOf('month')
  const isWithin = today.date() <= last || last === 31
  const from = first === 1 || !isWithin ? month : month.subtract(1, 'month')
  const to = first === 1 || isWithin ? month : month.add(1, 'month')
  return `${dayIn(from, first).format('YYYY.MM.DD')}-${dayIn(to, last).format('MM.DD')}`
}

export interface Slice {
  label: string
  colour: string
  value: number | undefined
}
export const pieOption = (slices: Slice[]) => ({
  tooltip: { trigger: 'item' },
  series: [{
    type: 'pie', radius: ['70%', '100%'], label: { show: false }, labelLine: { show: false },
    data: slices.map(({ label: name, value = 0, colour }) => ({ name, value, itemStyle: { color: colour } })),
  }],
})

/** Each stage by its part of all; even the widest is no more than a third, which then fills the place. */
export function funnelOption(slices: Slice[]) {
  const all = total(slices.map(({ value }) => value))
  return {
    tooltip: { trigger: 'item', formatter: '{b} : {c}%' },
    series: [{
      type: 'funnel', sort: 'descending', gap: 0, min: 0, max: 100, minSize: '0%', maxSize: '100%', width: '300%',
      left: '-95%', top: 0, bottom: 0, label: { show: true, position: 'inside', color: '#fff' },
      labelLine: { length: 10, lineStyle: { width: 1, type: 'solid' } },
      itemStyle: { borderColor: '#fff', borderWidth: 1 }, emphasis: { label: { fontSize: 13 } },
      data: all ? slices.map(({ value = 0, colour }) => ({
        name: String(value), value: share(value, all, 2), itemStyle: { color: colour },
      })) : [],
    }],
  }
}
