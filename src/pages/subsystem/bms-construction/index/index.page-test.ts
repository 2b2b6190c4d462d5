import { expect, test } from 'vitest'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../tests/app'
import { goBack, openPage } from '@/runtime'

const home = 'pages/subsystem/bms-construction/index/index'

test('a plaza beyond the first ten is searched for; all that is shown is its own', async () => {
  await openApp(home, { as: 'admin' })
  await see('22:00')
  await tap('云澜广场')
  await see('星汇广场')
  expect(find('通州运河广场')).toBeUndefined()
  await type('请输入你想要搜索的关键字', '没有')
  await tap('搜索')
  await see('暂无数据')
  expect(find('确认选择')!.closest('button')!.disabled).toBe(true)
  await type('请输入你想要搜索的关键字', '运河')
  await tap('搜索')
  await see('通州运河广场')
  await tap('确认选择')
  await see('未划分隔间的商户数量4个')
  expect(requests('getDayStoreHours').at(-1)!.query.projectId).toBe('Pj1101120001')

  await tap('全部应用')
  await tap('自检白名单')
  await see('功能暂未开发，敬请期待')
  await tap('楼层')
  await tap('通州运河广场购物中心')
  await tap('B1')
  await see('车库及设备用房')
  await tap('楼层图2')
  await see('2 / 2')

  // Whoever signs in next begins with his own.
  await signInAs('worker')
  await openPage(home)
  await see('云澜广场')
  expect(find('通州运河广场')).toBeUndefined()
})

test('what is on its way is neither nothing nor unknown again', async () => {
  await openApp('', { as: 'worker' })
  const [goOn, goOnChecking] = [delay('getRelProjectInfo'), delay('getSelfCheckSummary')]
  await openPage(home)
  await see('设备构建')
  expect(find('暂无内容')).toBeUndefined()
  goOn()
  await see('22:00')
  expect(find('暂无内容')).toBeUndefined()
  goOnChecking()
  await see('暂无内容')
  delay('getDayStoreHours')
  await tap('编辑')
  await see('开闭店时间设置')
  await goBack()
  await until(() => requests('getDayStoreHours').length === 2, 'the hours load again')
  await see('22:00')
})

test('who opens an application before his plaza is there waits for it, or reads why', async () => {
  await openApp('', { as: 'worker' })
  breakNetwork('getRelProjectInfo')
  await openPage(home)
  await tap('全部应用')
  await tap('开闭店时间')
  await see('加载失败，请检查网络后重试')
  const arrive = delay('getRelProjectInfo')
  await tap('开闭店时间')
  arrive()
  await see('开闭店时间设置')
  expect(find('请选择项目')).toBeUndefined()
})

test('what did not load is named, and the applications follow the rights', async () => {
  await openApp('', { as: 'worker' })
  reply('getDayStoreHours', new Response('', { status: 500 }))
  breakNetwork('getSelfCheckSummary')
  await openPage(home)
  await see('开闭店时间未能加载')
  await see('自检信息未能加载')
  expect(find('00:00')).toBeUndefined()
  reply('getDayStoreHours', { code: 200, success: true, data: { storeOpenTime: '09:00' } })
  await tap('重新加载', { within: '开闭店时间未能加载' })
  await see('09:00')
  await tap('全部应用')
  await see('空间管理')
  expect(find('商户管理')).toBeUndefined()
  // The arrow leads to the first view before it leaves.
  await goBack(1, 'bar')
  await see('本日开闭店时间信息')
  await goBack(1, 'bar')
  await seeNot('项目构建应用')
})
