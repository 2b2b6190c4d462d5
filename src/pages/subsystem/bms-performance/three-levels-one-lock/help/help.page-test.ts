import { expect, test } from 'vitest'
import { storage } from '@/runtime'
import { openApp, requests, see, seeNot, tap, type, until } from '../../../../../../tests/app'
import { closingPages } from '../../../../../../tests/store-closing'

test('an answer is found by a word of its question, and counted once for each phone', async () => {
  await openApp(`${closingPages}/help/index`, { as: 'worker' })
  await see('现场检查')
  await type('请输入搜索关键字', '领错')
  await seeNot('现场检查')
  expect(requests('queryHelpList').map(({ body }) => body)).toEqual([{ keyName: '' }, { keyName: '领错' }])
  await tap('领错了任务组怎么办？')
  await see('在“待办”中向左滑动')
  await see('65')
  await tap('领错了任务组怎么办？')
  await tap('领错了任务组怎么办？')
  expect(requests('hotCount')).toHaveLength(1)
  expect(storage.get('threeLevelsOneLockHelpCenter')).toEqual([(requests('hotCount')[0]!.body as { id: string }).id])
  await type('请输入搜索关键字', '没有的词')
  await see('无数据')
  await until(() => requests('queryHelpList').length === 3, 'one search each')
})
