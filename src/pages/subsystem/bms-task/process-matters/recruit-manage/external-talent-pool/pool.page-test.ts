import { expect, test } from 'vitest'
import { openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../../../tests/app'

const pool = 'pages/subsystem/bms-task/process-matters/recruit-manage/external-talent-pool/index'

test('filters wait for the button that applies them; the other empties them at once', async () => {
  await openApp(pool, { as: 'admin' })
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

test('a step that the server does not take changes nothing', async () => {
  await openApp(pool, { as: 'admin' })
  await see('重点储备 2')
  await tap('处理')
  await tap('待入职', { within: '评价标签' })
  reply('operateApplyPost', { code: 200, success: true, data: false })
  await tap('确定')
  await see('审批失败！')
  expect(requests('queryTalentPoolList')).toHaveLength(1)
  expect(requests('queryTalentPoolTotal')).toHaveLength(1)
  reply('operateApplyPost', () => undefined)
  await tap('待入职', { within: '评价标签' })
  await tap('确定')
  await see('重点储备 1')
  await see('待入职 7')
})
