import { expect, test, vi } from 'vitest'
import { acceptanceTasks, spaces, unitsOfMerchant } from '@demo/acceptance'
import { merchants } from '@demo/places'
import { events, glance, goBack, openPage, pageStack, questions } from '@/runtime'
import {
  breakNetwork, delay, find, holdFiles, openApp, photo, reply, requests, see, seeNot, show, tap, tapTwice, type,
  until,
} from '../../../../../../tests/app'
import { signByHand } from '../../../../../../tests/sign'
import AlarmSheet from './alarm-sheet.vue'

const area = 'pages/subsystem/bms-performance/decoration/acceptance'
const atPage = (name: string) => until(() => pageStack().at(-1)!.route === `${area}/${name}`, `${name} is on top`)
const shop = merchants[0]!
/** Its list comes anew after what has been done: until then it can't be tapped. */
const isSpent = (row: string) => until(() => find(row)?.closest('[inert]'), `${row} can't be tapped`)

/** Passes every row of the item that is open. */
async function passAll() {
  for (let n = 0; n < 10 && find('验收合格'); n++) {
    const left = document.querySelectorAll('li button').length
    await tap('验收合格')
    await tap('确定')
    await until(() => document.querySelectorAll('li button').length < left, 'the row has passed')
    await unfoldAll()
  }
}
async function unfoldAll() {
  for (const fold of document.querySelectorAll<HTMLElement>('.van-icon-arrow-down')) fold.click()
  await new Promise(resolve => setTimeout(resolve, 50))
}

