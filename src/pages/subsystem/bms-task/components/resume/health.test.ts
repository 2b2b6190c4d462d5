/*
 * Pins the text at the limits of each category, where 18.5 and 24 still read as normal.
 */
import { expect, test } from 'vitest'
import { healthText } from './health'

test.each([
  [18.4, '18.4(偏轻)'], ['18.5', '18.5(正常)'], [24, '24(正常)'], [24.1, '24.1(超重)'], [28, '28(超重)'], [32, '32(肥胖)'],
  [32.1, '32.1(非常肥胖)'], ['', ''], [undefined, ''],
])('an index of %s reads "%s"', (index, text) => expect(healthText(index)).toBe(text))
