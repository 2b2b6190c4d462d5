/*
 * Turns the energy figures of a project into what its benchmark page shows: labels, totals, a ring
 * for the rate and a bar chart with an optional temperature line. The entry in `benchmarks`
 * carries the differences between electricity and water, so the functions take it as a parameter
 * and do not ask which one it is. `readTotals` decides whether there is a rate at all, and the
 * colour and the ring follow its undefined. Nothing is kept between calls.
 */
import type { EChartsCoreOption } from 'echarts/core'
import type { ItemPoint, ItemTotals } from '@/api/service/energy'
import { timeText, toDate } from '@/utils/dates'
import { roundEnergyValue } from '../common/numbers'
import type { Period } from '../common/period'

/** In what electricity and water differ. */
export interface BenchmarkKind {
  title: string
  modelType: string
  /** Only projects that are nodes have temperatures. */
  ofNodes: boolean
  /** A longer period of days names the month, too. */
  hoursUpTo: number
  chart: {
    width: number
    barWidth: string
    /** Room at the left and the right. */
    side: number
    barLabel: object
  }
}
/**
 * Looked up by a key that may be unknown, hence the undefined in the type: a caller has to handle
 * a missing kind.
 */
export const benchmarks: Record<string, BenchmarkKind | undefined> = {
  'electricity-benchmarking': {
    title: '用电分项对标', modelType: '1', ofNodes: true, hoursUpTo: 30,
    chart: { width: 2400, barWidth: '40%', side: 0, barLabel: { show: false } },
  },
  'water-benchmarking': {
    title: '用水分项对标', modelType: '2', ofNodes: false, hoursUpTo: Infinity,
    chart: {
      width: 2000, barWidth: '35%', side: 10, barLabel: { show: true, position: 'top', color: '#333333' },
    },
  },
}

/**
 * A missing temperature becomes 0 and is drawn as a point at 0, not as a gap.
 */
export const temperatures = {
  indoor: { name: '室内平均温度', choice: '室内温度', of: ({ innerTemp }: ItemPoint) => innerTemp || 0 },
  outdoor: { name: '室外平均温度', choice: '室外温度', of: ({ outTemp }: ItemPoint) => outTemp || 0 },
}
export type TemperatureKey = keyof typeof temperatures

/**
 * The distance between the two dates, not the number of days touched: from the 1st to the 31st of
 * a month it is 30.
 */
export const daysOf = ({ timeFrom, timeTo }: Period) => toDate(timeTo).diff(toDate(timeFrom), 'day')

/** The period is that of the query which brought the points. */
export function pointLabel(time: string, period: Period, { hoursUpTo }: BenchmarkKind) {
  // With a limit of 30, a distance of 30 days still gives "DD日HH时", and 31 puts the month in
  // front, since day numbers would then repeat. With Infinity the month is never added.
  const formats = { y: 'YYYY/MM', M: 'MM/DD', d: daysOf(period) > hoursUpTo ? 'MM/DD HH时' : 'DD日HH时' }
  return timeText(time, formats[period.timeType])
}

/** Without a plan there is neither a planned use nor a rate. */
export function readTotals({ planEnergy, totalEnergy, totalToPlanRatio }: ItemTotals) {
  // Planned use and rate are there together or not at all. A plan of 0 counts as none, but a ratio
  // of 0 beside a real plan is kept as a rate of 0.
  const hasPlan = Boolean(planEnergy) && typeof totalToPlanRatio === 'number'
  // The rate is a percentage with two decimals: 87.456 becomes 8745.6, then 8746, then 87.46.
  return {
    used: totalEnergy ?? 0, planned: hasPlan ? planEnergy! : undefined,
    rate: hasPlan ? Math.round(totalToPlanRatio * 100) / 100 : undefined,
  }
}
/**
 * Exactly 100 already takes the colour of an exceeded plan. As the rate is rounded before, 99.996
 * arrives here as 100 and does so too.
 */
export const rateColour = (rate?: number) => (rate === undefined ? '#276EF4' : rate < 100 ? '#1890ff' : '#f56363')

/**
 * The two parts fill the ring to 100: a rate of 35 gives 35 and 65. Both are clamped, so 130 gives
 * a full ring of 100 and 0 instead of a negative rest, and no rate gives 0 and 100, an empty ring.
 */
export const ringOption = (rate?: number): EChartsCoreOption => ({
  backgroundColor: 'transparent',
  series: [{
    name: '完成率', type: 'pie', radius: ['80%', '95%'], center: ['50%', '50%'], silent: true, label: { show: false },
    labelLine: { show: false },
    data: [
      { value: Math.min(rate ?? 0, 100), itemStyle: { color: rate === undefined ? '#FF6B35' : rateColour(rate) } },
      { value: Math.max(100 - (rate ?? 0), 0), itemStyle: { color: '#E5E5E5' } },
    ],
  }],
})

/**
 * A gradient from top to bottom: offset 0 is the upper edge of the shape, 1 the lower.
 */
const fading = (...stops: [offset: number, color: string][]) => ({
  type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops: stops.map(([offset, color]) => ({ offset, color })),
})

/**
 * Bars use the left axis and the temperature the right one, so that degrees and energy keep scales
 * of their own. `period` has to be the one the points were queried with, or the labels get the
 * wrong format.
 */
export function barOption(
  points: ItemPoint[], period: Period, kind: BenchmarkKind, overlay?: TemperatureKey,
): EChartsCoreOption {
  // Each written value is allowed 60 of the chart's width. At 2400, 40 points give 1 and all are
  // written; 41 give 2, and 744, the hours of 31 days, give 18.6, so every 19th.
  const { width, barWidth, side, barLabel } = kind.chart
  // Many hours stand close: only so many values are written that none runs into the next.
  const every = Math.ceil((points.length * 60) / width)
  // Index 0 leaves no remainder, so the first value is written whatever the step. Bars and line
  // share this function and thus have their values at the same points.
  const formatter = ({ dataIndex, value }: { dataIndex: number; value: number }) =>
    (dataIndex % every ? '' : String(value))
  // Without an overlay this is undefined and the line is left out below; the second axis stays in
  // the option either way.
  const temperature = overlay && temperatures[overlay]
  return {
    backgroundColor: 'transparent',
    grid: { top: 20, left: side, right: side, bottom: 0, containLabel: true },
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' } },
    xAxis: {
      type: 'category', data: points.map(({ time }) => pointLabel(time, period, kind)),
    },
    yAxis: [
      { type: 'value', splitNumber: 5 }, { type: 'value', splitNumber: 5, splitLine: { show: false } },
    ],
    series: [
      {
        name: '实际能耗', type: 'bar', barWidth, label: { ...barLabel, formatter },
        data: points.map(({ realEnergy }) => roundEnergyValue(realEnergy || 0)),
        itemStyle: { borderRadius: [4, 4, 0, 0], color: fading([0, '#2062DE'], [1, '#42C5FE']) },
      },
      ...(temperature ? [{
        name: temperature.name, type: 'line', yAxisIndex: 1, data: points.map(temperature.of),
        lineStyle: { width: 3, color: '#FFCE41' }, symbol: 'circle', symbolSize: 8,
        itemStyle: { color: '#FFCE41', borderColor: '#fff', borderWidth: 1 },
        label: { show: true, position: 'top', formatter },
        areaStyle: { color: fading([0, 'rgba(255, 206, 65, 0.3)'], [1, 'rgba(255, 206, 65, 0.1)']) },
      }] : []),
    ],
  }
}
