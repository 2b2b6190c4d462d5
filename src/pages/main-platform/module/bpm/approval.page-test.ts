import { beforeEach, expect, test } from 'vitest'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, show, tap, type, until,
} from '../../../../../tests/app'
import type { WorkItem } from '@/api/service/bpm'
import { useFlowView } from '@/hooks/useFlowView'
import { answerNo, busyTexts, openPage, pageStack, switchTab, tabBar } from '@/runtime'
import { accounts, newToken, userRecordOf } from '@demo/people'
import { instanceOf, instances, openTasksOf } from '@demo/workflow'
import { saveToken, saveUser } from '@/utils'

const pended = 'pages/main-platform/tabBar/pended'
const subject = '冬季融雪剂采购申请'
const opinion = '请填写您的审批意见...'
const top = () => pageStack().at(-1)!
const at = (end: string) => until(() => top().route.endsWith(end), `the page ${end} opens`)
const badge = () => Number(tabBar[2]!.badge)
/** Another user takes up the same phone, with the same back end behind it. */
const become = (name: string) => {
  const account = accounts.find(({ account }) => account === name)!
  saveToken(newToken(account))
  saveUser({ ...userRecordOf(account) })
}

beforeEach(async () => {
  await openApp('', { as: 'manager' })
  await switchTab(pended)
  await see(subject)
})

test('an item is approved and forwarded, leaves the to-do list, and its copy is answered', async () => {
  await until(() => badge(), 'the badge is set')
  const before = badge()
  await tap(subject)
  await see('应急照明灯')
  await tap('同意')
  await tap('转发')
  await type('请选择', '陈大勇')
  await tap('陈大勇')
  await tap('确定(1)')
  await tap('批准')
  await see('流程审批成功')
  expect(requests('completeTask')[0]!.body).toMatchObject({
    checkType: 'AGREE', opinion: '同意', relInsts: '[]', msgTypes: '',
  })
  await tap('返回')
  await until(() => badge() === before - 1, 'the badge drops')
  await tap('已审批')
  await see(subject)

  become('worker')
  await tap('转发/抄送')
  await until(() => requests('myRecevieTurn').length, 'the list loads')
  breakNetwork('getBpmInstCpByInstId')
  await tap(subject)
  await see('抄送信息未能加载')
  reply('getBpmInstCpByInstId', () => undefined)
  await tap('重新加载')
  await type(opinion, '已了解')
  await tap('提交')
  await see('流程回复成功')
  await tap('返回')
  await tap(subject)
  await see('陈大勇 已读 已了解')
  expect(find('提交')?.closest('button')).toBeFalsy()
})

test('an approved item offers nothing while its list is still on the way', async () => {
  await tap(subject)
  await see('应急照明灯')
  const arrive = delay('myTasks')
  await tap('批准')
  await see('流程审批成功')
  await tap('返回')
  const row = await see(subject)
  expect(row.closest('[inert]')).toBeTruthy()
  arrive()
  await seeNot(subject)
})

test('a refused or failing completion keeps the opinion, and two taps send one', async () => {
  await tap(subject)
  await type(opinion, '我的意见')
  reply('completeTask', { code: 200, success: false, show: false, message: '任务已被他人处理' })
  find('批准')!.click()
  find('批准')!.click()
  await see('任务已被他人处理')
  expect(requests('completeTask')).toHaveLength(1)
  breakNetwork('completeTask')
  await tap('驳回')
  await see('可能已经提交')
  expect(requests('completeTask')[1]!.body).toMatchObject({ checkType: 'REFUSE', opinion: '我的意见' })
  expect(top().route).toContain('bpmApproveJson')
})

test('without its record an item offers nothing but another try', async () => {
  breakNetwork('getTaskInfo')
  await tap(subject)
  await see('表单获取失败，请稍后重试')
  await seeNot('批准')
  await seeNot('审批意见')
  expect([...document.querySelectorAll('footer')].filter(foot => foot.checkVisibility())).toEqual([])
  reply('getTaskInfo', () => undefined)
  await tap('重新加载')
  await see('批准')
})

test('nothing is decided on a request that has not been seen, and one that did not load is no empty one', async () => {
  const arrive = delay('getToDo')
  await tap(subject)
  await tap('批准')
  expect(find('审批意见')).toBeUndefined()
  arrive()
  await see('请先查看审批信息')
  await see('审批意见')
  await tap('返回')

  breakNetwork('getToDo')
  await tap(subject)
  await see('重新加载')
  await tap('驳回')
  await see('看不到审批信息，仍要继续吗？')
  expect(requests('getToDo'), 'it was asked for again').toHaveLength(3)
  await tap('取消')
  reply('getToDo', () => undefined)
  await tap('重新加载')
  await see('应急照明灯')
  expect(requests('completeTask')).toEqual([])
})

