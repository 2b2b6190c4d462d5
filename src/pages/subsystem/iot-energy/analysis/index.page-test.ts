/*
 * Drives the energy pages by the texts a user taps, with demo accounts and projects, and checks
 * what is shown, what is sent to the services and what is kept in storage. The steps of a test
 * build on each other, since the period, the project and the items chosen earlier go into the
 * later requests. Failures are set per service with `breakNetwork`, `reply` or `delay`, and a
 * `reply` that gives undefined lets the usual answer through again.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { projectsOf } from '@demo/energy'
import { accounts } from '@demo/people'
import { openPage, pageStack, storage } from '@/runtime'
import { toDate } from '@/utils/dates'
import { breakNetwork, delay, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../../tests/app'

const route = 'pages/subsystem/iot-energy/analysis/index'
const projects = (account: string) => projectsOf(accounts.find(one => one.account === account)!)
const region = projects('admin').find(({ projectName }) => projectName === '华东大区')!
const plaza = projects('manager')[0]!

interface Reply { datasForChart: { realEnergy: number }[]; datasForTotal: { totalEnergy: number } }
/**
 * Only the latest request counts, so this has to be read before the next one to the same service
 * goes out.
 */
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>
/**
 * Writes the key that `storedProject` reads, which spares a test the way through the selector.
 */
const store = (project: object) => storage.set('energyUserProjectData', project)
/** The year up to now, so that there are months whatever the day is. */
async function chooseYear() {
  // The button for the period shows its label, so this finds it only while the period is still
  // today.
  await tap(toDate().format('YYYY/MM/DD'))
  await tap('查询年')
  await tap('确定')
}
/**
 * Ticks the nodes one after the other and then confirms. The sheet must be open, with the levels
 * above the nodes unfolded.
 */
async function choose(...texts: string[]) {
  for (const text of texts) await tap(`选择${text}`)
  await tap('确认')
}
// Failed loads are logged on purpose and would fill the output. `void` matters: the mock is itself
// a function, and Vitest would call a function returned from here as a cleanup.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue())

test('an item is set against its plan, once there is a project, and compared by the same values', async () => {
  await openApp('pages/subsystem/iot-energy/index/index', { as: 'manager', query: { key: 'analysis' } })
  await tap('用电分项对标')
  await tap('查询')
  await see('请选择项目')
  await tap('首页')
  await see('尚未选择项目')
  await tap('切换用户组')
  await choose('云澜广场')
  await see('已切换到: 云澜广场')
  await tap('分析')
  await tap('用电分项对标')
  await tap('请选择')
  await choose('大商业公区')
  await chooseYear()
  let answer: Reply | undefined
  const realFetch = window.fetch
  // Keeps the reply of the benchmark so that its numbers can be looked for in the comparison
  // later. It reads a clone because the body of a response can be read only once, and the page
  // needs it.
  vi.spyOn(window, 'fetch').mockImplementation(async (...args) => {
    const response = await realFetch(...args)
    if (String(args[0]).endsWith('getItemEnergy')) answer = ((await response.clone().json()) as { data: Reply }).data
    return response
  })
  await tap('查询')
  await see('分项对标情况—大商业公区')
  // From here on `answer` stays the reply for the whole year, although the same service is asked
  // again below.
  vi.mocked(window.fetch).mockRestore()
  const year = toDate().year()
  // The end is the first moment after the period, hence 1 January of the next year.
  expect(body('getItemEnergy')).toEqual({
    orgId: plaza.projectId, timeFrom: `${year}/01/01 00:00:00`, timeTo: `${year + 1}/01/01 00:00:00`, timeType: 'y',
    itemId: 'E1', name: '大商业公区', density: 2, checkInner: false, checkOut: false, isNode: true, checkRateBT: true,
    dataType: 0, isDownLoad: false, isPlan: true,
  })
  // The months must add up to the total that the same reply states, to within 0.0005.
  expect(answer!.datasForChart.reduce((sum, { realEnergy }) => sum + realEnergy, 0))
    .toBeCloseTo(answer!.datasForTotal.totalEnergy, 3)
  await seeNot('室内温度')

  // Choosing the project on this page changes the query: `checkInner` and `checkOut` go from false
  // to true, and the indoor temperature can be shown.
  await tap('云澜广场')
  await choose('云澜广场')
  await tap('查询')
  await tap('室内温度')
  await see('室内平均温度 单位：℃')
  expect(body('getItemEnergy')).toMatchObject({ checkInner: true, checkOut: true })

  await openPage(route, { component: 'electricity-data-comparison' })
  await tap('请选择')
  await choose('大商业公区')
  await chooseYear()
  await tap('查询')
  await see('云澜广场-大商业公区')
  await see(`${year}/01`)
  // The first month must be the very number that the benchmark got, since energy isn't rounded on
  // its way into the table.
  await see(String(answer!.datasForChart[0]!.realEnergy))
  // A year goes out with density 3 here, where the benchmark sent 2.
  expect(body('getItemOrBranchEnergy')).toEqual({
    timeFrom: `${year}/01/01 00:00:00`, timeTo: `${year + 1}/01/01 00:00:00`, density: 3, isNode: 1,
    orgIds: [plaza.projectId], name: '大商业公区', itemIds: ['E1'],
  })
})

