import { expect, test } from 'vitest'
import { dateFormats, dayInWords, timeText } from './dates'
import { bracketed, codeText, contains, joined } from './text'

test.each([
  ['2026/11/08 09:05', '2026-11-08 09:05:00'], [1_700_000_000_000, expect.stringMatching(/^2023-11-1/)],
  [undefined, ''], [null, ''], ['', ''], ['暂无', ''],
])('the time %j reads "%s"', (time, text) => expect(timeText(time)).toEqual(text))

test('days are written as they are asked for, and none is not today', () => {
  expect([timeText('2026-11-08 09:05:00', dateFormats.day), dayInWords('2026-11-08'), dayInWords(undefined)])
    .toEqual(['2026-11-08', '2026年11月08日', ''])
})

test('texts made of several values leave out what is missing', () => {
  expect([joined(['检查', undefined, '', 0], '-'), bracketed(''), bracketed(7), codeText(0), codeText(undefined)])
    .toEqual(['检查-0', '', '[7]', '0', ''])
})

test.each([
  ['B2机房', ' b2 ', true], ['B2机房', '', true], ['B2机房', 'B3', false], [undefined, '', true], [undefined, 'un', false],
  [102, '10', true],
])('%j searched for "%s": %s', (text, wanted, found) => expect(contains(text, wanted)).toBe(found))
