/** How charts look where a page says nothing else: calm colours, labels as large as captions that never overlap. */
const text = { color: '#5b6370', fontSize: 12 }
const label = { ...text, hideOverlap: true }
const lines = { lineStyle: { color: '#ebedf0' } }
const apart = { labelLayout: { hideOverlap: true } }

export const theme = {
  color: ['#4a7df0', '#3fb59c', '#f0a84a', '#8a7be0', '#5cb4e6', '#94a1b5'],
  textStyle: { fontSize: 12 },
  legend: { textStyle: text, itemWidth: 14, itemHeight: 10, itemGap: 16 },
  tooltip: { textStyle: { color: '#1f2329', fontSize: 12 }, confine: true },
  categoryAxis: {
    axisLine: { lineStyle: { color: '#d5d9e0' } }, axisTick: { show: false }, splitLine: { show: false },
    axisLabel: label,
  },
  valueAxis: {
    axisLine: { show: false }, axisTick: { show: false }, splitLine: lines, axisLabel: label, nameTextStyle: text,
  },
  bar: { barMaxWidth: 36, itemStyle: { borderRadius: [3, 3, 0, 0] }, label: text, ...apart },
  line: { symbol: 'circle', symbolSize: 6, lineStyle: { width: 2 }, label: text, ...apart },
  pie: { label: text },
}

interface Series { type?: string; areaStyle?: object; z?: number }

/** The area below a line lies behind the bars that it would cover; the line itself stays before them. */
export function areasBehind(series: Series[]): Series[] {
  if (!series.some(({ type }) => type === 'bar')) return series
  return series.flatMap(one => (one.type === 'line' && one.areaStyle
    ? [{ ...one, areaStyle: undefined }, {
      ...one, z: 1, silent: true, symbol: 'none', lineStyle: { opacity: 0 }, label: { show: false },
      tooltip: { show: false },
    }]
    : [one]))
}
