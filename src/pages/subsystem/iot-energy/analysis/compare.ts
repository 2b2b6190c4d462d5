/*
 * Turns the replies of the energy services into one comparison that a chart and a table both draw
 * from. A source fetches its tree and its series and tells how a series is named; the kind holds
 * what differs between electricity and water. `readSeries` joins a reply with its source, period
 * and kind, and `linesOption` makes the chart out of the result. Lists are matched by position
 * throughout, with the time labels taken from the first series.
 */
import type { EChartsCoreOption } from 'echarts/core'
import type { GridColumn } from '@/components/data-grid/data-grid.vue'
import {
  energyAnalysisApi, energyCompareApi, type EnergyNode, type EnergySeries, type PeriodQuery,
} from '@/api/service/energy'
import { timeText } from '@/utils/dates'
import { roundEnergyValue } from '../common/numbers'
import type { Period } from '../common/period'
import { daysOf } from './benchmark'

/** In what electricity and water differ. */
export interface ComparisonKind {
  title: string
  modelType: string
  /** How the points of some days are labelled. */
  hours: (days: number) => string
  /**
   * `side` is the margin left and right of the grid; `hasUnits` writes the unit of the source
   * behind the values of the axis.
   */
  chart: { width: number; side: number; hasUnits: boolean }
}
export const comparisons: Record<string, ComparisonKind | undefined> = {
  'electricity-data-comparison': {
    title: '用电数据对比', modelType: '1', hours: days => (days > 7 ? 'MM/DD' : 'DD日HH时'),
    chart: { width: 1500, side: 0, hasUnits: false },
  },
  'water-data-comparison': {
    title: '用水数据对比', modelType: '2', hours: () => 'HH:mm',
    chart: { width: 1300, side: 10, hasUnits: true },
  },
}

/** What a comparison is asked for: the projects and what has been chosen of the tree. */
export interface Wanted extends PeriodQuery {
  orgIds: string[]
  name: string
  itemIds: string[]
}
export interface Source {
  isNode: number
  label: string
  unit: string
  /** Several projects at once. */
  hasMany?: true
  /**
   * Its values are cut to two decimals for chart and table, while energy stays as it came.
   */
  isTemperature?: true
  tree: (query: { orgId: string; timeFrom: string; timeTo: string; modelType: string }) => Promise<EnergyNode[] | null>
  series: (wanted: Wanted) => Promise<EnergySeries[] | null>
  nameOf: (series: EnergySeries) => string | undefined
}
/**
 * What the three energy sources share. They use one service, which tells them apart by `isNode`.
 */
const energy = (isNode: number) => ({
  isNode, unit: 'kWh',
  series: ({ timeFrom, timeTo, density, ...wanted }: Wanted) =>
    energyCompareApi.getItemOrBranchEnergy({ timeFrom, timeTo, density, isNode, ...wanted }),
  nameOf: ({ itemName }: EnergySeries) => itemName,
})
export const sources: Source[] = [
  { ...energy(1), label: '分项能耗', hasMany: true, tree: energyAnalysisApi.getEnergyItemTree },
  { ...energy(2), label: '支路能耗', tree: ({ orgId }) => energyCompareApi.getBranchTree({ orgId }) },
  { ...energy(3), label: '配电总表', tree: ({ orgId }) => energyCompareApi.getLowPressureTree({ orgId }) },
  {
    isNode: 9, label: '温度监测', unit: '°C', isTemperature: true, nameOf: ({ name }) => name,
    tree: ({ orgId }) => energyCompareApi.getTempTree({ orgId }),
    // This service takes a single project, so only the first of `orgIds` is sent and the list must
    // not be empty. The chosen nodes go along as `signs`.
    series: ({ timeFrom, timeTo, density, orgIds, itemIds }) => energyCompareApi.getTemperature({
      timeFrom, timeTo, density, isNode: true, orgId: orgIds[0]!, signs: itemIds,
    }),
  },
]

