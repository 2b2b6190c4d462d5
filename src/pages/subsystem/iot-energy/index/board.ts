import type { EChartsCoreOption } from 'echarts/core'
import type { BoardPeriod, BoardRow, ItemSortRow } from '@/api/service/energy-board'
import { timeText, toDate } from '@/utils/dates'
import { roundEnergyValue } from '../common/numbers'

export type Mode = 'month' | 'day'
const units = { month: 'year', day: 'month' } as const
/** The months of this year, or the days of this month. */
export function boardPeriod(mode: Mode): BoardPeriod {
  const start = toDate().startOf(units[mode])
  return {
    timeFrom: start.format('YYYY-MM-DD HH:mm:ss'), timeTo: start.add(1, units[mode]).format('YYYY-MM-DD HH:mm:ss'),
  }
}
export const modes = {
  month: { name: '按月', timeType: 4, label: 'MM月', width: 1400 },
  day: { name: '按日', timeType: 2, label: 'DD', width: 1800 },
}

const large = 10_000
/** In 万kWh, or in kWh with two decimals. */
const written = (value: number | null | undefined, isLarge: boolean) =>
  (isLarge ? Math.round((value ?? 0) / 100) / 100 : (value ?? 0).toFixed(2))
const unitOf = (isLarge: boolean) => (isLarge ? '万kWh' : 'kWh')

/** One large value puts all of them in 万kWh. */
export function readSeries(rows: BoardRow[], mode: Mode) {
  const isLarge =
    rows.some(({ realData, planData, currentPlanData }) =>
      [realData, planData, currentPlanData].some(value => (value ?? 0) >= large))
  return {
    unit: unitOf(isLarge),
    rows: rows.map(({ time, realData, planData, ratio }) => ({
      label: timeText(time, modes[mode].label), real: written(realData, isLarge),
      plan: written(planData, isLarge), ratio: ratio ?? 0,
    })),
  }
}

const palette = [
  '#11CDE7', '#F5C357', '#7C4CF4', '#4375FF', '#3AC295', '#FFA15C', '#7AA7FF', '#FD6937', '#C340F0', '#617DFB',
]
/** Each column has one unit: the small one as soon as a value in it needs that, unless the other column does, too. */
export function readItems(rows: ItemSortRow[]) {
  const some = (key: 'realData' | 'planData', isLarge: boolean) =>
    rows.some(row => ((row[key] ?? 0) >= large) === isLarge)
  const [real, plan] = some('realData', true) && some('planData', false)
    ? [true, false]
    : some('realData', false) ? [false, some('planData', true)] : [true, true]
  return {
    units: { real: unitOf(real), plan: unitOf(plan) },
    rows: rows.map(({ name, realData, planData, radio, totalRadio }, index) => ({
      name, real: written(realData, real), plan: written(planData, plan), ratio: roundEnergyValue(radio ?? 0),
      share: roundEnergyValue(totalRadio ?? 0), colour: palette[index % palette.length]!,
    })),
  }
}

export function seriesOption({ rows, unit }: ReturnType<typeof readSeries>): EChartsCoreOption {
  const bar = { type: 'bar', barWidth: '25%', barGap: '20%', label: { show: false } }
  function tip(marks: { dataIndex: number; marker: string }[]) {
    const row = rows[marks[0]?.dataIndex ?? -1]
    if (!row) return ''
    const [ratio, real, plan] = marks.map(({ marker }) => marker)
    if (Number(row.real) === 0) return `${ratio}实际占计划比例：--%`
    const name = Number(row.real) > Number(row.plan) ? '超计划实际值' : '实际值'
    return [
      `${ratio}实际占计划比例：${roundEnergyValue(row.ratio)}%`, `${real}${name}：${Number(row.real).toFixed(2)}${unit}`,
      `${plan}计划值：${Number(row.plan).toFixed(2)}${unit}`,
    ].join('<br/>')
  }
  return {
    backgroundColor: 'transparent',
    grid: { left: 0, right: 0, top: 20, bottom: 24, containLabel: true },
    tooltip: { trigger: 'axis', axisPointer: { type: 'shadow' }, formatter: tip },
    xAxis: { type: 'category', data: rows.map(({ label }) => label) },
    yAxis: [
      { type: 'value', splitNumber: 5 },
      {
        type: 'value', splitNumber: 5, alignTicks: true, splitLine: { show: false },
        axisLabel: { formatter: '{value}%' },
      },
    ],
    series: [
      {
        name: '实际占计划比例', type: 'line', smooth: true, yAxisIndex: 1, data: rows.map(({ ratio }) => ratio), z: 3,
        symbol: 'circle', symbolSize: 8, lineStyle: { width: 3 }, itemStyle: { color: '#22FCF8' },
        areaStyle: {
          color: {
            type: 'linear', x: 0, y: 0, x2: 0, y2: 1,
            colorStops: [
              { offset: 0, color: 'rgba(30, 214, 255, 0.5)' }, { offset: 1, color: 'rgba(255, 255, 255, 0)' },
            ],
          },
        },
      },
      {
        ...bar, name: '实际值',
        data: rows.map(({ real, ratio }) => ({
          value: real, itemStyle: { color: ratio > 100 ? '#e11d48' : '#2563eb' },
        })),
      },
      { ...bar, name: '计划值', data: rows.map(({ plan }) => plan), itemStyle: { color: '#ca8a04' } },
    ],
  }
}

export const itemsOption = ({ rows }: ReturnType<typeof readItems>): EChartsCoreOption => ({
  backgroundColor: 'transparent',
  tooltip: { trigger: 'item' },
  series: [{
    name: '能耗分项', type: 'pie', radius: ['70%', '95%'], center: ['50%', '50%'], avoidLabelOverlap: false,
    label: { show: false }, labelLine: { show: false },
    data: rows.map(({ name, real, colour }) => ({ name, value: real, itemStyle: { color: colour } })),
  }],
})
