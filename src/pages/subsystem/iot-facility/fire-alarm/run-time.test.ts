import { expect, test } from 'vitest'
import { runTime } from './run-time'

const alarmTime = '2026-01-05 08:00:00'
test.each([
  ['the seconds between them', { shootTime: '2026/01/05 08:01:35' }, {}, 95],
  ['negative for an older photo', { shootTime: '2026-01-05 07:59:59' }, {}, -1],
  ['0 when the photo has no readable time', { shootTime: '' }, {}, 0],
  ['0 when it says nothing and the form wants proof', {}, { needsTime: true }, 0],
])('%s', (_, photo, form, seconds) => expect(runTime(alarmTime, photo, form)).toBe(seconds))

test('a photo that says nothing of its time was taken just now', () => {
  expect(runTime(undefined, {})).toBe(0)
  expect(runTime(alarmTime, {})).toBeGreaterThan(0)
})
