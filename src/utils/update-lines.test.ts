import { expect, test } from 'vitest'
import { splitUpdateLines } from './update-lines'

test.each([
  ['修复问题#优化体验', 200, ['修复问题|', '优化体验']],
  ['修复问题\\n优化体验#', 200, ['修复问题|', '优化体验|']],
  ['修复已知问题，优化体验', 56, ['修复已知', '问题，优', '化体验']],
  ['new fix log', 35, ['new ', 'fix ', 'log']],
  ['v2 abcdefghij', 35, ['v2 ', 'abcde', 'fghij']],
  ['', 100, []],
])('breaks %j at %i', (text, width, lines) => {
  expect(splitUpdateLines(text, width).map(({ type, content }) => content + (type === 'break' ? '|' : '')))
    .toEqual(lines)
})
