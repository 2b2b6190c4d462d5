import type { EChartsCoreOption } from 'echarts/core'
import type { EnergyStatistics, Power } from '@/api/service/mechatronics'
import { toDate } from '@/utils/dates'

const round = (value: number) => Math.round(value * 100) / 100

// ---- power over the day ------------------------------------------------------------------------------------------

const key = (time: Parameters<typeof toDate>[0]) => toDate(time).format('YYYY/MM/DD HH:mm')

/** What was measured, then the rest of the day without a value. */
export function powerSeries({ type, twentyFourPower }: Power, today = toDate()) {
  const minutes = type === 'e1_t1' ? 60 : 30
  const slots = Array.from({ length: 1440 / minutes }, (_, at) =>
    key(today.startOf('day').add(at * minutes, 'minute').toDate()))
  const series = new Map<string, number | null>()
  for (const { timeFrom, powerValue } of twentyFourPower ?? []) {
    series.set(key(timeFrom), powerValue == null ? null : round(powerValue))
  }
  for (const slot of slots) if (!series.has(slot)) series.set(slot, null)
  return [...series]
}
export const powerOption = (power: Power): EChartsCoreOption => ({
  grid: { left: '15%', top: '25%', bottom: '10%', right: '5%' },
  xAxis: {
    type: 'time', axisLine: { show: false },
    axisTick: { alignWithLabel: true, lineStyle: { color: 'rgb(217,217,217)' } },
    axisLabel: { formatter: '{HH}:{mm}', hideOverlap: true },
  },
  yAxis: {
    type: 'value', name: '单位：kwh', axisLine: { show: false }, splitLine: { lineStyle: { type: 'dashed' } },
  },
  series: [{
    type: 'line', smooth: true, showSymbol: false, itemStyle: { color: '#3175fc' }, data: powerSeries(power),
  }],
})

// ---- consumption against plan ------------------------------------------------------------------------------------

/** Thousands of kWh by day: planned, used, and what was too much. */
export const usageOf = ({ actualUsageList }: EnergyStatistics) => (actualUsageList ?? []).map(day => {
  const [used, planned] = [round(day.powerValue ?? 0), round(day.ratedValue ?? 0)]
  return {
    label: String(Number(day.timeFrom.slice(8, 10))), planned: round(planned / 1000), used: round(used / 1000),
    excess: Math.max(0, round((used - planned) / 1000)),
  }
})
/** A day whose weather is not known is a gap. */
export function degreeBounds(highs: (number | null)[]) {
  const known = highs.filter(high => high !== null)
  return { min: Math.min(10, ...known) - 5, max: Math.max(30, ...known) + 5 }
}

const [actual, plan, excess, temperature] = ['#319bff', '#c0dcff', '#f25555', '#3175fc']
export function energyOption(statistics: EnergyStatistics, highs: (number | null)[]): EChartsCoreOption {
  const days = usageOf(statistics)
  const bar = { type: 'bar', barWidth: 5, barGap: '-100%' }
  const itemStyle = (color: string) => ({ color, borderRadius: [1, 1, 0, 0] })
  return {
    legend: { top: 0, data: ['实际', '计划', '超出', '温度'] },
    tooltip: { trigger: 'axis', axisPointer: { type: 'cross' } },
    grid: { left: '15%', top: '25%', bottom: '10%', right: '10%' },
    xAxis: { type: 'category', data: days.map(({ label }) => label) },
    yAxis: [
      {
        type: 'value', name: '单位:kWh', axisLine: { show: true }, splitLine: { show: false },
        axisLabel: { formatter: '{value}k' },
      },
      {
        type: 'value', name: '单位:℃', ...degreeBounds(highs), alignTicks: true, axisLine: { show: true },
        splitLine: { show: false }, axisLabel: { formatter: (value: number) => `${Math.round(value)}℃` },
      },
    ],
    series: [
      { ...bar, name: '计划', stack: 'plan', itemStyle: itemStyle(plan!), data: days.map(({ planned }) => planned) },
      { ...bar, name: '实际', itemStyle: itemStyle(actual!), data: days.map(({ used }) => used) },
      {
        name: '温度', type: 'line', yAxisIndex: 1, smooth: true, symbol: 'none', itemStyle: { color: temperature },
        lineStyle: { width: 1.5 }, data: highs,
      },
      { ...bar, name: '超出', stack: 'plan', itemStyle: itemStyle(excess!), data: days.map(day => day.excess) },
    ],
  }
}

// ---- work done and to be done ------------------------------------------------------------------------------------

/** Nothing to do is a whole ring, too. */
export const ringOption = (complete: number, uncomplete: number): EChartsCoreOption => ({
  series: [{
    type: 'pie', radius: ['70%', '100%'], silent: true, label: { show: false }, labelLine: { show: false },
    data: [
      { name: '未完成', value: uncomplete, itemStyle: { color: '#ff4d47' } },
      { name: '已完成', value: complete || (uncomplete ? 0 : 1), itemStyle: { color: '#0099ff' } },
    ],
  }],
})
