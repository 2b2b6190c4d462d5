/*
 * Checks the calculations behind the analysis pages directly, without opening one: rounding,
 * labels, totals and the reading of series. The expected values mark the borders where a result
 * changes its form.
 */
import { expect, test } from 'vitest'
import { formatEnergyValue, roundEnergyValue } from '../common/numbers'
import { barOption, pointLabel, readTotals, benchmarks } from './benchmark'
import { comparisons, readSeries, sources } from './compare'

/**
 * `timeTo` is the first moment after the period, so 1 March to 1 April is 31 days.
 */
const period = (timeFrom: string, timeTo: string, timeType: 'y' | 'M' | 'd' = 'd') =>
  ({ timeFrom, timeTo, timeType, density: 0, label: '' })

// Cutting goes downwards, so -3.456 becomes -3.46. 0.29 * 100 is slightly below 29 in binary and
// would be cut to 0.28 without the rounding to six decimals before.
test.each([[21.456, 21.45], [-3.456, -3.46], [0.29, 0.29], [1.15, 1.15], [22, 22]])('%d is cut to %d', (value, cut) =>
  expect(roundEnergyValue(value)).toBe(cut))
// 14,999 is first cut to 1.49 and then rounded to 1; 15,500 gives 1.55 and so 2.
test.each([[9999.999, 9999.99], [14_999, '1万'], [15_500, '2万'], [123_456, '12万']])('%d is written %s', (value, text) =>
  expect(formatEnergyValue(value)).toBe(text))

// Electricity changes its format between 30 and 31 days. Water keeps day and hour at 31 days, but
// not when the unit is months.
test.each([
  ['electricity-benchmarking', period('2024/03/01', '2024/03/31'), '05日14时'],
  ['electricity-benchmarking', period('2024/03/01', '2024/04/01'), '03/05 14时'],
  ['water-benchmarking', period('2024/03/01', '2024/04/01'), '05日14时'],
  ['water-benchmarking', period('2024/03/01', '2024/04/01', 'M'), '03/05'],
])('%s labels its points by the length of the period', (name, asked, label) =>
  expect(pointLabel('2024-03-05 14:00:00', asked, benchmarks[name]!)).toBe(label))

test.each([[24, 24], [168, 28]])('of %d bars, %d have room for their value', (count, written) => {
  const points = Array.from({ length: count }, () => ({ time: '2024-03-05 14:00:00', realEnergy: 12.5 }))
  const { series } = barOption(points, period('2024/03/05', '2024/03/12'), benchmarks['water-benchmarking']!)
  const [{ label, data }] = series as [{ label: { formatter: (of: object) => string }; data: number[] }]
  // Calls the formatter for every bar as the chart would. With 168 bars only one in six gets its
  // value written.
  expect(data.filter((value, dataIndex) => label.formatter({ value, dataIndex }) === '12.5')).toHaveLength(written)
})

// A plan of 0 means there is none, and the rate is dropped with it even if the service sends one.
// Rates are rounded, not cut: 85.126 gives 85.13.
test.each([
  [{ totalEnergy: 5, planEnergy: 0, totalToPlanRatio: 85 }, { used: 5, planned: undefined, rate: undefined }],
  [{ totalEnergy: 5, planEnergy: 6, totalToPlanRatio: 85.126 }, { used: 5, planned: 6, rate: 85.13 }],
  [{}, { used: 0, planned: undefined, rate: undefined }],
])('totals %o', (totals, read) => expect(readTotals(totals)).toEqual(read))

test('series keep their places, their names and what is missing in them', () => {
  const kind = comparisons['electricity-data-comparison']!
  const points = [1, 2].map(hour => ({ time: `2024-03-05 0${hour}:00:00`, data: 21.456 }))
  // The second series has no item name, holds its points under `data` and is one point shorter, so
  // its last cell is filled with 0.
  const reply = [{ projectName: 'A', itemName: '照明', datas: points }, { projectName: 'A', data: points.slice(1) }]
  const energy = readSeries(reply, sources[0]!, period('2024/03/05', '2024/03/12'), kind)
  expect(energy.series.map(({ name }) => name)).toEqual(['A-照明', 'A-设备2'])
  expect(energy.rows).toEqual([
    { time: '05日01时', device_0: 21.456, device_1: 21.456 }, { time: '05日02时', device_0: 21.456, device_1: 0 },
  ])
  // Eight days are labelled without the hour, so two points of one day share a label.
  const temperature = readSeries([{ datas: points }], sources[3]!, period('2024/03/05', '2024/03/13'), kind)
  expect(temperature.labels).toEqual(['03/05', '03/05'])
  expect(temperature.series).toEqual([{ name: '设备1', color: '#11CDE7', values: [21.45, 21.45] }])
})
