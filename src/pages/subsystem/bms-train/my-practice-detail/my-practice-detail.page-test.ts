/*
 * Runs the training record page of one employee in the whole app, against replies that each test
 * hands in. The reply is set first and the page opened afterwards, with only an id as JSON in its
 * parameters. The photo tests vary the practice record; the last two look at the exams behind a
 * second tab, where the pass mark and the paging count.
 */
import { beforeEach, expect, test } from 'vitest'
import { find, openApp, reply, see, tap, until } from '../../../../../tests/app'
import { openPage } from '@/runtime'

const page = 'pages/subsystem/bms-train/my-practice-detail/my-practice-detail'
const shop = '1900000000000000000'
const open = (id: string) => openPage(page, { userInfo: JSON.stringify({ id }) })
const detail = (practicalReserve: object) => reply('ByuserId', {
  code: 200, success: true, data: { user: { fullName: '王磊', orgName: '云澜广场-鲜渔小馆-后厨' }, practicalReserve },
})
beforeEach(() => openApp('', { as: 'worker' }))

test('the photos asked for stand in their order, each with what became of it', async () => {
  detail({
    practicalPhoto: ['potcoverUrl', 'blanketUrl', 'hoseUrl', 'extingUrl'], reviewName: '周明远', reviewTime: '2026-12-01',
    photos: JSON.stringify({
      type: 'obs', extingUrl: `${location.origin}/obs/1`, hoseUrl: `${location.origin}/obs/2`, blanketUrl: '3',
    }),
    photosStatus: JSON.stringify({ extingUrl: 0, hoseUrl: '1' }),
  })
  await open('7')
  await see('合格 周明远 2026-12-01')
  const titles = () => [...document.querySelectorAll<HTMLElement>('p')]
    .filter(element => element.checkVisibility() && element.innerText.endsWith('实操照片'))
    .map(element => element.parentElement!.innerText.replace(/\s+/g, ' ').trim())
  // The record names the pot cover first, yet the page keeps the order of `photoKinds`. The mark
  // 0, a number, means failed just as a text would, and the pot cover has no photo.
  expect(titles()).toEqual([
    '不合格 灭火器实操照片', '合格 周明远 2026-12-01 消防软管实操照片', '合格 周明远 2026-12-01 灭火毯实操照片',
    '未上传 应急锅盖实操照片',
  ])
  // Three of the four kinds have a photo, so the hose is the second of 3.
  await tap('查看消防软管实操照片')
  await see('2 / 3')
})

test('a reservation that can not be read holds no photos', async () => {
  detail({ practicalPhoto: 'extingUrl', photos: '{broken', photosStatus: null })
  await open('7')
  await see('未上传')
  expect(find('合格')).toBeUndefined()
})

test('scores count as numbers, also when they come as texts', async () => {
  // Compared as texts, "100" would stand below "80" and the exam would count as failed.
  reply('queryExamRecord', {
    code: 200, success: true,
    data: { pageNo: 1, totalPage: 1, data: [{ name: '疏散引导', userScore: '100', qualifiedScore: '80' }] },
  })
  await open('7')
  await tap('线上考试')
  await see('已通过')
})

test('the pass mark itself passes; of 25 exams the page shows the first 20', async () => {
  await open(`${shop}-0`)
  await tap('线上考试')
  const passed = () => [...document.querySelectorAll('i')].filter(({ textContent }) => textContent === '已通过').length
  await until(() => passed() === 20, 'all have passed, the first with 80 of 80')
  expect(find('已经到底了')).toBeUndefined()
  await open(`${shop}-3`)
  await tap('线上考试')
  await see('未通过')
  await see('已经到底了')
})
