import dayjs from 'dayjs'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { dangers, isOpen } from '@demo/dangers'
import { detectorsAt, patrolTasks, type PatrolTask } from '@demo/patrol'
import { accounts } from '@demo/people'
import { positionById, positionText } from '@demo/places'
import { busyTexts, goBack, openPage, pageStack, questions, storage } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import {
  breakNetwork, delay, find, holdFiles, hurry, loseAnswer, openApp, photo, pull, reply, requests, see, seeNot, signInAs,
  tap, type, until,
} from '../../../../../tests/app'
import { assignProblem } from '../../../../../tests/office'

const area = 'pages/subsystem/bms-performance/kitchen-scheduled-task'
const home = `${area}/index/index`
const worker = accounts.find(({ account }) => account === 'worker')!

beforeAll(useSimulatedPhone)
beforeEach(resetSimulated)

const bodies = (request: string) => requests(request).map(({ body }) => body)
const at = (page: string) => until(() => pageStack().at(-1)!.route === `${area}/${page}`, `${page} is open`, 8000)
const hold = (text: string) => (simulated.code = { text, format: 'qr_code' })

/** Judged to the last item, with its evidence. */
const passAll = (task: PatrolTask, at: number) => task.points[at]!.items.forEach(item =>
  Object.assign(item, { patrolResult: '1', ifcheck: '1', imageUrl: '{"fileId":"1","fileName":"1.jpg"}' }))

async function fillInReport() {
  await assignProblem(String(dayjs().add(29, 'day').date()))
  holdFiles(await photo('通道.jpg'))
  await tap('添加照片')
  await tap('拍照')
  await see('1/3')
  await seeNot('上传中,请稍后...')
}

