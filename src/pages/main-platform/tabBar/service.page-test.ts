import { expect, test } from 'vitest'
import { notices } from '@demo/services/notices'
import { pageStack, relaunch, switchTab } from '@/runtime'
import { readUser, saveUser } from '@/utils'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../tests/app'

const success = (data: unknown) => ({ code: 200, success: true, data })
const service = 'pages/main-platform/tabBar/service'
const openTab = () => tap('服务')
async function showAgain() {
  await switchTab('pages/main-platform/tabBar/mine')
  await switchTab(service)
}

test('shows notices, ranking, rules and staff, each by itself', async () => {
  await openApp('', { as: 'manager' })
  Object.assign(notices.find(({ publishSystemName }) => publishSystemName === '【经营】')!, {
    title: '招商简报', createTime: '2024-03-15 10:20:30',
  })
  reply('mpf/cityRank', success([{ cityName: '上海', noticeAvgAmt: 1234567 }, { cityName: '杭州', noticeAvgAmt: 0 }]))
  breakNetwork('queryEmployeeStyle')
  await openTab()
  await see('【经营】招商简报')
  await see('03-15')
  await see('店均合同额：123.46万元')
  expect(find('杭州城市公司')!.parentElement!.textContent).not.toContain('店均')
  expect(find('员工风采')).toBeUndefined()

  reply('queryEmployeeStyle', () => undefined)
  reply('mpf/cityRank', success([]))
  await showAgain()
  await seeNot('推广排名')
  await tap('赵建国')
  await until(() => pageStack().at(-1)!.query.title === '员工风采', 'the picture opens')
})

test('marks news, and keeps the company rules for those they are for', async () => {
  await openApp('', { as: 'manager' })
  await openTab()
  await see('NEW')
  expect(find('公司管理制度')).toBeUndefined()

  saveUser({ ...readUser(), unitName: '集团董事会成员' })
  await relaunch('pages/main-platform/tabBar/main')
  await openTab()
  await see('公司管理制度')
  await see('有更新')
  reply('isHaveUpdate', success({ haveUpdate: 0 }))
  reply('homepageList', success({ data: [] }))
  await showAgain()
  await seeNot('有更新')
  expect(find('NEW')).toBeDefined()
  reply('homepageList', success({ data: [{ id: '1', hasUpdateMark: '0' }] }))
  await showAgain()
  await seeNot('NEW')
  reply('homepageList', success({ data: [{ id: '1', hasUpdateMark: 1 }] }))
  await showAgain()
  await see('NEW')
  expect(requests('homepageList').at(-1)!.body).toMatchObject({
    pageSize: 20, params: { dirId: '1871107510135513089' },
  })
})
