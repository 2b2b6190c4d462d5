import dayjs from 'dayjs'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { dangers, isOpen } from '@demo/dangers'
import { detectorsAt, patrolTasks, type PatrolTask } from '@demo/patrol'
import { accounts } from '@demo/people'
import { positionById, positionText } from '@demo/places'
import { pageStack } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import {
  find, holdFiles, openApp, photo, requests, see, tap, type, until,
} from '../../../../../tests/app'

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
  await tap('责任部门：')
  await tap('选择安全管理部')
  await tap('确定(1)')
  await tap('责任人员：')
  await tap('安全管理部')
  await tap('林晓岚')
  await tap('整改期限：')
  await tap(String(dayjs().add(29, 'day').date()))
  await tap('确定')
  holdFiles(await photo('通道.jpg'))
  await tap('添加照片')
  await tap('拍照')
  await see('1/3')
}

test('a task from its claim to the end: each way to sign in, an alarm, a problem, and what is missing', async () => {
  await openApp(home, { as: 'worker' })
  await tap('待领')
  const task = patrolTasks.find(({ executor }) => !executor)!
  const key = (at: number) => ({ taskId: task.id, pointId: task.points[at]!.id })
  const places = task.points.map(({ id }) => positionById(id)!)
  const names = places.map(positionText)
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
  await type('请输入问题描述', '通道内堆放纸箱')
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
  await see(`未整改隐患${dangers.filter(danger => danger.addressCode === key(0).pointId && isOpen(danger)).length}条`)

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

  // By photo, and by the beacon.
  passAll(task, 1)
  passAll(task, 2)
  await tap(names[1]!)
  holdFiles(await photo('签到.jpg'))
  await tap('拍照')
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
  simulated.beacons = [{ ...beacon, accuracy: 5 }]
  await at('todo-detail/todo-detail-old')
  expect(bodies('setSignRecord').at(-1)).toEqual({ taskId: task.id, objType: 'bluetooth', pointId: key(2).pointId })
  await tap('完成检查')
  await at('todo-list/todo-list')

  await tap('完成提交')
  await at('index/index')
  await tap('已办')
  await see(task.taskName)
}, 60_000)
