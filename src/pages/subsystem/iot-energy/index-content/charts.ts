/*
 * Builds the chart options for the energy report out of its points: the days of a month with
 * control values and temperatures, and the months of a year against their targets. Both round
 * their values with `whole`, which also turns missing ones into 0, so that a gap is drawn as zero.
 * The month chart colours each bar by `dayColour`, and `monthLegend` explains those colours.
 */
import type { EChartsCoreOption } from 'echarts/core'
import type { ReportPoint } from '@/api/service/energy-report'

const whole = (value?: number | null) => Math.round(value ?? 0)

/** How far a day lies over its control value. */
export function dayColour({ realEnergyData, controlData }: Pick<ReportPoint, 'realEnergyData' | 'controlData'>) {
  // Rounded before they are compared, so the colour fits the numbers that the tooltip shows.
  const [real, control] = [whole(realEnergyData), whole(controlData)]
  // In percent: 110 against 100 is exactly 10 and still yellow, 111 is red. Without a control
  // value the divisor is 1, so any use of at least 1 is red, and 0 stays blue.
  const over = ((real - control) / (control || 1)) * 100
  return over > 10 ? '#ea5757' : over > 0 ? '#ffce41' : '#29a5fa'
}

/**
 * The first three colours repeat those of `dayColour` and have to be changed together with them.
 */
export const monthLegend = [
  ['#29a5fa', '实际耗能'], ['#ffce41', '实际能耗(超管控值比例≤10%)'], ['#ea5757', '实际能耗(超管控值比例＞10%)'],
  ['#f79728', '管控值'], ['#48d1cc', '室外平均温度'], ['#ea54a7', '室内平均温度'],
]

/** Each day of a month against its control value, with the temperatures. */
export function monthOption(points: ReportPoint[]): EChartsCoreOption {
  // The cast is needed because a point also has fields that aren't numbers; `key` must name one
  // that is.
  const line = (name: string, key: keyof ReportPoint, color: string, top: string, bottom: string) => ({
    name, type: 'line', smooth: true, data: points.map(point => whole(point[key] as number)), symbol: 'circle',
    symbolSize: 6, itemStyle: { color }, lineStyle: { width: 2, color },
    areaStyle: {
      color: {
        type: 'linear', x: 0, y: 0, x2: 0, y2: 1,
        colorStops: [{ offset: 0, color: top }, { offset: 0.3, color: bottom }],
      },
    },
  })
  // The same line on the second axis, dotted. `lineStyle` is spread once more to keep its width
  // and colour, which a new object alone would drop.
  const temperature = (...look: Parameters<typeof line>) => {
    const drawn = line(...look)
    return { ...drawn, yAxisIndex: 1, lineStyle: { ...drawn.lineStyle, type: 'dotted' } }
  }
  const axis = { type: 'value', axisLine: { show: true, lineStyle: { color: '#000' } } }
  // Of a date such as 2024-03-05 00:00:00 only the day is written on the axis, as 5. A point
  // without a date gets an empty label but keeps its place, so the bars and lines still match.
  return {
    grid: { left: 0, top: '15%', right: '13%', bottom: '5%', containLabel: true },
    tooltip: {
      trigger: 'axis', axisPointer: { type: 'none' }, confine: true,
      formatter: (marks: { seriesName: string; value: number; color: string }[]) =>
        marks.map(({ seriesName, value, color }) => {
          // The unit hangs on the name of the series: a temperature must have 温度 in its name, or
          // it is shown in kWh.
          const unit = seriesName.includes('温度') ? '°C' : 'kWh'
          return `<span style="color:${color};font-size:14px">${seriesName}: ${value} ${unit}</span>`
        }).join('<br/>'),
    },
    xAxis: {
      type: 'category', data: points.map(({ date }) => Number(date?.split(' ')[0]!.split('-')[2]) || ''),
      axisLabel: { interval: 0, color: '#666' }, axisLine: { lineStyle: { color: '#ccc' } },
    },
    yAxis: [{ ...axis, name: '单位: kWh' }, { ...axis, name: '单位: °C', splitLine: { show: false } }],
    series: [
      {
        name: '实际能耗', type: 'bar', data: points.map(point => ({
          value: whole(point.realEnergyData), itemStyle: { color: dayColour(point), borderRadius: [3, 3, 0, 0] },
        })),
      },
      line('管控值', 'controlData', '#f79728', '#ffdd9e', 'rgba(255, 221, 158,0.1)'),
      temperature('室外平均温度', 'outDoorTemp', '#16fbf3', '#b1f1ff', 'rgba(175, 241, 255,0.1)'),
      temperature('室内平均温度', 'inDoorTemp', '#f94e9e', '#ff9ec5', 'rgba(255, 158, 197,0.1)'),
    ],
  }
}

/** Each month against its control value; the list has the newest first. */
export function yearOption(points: ReportPoint[]): EChartsCoreOption {
  // Copied first, because `reverse` works in place and would turn the caller's list around.
  const months = [...points].reverse()
  const bar = (name: string, key: 'realEnergyData' | 'targetData', color: string) => ({
    name, type: 'bar', data: months.map(point => whole(point[key])), itemStyle: { color, borderRadius: [3, 3, 0, 0] },
  })
  // The month is the second part of the date and keeps its zero: 2024-03 becomes 03月.
  return {
    grid: { left: 0, top: '15%', right: '12%', bottom: '10%', containLabel: true },
    tooltip: {
      trigger: 'axis', axisPointer: { type: 'shadow' }, confine: true,
      // `marks` holds both bars of the month under the finger, each written on its own line.
      formatter: (marks: { seriesName: string; value: number }[]) =>
        marks.map(({ seriesName, value }) => `${seriesName}：${value}`).join('<br/>'),
    },
    legend: { data: ['实际值', '管控值'], icon: 'circle', top: 0 },
    xAxis: {
      type: 'category', data: months.map(({ date }) => (date ? `${date.split('-')[1]}月` : '')),
      axisLabel: { interval: 0 },
    },
    yAxis: { type: 'value', name: '万kwh' },
    series: [bar('实际值', 'realEnergyData', '#FBD46D'), bar('管控值', 'targetData', '#72B5F5')],
  }
}