test('an item of two plazas, then five temperature points of one project', async () => {
  await openApp('', { as: 'admin' })
  store(region)
  await openPage(route, { component: 'water-data-comparison' })
  // The first tap opens the sheet by the project's name on the page, the second unfolds the region
  // in it, and the third the company below.
  await tap('华东大区')
  await tap('华东大区')
  await tap('上海城市公司')
  await choose('云澜广场', '星汇广场')
  await tap('请选择')
  await choose('商户用水')
  await tap('查询')
  await see('星汇广场-商户用水')
  await see('00:00')
  await tap(toDate().format('YYYY/MM/DD'))
  // The unit is taken over as soon as it is tapped, through `onUnit`, and cancelling doesn't undo
  // it. The dates still bound today, but the points are now labelled MM/DD and 00:00 is gone.
  await tap('查询月')
  await tap('取消')
  await tap('查询')
  await seeNot('00:00')
  // With two plazas chosen, the tree of items is asked for the first of them.
  expect(body('getEnergyItemTree')).toMatchObject({ orgId: plaza.projectId, modelType: '2' })

  await tap('分项能耗')
  await tap('温度监测')
  // The two plazas don't carry over to the temperatures; the page is back at the stored region,
  // whose id the request below carries.
  await see('华东大区')
  await tap('请选择')
  await choose('B1层', 'F1层', 'F2层', 'F4层')
  breakNetwork('getTemperature')
  await tap('查询')
  await see('网络开小差了')
  // A failed query leaves the former result standing. Only the next one that succeeds replaces it.
  await see('星汇广场-商户用水')
  reply('getTemperature', () => undefined)
  await tap('查询')
  await see('单位: °C')
  await seeNot('星汇广场-商户用水')
  expect(body('getTemperature')).toMatchObject({
    density: 0, isNode: true, orgId: region.projectId, signs: ['T1', 'T2', 'T3', 'T4'],
  })
})

test('temperatures always stand under the name of their project', async () => {
  await openApp('', { as: 'admin' })
  store(region)
  await openPage(route, { component: 'temperature-monitoring' })
  // Gives undefined until the count is drawn, which is why it is polled with `until`.
  const total = () => find('项目传感器总数')?.querySelector('b')?.textContent?.trim()
  await until(() => total() === '65', 'the points of the region are counted')
  async function go(...texts: string[]) {
    await tap('项目')
    await tap('华东大区')
    await tap('上海城市公司')
    await choose(...texts)
  }
  await go('云澜广场')
  await until(() => total() === '13', 'those of the plaza are counted')
  await see('B1层美食广场')
  await see('--')
  breakNetwork('getTemperatureList')
  await go('星汇广场')
  await see('网络错误，请重试')
  // The name and the count must change together: after the failed load both still belong to the
  // former plaza.
  await see('云澜广场')
  expect(total()).toBe('13')
  reply('getTemperatureList', () => undefined)
  await go('星汇广场')
  await see('星汇广场')
  expect(body('getTemperatureList')).toEqual({ plazaId: region.children![0]!.children![1]!.projectId })

  await tap('温控规则说明')
  // One rule with two conditions, joined by `ruleText`. The rule with 27℃ must not be listed
  // beside it.
  await see('红灯:>28℃ 持续30min;或者≥30℃ 持续10min;')
  await seeNot('红灯:>27℃ 持续60min;')
})

