import dayjs from 'dayjs'

/** How the business area writes money, counts and ratios; "-" is what can't be read as a number. */

const rounded = (value: number, decimals: number) => Number(value.toFixed(decimals))

/** 1234567 as "1,234,567"; texts are no numbers here. */
export function formatThousands(value: unknown): string {
  if (typeof value !== 'number') return '-'
  const [whole, ...fraction] = String(value).split('.')
  return [whole!.replace(/(\d)(?=(\d{3})+$)/g, '$1,'), ...fraction].join('.')
}

/** With two decimals at most. */
export function formatAmount(value: unknown): string {
  const isThere = value !== '' && value !== null && value !== undefined
  return isThere && !Number.isNaN(Number(value)) ? formatThousands(rounded(Number(value), 2)) : '-'
}

/** A fraction as "12.34%". */
export const formatPercent = (value: unknown): string =>
  (typeof value === 'number' ? `${rounded(value * 100, 2)}%` : '-')

/** Yuan as 万元, still a number. */
export const formatTenThousands = (value: unknown, decimals = 0): number | '-' =>
  (typeof value === 'number' ? rounded(value / 10_000, decimals) : '-')

/** The days of this year on which a period may begin and end. */
export const getYearRange = () => {
  const now = dayjs()
  const [firstDay, lastDay, today] = [now.startOf('year'), now.endOf('year'), now].map(day => day.format('YYYY-MM-DD'))
  return { firstDay: firstDay!, lastDay: lastDay!, today: today! }
}
