import { expect, test } from 'vitest'
import { legible, quiet } from './colours'

function contrast(one: string, other: string) {
  const [dark, light] = [one, other].map(colour => [1, 3, 5].map(at => parseInt(colour.slice(at, at + 2), 16) / 255)
    .map(value => (value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4))
    .reduce((sum, value, at) => sum + value * [0.2126, 0.7152, 0.0722][at]!, 0.05)).sort((a, b) => a - b)
  return light! / dark!
}

test.each(['#FFAC00', '#fe8511', '#3AC295', '#276ef4', '#EA5757', '#999999'])('%s can be read outdoors', colour => {
  expect(contrast(legible(colour), '#ffffff')).toBeGreaterThan(4.4)
  const { color, background } = quiet(colour)
  expect(contrast(color, background)).toBeGreaterThan(4.4)
})

test('a colour may be written as rgb, and lies on a dark ground, too', () => {
  expect(contrast(legible('rgba(255, 139, 0, 1)'), '#ffffff')).toBeGreaterThan(4.4)
  for (const ground of ['#000000', '#276ef4', '#757575', '#777777'])
    expect(contrast(legible('#3175fc', ground), ground)).toBeGreaterThan(4.4)
})

test('a colour that is none of these stays, on a grey ground', () =>
  expect(quiet('gray')).toEqual({ color: 'gray', background: '#f0f2f5' }))
