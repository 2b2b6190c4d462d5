import { expect, test, vi } from 'vitest'
import { permits, stageOf } from '@demo/fire-operation'
import { patrolTasks } from '@demo/patrol'
import { accounts } from '@demo/people'
import { completeTask, instanceOf, tasks } from '@demo/workflow'
import { answerNo, busyTexts, openPage, phone } from '@/runtime'
import { delay, holdFiles, openApp, photo, requests, see, tap, type, until } from '../../tests/app'
import { assignProblem } from '../../tests/office'

const area = 'pages/subsystem'

/** Chooses a photo, and goes on without waiting for it. */
async function attach(...taps: string[]) {
  const count = requests('sysFile/upload').length
  holdFiles(await photo('现场.jpg'))
  for (const text of taps) await tap(text)
  await until(() => requests('sysFile/upload').length > count, 'it is on its way')
  expect([answerNo(), busyTexts.size], 'the back key ends the wait').toEqual([true, 0])
}

async function fillInReport() {
  await openPage(`${area}/bms-performance/three-levels-one-lock/completed/apply-report/index`, { id: '1' })
  await tap('报备原因分类')
  await tap('出差')
  await attach('添加图片')
  await type('报备描述', '出差三天')
}

async function proveException() {
  await openPage(`${area}/iot-facility/water/index`, { id: '170001', name: '云澜广场购物中心' })
  await tap('管网降压')
  await tap('异常误报')
  await tap('确定')
  for (let count = 0; count < 3; count++) await attach('添加图片', '从相册选择照片')
}

async function inspectFireWork() {
  const { instId } = permits.find(permit => permit.workPermitType === '乙类' && stageOf(permit) === 5)!
  const task = () => tasks.find(one => one.instId === instId && one.isOpen)!
  completeTask(accounts.find(({ account }) => account === 'manager')!, { taskId: task().taskId })
  const { taskId, nodeKey: key } = task()
  await openPage(`${area}/bms-performance/bpm/${instanceOf(instId)!.code}/index`, { instId, taskId, key, flag: 'APPROVE' })
  await attach('添加图片', '拍照')
}

async function describeProblem() {
  const { id } = patrolTasks[0]!.points[0]!.items[0]!
  await openPage(`${area}/bms-performance/kitchen-scheduled-task/todo-abnormal-edit/todo-abnormal-edit`, { id })
  await assignProblem('今天')
  await attach('添加照片', '拍照')
  vi.spyOn(phone.speech, 'start').mockImplementationOnce(({ onResult }) => void setTimeout(onResult, 500, '通道堵塞'))
  const button = await see('语音录入')
  for (const event of ['pointerdown', 'pointerup']) button.dispatchEvent(new PointerEvent(event))
}

test.each([
  ['a page', fillInReport, '提交', 'reportTask', ['现场.jpg']],
  ['a form in a sheet', proveException, '确定', 'exceptionHandle', ['现场.jpg']],
  ['a step of a process', inspectFireWork, '批准', 'updateFireOperation', ['现场.jpg']],
  ['what was dictated', describeProblem, '保存', 'saveProblem', ['现场.jpg', '通道堵塞']],
])('one tap sends what was still on its way: %s', async (_, fillIn, button, request, parts) => {
  await openApp('', { as: 'worker' })
  const arrive = delay('sysFile/upload')
  await fillIn()
  await tap(button)
  await see('上传中,请稍后...')
  arrive()
  const { body } = await until(() => requests(request)[0], 'it is sent')
  for (const part of parts) expect(JSON.stringify(body)).toContain(part)
})