test('stray points are bound, compartments and dangers recorded, every row passed, the result signed', async () => {
  await openApp(`${area}/index`, { as: 'worker' })
  await tap(shop.merchantName)
  await tap('新店装修验收')
  await tap('完成任务')
  await see('所有验收项完成后才能完成任务')

  // A point that alarms and belongs nowhere is bound, and its row is marked.
  await tap('报警点位验收')
  const stray = (await see('添加到隔间')).closest('li')!.querySelector('p')!.textContent.split(' ')[0]!
  await tap('添加到隔间')
  await atPage('add-to-compartment')
  await tap('提 交')
  await see('请选择设备')
  await tap('选择设备')
  await tap('1号火灾报警控制器')
  await tap('提 交')
  await see('请选择隔间')
  await tap('选择隔间')
  await tap('营业厅(1001-A)')
  await tap('提 交')
  await atPage('acceptance-item')
  expect(requests('updateAlarmPoint')[0]!.body).toEqual({
    id: stray, pointName: expect.any(String), middleEquipId: 'controller-1', compartmentId: spaces[0]!.id,
  })
  await until(() => find(stray)?.closest('li')?.textContent.includes('报警中'), 'the bound point is marked')

  // The first try fails and changes nothing.
  breakNetwork('saveObject')
  await tap('验收合格')
  await tap('确定')
  await see('可能已经提交')
  expect(find('验收合格')).toBeDefined()
  reply('saveObject', () => undefined)
  await unfoldAll()
  await passAll()
  const [saved] = requests('saveObject').slice(1).map(({ body }) => body as { detailList: object[]; expand: boolean })
  expect(saved).toMatchObject({ expand: true, id: expect.stringContaining('point-') })
  expect(saved!.detailList.filter(row => 'status' in row)).toEqual([
    { pointId: expect.any(String), status: '1', statusName: '合格', result: '1', resultName: '完成' },
  ])
  await tap('返回')

  // Compartments and dangers.
  await tap('隔间验收')
  await tap('添加隔间')
  await tap('提 交')
  await see('请选择所属管理单元')
  await tap('所属管理单元')
  await tap('云澜广场/云澜广场购物中心/F1/1001附属库房')
  await see('楼座')
  await type('隔间名称', '冷冻库')
  await type('隔间编码', '1001-C')
  await tap('隔间类型')
  await tap('冷库')
  let answer = delay('queryObjectByItem')
  await tap('提 交')
  await isSpent('编辑隔间')
  answer()
  await see('冷冻库')
  expect(requests('saveSpace')[0]!.body).toEqual({
    projectId: `PG_${shop.piazzaId}`, snapId: `${shop.id}-2`, localId: '1001-C', localName: '冷冻库', spaceType: 'lk',
    spaceTypeName: '冷库',
  })
  await tap('隐患清单')
  await see('隐患填报')
  await tap('保 存')
  await see('请选择隐患分类')
  await seeNot('请选择隐患分类')
  await tap('隐患分类')
  await tap('防火门缺失或未常闭')
  await type('隐患描述', '防火门闭门器脱落')
  holdFiles(await photo())
  await tap('添加照片')
  await tap('拍照')
  await see('1/1')
  await tap('保 存')
  await see('防火门闭门器脱落')
  expect(requests('saveDanger')[0]!.body).toMatchObject({
    objectId: spaces.at(-1)!.id, riskId: 'plan-space-2', riskName: '防火门缺失或未常闭', compartmentTypeName: '冷库',
    riskImages: expect.stringMatching(/^\[\{"fileId":"[^"]+","fileName":"[^"]+"\}\]$/),
  })
  await tap('返回')
  await see('有隐患')
  await unfoldAll()
  await passAll()
  await tap('返回')
  await tap('三通四通验收')
  await see('验收合格')
  await unfoldAll()
  await passAll()
  await tap('返回')

  await tap('完成任务')
  await tap('验收结果')
  await tap('合格')
  await tap('不同意')
  await type('验收意见', '现场整改后同意')
  await tap('确 认')
  await see('请进行签字')
  await seeNot('请进行签字')
  await signByHand('签字')
  answer = delay('queryCheckTask')
  await tap('确 认')
  await atPage('task-list')
  await isSpent('新店装修验收')
  answer()
  expect(requests('resultsConfirmation')[0]!.body).toEqual({
    taskId: acceptanceTasks[0]!.taskId, result: '1', resultName: '合格', opinion: '现场整改后同意',
    sign: expect.stringMatching(/^\[\{"fileId":.*"createBy":"[^"]+"\}\]$/),
  })
  await tap('已完成')
  await see('新店装修验收')
  expect(acceptanceTasks[0]!.status).toBe('3')
})

test('a tab looks through all pages, and nothing is bound or judged by what has not loaded', async () => {
  await openApp(`${area}/task-list`, { as: 'worker', query: { merchantId: shop.id, merchantName: shop.merchantName } })
  await tap('已完成')
  const shown = () => document.querySelector<HTMLElement>('#app')!.innerText.split('开始时间').length - 1
  await until(() => shown() === 7, 'all seven are shown')
  expect(requests('queryCheckTask').map(({ body }) => (body as { pageNo: number }).pageNo)).toEqual([1, 2])

  const task = acceptanceTasks.find(({ merchantId }) => merchantId === merchants[4]!.id)!
  const query = {
    itemId: `${task.taskId}-point`, itemType: 'point', floorId: task.merchantId, merchantId: task.merchantId,
  }
  await openPage(`${area}/acceptance-item`, query)
  await see('请去项目构建录入点位信息')
  await see('未绑定的报警点位')
  // The user looks at another app: its window is still the only one.
  for (const hidden of [true, false]) {
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  await until(() => requests('queryObjectByItem').length === 2, 'the list has loaded again')
  await new Promise(resolve => setTimeout(resolve, 500))
  await tap('忽略')
  await seeNot('未绑定的报警点位')

  breakNetwork('getAlarmPointById')
  await openPage(`${area}/add-to-compartment`, { pointId: 'P1', merchantId: task.merchantId })
  await see('点位信息未能加载')
  await tap('选择设备')
  await tap('楼层火灾显示盘')
  await tap('选择隔间')
  await tap('营业厅')
  await tap('提 交')
  await see('点位信息未加载，请重新加载后再提交')
  expect(requests('updateAlarmPoint')).toEqual([])
})

test('what a colleague has passed since the list has loaded stays passed', async () => {
  const rows = (first: object = {}) => ({
    code: 200, success: true, data: [{ id: '1', detailList: [{ pointId: '甲', ...first }, { pointId: '乙' }] }],
  })
  await openApp('', { as: 'worker' })
  reply('queryObjectByItem', rows())
  reply('saveObject', { code: 200, success: true })
  await openPage(`${area}/acceptance-item`, { itemId: '1', itemType: 'equipment' })
  await see('甲')
  find('验收合格')!.click()
  await see('确定该点位验收合格吗？')
  expect([...questions].map(({ title }) => title), 'he reads which').toEqual(['乙'])
  reply('queryObjectByItem', rows({ status: '1', statusName: '合格' }))
  await tap('确定')
  await until(() => requests('saveObject').length, 'it is saved')
  expect(requests('saveObject')[0]!.body).toMatchObject({ detailList: [{ status: '1' }, { status: '1' }] })

  // What has gone can't pass.
  await until(() => requests('queryObjectByItem').length === 3, 'the list comes anew')
  reply('queryObjectByItem', { code: 200, success: true, data: [] })
  await tap('验收合格')
  await tap('确定')
  await see('该点位不存在或已被删除')
  await seeNot('乙')
  expect(requests('saveObject')).toHaveLength(1)
})

test('who comes back finds points that have only changed within reach, but none that has another’s place', async () => {
  const rows = (...points: object[]) =>
    reply('queryObjectByItem', { code: 200, success: true, data: [{ id: '1', detailList: points }] })
  await openApp('', { as: 'worker' })
  rows({ pointId: '甲' }, { pointId: '乙' })
  await openPage(`${area}/acceptance-item`, { itemId: '1', itemType: 'equipment' })
  await see('合格 0/2')
  glance.ms = 60_000
  const isOpenWith = async (count: string, ...points: object[]) => {
    await openPage('pages/main-platform/module/mine/about')
    rows(...points)
    await goBack()
    await see(count)
    return !find('验收合格')!.closest('[inert]')
  }
  expect(await isOpenWith('合格 1/2', { pointId: '甲', status: '1' }, { pointId: '乙' })).toBe(true)
  expect(await isOpenWith('合格 1/3', { pointId: '甲', status: '1' }, { pointId: '丙' }, { pointId: '乙' })).toBe(false)
})

test('once a row has passed, none can be tapped until the list has come anew', async () => {
  const rows = (status?: number) => ({
    code: 200, success: true, data: [{ id: '1', detailList: [{ pointId: '甲', status }, { pointId: '乙' }] }],
  })
  await openApp('', { as: 'worker' })
  reply('queryObjectByItem', rows())
  reply('saveObject', () => {
    breakNetwork('queryObjectByItem')
    return { code: 200, success: true }
  })
  await openPage(`${area}/acceptance-item`, { itemId: '1', itemType: 'equipment' })
  await see('甲')
  await tap('验收合格', { first: true })
  await tap('确定')
  await see('显示的可能不是最新')
  await see('合格 1/2')
  expect(find('验收合格')!.closest('[inert]')).not.toBeNull()
  reply('queryObjectByItem', rows(1))
  await tap('重新加载')
  await tap('验收合格')
  await tap('确定')
  await until(() => requests('saveObject').length === 2, 'the second row is saved')
  expect(requests('saveObject')[1]!.body).toMatchObject({ detailList: [{ status: 1 }, { status: '1' }] })
})

test('a compartment is of a type that its management unit allows, however late they come', async () => {
  await openApp('', { as: 'worker' })
  const slow = () => new Promise<undefined>(resolve => setTimeout(resolve, 1500))
  reply('getSysDicBySnapType', ({ query }) => (query.code === 'shop' ? (slow() as never) : undefined))
  await openPage(`${area}/compartment`)
  events.emit('transmitCompartmentInfo', { merchantId: shop.id, plaza: shop.piazzaId })
  for (const { fullPath } of unitsOfMerchant(shop)) {
    await tap('所属管理单元')
    await tap(fullPath)
  }
  await slow()
  await tap('隔间类型')
  await see('冷库')
  await seeNot('营业厅')
})

test('a task is complete by its items as they are now, not as they were before the last one', async () => {
  const items = (status: string | number) =>
    ({ code: 200, success: true, data: [{ itemId: '1', itemName: '隔间验收', status, statusName: '' }] })
  await openApp('', { as: 'worker' })
  reply('queryCheckTaskItem', items('2'))
  await openPage(`${area}/acceptance-item-list`, { taskId: '1', status: '1' })
  await tap('完成任务')
  await see('所有验收项完成后才能完成任务')
  await openPage(`${area}/index`)
  let answer = (_: Response) => {}
  reply('queryCheckTaskItem', () => new Promise<Response>(resolve => (answer = resolve)))
  history.back()
  await until(() => requests('queryCheckTaskItem').length === 2, 'the items are on their way')
  await tap('完成任务')
  answer(Response.json(items(3)))
  await see('验收意见')
})

test('a double tap dismisses one alarm only', async () => {
  await openApp('', { as: 'worker' })
  show(AlarmSheet, { alarms: ['P1', 'P2'].map(pointId => ({ pointId, alarmTime: '09:00' })) })
  await tapTwice('忽略', { first: true })
  await see('P2')
})
