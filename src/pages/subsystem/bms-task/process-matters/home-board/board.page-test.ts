/*
 * Checks the recruitment board in the running app. The first test switches the kind of posts while
 * the network fails and counts the requests; the second follows the board's links and checks the
 * query each target receives.
 */
import { expect, test } from 'vitest'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../../../tests/app'
import { goBack, pageStack } from '@/runtime'

const board = 'pages/subsystem/bms-task/process-matters/home-board/index'
const isOnTop = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `${end} is on top`, 15_000)

test('the figures of one kind of posts never stand for those of another', async () => {
  await openApp(board, { as: 'admin' })
  const target = () => find('总招聘目标')!.nextElementSibling!.textContent
  await until(() => find('总招聘目标') && /\d/.test(target()), 'the target of all posts')
  const all = target()
  breakNetwork('dashboard/totalRate')
  await tap('实习岗')
  await see('部分数据未能加载')
  // A dash has to replace the old number, or the target of all posts would pass for that of
  // interns.
  expect(target()).toBe('-人')
  reply('dashboard/totalRate', () => undefined)
  await tap('重新加载')
  await until(() => /\d/.test(target()), 'the target of posts for interns')
  expect(target()).not.toBe(all)
  // One load for all posts, one that failed for interns, and its repeat with the same filter.
  expect(requests('dashboard/totalRate').map(({ body }) => body))
    .toEqual([{}, { positionType: '3' }, { positionType: '3' }])
  await tap('实习岗')
  await tap('全部岗位')
  await until(() => target() === all, 'all posts again')
  // The last two taps together add a single request to the three before.
  expect(requests('dashboard/totalRate')).toHaveLength(4)
})

test('the board leads into the pool, and to people whom it only shows', async () => {
  await openApp(board, { as: 'admin' })
  await tap('外部人才池统计')
  await tap('储备人才(人)')
  await isOnTop('external-talent-pool/index')
  await until(() => requests('queryTalentPoolList').length, 'the pool loads')
  // 7 is the code of 储备 in decisionNames.
  expect(requests('queryTalentPoolList')[0]!.body).toMatchObject({ params: { interviewStatus: '7' } })
  await goBack()
  const name = find('密切')!.closest('article')!.querySelector('b')!.textContent.trim()
  await tap(name)
  await isOnTop('recruitDetail/index')
  await see('教育经历')
  await seeNot('发起面试')
  expect(pageStack().at(-1)!.query).toMatchObject({ type: 'communite' })
})
