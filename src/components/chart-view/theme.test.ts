import { expect, test } from 'vitest'
import { areasBehind } from './theme'

test('the area below a line lies behind bars, and is told of only once', () => {
  const [bar, line] = [{ type: 'bar' }, { type: 'line', name: '占比', areaStyle: {} }]
  expect(areasBehind([line])).toEqual([line])
  expect(areasBehind([bar, line])).toMatchObject([
    bar, { type: 'line', areaStyle: undefined }, { name: '占比', z: 1, areaStyle: {}, tooltip: { show: false } },
  ])
})