test('a task from its claim to the end: each way to sign in, an alarm, a problem, and what is missing', async () => {
  await openApp(home, { as: 'worker' })
  await tap('待领')
  const task = patrolTasks.find(({ executor }) => !executor)!
  const key = (at: number) => ({ taskId: task.id, pointId: task.points[at]!.id })
  const places = task.points.map(({ id }) => positionById(id)!)
  const names = places.map(positionText)
  await tap('领取')
  await see('请选择任务！')
  await tap(`选择${task.taskName}`)
  await tap('领取(1)')
  await until(() => bodies('acceptTask').length, 'the task is claimed')
  expect(bodies('acceptTask')).toEqual([{ taskId: task.id, userId: worker.userId, userName: '陈大勇' }])
  await tap(task.taskName)
  await at('todo-list/todo-list')

  // Too early: a line for each reason.
  await tap('完成提交')
  await see(names.map(name => `【${name}】未签到`).join('\n'))
  await tap('关闭')

  // By code: one of another place is refused.
  await tap('B2')
  await tap(names[0]!)
  hold(places[2]!.code)
  await tap('二维码')
  await see('扫码点位不正确！')
  hold(detectorsAt(places[0]!)[1]!.code)
  await tap('二维码')
  await at('todo-detail/todo-detail-old')
  expect(bodies('setSignRecord')).toEqual([
    { taskId: task.id, objType: 'equipment', pointId: key(0).pointId, deviceId: detectorsAt(places[0]!)[1]!.id },
  ])

  // An alarm is found right.
  await tap('开始任务测试')
  await tap('2小时')
  const [start, end] = await until(() => {
    const [test] = bodies('/setWarnTime') as { warnStartTime: string; warnEndTime: string }[]
    return test && [test.warnStartTime, test.warnEndTime]
  }, 'the test has started')
  expect(dayjs(end).diff(start, 'hour')).toBe(2)
  await tap('正确')
  await tap('报警地址码与现场位置一致')
  await until(() => find('已报警'), 'the devices are shown')
  const [item, looks, way] = task.points[0]!.items
  const detector = detectorsAt(places[0]!)[0]!
  expect(bodies('checkAddressCode')).toEqual([{ id: item!.id, addressRecord: expect.stringMatching(
    new RegExp(`^正确：\\[${detector.pointNumber}\\].*-\\d{4}-\\d\\d-\\d\\d \\d\\d:\\d\\d:\\d\\d$`),
  ) }])
  expect(bodies('saveDevCheckStatus')).toEqual([
    { devId: detector.id, devPoint: detector.pointNumber, ...key(0), checkStatus: '1' },
  ])
  expect(bodies('patrolControlItem')).toEqual([{ id: item!.id, patrolResult: '1' }])
  await tap('开始任务测试')
  await see('任务测试正在进行中，请勿重复开始')

  // A problem is reported with a photo, which is the item's evidence, too.
  await tap(`${way!.controlName}异常`)
  await at('todo-abnormal-edit/todo-abnormal-edit')
  await tap('保存')
  await see('请选择责任部门！')
  await fillInReport()
  history.back()
  await see('填写的内容尚未保存，确定离开吗？')
  await tap('留下')
  for (const words of ['通道内', '堆放纸箱']) {
    simulated.words = words
    await tap('语音录入')
  }
  await tap('保存')
  await at('todo-detail/todo-detail-old')
  const [problem] = bodies('saveProblem') as Record<string, string>[]
  expect(problem).toMatchObject({
    id: way!.id, taskId: task.id, dutyDeptName: '安全管理部', dutyPersonName: '林晓岚', describe: '通道内堆放纸箱',
    rectifyDate: dayjs().add(29, 'day').format('YYYY-MM-DD 00:00:00'), merchant: key(0).pointId, fillUserName: '陈大勇',
  })
  expect(bodies('patrolControlItem').at(-1)).toEqual({
    id: way!.id, patrolResult: 0,
    imageUrl: JSON.stringify({ fileName: '通道.jpg', fileId: JSON.parse(problem!.riskImage!)[0].fileId }),
  })
  expect(dangers[0]).toMatchObject({ addressCode: key(0).pointId, riskDescribe: '通道内堆放纸箱' })
  const open = dangers.filter(danger => danger.addressCode === key(0).pointId && isOpen(danger))
  await tap(`未整改隐患${open.length}条`)
  await see('检查类型')
  await see('通道内堆放纸箱')
  await goBack()

  // The point is complete when each item is.
  await tap('完成检查')
  await see('【火灾自动报警系统-火灾报警回路】部位下的【探测器外观完好、指示灯正常】管控项未完成检查！')
  await tap('确定')
  await tap(`${looks!.controlName}正常`)
  await type('压力(MPa)', '1.2')
  await tap('灭火器压力正常正常')
  await tap('完成检查')
  await at('todo-list/todo-list')
  expect(bodies('completePointCheck')).toEqual([{ ...key(0), deviceId: '' }])
  expect(task.points[0]!.items[3]!.extendJson).toContain('1.2')

  // By photo, and by the beacon.
  passAll(task, 1)
  passAll(task, 2)
  await tap(names[1]!)
  holdFiles(await photo('签到.jpg'))
  breakNetwork('sysFile/upload')
  await tap('拍照')
  await see('照片签到未成功，点击重试')
  reply('sysFile/upload', () => undefined)
  await tap('照片签到未成功，点击重试')
  await at('todo-detail/todo-detail-old')
  expect(bodies('setSignRecord').at(-1)).toEqual({
    taskId: task.id, objType: 'image', pointId: key(1).pointId,
    signImage: expect.stringMatching(/^\[{"fileName":"签到.jpg","fileId":"\d+"}\]$/),
  })
  await see(names[1]!)
  await tap('完成检查')
  await at('todo-list/todo-list')
  await tap(names[2]!)
  const beacon = { uuid: '', major: 1, minor: places[2]!.btMinor }
  simulated.beacons = [{ ...beacon, accuracy: 5.01 }]
  await see('签到失败，您距离巡检点还有大约 0.01 m')
  // Refused, it is tried once for each time that he comes near.
  reply('setSignRecord', { code: 400, message: '任务已锁定' })
  simulated.beacons = [{ ...beacon, accuracy: 5 }]
  await see('蓝牙签到未成功，点击重试')
  await new Promise(resolve => setTimeout(resolve, 2100))
  expect(bodies('setSignRecord')).toHaveLength(3)
  simulated.beacons = []
  await see('靠近点位的蓝牙信标可自动签到')
  // While its sign-in is on its way, once, the other ways are within reach.
  const answer = delay('setSignRecord')
  simulated.beacons = [{ ...beacon, accuracy: 5 }]
  await until(() => bodies('setSignRecord').length === 4, 'the beacon signs him in')
  hold(places[0]!.code)
  await tap('二维码')
  await see('扫码点位不正确！')
  // Closed meanwhile, the point knows of it all the same.
  await tap('关闭')
  answer()
  await see('蓝牙签到成功！')
  await tap(names[2]!)
  await at('todo-detail/todo-detail-old')
  expect(bodies('setSignRecord')).toHaveLength(4)
  expect(bodies('setSignRecord').at(-1)).toEqual({ taskId: task.id, objType: 'bluetooth', pointId: key(2).pointId })
  await tap('完成检查')
  await at('todo-list/todo-list')

  await tap('完成提交')
  await at('index/index')
  await tap('已办')
  await see(task.taskName)
  await goBack()
  await at('todo-list/todo-list')
  await seeNot('完成提交')
})

