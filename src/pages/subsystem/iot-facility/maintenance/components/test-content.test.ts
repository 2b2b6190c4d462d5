/*
 * Checks how picked loops and types of devices become the text and the body of a booking, which
 * loops are picked together, and that their keys differ.
 */
import { expect, test } from 'vitest'
import { type ContentItem, contentOf, joinedWith, keyOf } from './test-content'

const scope = (id: string, name: string): ContentItem => ({ kind: 'scope', id, name })
const device: ContentItem = { kind: 'device', id: 'd', name: '卷帘' }

test.each<[string, ContentItem[], object]>([
  ['nothing', [], { text: '', body: undefined }],
  ['loops, of which each name counts once', [scope('1', '甲'), scope('2', '甲'), scope('3', '乙')], {
    text: '甲、甲、乙', body: { scopeTestIdList: ['1', '2', '3'], loopCount: 2 },
  }],
  ['both kinds: only the last goes out', [scope('1', '甲'), device], {
    text: '卷帘', body: { deviceTypeCodeList: ['d'] },
  }],
])('%s', (_, picks, content) => expect(contentOf(picks)).toEqual(content))

test('loops of the same name go together in one system alone', () => {
  // In system 66, given as a number or as text, 甲 brings ids 1 and 3; in 67 it brings 1 alone.
  const items = [scope('1', '甲'), scope('2', '乙'), scope('3', '甲')]
  expect([66, '66', 67].map(system => joinedWith(items[0]!, items, system).map(({ id }) => id)))
    .toEqual([['1', '3'], ['1', '3'], ['1']])
})

// Both have the id d here, so only the kind in the key tells them apart.
test('a loop and a type of devices stay apart, whatever their ids', () =>
  expect(keyOf(scope('d', '甲'))).not.toBe(keyOf(device)))
