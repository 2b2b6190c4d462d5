import dayjs from 'dayjs'
import { beforeEach, expect, test } from 'vitest'
import { dangerSteps, startRectification } from '@demo/danger-processes'
import { dangers, statuses } from '@demo/dangers'
import { delay, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../../tests/app'
import { openPage, pageStack } from '@/runtime'

const manager = 'pages/subsystem/bms-performance/danger-filling/danger-manager/danger-manager'
const sent = (request: string) =>
  requests(request).map(({ body }) => (body as { params: Record<string, string> }).params)
const page = (data: object[], count = data.length) => ({ code: 200, success: true, data: { data, count } })
const day = (days: number, slash = '-') => dayjs().add(days, 'day').format(`YYYY${slash}MM${slash}DD`)

beforeEach(() => openApp(manager, { as: 'manager' }))

test('shows the tabs of the user\'s role, and counts that need no list', async () => {
  reply('getRiskTodo', page([], 100))
  reply('getAppUnconfirmedRiskList', { code: 200, success: true, data: { data: [], count: '3' } })
  for (const [records, isManager] of [
    [[{ job: 'x' }, { job: 'x', jobName: '地方公司安全经理' }], true],
    [[{ job: 'x' }, { job: '50fc9bb4-e3cd-11ed-adff-0242ac110002' }], false],
    [[], false],
  ] as const) {
    const arrive = delay('getUserInfo', { code: 200, success: true, data: records })
    history.back()
    await until(() => pageStack().at(-1)!.route !== manager, 'the page has closed')
    await openPage(manager)
    const place = () => find('我的隐患')!.closest('.van-tab')!.getBoundingClientRect().toJSON() as object
    await see('我的隐患')
    await new Promise(resolve => setTimeout(resolve, 400))
    const before = place()
    arrive()
    await see('隐患查询')
    expect(place()).toEqual(before)
    expect(Boolean(find('隐患待确认'))).toBe(isManager)
    if (isManager) await see('6')
    await see('99+')
  }
})

test('tabs whose role did not load are asked for again', async () => {
  reply('getUserInfo', new Response('', { status: 500 }))
  await openPage(manager)
  await see('部分页签未能加载')
  reply('getUserInfo', () => undefined)
  await tap('重新加载')
  await see('隐患待确认')
  await seeNot('部分页签未能加载')
})

test('each tab asks for its own dangers, with the search and the filters that it shows', async () => {
  await see('隐患待确认')
  const { userId } = JSON.parse(localStorage.getItem('$user')!) as { userId: string }
  expect(sent('getAppSubRiskList').at(-1)).toMatchObject({ rectifyUser: userId, startTime: '', endTime: '' })

  await tap('筛选')
  await tap('红灯')
  await tap('确定')
  await until(() => sent('getAppSubRiskList').at(-1)!.lightStatus === 'red', 'the filter has run')
  await type('请输入搜索内容', '喷淋')

  await tap('隐患查询')
  await see(`${day(0, '/')} 至 ${day(6, '/')}`)
  const range = { startTime: `${day(0)} 00:00:00`, endTime: `${day(6)} 23:59:59` }
  expect(sent('getAppSubRiskList').at(-1)).toMatchObject({
    ...range, rectifyUser: '', lightStatus: 'red', riskResume: '',
  })

  await tap('我的隐患')
  await until(() => sent('getAppSubRiskList').at(-1)!.rectifyUser === userId, 'the own dangers are back')
  expect(sent('getAppSubRiskList').at(-1)).toMatchObject({ startTime: '', endTime: '', lightStatus: 'red' })
})

test('rows of a kind that is no longer chosen never appear', async () => {
  let arrive = () => {}
  const wait = new Promise<void>(resolve => (arrive = resolve))
  reply('getAppUnconfirmedRiskList', ({ body }) => {
    const { pageSize, params } = body as { pageSize: number; params: { type: string } }
    return params.type === '商管提交隐患' && pageSize === 10 ? wait.then(() => Response.json(page([{
      id: '1', type: params.type, describe: '迟到的隐患',
    }]))) : undefined
  })
  await tap('隐患待确认')
  await until(() => sent('getAppUnconfirmedRiskList').length === 3, 'the first kind is asked for')
  expect(sent('getAppUnconfirmedRiskList').at(-1)).toEqual({ type: '商管提交隐患' })
  await tap('商户提报')
  await see('具体部位')
  arrive()
  await seeNot('迟到的隐患')
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(find('迟到的隐患')).toBeUndefined()
})

test('a merchant\'s danger is rejected with a reason, or confirmed and counted everywhere', async () => {
  const waiting = () => Number(document.querySelector('.van-tab:nth-child(3) i')?.textContent)
  await tap('隐患待确认')
  await tap('商户提报')
  const before = await until(waiting, 'the count is shown')

  // A refusal keeps the sheet and its text.
  await tap('一间书店')
  await tap('驳回隐患')
  await tap('确定')
  await see('请输入驳回原因')
  await tap('点击快速选择驳回理由')
  await tap('照片不清晰，无法判断隐患情况，请**重新上传。')
  reply('/reject', { code: 500, success: false, message: '暂时不能驳回' })
  await tap('确定')
  await see('暂时不能驳回')
  reply('/reject', () => undefined)
  const arrive = delay('getAppUnconfirmedRiskList')
  await tap('确定')
  await until(() => pageStack().at(-1)!.route === manager, 'the list is back')
  expect((await see('一间书店')).closest('[inert]'), 'what has been handled can not be handled again').toBeTruthy()
  arrive()
  expect(requests('/reject').at(-1)!.body).toMatchObject({ rejectReason: '照片不清晰，无法判断隐患情况，请云澜广场重新上传。' })
  await until(() => waiting() === before - 1, 'the count has gone down')

  await tap('云栖茶饮')
  await tap('确认隐患')
  await tap('确认提交')
  await see('请填写表单必填项！')
  for (const [field, choice] of [['隐患三级分类', '消防安全/疏散通道/疏散通道堆放杂物'], ['隐患级别', '特别重大隐患'], ['考核标签', '重复隐患']]) {
    await tap(field!)
    await tap(choice!)
  }
  await tap('整改截至时间')
  await tap('确定')
  await seeNot('请填写表单必填项！')
  await tap('确认提交')
  await until(() => waiting() === before - 2, 'the count has gone down again')
})

test('who comes back from a danger finds the list where he left it, with what has changed', async () => {
  reply('getAppSubRiskList', ({ body }) => {
    const { pageNo } = body as { pageNo: number }
    return page(Array.from({ length: 10 }, (_, index) => ({ id: `${pageNo}-${index}`, riskDescribe: '灭火器压力不足' })), 30)
  })
  await tap('我的隐患')
  const scroller = () =>
    [...document.querySelectorAll('.overscroll-y-contain')].find(element => element.checkVisibility())!
  const rows = () => scroller().querySelectorAll('article').length
  await until(() => rows() === 10, 'the first page is shown')
  scroller().scrollTo(0, scroller().scrollHeight / 2)
  await until(() => rows() === 20, 'the second page is shown')
  const { scrollTop } = scroller()
  scroller().querySelectorAll<HTMLElement>('article > div > button')[12]!.click()
  await until(() => pageStack().at(-1)!.route !== manager, 'the danger is open')
  const before = requests('getAppSubRiskList').length
  history.back()
  await until(() => requests('getAppSubRiskList').length === before + 2, 'both pages are asked for again')
  await new Promise(resolve => setTimeout(resolve, 100))
  expect([rows(), scroller().scrollTop]).toEqual([20, scrollTop])
})

test('what has been handed over meanwhile stands first among the to-dos, and is counted', async () => {
  const badge = () => Number(find('我的待办')!.closest('.van-tab')!.textContent.replace(/\D/g, ''))
  const before = await until(badge, 'the to-dos have been counted')
  const danger = dangers.find(({ riskStatus }) => riskStatus === statuses.done)!
  danger.riskDescribe = '刚刚转来的隐患'
  startRectification(danger, { account: 'worker' }, dangerSteps.accept)
  await tap('我的待办')
  await see('刚刚转来的隐患')
  expect(find('刚刚转来的隐患')!.getBoundingClientRect().top).toBeLessThan(300)
  expect(badge()).toBe(before + 1)
})
