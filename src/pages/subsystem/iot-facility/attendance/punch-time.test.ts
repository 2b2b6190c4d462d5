import { expect, test } from 'vitest'
import { toDate } from '@/utils/dates'
import { avatarText } from '@/utils/text'
import { dutyDayOf, punchTimeAt } from './punch-time'

test.each([
  ['05:59:59', 0, false], ['06:00:00', 1, false], ['10:59:59', 1, false], ['11:00:00', 2, true], ['17:29:59', 2, true],
  ['17:30:00', 3, false], ['21:59:59', 3, false], ['22:00:00', 4, true], ['23:59:59', 4, true],
])('at %s the punch is of kind %i, late: %s', (time, state, isLate) => {
  expect(punchTimeAt(toDate(`2026-12-23 ${time}`))).toMatchObject({
    state, isOpen: state > 0, ...(state && { isLate }),
  })
})

test('a punch belongs to the day that began at six', () => {
  expect([dutyDayOf(toDate('2026-12-24 05:59:59')), dutyDayOf(toDate('2026-12-24 06:00:00'))])
    .toEqual(['2026-12-23', '2026-12-24'])
  expect(['', '何敏', '林晓岚', '欧阳明远'].map(avatarText)).toEqual(['', '何敏', '晓岚', '欧阳'])
})