const palette = ['#11CDE7', '#4FC3F7', '#FF9800', '#F44336', '#9C27B0', '#FF5722', '#795548', '#607D8B']

export interface Comparison {
  source: Source
  labels: string[]
  series: { name: string; color: string; values: number[] }[]
  columns: GridColumn[]
  rows: Record<string, unknown>[]
}

/** What a reply says, in the terms of the query that brought it. */
export function readSeries(reply: EnergySeries[], source: Source, period: Period, kind: ComparisonKind): Comparison {
  // A series without either list becomes an empty one, so that `lists` keeps the same indexes as
  // `reply`.
  const lists = reply.map(({ datas, data }) => datas ?? data ?? [])
  // For electricity by the day, 5 to 12 March is 7 days and gives 05日01时; one day more gives
  // 03/05.
  const format = { y: 'YYYY/MM', M: 'MM/DD', d: kind.hours(daysOf(period)) }[period.timeType]
  const labels = (lists[0] ?? []).map(({ time }) => timeText(time, format))
  const inChart = (value: number) => (source.isTemperature ? roundEnergyValue(value) : value)
  // An unnamed second series of project A becomes A-设备2. The colours start again with the ninth
  // series, as 8 % 8 is 0.
  const series = reply.map((one, index) => {
    const project = source.hasMany && one.projectName ? `${one.projectName}-` : ''
    return {
      name: project + (source.nameOf(one) || `设备${index + 1}`), color: palette[index % palette.length]!,
      values: lists[index]!.map(({ data }) => inChart(Number(data || 0))),
    }
  })
  const inTable = (value: unknown) => String(typeof value === 'number' ? inChart(value) : value)
  // Columns and cells meet by `device_0`, `device_1` and so on, not by name, so series of the same
  // name don't overwrite each other. Where a list is shorter than the labels, its cells are 0;
  // points beyond the labels get no row.
  return {
    source, labels, series,
    columns: [
      { key: 'time', title: '时间', width: 150, fixed: true },
      ...series.map(({ name: title }, index) => ({ key: `device_${index}`, title, width: 180, format: inTable })),
    ],
    rows: labels.map((time, at) => ({
      time, ...Object.fromEntries(lists.map((list, index) => [`device_${index}`, list[at]?.data || 0])),
    })),
  }
}

/**
 * Takes the colour as # and six hex digits: #11CDE7 at 0.3 becomes rgba(17, 205, 231, 0.3). A part
 * that can't be read counts as 0.
 */
const faded = (colour: string, opacity: number) =>
  `rgba(${[1, 3, 5].map(at => parseInt(colour.slice(at, at + 2), 16) || 0).join(', ')}, ${opacity})`

/**
 * The unit comes from the source, so the same water chart writes kWh or °C on its axis.
 */
export function linesOption({ source, labels, series }: Comparison, { chart }: ComparisonKind): EChartsCoreOption {
  return {
    backgroundColor: 'transparent',
    tooltip: {
      trigger: 'axis', axisPointer: { type: 'shadow' },
      backgroundColor: '#fff', borderColor: '#eee', borderWidth: 1,
    },
    grid: { top: 20, left: chart.side, right: chart.side, bottom: 0, containLabel: true },
    xAxis: { type: 'category', data: labels },
    yAxis: {
      type: 'value', min: 0, axisLabel: chart.hasUnits ? { formatter: `{value} ${source.unit}` } : {},
    },
    series: series.map(({ name, color, values }) => ({
      name, type: 'line', smooth: true, data: values, symbol: 'circle', symbolSize: 6, lineStyle: { width: 2, color },
      itemStyle: { color },
      areaStyle: {
        color: {
          type: 'linear', x: 0, y: 0, x2: 0, y2: 1,
          colorStops: [{ offset: 0, color: faded(color, 0.3) }, { offset: 1, color: faded(color, 0.1) }],
        },
      },
    })),
  }
}
