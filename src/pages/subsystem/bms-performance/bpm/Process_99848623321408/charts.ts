import type { EChartsCoreOption } from 'echarts/core'
import type { MonthTrend } from '@/api/service/risk-monthly-report'

interface Item { name: string; value: number }

const downwards = (...colours: [offset: number, color: string][]) => ({
  type: 'linear', x: 0, y: 0, x2: 0, y2: 1, colorStops: colours.map(([offset, color]) => ({ offset, color })),
})
const text = (color: string, more: object = {}) => ({ fontSize: 12, color, ...more })
const bare = { axisLine: { show: false }, axisTick: { show: false } }
const perCategory = { trigger: 'axis', confine: true }
const withShadow = { ...perCategory, axisPointer: { type: 'shadow' } }

// ---- bars --------------------------------------------------------------------------------------------

const cylinders = [
  { body: ['#2196F3', '#6EC6FF', '#B3E5FC'], cap: '#4FC3F7', base: 'rgba(33,150,243,0.15)' },
  { body: ['#FFC107', '#FFE082', '#FFF8E1'], cap: '#FFD54F', base: 'rgba(255,193,7,0.15)' },
  { body: ['#FF5252', '#FF8A80', '#FFCDD2'], cap: '#FF8A80', base: 'rgba(255,82,82,0.15)' },
] as const
const cylinderAt = (index: number) => cylinders[index % cylinders.length]!

/** Upright cylinders: a body with a cap on it and a shade at its foot. */
export const barCharts = (items: Item[]): EChartsCoreOption => ({
  grid: { left: 10, right: 10, top: 30, bottom: 10, containLabel: true },
  tooltip: withShadow,
  xAxis: {
    type: 'category', ...bare, data: items.map(({ name }) => name),
    axisLabel: text('#333', { margin: 16, interval: 0 }),
  },
  yAxis: {
    type: 'value', ...bare, minInterval: 1, splitNumber: 4, axisLabel: text('#999'),
    splitLine: { lineStyle: { color: '#eee' } },
  },
  series: [
    {
      type: 'bar', barWidth: 35, z: 2,
      label: { show: true, position: 'top', distance: 8, fontSize: 12, color: '#222', fontWeight: 500 },
      data: items.map(({ value }, index) => {
        const { body: [top, middle, foot], base } = cylinderAt(index)
        return {
          value, itemStyle: { color: downwards([0, top], [0.7, middle], [1, foot]), shadowBlur: 30, shadowColor: base },
        }
      }),
    },
    {
      type: 'pictorialBar', symbol: 'circle', symbolSize: [35, 13], symbolOffset: [0, -7], symbolPosition: 'end', z: 3,
      tooltip: { show: false },
      data: items.map(({ value }, index) => ({ value, itemStyle: { color: cylinderAt(index).cap } })),
    },
    {
      type: 'pictorialBar', symbol: 'circle', symbolSize: [47, 20], symbolOffset: [0, 7], z: 1,
      tooltip: { show: false },
      data: items.map((_, index) => ({ value: 0, itemStyle: { color: cylinderAt(index).base } })),
    },
  ],
})

const flatColours = ['#4DD0A7', '#42A5F5', '#FFC107', '#FF8A80']

/** Lying bars, the first item on top. */
export function barChartsBack(items: Item[]): EChartsCoreOption {
  const upwards = [...items].reverse()
  return {
    grid: { left: 10, right: 40, top: 0, bottom: 10, containLabel: true },
    tooltip: withShadow,
    xAxis: {
      type: 'value', ...bare, minInterval: 1, splitNumber: 4, axisLabel: text('#999'),
      splitLine: { lineStyle: { color: '#eee' } },
    },
    yAxis: {
      type: 'category', ...bare, data: upwards.map(({ name }) => name),
      axisLabel: text('#333', { margin: 10, interval: 0 }),
    },
    series: [{
      type: 'bar', barWidth: 16, label: { show: true, position: 'right', fontSize: 14, color: '#666' },
      data: upwards.map(({ value }, index) =>
        ({ value, itemStyle: { color: flatColours[index % flatColours.length], borderRadius: 4 } })),
    }],
  }
}

// ---- lines -------------------------------------------------------------------------------------------

const overMonths = (months: MonthTrend[], margin?: number): EChartsCoreOption => ({
  grid: { left: 10, right: 40, top: 20, bottom: 20, containLabel: true },
  tooltip: {
    ...perCategory, backgroundColor: '#fff', borderColor: '#e6e6e6', borderWidth: 1,
    textStyle: { fontSize: 14, color: '#222' },
  },
  xAxis: {
    type: 'category', boundaryGap: false, data: months.map(({ month = '' }) => `${month}月`),
    axisTick: { show: false }, axisLine: { lineStyle: { color: '#E6E6E6' } },
    axisLabel: text('#333', margin ? { margin } : {}),
  },
  yAxis: {
    type: 'value', min: 0, ...bare, splitNumber: 5, axisLabel: text('#333'),
    splitLine: { lineStyle: { color: '#F2F3F5' } },
  },
})
const line = (name: string, color: string, rgb: string, width: number, data: number[]) => ({
  type: 'line', smooth: true, name, data, lineStyle: { color, width },
  areaStyle: { color: downwards([0, `rgba(${rgb},0.25)`], [1, `rgba(${rgb},0.05)`]) },
})

/** How many days a rectification takes. */
export const lineOneCharts = (months: MonthTrend[]): EChartsCoreOption => ({
  ...overMonths(months, 18),
  series: [{
    ...line('平均整改效率', '#4EC6B6', '78,198,182', 2, months.map(({ rectifyDays }) => rectifyDays ?? 0)),
    symbol: 'circle', symbolSize: 8, itemStyle: { color: '#4EC6B6', borderColor: '#fff', borderWidth: 2 }, z: 3,
    label: {
      show: true, position: 'top', distance: 12, align: 'center', fontSize: 12, color: '#333', formatter: '{c}天',
    },
  }],
})

/** Dangers filed beside those put right. */
export const lineTwoCharts = (months: MonthTrend[]): EChartsCoreOption => ({
  ...overMonths(months),
  legend: {
    top: 0, right: 20, icon: 'roundRect', itemWidth: 10, itemHeight: 10, textStyle: { fontSize: 14, color: '#666' },
  },
  series: [
    {
      ...line('隐患填报', '#4EC6B6', '78,198,182', 1, months.map(({ fillCount }) => fillCount)), symbol: 'none', z: 3,
      itemStyle: { color: '#4EC6B6' },
    },
    {
      ...line('隐患整改', '#5B7FFF', '91,127,255', 1, months.map(({ rectifyCount }) => rectifyCount)), symbol: 'none',
      itemStyle: { color: '#5B7FFF' },
    },
  ],
})
