/*
 * Walks through the plan list in the running app, checking what the screen shows together with
 * what was asked of the server. The requests recorded so far are the shared evidence: `sent` gives
 * their bodies, `lastParams` the filters of the latest list request, and `at` waits for the level
 * of the top page. A filter change sends its request some time after the tap, so the steps wait
 * for the new value or text before they compare the whole.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { openPage, pageStack } from '@/runtime'
import { openApp, reply, requests, see, tap, type, until } from '../../../../../tests/app'

const list = 'pages/subsystem/bms-performance/safety-plan/list/index'
const sent = (request: string) => requests(request).map(({ body }) => body)
/**
 * Fails while no list request has been sent, so something must first have shown that the list was
 * loaded.
 */
const lastParams = () => (sent('getPlanListForApp').at(-1) as { params: object }).params
/**
 * The level counts down on the way in: 3 after a region is tapped, 2 after a city, 1 at the plans
 * of a unit. It is compared as text because it comes from the page's query.
 */
const at = (level: string) => until(() => pageStack().at(-1)!.query.curLevel === level, `level ${level} is open`)

test('from the regions down to the plans of one unit, into a history, and back with one tap', async () => {
  await openApp(list, { as: 'admin' })
  await see('填报中')
  expect(sent('getPlanListForApp')[0]).toEqual({
    pageNo: 1, pageSize: 10, params: { taskName: '', type: 'mine', startTime: '', endTime: '', nodeStatus: 'RUNNING' },
  })
  await tap('到期')
  await see('功能开发中，请在电脑端进行填报。')

  await tap('单位计划')
  await tap('华东大区')
  await at('3')
  await tap('上海城市公司')
  await at('2')
  // The request names '4' at all three steps; only the id moves. The region's id goes out once,
  // and is empty again when the city's takes over.
  expect(sent('getPlanListForAppStatistic')).toEqual([
    { type: 'manage', level: '4', areaCompany: '', cityCompany: '' },
    { type: 'manage', level: '4', areaCompany: expect.stringMatching(/\d{19}/), cityCompany: '' },
    { type: 'manage', level: '4', areaCompany: '', cityCompany: expect.stringMatching(/\d{19}/) },
  ])
  await tap('云澜广场')
  await at('1')
  // The id is taken from the open page, so the checks below hold whatever id the demo data gives
  // this unit.
  const { unit } = pageStack().at(-1)!.query
  const manage = { taskName: '', type: 'manage', startTime: '', endTime: '', fillDept: unit, fillUser: '' }
  await until(() => sent('getPlanListStatistic').length, 'the filters are counted')
  expect(lastParams()).toEqual({ ...manage, nodeFinishStatus: '0', customSelect: '', orderBy: '' })

  // Each half keeps its own filter, and a second tap takes it back.
  await tap('已逾期')
  await until(() => (lastParams() as { customSelect: string }).customSelect === '3', 'it is chosen')
  await tap('已完成')
  await until(() => (lastParams() as { nodeFinishStatus: string }).nodeFinishStatus === '1', 'the other half is shown')
  expect(lastParams()).toEqual({ ...manage, nodeFinishStatus: '1', customSelect: '' })
  await tap('未完成')
  // Nothing was tapped in this half since it was left, so the '3' has to come from what it kept,
  // although the other half had sent ''.
  await until(() => (lastParams() as { customSelect: string }).customSelect === '3', 'it is chosen again')
  await tap('已逾期')
  await until(() => (lastParams() as { customSelect: string }).customSelect === '', 'it is taken back')

  // The unit can't be lost.
  await tap('筛选')
  await tap('时间范围')
  await see(dayjs().subtract(1, 'month').format('YYYY-MM-DD'))
  await tap('确定')
  await tap('填报单位')
  // Taking the unit out of the picker and confirming must still leave `fillDept` at the unit this
  // page was opened for; the time range chosen in the same go does get through.
  await tap('移除云澜广场')
  await tap('确定')
  await tap('确定')
  await until(() => (lastParams() as { startTime: string }).startTime, 'the range is set')
  expect(lastParams()).toMatchObject({ fillDept: unit, endTime: dayjs().format('YYYY-MM-DD') })

  await tap('审批中')
  await until(() => pageStack().at(-1)!.route.endsWith('safetyPlanDetails'), 'the plan is open')
  expect(pageStack().at(-1)!.query.isEdit).toBe('false')
  await tap('林晓岚')
  await see('云澜广场/安全管理部')
  history.back()
  await at('1')
  await tap('我的计划')
  // Several levels were stacked on the way down. Two pages left, the second without `topKey`, show
  // that one tap cleared them all.
  await until(() => pageStack().length === 2 && !pageStack()[1]!.query.topKey, 'his own plans are shown')
})

test('who has only his own unit sees its plans at once', async () => {
  await openApp(list, { as: 'manager' })
  await tap('单位计划')
  await at('1')
  await see('到期')
  expect(lastParams()).toMatchObject({ type: 'manage', fillDept: '' })

  // What was typed just before is still wanted.
  await type('请输入计划名称', '没有的计划')
  await tap('筛选')
  await tap('时间范围')
  await tap('确定')
  await tap('确定')
  await see('没有符合条件的数据')
  expect(lastParams()).toMatchObject({ taskName: '没有的计划', endTime: dayjs().format('YYYY-MM-DD') })
  await tap('清除筛选')
  await see('到期')
})

test('nothing is an empty list, and a level that comes late opens its page above no other', async () => {
  await openApp('', { as: 'manager' })
  reply('getPlanListForApp', { code: 200, success: true })
  // Does nothing until the request comes in and puts its own `resolve` here; the test then decides
  // when the level arrives.
  let answer = (_: Response) => {}
  reply('queryMaxLevelForApp', () => new Promise<Response>(resolve => (answer = resolve)))
  await openPage(list)
  await see('暂无数据')
  await tap('单位计划')
  await openPage('pages/subsystem/bms-performance/safety-report/index')
  answer(Response.json({ code: 200, success: true, data: 1 }))
  // The proof is that no page opens, which can't be waited for. Without the pause the check would
  // run before the late answer had any effect.
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(pageStack().at(-1)!.route).toContain('safety-report')
})
