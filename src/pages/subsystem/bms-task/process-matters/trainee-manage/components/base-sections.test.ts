import { expect, test } from 'vitest'
import { baseSections } from './base-sections'

const names = { place: (key: string) => (key === '2' ? '北京' : ''), subject: (id: string) => id }
/** What each row says of a record. */
const read = (userType: string, record: Record<string, unknown>) =>
  Object.fromEntries(baseSections(userType, names).flatMap(({ rows }) => rows)
    .filter(({ when }) => !when || when(record))
    .map(({ label, value }) => [label, typeof value === 'function' ? value(record) : record[value]]))

test.each([
  ['an intern', '3', { expirationNum: 6, salary: '3.5' }, { 实习期限: '6 个月', 实习补贴: '3.5k/月' }],
  ['one without figures', '3', {}, { 实习期限: '', 实习补贴: '0', 工作地点: '', 关联中台用户及ID: '' }],
  [
    'a consultant for months', '4',
    { expirationNum: 6, expirationUnit: '1', salary: 3, currentSalary: 13, workPlace: 2 },
    { 合同期限: '6 月', 当前薪资: '13k/月', 工作地点: '北京' },
  ],
  ['a consultant for years', '4', { expirationNum: 2, expirationUnit: 2 }, { 合同期限: '2 年', 当前薪资: '0' }],
])('the terms of %s', (_, userType, record, terms) => expect(read(userType, record)).toMatchObject(terms))

test('who leads an intern is named by his group, who leads a consultant as his superior', () => {
  const record = { groupLeaderName: '林晓岚', cooperationUnit: '安捷' }
  expect(read('3', record)).toHaveProperty('所在组组长', '林晓岚')
  expect(read('3', record)).not.toHaveProperty('所属合作单位')
  expect(read('4', record)).toMatchObject({ 直接上级: '林晓岚', 所属合作单位: '安捷' })
  expect(read('4', record)).not.toHaveProperty('所在组组长')
})