const ownTask = (more: Partial<PatrolTask> = {}) => Object.assign(patrolTasks.find(({ executor, points }) =>
  executor === worker.userId && points.length > 3)!, more)
const openPoint = (task: PatrolTask, at: number, isOld = true) => openPage(
  `${area}/todo-detail/${isOld ? 'todo-detail-old' : 'todo-detail'}`,
  { taskId: task.id, pointId: task.points[at]!.id, pointName: '中庭' },
)

/** Opens the ways to sign in at a point, and answers how to come near its beacon. */
async function openSignIn() {
  await openApp(home, { as: 'worker' })
  hurry()
  const task = ownTask()
  const place = task.points.map(({ id }) => positionById(id)!).find(one => positionText(one).includes('B1'))!
  await openPage(`${area}/todo-list/todo-list`, { taskId: task.id })
  await tap(positionText(place))
  return () => void (simulated.beacons = [{ uuid: '', major: 1, minor: place.btMinor, accuracy: 5 }])
}

test.each([false, true])('while the answer to a beacon hangs a photo signs in; it is refused: %s', async isRefused => {
  const comeNear = await openSignIn()
  const arrive = delay('setSignRecord')
  comeNear()
  await until(() => bodies('setSignRecord').length, 'the beacon is tried')
  reply('setSignRecord', () => (isRefused ? { code: 400, message: '任务已锁定' } : undefined))
  holdFiles(await photo())
  await tap('拍照')
  if (isRefused) {
    await see('照片签到未成功，点击重试')
    arrive()
  }
  await until(() => pageStack().at(-1)!.route.includes('todo-detail'), 'he is at the point')
  expect(bodies('setSignRecord')).toMatchObject([{ objType: 'bluetooth' }, { objType: 'image' }])
})

test('whom the beacon signs in while his photo is on its way is free at once, and not signed in again', async () => {
  const comeNear = await openSignIn()
  const arrive = delay('setSignRecord')
  const store = delay('sysFile/upload')
  comeNear()
  await until(() => bodies('setSignRecord').length, 'the beacon is tried')
  holdFiles(await photo())
  await tap('拍照')
  await until(() => requests('sysFile/upload').length, 'the photo is on its way')
  arrive()
  await until(() => pageStack().at(-1)!.route.includes('todo-detail'), 'he is at the point')
  await until(() => !busyTexts.size, 'he can go on')
  store()
  await new Promise(resolve => setTimeout(resolve, 3000))
  expect(bodies('setSignRecord')).toHaveLength(1)
})

test('a beacon whose sign-in has failed holds up no other way, and signs in at a tap', async () => {
  const comeNear = await openSignIn()
  breakNetwork('setSignRecord')
  comeNear()
  await see('蓝牙签到未成功，点击重试')
  await new Promise(resolve => setTimeout(resolve, 3000)) // he stays near it
  expect(bodies('setSignRecord')).toHaveLength(1)
  reply('setSignRecord', () => undefined)
  await tap('蓝牙签到未成功，点击重试')
  await see('蓝牙签到成功！')
})

