import { expect, test } from 'vitest'
import type { ControlItem, MerchantCheck } from '@/api/service/store-close-check'
import { photosOf } from '../util/photos'
import { inOrder, shownStatus, statusOf } from '../util/status'
import { applyResults, buildItems, drawItems, type Mode, restore } from './check-items'

const itemOf = (code: string, more: Partial<ControlItem> = {}) => ({
  controlItemId: code, code, controlItemsName: code, photo: '1', photo_merchant: '2', isExists: '1', isException: '',
  ...more,
}) as ControlItem
const taskOf = (detailList: ControlItem[], more: Partial<MerchantCheck> = {}) => ({
  merchantLightStatus: '1', taskStatus: 3, taskStatus_merchant: '5', isApproval: '1', randomPhoto: 0, detailList,
  ...more,
}) as MerchantCheck
const names = (photos: { url?: string }[]) => photos.map(({ url }) => url)

test.each([
  ['http://a.jpg&&http://b.jpg', true, ['http://a.jpg', 'http://b.jpg']],
  ['http://a.jpg,http://b.jpg', true, ['http://a.jpg', 'http://b.jpg']],
  // The watermark's address holds commas of its own.
  [
    'http://a.jpg?x-image-process=image/watermark,http&&http://b.jpg', true,
    ['http://a.jpg?x-image-process=image/watermark,http', 'http://b.jpg'],
  ],
  [
    'http://a.jpg?x-image-process=image/watermark,http&&b', false,
    ['http://a.jpg?x-image-process=image/watermark', 'http&&b'],
  ],
  ['', true, []],
])('the addresses in %j', (text, mayBeMarked, links) => {
  expect(names(photosOf(text, '{broken', mayBeMarked))).toEqual(links)
})

test('the light decides who photographs what, at random two of many', () => {
  const items = ['a', 'b', 'c', 'd', 'e'].map(code => itemOf(code))
  const asked = (more: Partial<MerchantCheck>, drawn: string[] = []) =>
    buildItems(taskOf(items, more), drawn).filter(({ isCamera }) => isCamera).length
  expect([asked({}), asked({ merchantLightStatus: 2 }), asked({ taskStatus: '1' })]).toEqual([5, 0, 0])
  // Who does the merchant's check takes the merchant's photos.
  expect(asked({ merchantLightStatus: 2, exceptionInfo: { exceptionReason: '4' } })).toBe(5)
  const random = taskOf(items, { merchantLightStatus: '3', randomPhoto: 1 })
  const drawn = drawItems(random)
  expect([new Set(drawn).size, asked({ randomPhoto: 1 }, drawn)]).toEqual([2, 2])
  expect(drawItems(taskOf(items.slice(0, 3), { randomPhoto: 1 }))).toHaveLength(1)

  // The merchant says that there is none, and the checker is sent to look.
  const [doubted] = buildItems(taskOf([itemOf('a', { isExists: '0' })], { randomPhoto: 1 }), ['a'])
  expect(doubted).toMatchObject({ isExists: '1', isExistsCheck: false, randomCamera: true, radioDisable: true })
})

test('what was judged counts, as a text or as a number', () => {
  const listed = [{ isException: 0 }, { isException: 1 }, { isExists: 0 }, {}]
    .map((codes, at) => itemOf(`${at}`, codes as object))
  const items = buildItems(taskOf(listed), [])
  expect(items.map(({ isException, isExistsCheck }) => [isException, isExistsCheck]))
    .toEqual([['0', false], ['1', false], ['', true], ['', false]])
  applyResults(items, [{ code: '3', isExists: 1, isException: 0 } as never], 'edit')
  expect(items[3]!.isException).toBe('0')
})

test('earlier photos, those taken since and a reported point stand side by side, each once', () => {
  const risk = JSON.stringify([{ fileId: '7', fileName: 'risk.jpg' }])
  const load = (mode: Mode = 'edit') => {
    const items = buildItems(taskOf([itemOf('a'), itemOf('b', { riskExceptionReason: '未断电', riskFile: risk })]), [])
    applyResults(items, [
      { code: 'a', isExists: '1', isException: '1', exceptionReason: '旧', fileUrl: 'http://1&&http://2', file: '' },
      {
        code: 'b', isExists: '1', isException: '0', exceptionReason: '', fileUrl: 'http://x?fileId=7&&http://3?fileId=77',
        file: '',
      },
    ], mode)
    return items
  }
  const before = load()
  expect(names(before[1]!.file)).toEqual(['http://3?fileId=77'])
  // A finished check shows them all in one place.
  expect(names(load('detail')[1]!.file)).toEqual(['http://x?fileId=7', 'http://3?fileId=77'])
  before[0]!.file = [before[0]!.file[1]!, { path: '/files/new.jpg' }]
  before[0]!.exceptionReason = '新'
  before[1]!.exceptionReason = '打了一半的字'
  const after = load()
  restore(after, JSON.parse(JSON.stringify(before)) as typeof before)
  expect(after[0]!.file.map(({ url, path }) => url ?? path)).toEqual(['http://2', '/files/new.jpg'])
  expect(after.map(({ isException, exceptionReason }) => [isException, exceptionReason]))
    .toEqual([['1', '新'], ['1', '未断电']])
  restore(after, [{ ...before[0]!, exceptionReason: '' }])
  expect(after[0]!.exceptionReason, 'what he has deleted stays deleted').toBe('')
})

test('states are told by their texts, and only those that wait change places', () => {
  const task = (taskId: string, taskStatus_merchant: string | number, waitForDrawTime = 0) =>
    ({ taskId, merchantName: '', lightStatus: '', taskStatus: 3, taskStatus_merchant, waitForDrawTime })
  expect([0, '0', '', 4, '9'].map(code => statusOf(shownStatus(task('', code)))?.text))
    .toEqual(['进行中', '已代查', '进行中', '待领取', undefined])
  expect(inOrder([
    task('a', 4, 1), task('b', 5), task('c', '4', 9),
  ]).map(({ taskId }) => taskId)).toEqual(['c', 'b', 'a'])
})
