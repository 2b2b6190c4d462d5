import { expect, test } from 'vitest'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../../tests/app'
import { isOnTop } from '../../../../../../tests/moment'
import { openPage, pageStack } from '@/runtime'
import { accounts } from '@demo/people'

const folder = 'pages/subsystem/bms-task/process-matters/organizational-structure'
const [manager, worker] = accounts.slice(1, 3) as [typeof accounts[0], typeof accounts[0]]

test('the tree opens level by level and leads to those without a bracket', async () => {
  const person = (title: string, more: object) => ({ key: title, title, parentId: '1', isMainPostion: 'YES', ...more })
  const marked = { parentId: '1857258521348669442', isMainPostion: 'NO' }
  await openApp('', { as: 'manager' })
  reply('getOrgUserTree', { code: 200, success: true, data: [{ key: '0', title: '集团(9)', children: [{
    key: '1', title: '工程部(3)', children: [
      person('甲', { isIntern: '2', ...marked }), person('乙', { isIntern: '3' }), person('丙', { isMainPostion: 'NO' }),
    ],
  }] }] })
  await openPage(`${folder}/index`)
  await see('工程部(3)')
  expect(find('丙')).toBeUndefined()
  await tap('工程部(3)')
  await see('甲(S)(J)')
  await tap('乙(G)')
  await tap('丙')
  await isOnTop('framework/index')
  expect(pageStack().at(-1)!.query).toEqual({ id: '丙' })
})

test('people are found page by page; no more than two profiles are open', async () => {
  await openApp(`${folder}/person-search/index`, { as: 'manager' })
  await see('暂无查询历史')
  await type('输入姓名关键字或Brimtalk号查询', '工')
  await type('输入姓名关键字或Brimtalk号查询', 'NV000')
  ;(await see('上拉加载更多')).scrollIntoView()
  await until(() => requests('postUserInfo').length === 2, 'the second page comes')
  expect(requests('postUserInfo').slice(0, 2).map(({ body }) => body))
    .toEqual([1, 2].map(pageNo => ({ pageNo, pageSize: 10, params: { userName: 'NV000' } })))
  await type('输入姓名关键字或Brimtalk号查询', worker.fullName)
  await tap('工程主管')
  for (const { fullName, positionName } of [manager, worker]) {
    await isOnTop('framework/index')
    await tap('输入姓名关键字或Brimtalk号查询')
    await isOnTop('person-search/index')
    await type('输入姓名关键字或Brimtalk号查询', fullName)
    await tap(positionName)
  }
  await isOnTop('framework/index')
  expect(pageStack().filter(({ route }) => route.includes('framework'))).toHaveLength(2)
  await openPage(`${folder}/person-search/index`)
  await see(manager.fullName)
  await tap('清空查询历史')
  await tap('确定')
  await see('暂无查询历史')
})

test('tabs follow the rights, and each page of a list brings its figure', async () => {
  await openApp(`${folder}/framework/index`, { as: 'worker', query: { id: worker.userId } })
  await see('平均分：')
  expect(find('日志')).toBeUndefined()
  const asked = { pageNo: 1, pageSize: 10, params: {
    userId: worker.userId, type: '1', month: '', year: '', instStatus: '2',
  } }
  expect([requests('avgScore')[0]!.body, requests('listArchivePage')[0]!.body]).toEqual([asked, asked])
  ;(await see('点击加载更多内容~')).scrollIntoView()
  await until(() => requests('avgScore').length === 2, 'the second page asks again')
  breakNetwork('avgScore')
  await tap('月考核')
  await see('平均绩效：')
  await until(() => find('平均绩效：')!.textContent.trim() === '平均绩效：-', 'no figure of the weeks stands there')
  reply('rewardPunishsummary', { code: 200, success: true, data: { rewardTotal: 3, punishmentTotal: 1 } })
  await tap('奖罚')
  await see('奖励(3)')
  await see('处罚(1)')
  reply('getAttendance', { code: 200, success: true, data: { totalPage: 2, data: [
    { id: '1', clockDate: '2026-12-01', clockOnTime: '08:30', clockOffTime: '17:45' },
    { id: '2', clockDate: '2026-12-02', clockOnTime: '08:30', clockOffTime: null },
    { id: '3', clockDate: '2026-12-03', clockOnTime: '20:00', clockOffTime: '08:30' },
  ] } })
  await tap('考勤')
  await see('08:30-17:45(9.3小时)')
  await see('20:00-08:30(12.5小时)')
  await see('--')
  await tap('点击加载更多内容~')
  await see('已展示全部结果')
  expect(requests('getAttendance').map(({ body }) => (body as { pageNum: number }).pageNum)).toEqual([1, 2])
})

test('the kind of tasks stays chosen while other records are read', async () => {
  await openApp(`${folder}/framework/index`, { as: 'manager', query: { id: worker.userId } })
  await tap('任务')
  await tap('已完成')
  await tap('考核')
  await see('平均分：')
  await tap('任务')
  await until(() => requests('postResponsibilityTask').length === 3, 'the tasks load again')
  const kinds = requests('postResponsibilityTask').map(({ body }) => (body as { params: { type: string } }).params.type)
  expect(kinds).toEqual(['3', '2', '2'])
})

test('days without a log say so; logs of one day stand together over two pages', async () => {
  const log = (id: string, more: object = {}) =>
    ({ id, resumeType: '工作日志', taskContent: `内容${id}`, createTime: '2026-12-21 17:00:00', ...more })
  const task = { resumeType: '任务日志', name: '泵房治理' }
  await openApp('', { as: 'manager' })
  reply('postEmployeeLog', ({ body }) => ({ code: 200, success: true, data: {
    totalPage: 2, pageSize: 10,
    data: (body as { pageNo: number }).pageNo === 1
      ? [{ resumeType: '工作日志', createTime: '2026-12-22 00:00:00' }, log('1'), log('2', task)]
      : [log('3', task), log('4', { createTime: '2026-12-20 17:00:00', isComplement: '2' })],
  } }))
  await openPage(`${folder}/framework/index`, { id: worker.userId })
  await see('未填报')
  await tap('点击加载更多内容~')
  await see('2026-12-20 星期天')
  await see('补')
  const headings = [...document.querySelectorAll('article h2')].map(({ textContent }) => textContent)
  expect(headings).toEqual(['2026-12-22 星期二', '2026-12-21 星期一', '2026-12-20 星期天'])
  const block = find('2026-12-21 星期一')!.closest('article')!.textContent
  expect([block.match(/任务日志/g), block.match(/泵房治理/g)].map(found => found?.length)).toEqual([1, 2])
  await type('查询内容关键字', '泵房')
  await until(() => requests('postEmployeeLog').length === 3, 'the search goes out')
  expect(requests('postEmployeeLog')[2]!.body).toMatchObject({ pageNo: 1, params: { taskContent: '泵房' } })
  await seeNot('正在加载...')
})
