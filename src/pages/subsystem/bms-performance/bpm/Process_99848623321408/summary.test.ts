import { expect, test } from 'vitest'
import { barCharts } from './charts'
import { parseRatio, summaryCards } from './summary'

test.each([
  [null, 0, 0], ['-12.50%', 12.5, -12.5], [' 3 % ', 3, 3], ['- 0.25%', 0.25, -0.25], ['-0', 0, 0], ['暂无', 0, 0],
  [7, 7, 7],
])('%j is a change of %d', (ratio, size, signed) => {
  expect(parseRatio(ratio)).toEqual({ size, signed })
})

test('a change is good or bad news, depending on the figure', () => {
  const changes = (summary: object) =>
    summaryCards(summary).map(({ change, changeColour }) => `${change} ${changeColour.slice(5, 8)}`)
  const [red, green, neutral] = ['233', '58,', '51,']
  expect(changes({ fillRatio: '-12.50%', rectifyRatio: -12.5, redCount: 2, redRatio: 0, averageRatio: '3%' })).toEqual([
    `环比下降12.5% ${green}`, `环比下降12.5% ${red}`, `环比持平 ${neutral}`, `环比持平 ${neutral}`, `环比上升3% ${red}`, `环比持平 ${neutral}`,
  ])
  expect(changes({})[3]).toBe(`全部按时处理 ${green}`)
  const known = summaryCards({ fillCount: 3, fillRatio: null, majorCount: 1 }, false)
  expect(known.map(({ value, change }) => `${value} ${change}`)).toEqual(['3 环比持平', '- -', '1 -', '- -', '- -', '- -'])
  expect(summaryCards({ ratio: '-92.5%', year: 2025 })[5]).toMatchObject({ title: '整改完成率-2025年', value: 92.5 })
})

test('the fourth cylinder looks like the first', () => {
  const { series: [, caps] } = barCharts([1, 2, 3, 4].map(value => ({ name: '', value }))) as
    { series: { data: { itemStyle: object }[] }[] }
  expect(caps!.data[3]!.itemStyle).toEqual(caps!.data[0]!.itemStyle)
})