test('an abnormal result without its report gives way to the former one before the end', async () => {
  await openApp(home, { as: 'worker' })
  const task = ownTask()
  passAll(task, 0)
  const [, looks, way] = task.points[0]!.items
  looks!.patrolResult = ''
  await openPoint(task, 0)

  for (const [item, former] of [[way!, '1'], [looks!, '']] as const) {
    await tap(`${item.controlName}异常`)
    await at('todo-abnormal-edit/todo-abnormal-edit')
    expect(pageStack().at(-1)!.query).toMatchObject({ id: item.id, patrolResult: '0', patrolResultLast: former })
    expect(item.patrolResult).toBe('0')
    expect(storage.get('patrolOwed')).toEqual({ [item.id]: former })
    await goBack()
    await until(() => item.patrolResult === former, 'the former result is back')
    expect(bodies('patrolControlItem').at(-1)).toEqual({ id: item.id, patrolResult: former })
  }

  await tap(`${way!.controlName}异常`)
  await at('todo-abnormal-edit/todo-abnormal-edit')
  breakNetwork('patrolControlItem')
  await goBack()
  await tap('完成检查')
  await see('加载失败，请检查网络后重试')
  expect(bodies('completePointCheck')).toEqual([])
  reply('patrolControlItem', () => undefined)
  await tap('完成检查')
  await see('探测器外观完好、指示灯正常】管控项未完成检查！')
  expect(way!.patrolResult).toBe('1')

  // It has arrived, and only the answer got lost: no report follows.
  await tap('确定')
  loseAnswer('patrolControlItem')
  await tap(`${way!.controlName}异常`)
  await see('可能已经提交')
  await until(() => way!.patrolResult === '1', 'the former result is back')
  expect(bodies('patrolControlItem').slice(-2)).toEqual(['0', '1'].map(patrolResult => ({ id: way!.id, patrolResult })))
  reply('patrolControlItem', () => undefined)

  // The phone has ended the app while a report was open.
  await goBack()
  storage.set('patrolOwed', { [way!.id]: '1' })
  way!.patrolResult = '0'
  await openPoint(task, 0)
  await until(() => way!.patrolResult === '1', 'the former result is back at the next visit')
})

test('results tapped faster than the network answers are saved, and an alarm found right is not undone', async () => {
  await openApp(home, { as: 'worker' })
  const task = ownTask()
  const { items } = task.points[0]!
  const [address, ...others] = items
  Object.assign(address!, { patrolResult: '' })
  const start = dayjs().format('YYYY-MM-DD HH:mm:ss')
  task.points[0]!.test = { start, end: `${start.slice(0, 10)} 23:59:59`, isEnded: false, alarms: [start] }
  await openPoint(task, 0)
  await see(`${address!.controlName}正常`)
  let answer = () => {}
  const network = new Promise<void>(resolve => (answer = resolve))
  reply('patrolControlItem', async () => void (await network))
  for (const { controlName } of others) find(`${controlName}正常`)!.click()
  answer()
  await until(() => others.every(({ patrolResult }) => patrolResult === '1'), 'all are saved')

  // Its former result could not be written back before.
  await tap(`${address!.controlName}异常`)
  await at('todo-abnormal-edit/todo-abnormal-edit')
  breakNetwork('patrolControlItem')
  await goBack()
  await until(() => bodies('patrolControlItem').length === others.length + 3, 'it has been tried twice')
  reply('patrolControlItem', () => undefined)
  await tap('正确')
  await see('报警正确')
  // It is shown, and the page free, while the point loads anew.
  const load = delay('getTaskDetail')
  await tap(address!.controlName)
  await see('已报警')
  await see('已核对')
  await until(() => !busyTexts.size, 'he can go on')
  expect(address!.patrolResult).toBe('1')
  await tap(`${others[0]!.controlName}异常`)
  await at('todo-abnormal-edit/todo-abnormal-edit')
  load()
})