test('days chosen after a whole year end today', async () => {
  await openApp('', { as: 'manager' })
  await openPage(route)
  await chooseYear()
  const year = toDate().format('YYYY')
  // For a whole year the label is just the year, and it stays so after the unit is changed and the
  // sheet cancelled.
  await tap(year)
  await tap('查询日')
  await tap('取消')
  await tap(year)
  await tap('确定')
  // The year ends on 31 December, so `choose` offers today as the last day instead. On 1 January
  // both ends are equal and the label is a single date, which the set takes care of.
  await see([...new Set([`${year}/01/01`, toDate().format('YYYY/MM/DD')])].join('-'))
})

test('a project that the next account may not see is refused by name, not blamed on the network', async () => {
  await openApp('', { as: 'manager' })
  // Stands for what an account with more rights has left in storage.
  store(region)
  await openPage(route, { component: 'temperature-monitoring' })
  await see('您没有查看该项目能耗的权限')
  expect(find('重新加载')).toBeUndefined() // that would not change it
  await seeNot('网络错误，请重试')
  await seeNot('加载失败，请检查网络后重试')
})

test('items that do not load say so and come at the next try; the tabs lead to the energy home', async () => {
  await openApp('', { as: 'manager' })
  await openPage(route)
  breakNetwork('getEnergyItemTree')
  await tap('请选择')
  await see('获取数据失败')
  // Confirming without a choice only warns; the sheet stays open and can still be cancelled.
  await tap('确认')
  await see('请至少选择一个')
  await tap('取消')
  reply('getEnergyItemTree', () => undefined)
  await tap('请选择')
  await see('大商业公区')
  expect(body('getEnergyItemTree')).toMatchObject({ orgId: 'PG_154135799', modelType: '1' })
  await tap('取消')
  await tap('首页')
  await until(() => pageStack().at(-1)!.route === 'pages/subsystem/iot-energy/index/index', 'the energy home opens')
  expect(pageStack().at(-1)!.query).toEqual({ key: 'home' })
})

test('without the tree of all plazas the former project stays', async () => {
  await openApp('', { as: 'admin' })
  store(plaza)
  await openPage('pages/subsystem/iot-energy/index/index', { key: 'analysis' })
  // A successful reply with an empty tree has to count as a failure too, and must leave the stored
  // project alone.
  reply('getUserGroupBuildTree', { code: 200, success: true, data: [] })
  await tap('切换用户组')
  await choose('全部广场')
  await see('选择失败，请重试')
  expect(storage.get('energyUserProjectData')).toEqual(plaza)
  expect(storage.get('energyUserProjectId')).toBe('')
  // Waits until the message is gone; otherwise the check after `history.back()` could find this
  // old one.
  await seeNot('选择失败，请重试')
  // Who doesn't wait for it has not failed.
  delay('getUserGroupBuildTree')
  await tap('切换用户组')
  await choose('全部广场')
  await see('加载中...')
  // Going back closes the loading sign and gives up the choice while the reply is still held back.
  history.back()
  await seeNot('加载中...')
  expect(find('选择失败，请重试')).toBeUndefined()
  reply('getUserGroupBuildTree', () => undefined)
  await tap('切换用户组')
  await choose('全部广场')
  await see('已切换到: 全部广场')
  // Once the tree arrives, project, id and level are all stored, so that they agree with each
  // other.
  expect(storage.get('energyUserProjectData')).toMatchObject({ projectId: '0000000000', projectName: '全部广场' })
  expect([storage.get('energyUserProjectId'), storage.get('energyUserLevel')]).toEqual(['0000000000', 2])
})
