import { expect, test } from 'vitest'
import { openApp, requests, see, seeNot, tap, type, until } from '../../../../../../../tests/app'

test('filters wait for the button that applies them; the other empties them at once', { timeout: 60_000 }, async () => {
  await openApp('pages/subsystem/bms-task/process-matters/recruit-manage/external-talent-pool/index', { as: 'admin' })
  const searches = () => requests('queryTalentPoolList')
  const schools = () => searches().map(({ body }) => (body as { params: { school: string } }).params.school)
  await until(() => searches().length === 1, 'the list loads')
  await tap('筛选')
  await type('输入院校名称关键字查询', '没有这所')
  expect(searches()).toHaveLength(1)
  await tap('查询')
  await see('没有符合条件的数据')
  await tap('筛选')
  await tap('重置')
  await seeNot('输入院校名称关键字查询')
  await seeNot('没有符合条件的数据')
  expect(schools()).toEqual(['', '没有这所', ''])
})