test('where a ledger places the alarms, each that does not belong here is refused', async () => {
  await openApp(home, { as: 'worker' })
  const task = patrolTasks.find(({ otherPerson }) => otherPerson === worker.userId)!
  const start = dayjs().format('YYYY-MM-DD HH:mm:ss')
  task.points[0]!.test = {
    start, end: `${start.slice(0, 10)} 23:59:59`, isEnded: false, alarms: Array<string>(6).fill(start),
  }
  await openPoint(task, 0, false)
  await see('[900-1-1]隔壁机房感烟探测器')
  const judge = (alarm: string) => {
    const card = find(alarm)!.closest('article')!
    card.scrollIntoView({ block: 'center' })
    card.querySelectorAll('button')[1]!.click()
  }
  for (const [alarm, refusal] of [
    ['[900-1-1]', '不通过，报警点位关联的上级设备不在当前空间内。'], ['[900-1-2]', '不通过，请维护报警点位的设备关系。'],
    ['[900-1-3]', '不通过，项目构建中无此点位。'], ['[900-1-4]', '不通过，报警点位关联的上级设备不在当前空间内。'],
    ['[900-1-5]', '不通过，项目构建中无此点位。'],
  ]) {
    judge(alarm!)
    await see(refusal!)
    expect(find('报警正确')).toBeUndefined()
  }
  // The last one is refused without a question.
  expect(requests('getAlarmPointByIdAndType').map(({ query }) => query.type))
    .toEqual(['point', 'equipment', 'point', 'equipment'])
  judge('[102-001-1]')
  await see('报警正确')
})

test('tasks are given away by name, then shared and taken back', async () => {
  await openApp(home, { as: 'manager' })
  await tap('待领')
  await tap('派发')
  await see('请选择任务！')
  const free = patrolTasks.filter(({ executor, piazza }) => !executor && piazza === worker.unitId)
  const [first, second, hidden] = [free[1]!, free[6]!, free[2]!]
  for (const { taskName } of [first, second, hidden]) await tap(`选择${taskName}`)
  // What a search hides is not given away, and ticks stay with their tasks.
  const subject = first.taskName.slice(5)
  expect([second.taskName.endsWith(subject), hidden.taskName.endsWith(subject)]).toEqual([true, false])
  await type('请输入任务名称', subject)
  await seeNot(hidden.taskName)
  await tap('派发')
  await type('搜索人员', '陈大勇')
  const answer = delay('getTaskList')
  await tap('陈大勇')
  await until(() => first.executor, 'they are given away')
  // Nothing is ticked any more, and the list comes anew.
  await tap('领取')
  await see('请选择任务！')
  answer()
  await seeNot(first.taskName)
  expect(bodies('distributeTask')).toEqual([
    { idList: [first.id, second.id], dutyUser: worker.userId, dutyUserName: '陈大勇' },
  ])

  await signInAs('worker')
  await openPage(home)
  await tap(`操作${first.taskName}`)
  await tap('添加检查人')
  await type('搜索人员', '林晓岚')
  await tap('选择林晓岚')
  // Whom a colleague has added meanwhile stays.
  Object.assign(first, { otherPerson: '7', otherPersonName: '刚加入的同事' })
  await tap('确定(1)')
  await see('检查人：刚加入的同事,林晓岚')
  await tap(`操作${second.taskName}`)
  await tap('撤销')
  await see(`是否撤销 【${second.taskName}】?`)
  await tap('确定')
  await see('撤销成功！')
  expect([first.otherPersonName, second.executor]).toEqual(['刚加入的同事,林晓岚', ''])
})

