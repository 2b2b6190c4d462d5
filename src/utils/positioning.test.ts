import { expect, test } from 'vitest'
import { sphericalDistance, wgs84ToGcj02 } from './positioning'

test('converts positions inside the map datum and leaves others', () => {
  const [longitude, latitude] = wgs84ToGcj02('116.404', '39.915')
  expect(longitude).toBeCloseTo(116.41024, 4)
  expect(latitude).toBeCloseTo(39.91640, 4)
  expect(wgs84ToGcj02(73.66, 30)).toEqual([73.66, 30])
})

test('measures distances, also of a place to itself', () => {
  expect(sphericalDistance(39.915, 116.404, 39.915, 116.404)).toBe(0)
  expect(sphericalDistance(0, 0, 0, 1)).toBeCloseTo(111_194.93, 1)
})
