import { expect, test } from 'vitest'
import { rowsWithChanges, withChanges } from './changes'

test('a record keeps what others have changed since, but for what the user has changed himself', () => {
  const before = { name: '甲', phone: '1', city: '杭州', plaza: '星汇', note: '' }
  const now = { ...before, name: '乙', phone: '2', city: '宁波', plaza: '云港', state: '3' }
  expect(withChanges(now, before, before)).toEqual(now)
  expect(withChanges(now, before, { ...before, phone: '3', plaza: '湖滨' }, [['city', 'plaza']]))
    .toEqual({ ...now, phone: '3', city: '杭州', plaza: '湖滨' })
  expect(withChanges(now, before, { ...before, name: undefined! }).name, 'taken back').toBeUndefined()
})

test('a list keeps whom others have added, and misses whom they have taken out', () => {
  const rows = (text: string) => text.split('').map(id => ({ id, name: id }))
  const merged = (now: string, before: string, after: string) =>
    rowsWithChanges(rows(now), rows(before), rows(after), ({ id }) => id).map(({ id }) => id).join('')
  expect(merged('abx', 'abc', 'abc'), 'unchanged').toBe('abx')
  expect(merged('abcx', 'abc', 'acy'), 'one out, one in').toBe('acxy')
  expect(merged('abx', 'ab', 'abx'), 'both have added the same').toBe('abx')

  const [a, b] = rows('ab')
  const mended = { ...a!, name: 'A' }
  const added = { name: 'new' } as { id: string; name: string }
  expect(rowsWithChanges([a!, b!], [a!, b!], [mended, b!, added, added], ({ id }) => id), 'new ones have no id yet')
    .toEqual([mended, b, added, added])
  const stored = { ...added, id: 'c' }
  expect(rowsWithChanges([a!, stored], [a!], [a!, added], ({ id }) => id), 'nor twice').toEqual([a, stored])
})