test('headquarters find a finished task in its plaza, and what waits to be claimed has no detail', async () => {
  const list = `${area}/index/unit-list`
  await openApp(home, { as: 'admin' })
  await tap('本单位任务')
  await type('请输入单位名称', '华南')
  await seeNot('华东大区')
  await type('请输入单位名称', '')
  for (const unit of ['华东大区', '上海城市公司', '云澜广场']) await tap(unit)
  await tap('待领')
  await see('待领取的任务没有详情信息')
  const day = (days: number) => dayjs().add(days, 'day').format('YYYY-MM-DD')
  const range = { region: '', city: '', startTime: day(-30), endTime: day(0) }
  expect(bodies('appTaskStatics')[0]).toEqual({ ...range, piazza: '' })
  expect(bodies('appTaskSelect')).toEqual([{ ...range, piazza: worker.unitId, type: 'today' }])
  expect(bodies('appTaskCount')).toEqual([{ ...range, piazza: worker.unitId, type: '' }])
  pull()
  await until(() => bodies('appTaskCount').length === 2, 'the filters are counted again')
  await tap('已完成')
  await tap('100%')
  await at('todo-list/todo-list')
  await see('时间：')
  expect(find('完成提交')).toBeUndefined()
  expect(pageStack().at(-1)!.query.onlyRead).toBe('1')
  await goBack()
  await until(() => pageStack().at(-1)!.route === list, 'the list is back')
  await tap('我的任务')
  await until(() => pageStack().at(-1)!.route === home, 'the home page is back')
})

test('wrong and missing alarms are reported in their own words, and evidence can be replaced', async () => {
  await openApp(home, { as: 'worker' })
  const task = ownTask()
  const point = task.points[0]!
  const [item, , way] = point.items
  const start = dayjs().format('YYYY-MM-DD HH:mm:ss')
  point.test = { start, end: `${start.slice(0, 10)} 23:59:59`, isEnded: false, alarms: [] }
  // Without the devices nobody knows whose alarm it is.
  breakNetwork('getDevList')
  await openPoint(task, 0)
  for (const alarm of ['正确', '报警未反馈']) {
    await tap(alarm)
    await see('点位的设备未能加载')
  }
  reply('getDevList', () => undefined)
  const [detector, silent] = detectorsAt(positionById(point.id)!)
  const reported = async (describe: string) => {
    await at('todo-abnormal-edit/todo-abnormal-edit')
    const { patrolResult, ...query } = pageStack().at(-1)!.query
    expect([patrolResult, query]).toEqual([undefined, expect.objectContaining({ id: item!.id, describe })])
    await goBack()
    await at('todo-detail/todo-detail-old')
  }
  await tap('错误')
  await tap(item!.controlName)
  await reported(`${detector!.pointNumber} ${detector!.name}地址码错误`)
  expect(bodies('saveDevCheckStatus')).toMatchObject([{ devId: detector!.id, checkStatus: '0' }])
  await tap('报警未反馈')
  await tap(silent!.name)
  await tap(item!.controlName)
  await reported(`${silent!.name}报警未反馈`)

  await tap('待上传')
  await at('upload-file/upload-file')
  await tap('保存')
  await see('请上传照片！')
  holdFiles(await photo('通道.jpg'))
  await tap('添加照片')
  await tap('拍照')
  await see('1/1')
  await seeNot('上传中,请稍后...')
  history.back()
  await tap('留下')
  const load = delay('getTaskDetail')
  await tap('保存')
  await tap('已上传')
  await see('1/1')
  load()
  const [{ imageUrl }] = bodies('patrolControlItem').slice(-1) as [{ imageUrl: string }]
  expect(JSON.parse(imageUrl)).toEqual({
    fileName: '通道.jpg', fileId: expect.stringMatching(/^\d+$/), extname: 'jpg', fileType: 'image',
  })
  expect(way!.imageUrl).toBe(imageUrl)
})