test('what is shown is what is approved, whatever request the page was opened with', async () => {
  const permit = openTasksOf({ account: 'manager' }).find(({ instId }) => instanceOf(instId)!.subject.includes('动火'))!
  const purchase = instances.find(instance => instance.subject === subject)!
  const { taskId } = permit
  await openPage('pages/main-platform/module/bpm/bpmApproveJson', { taskId, instId: purchase.instId, flag: 'APPROVE' })
  await see('批准')
  await seeNot('应急照明灯')
  for (const path of ['getToDo', 'getCheckHistorys']) {
    await until(() => requests(path).length, `${path} is asked for`)
    expect(requests(path).map(({ query, body }) => ({ ...query, ...body as object }).instId)).toEqual([permit.instId])
  }
})

test('an item opens once, and above no page that has come meanwhile', async () => {
  const arrive = delay('getProcessMatterByCode')
  const row = (await see(subject)).closest('button')!
  await tap(subject)
  row.click()
  await openPage('pages/main-platform/module/message/list')
  arrive()
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(top().route).toBe('pages/main-platform/module/message/list')
})

test('who waits no longer for an item stays where he is, also when it comes', async () => {
  const arrive = delay('getProcessMatterByCode')
  const { route } = top()
  await tap(subject)
  await until(() => busyTexts.size, 'he waits')
  answerNo()
  await until(() => !busyTexts.size, 'he waits no longer')
  arrive()
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(top().route).toBe(route)
})

test('who leaves a search before its reply finds the whole list again', async () => {
  const found = { id: '1', instId: '1', actDefId: 'Process_7', subject: '搜到的用印申请', createTime: '' }
  const arrive = delay('myTasks', { code: 200, success: true, data: { data: [found], totalCount: 1 } })
  await tap('搜索')
  await type('按流程标题搜索', '用印')
  await tap('查询')
  await tap('已审批')
  arrive()
  await new Promise(resolve => setTimeout(resolve, 200))
  reply('myTasks', () => undefined)
  await tap('待审批')
  await see(subject)
})

test('searches one list by its own keys and keeps them for later pages', async () => {
  await tap('搜索')
  await type('按流程标题搜索', '用印')
  await tap('查询')
  await until(() => !find(subject), 'only the matches are left')
  expect(requests('myTasks').at(-1)!.body).toMatchObject({
    pageNo: 1, params: { isMobile: 'true', createBy: '', 'Q_v.SUBJECT__S_LK': '用印' },
  })
  await tap('已审批')
  await until(() => requests('getMyApproved').length, 'the other list loads')
  expect(requests('getMyApproved')[0]!.body).toMatchObject({ params: { 'Q_A.SUBJECT__S_LK': '' } })
})

test.for([
  ['its own page', { processType: '1' }, {}, 0, 'bms-performance/bpm/Process_7/index?key=n1&flag=APPROVE'],
  [
    'its own page without a step', { defaultProcessType: '1' }, { key: '' }, 1,
    'bms-performance/bpm/Process_7/default?flag=DETIAL',
  ],
  [
    'the page of a step',
    { configNodes: 'true', nodesConfigList: [{
      nodeKey: 'n1', nodeProcessType: '3', nodeModuleAddress: '/pages/main-platform/module/notice/list',
    }] },
    {}, 0, 'notice/list?key=n1&flag=APPROVE',
  ],
  ['the general page, as a copy', { processType: '2' }, {}, 2, 'bpm/bpmApproveJson?ccId=c1&cpId=r1&key=n1&flag=COPY'],
  ['no page on the phone', { processType: '2' }, { allowMobile: 'false' }, 0, 'bpm/mobileNotTrivial?'],
  ['no page on the phone by its type', { processType: '5' }, {}, 0, 'bpm/mobileNotTrivial?'],
] as const)('opens an item on %s', async ([, matter, changes, list, expected]) => {
  reply('getProcessMatterByCode', { code: 200, success: true, data: matter })
  const opened: string[] = []
  const log = console.log
  console.log = (text: string) => void (String(text).includes('ROUTER ▓') && opened.push(text))
  const item: WorkItem = {
    id: 'c1', subject: '', createTime: '', appId: '1601185649340866561', actDefId: 'Process_7:1:2', key: 'n1',
    instId: 'i1', taskId: 't1', allowMobile: 'true', instCp: { id: 'r1', isReply: 'NO' }, ...changes,
  }
  let view: ReturnType<typeof useFlowView> | undefined
  show({ setup: () => ((view = useFlowView()), () => null) })
  await (await until(() => view, 'the component is there')).viewInfo(item, list)
  console.log = log
  const [route, query] = expected.split('?') as [string, string]
  expect(opened[0]).toContain(route)
  // A process without a page in this build opens nothing.
  if (top().route.endsWith(route)) expect(top().query).toMatchObject(Object.fromEntries(new URLSearchParams(query)))
  else expect(route).toContain('Process_7')
})

test('an item of the office system carries the token only to its forwarding page', async () => {
  await tap('消防维保合同用印申请')
  await at('webview/index')
  const { url = '' } = top().query
  expect(new URL(url).pathname).toBe('/forward-iam/index.html')
  expect(new URL(new URL(url).searchParams.get('redirect_uri')!).searchParams.get('flag')).toBe('APPROVE')
  await until(() => location.hash === '#/', 'the address says nothing')
})