test('a test whose time is over ends, and what was typed is saved before the page closes', async () => {
  await openApp(home, { as: 'worker' })
  const task = ownTask()
  const point = task.points[0]!
  const alarm = { id: 'a', pointCode: '1', pointDesc: '今天的报警', lastTime: dayjs().format('YYYY-MM-DD HH:mm:ss') }
  storage.set(`xunchaCheckTestWarningData-${point.id}`, [
    alarm, { ...alarm, id: 'b', pointDesc: '昨天的报警', lastTime: '2020-01-01 08:00:00' },
  ])
  point.test = { start: '2020-01-01 08:00:00', end: '2020-01-01 09:00:00', isEnded: false, alarms: [] }
  await openPoint(task, 0)
  await until(() => point.test!.isEnded, 'the test has ended')
  await see('请点击开始任务测试，现场设备测试待报警对其核查操作')
  await see('[1]今天的报警')
  expect([find('[1]昨天的报警'), requests('getTestWarning')]).toEqual([undefined, []])
  // That of a colleague doesn't begin anew.
  const start = dayjs().format('YYYY-MM-DD HH:mm:ss')
  point.test = { start, end: `${start.slice(0, 10)} 23:59:59`, isEnded: false, alarms: [] }
  await tap('开始任务测试')
  await see('任务测试正在进行中，请勿重复开始')

  await type('压力(MPa)', '1.2')
  breakNetwork('patrolControlItem')
  history.back()
  await see('没有收到答复，可能已经提交，确定离开吗？')
  await tap('留下')
  reply('patrolControlItem', () => undefined)
  point.items[3]!.extendJson = '{"压力(MPa)":"","数量(具)":"4"}' // by a colleague
  await tap('未能保存，点击重试')
  await until(() => point.items[3]!.extendJson === '{"压力(MPa)":"1.2","数量(具)":"4"}', 'the value is saved')
  history.back()
  await at('index/index')
})

test('a point closes once the tapped results are saved, and stays where one was not', async () => {
  await openApp(home, { as: 'worker' })
  const task = ownTask()
  const { items } = task.points[0]!
  items.forEach(item => Object.assign(item, { patrolResult: '' }))
  const [, one, other] = items
  const press = async () => {
    for (const { controlName } of [one!, other!]) (await see(`${controlName}正常`)).click()
    history.back()
    await until(() => busyTexts.size, 'the user waits')
  }
  await openPoint(task, 0)
  let fail = (_: Error) => {}
  reply('patrolControlItem', () => new Promise<Response>((_, reject) => (fail = reject)))
  await press()
  fail(new TypeError('Failed to fetch'))
  await see('可能已经提交')
  await at('todo-detail/todo-detail-old')
  await until(() => requests('patrolControlItem').length === 2, 'the second goes out, too')
  expect([...busyTexts.values()], 'he learns of all failures at once').toEqual(['正在保存...'])
  fail(new TypeError('Failed to fetch'))
  await until(() => !busyTexts.size, 'he can go on')
  const go = delay('patrolControlItem')
  await press()
  go()
  await at('index/index')
  expect([one!.patrolResult, other!.patrolResult]).toEqual(['1', '1'])

  await openPoint(task, 0)
  await tap(`${one!.controlName}异常`)
  await at('todo-abnormal-edit/todo-abnormal-edit')
  breakNetwork('patrolControlItem')
  history.back()
  await at('todo-detail/todo-detail-old')
  history.back()
  await see('异常尚未上报，原检查结果未能恢复，仍然离开？')
  await tap('留下')
  reply('patrolControlItem', () => undefined)
  history.back()
  await at('index/index')
  expect(one!.patrolResult).toBe('1')

  await openPoint(task, 0)
  await tap(`${one!.controlName}异常`)
  await at('todo-abnormal-edit/todo-abnormal-edit')
  history.go(-2)
  await at('index/index')
  expect(one!.patrolResult, 'the point has closed together with the report').toBe('1')
})

test('a task without points asks before it is completed, and one that is refused stays open', async () => {
  await openApp(home, { as: 'worker' })
  const task = patrolTasks.find(({ points }) => !points.length)!
  await tap(task.taskName)
  await at('todo-list/todo-list')
  reply('completeTaskCheck', { code: 400, message: '任务已锁定' })
  await tap('完成提交')
  await see('任务中无点位，确认是否提交完成，确认后状态为“异常完成”')
  await tap('确定')
  await see('任务已锁定')
  expect(pageStack()).toHaveLength(3)
  reply('completeTaskCheck', () => undefined)
  await tap('完成提交')
  await tap('确定')
  await at('index/index')
  expect(task.doneTime).not.toBe('')
})

test('what a point still loads is waited for: a running test goes on, a problem has its shop', async () => {
  await openApp(home, { as: 'worker' })
  const point = ownTask().points[0]!
  const [item] = point.items
  // Codes also come as numbers.
  Object.assign(item!, { patrolResult: 1, addressIf: 0, imageIf: 1, imageUrl: '' })
  const start = dayjs().format('YYYY-MM-DD HH:mm:ss')
  point.test = { start, end: `${start.slice(0, 10)} 23:59:59`, isEnded: false, alarms: [] }
  let go = () => {}
  const later = new Promise<undefined>(resolve => (go = () => resolve(undefined)))
  const slow = () => later as never
  for (const end of ['getTaskDetail', 'getDevList']) reply(end, slow)
  breakNetwork('getByIds')
  await openPoint(ownTask(), 0)
  await tap('设备列表')
  expect(find('暂无设备')).toBeUndefined()
  await tap('任务测试报警')
  expect(find('暂无报警')).toBeUndefined()
  find('开始任务测试')!.click()
  go()
  await see('任务测试正在进行中，请勿重复开始')
  expect(bodies('/setWarnTime')).toEqual([])
  // Nothing is recorded about an alarm whose problem can't be reported.
  await tap('错误')
  await tap(item!.controlName)
  await see('加载失败，请检查网络后重试')
  expect(bodies('checkAddressCode')).toEqual([])

  await see('待上传')
  await tap(`${item!.controlName}异常`)
  await see('加载失败，请检查网络后重试')
  await until(() => bodies('patrolControlItem').length === 2, 'the former result is back')
  expect(bodies('patrolControlItem')).toEqual(['0', '1'].map(patrolResult => ({ id: item!.id, patrolResult })))
  reply('getByIds', () => undefined)
  await tap(`${item!.controlName}异常`)
  await at('todo-abnormal-edit/todo-abnormal-edit')
  expect(pageStack().at(-1)!.query.merchant).toBe(point.id)
})

test('nothing is an empty list, a missing figure a dash, and a late end opens nothing elsewhere', async () => {
  await openApp('', { as: 'worker' })
  reply('getTaskList', { code: 200, success: true })
  await openPage(home)
  await see('暂无数据')
  reply('getPointsInfoBytaskId', {
    code: 200, success: true, data: { taskName: '巡查', objectType: 'space', pointNum: 3, floorList: [] },
  })
  await openPage(`${area}/todo-list/todo-list`, { taskId: '1' })
  await see('-/3')
  let go = (_: Response) => {}
  reply('completeTaskCheck', () => new Promise<Response>(resolve => (go = resolve)))
  await tap('完成提交')
  await until(() => requests('completeTaskCheck').length, 'it is on its way')
  // A message has led elsewhere meanwhile.
  await openPage(`${area}/uncorrected-risk-list/uncorrected-risk-list`)
  go(Response.json({ code: 200, success: true }))
  await until(() => requests('getPointsInfoBytaskId').length === 2, 'the task has loaded anew')
  await at('uncorrected-risk-list/uncorrected-risk-list')
  // What speaks against the end is told in passing.
  await goBack()
  const refuse = delay('completeTaskCheck', { code: 200, success: false, message: '任务未完成', data: '【中庭】未签到' })
  await tap('完成提交')
  await openPage(`${area}/uncorrected-risk-list/uncorrected-risk-list`)
  refuse()
  await see('【中庭】未签到')
  expect(questions).toHaveLength(0)
  await openPoint(ownTask(), 0)
  const answer = delay('setWarnTimeCheck')
  await tap('开始任务测试')
  await until(() => requests('setWarnTimeCheck').length, 'it is asked whether a test may start')
  await openPage(`${area}/uncorrected-risk-list/uncorrected-risk-list`)
  answer()
  await seeNot('加载中...')
  expect(find('任务测试时长')).toBeUndefined()
})
