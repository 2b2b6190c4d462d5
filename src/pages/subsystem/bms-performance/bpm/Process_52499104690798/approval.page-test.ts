import { beforeEach, expect, test } from 'vitest'
import { dangerById, dangers } from '@demo/dangers'
import { dangerSteps, startRectification } from '@demo/danger-processes'
import { accounts, newToken, userRecordOf } from '@demo/people'
import { openTasksOf, tasks } from '@demo/workflow'
import { openPage, pageStack } from '@/runtime'
import { saveToken, saveUser } from '@/utils'
import {
  find, holdFiles, loseAnswer, openApp, photo, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../../tests/app'

const route = 'pages/subsystem/bms-performance/bpm/Process_52499104690798/index'
const account = (name: string) => accounts.find(one => one.account === name)!
const top = () => pageStack().at(-1)!.route

/** Another user takes up the same phone, with the same back end behind it. */
const become = (name: string) => {
  saveToken(newToken(account(name)))
  saveUser({ ...userRecordOf(account(name)) })
}
/** The danger that all of this is about. */
let id = ''
const danger = () => dangerById(id)!
async function openTask() {
  const task = tasks.find(({ instId, isOpen }) => isOpen && instId === danger().instId)!
  await openPage(route, { instId: task.instId, taskId: task.taskId, key: task.nodeKey, flag: 'APPROVE' })
  await see('节点1信息')
}
/** A danger whose rectifier is the worker, at a step of its way. */
function begin(step: keyof typeof dangerSteps) {
  const found = dangers.find(one => one.belongUnit === account('worker').unitId && one.riskLevel === '1')!
  id = `${found.id}0`
  dangers.unshift({
    ...found, id, rectifyUser: account('worker').userId, rectifyUserName: '陈大勇', riskDescribe: '水泵房积水',
    rectifyMerchant: undefined,
  })
  startRectification(danger(), account('worker'), dangerSteps[step])
}

beforeEach(async () => {
  await openApp('', { as: 'worker' })
})

test('a report is corrected and approved, and rectified with photos', async () => {
  begin('approve')
  become('manager')
  await openTask()
  await type('请输入隐患描述', '水泵房积水，深约五厘米')
  await tap('批准')
  await see('流程审批成功')
  expect(danger()).toMatchObject({ riskDescribe: '水泵房积水，深约五厘米', riskStatus: '2' })

  become('worker')
  expect(openTasksOf(account('worker')).some(({ instId }) => instId === danger().instId)).toBe(true)
  await openTask()
  await tap('隐患整改')
  await tap('提交')
  await see('请上传整改完成照片')
  await seeNot('请上传整改完成照片')
  holdFiles(await photo('整改后.jpg'))
  await tap('添加照片')
  await tap('拍照')
  await see('1/9')
  await type('整改意见', '已抽干')

  // What was typed outlives the sheet, and a completed task is not completed again.
  await tap('取消')
  await tap('隐患整改')
  reply('afterRectifyDeal', new Response('', { status: 500 }))
  await tap('提交')
  await see('隐患整改提交流程后更新数据失败了')
  await seeNot('隐患整改提交流程后更新数据失败了')
  await tap('取消')
  await tap('返回')
  await see('整改照片还没有保存，离开后无法再补传。')
  await tap('留下')
  await tap('隐患整改')
  reply('afterRectifyDeal', () => undefined)
  await tap('提交')
  await see('提交成功')
  await until(() => top() !== route, 'the page closes')
  expect([
    requests('rectifyCheck'), requests('completeTask'), requests('afterRectifyDeal'),
  ].map(sent => sent.length)).toEqual([1, 2, 2])
  expect(requests('completeTask')[1]!.body).toMatchObject({
    checkType: 'AGREE', opinion: '已抽干', systemHand: false, formJson: '{}',
  })
  expect(danger()).toMatchObject({ riskStatus: '4', afterImages: expect.stringContaining('整改后.jpg') })
})

async function rectify() {
  begin('rectify')
  await openTask()
  await tap('隐患整改')
  holdFiles(await photo('整改后.jpg'))
  await tap('添加照片')
  await tap('拍照')
  await see('1/9')
  await type('整改意见', '已抽干')
}

test('a completion whose answer was lost is no failure, and the photos follow', async () => {
  await rectify()
  loseAnswer('completeTask')
  await tap('提交')
  await see('没有收到答复，可能已经提交，请先查看再重试')
  expect(find('隐患整改提交流程时失败了')).toBeUndefined()
  await tap('取消')
  await tap('返回')
  await see('整改照片还没有保存，离开后无法再补传。')
  await tap('留下')

  // Who can't ask doesn't know.
  await tap('隐患整改')
  reply('getTaskInfo', new Response('', { status: 503 }))
  await tap('提交')
  await see('校验隐患整改时失败了')
  await seeNot('校验隐患整改时失败了')
  reply('getTaskInfo', () => undefined)
  await tap('提交')
  await until(() => top() !== route, 'the page closes')
  expect([requests('rectifyCheck').length, requests('completeTask').length]).toEqual([1, 1])
  expect(danger()).toMatchObject({ riskStatus: '4', afterImages: expect.stringContaining('整改后.jpg') })
})

test('a colleague who was quicker keeps his photos', async () => {
  await rectify()
  reply('completeTask', new Response('', { status: 500 }))
  await tap('提交')
  await see('隐患整改提交流程时失败了')
  await seeNot('隐患整改提交流程时失败了')
  tasks.find(({ instId, isOpen }) => isOpen && instId === danger().instId)!.isOpen = false
  await tap('提交')
  await see('校验隐患整改时失败了')
  expect(requests('afterRectifyDeal')).toHaveLength(0)
})

test('what is not accepted is rectified again, and its documents stay', async () => {
  begin('accept')
  danger().afterFiles = JSON.stringify([{ fileId: '1', fileName: '打压报告.pdf' }])
  become('manager')
  await openTask()
  await tap('驳回')
  await see('流程审批成功')
  expect(danger().riskStatus).toBe('2')
  become('worker')
  await openTask()
  await tap('隐患整改')
  holdFiles(await photo('重新整改后.jpg'))
  await tap('添加照片')
  await tap('拍照')
  await type('整改意见', '已更换水泵')
  await tap('提交')
  await until(() => top() !== route, 'the page closes')
  expect(danger()).toMatchObject({
    riskStatus: '4', afterImages: expect.stringContaining('重新整改后.jpg'),
    afterFiles: expect.stringContaining('打压报告.pdf'),
  })
})

test('an appeal is let through and judged', async () => {
  begin('rectify')
  await openTask()
  await tap('其他项')
  expect(find('隐患上诉判定')).toBeUndefined()
  await tap('隐患上诉')
  await type('上诉理由', '属商户责任')
  holdFiles(new File(['x'], '租赁合同.pdf'))
  await tap('添加附件')
  await see('租赁合同.pdf')
  const send = await see('提交')
  send.click()
  send.click()
  await until(() => top() !== route, 'the page closes')
  expect(requests('RiskAppeal')).toHaveLength(1)

  become('manager')
  await openTask()
  await tap('批准')
  await see('流程审批成功')
  await openTask()
  await tap('其他项')
  await tap('隐患上诉判定')
  await tap('整改单位')
  await tap('星汇广场')
  await tap('隐患级别')
  await tap('较大隐患')
  await tap('隐患类别')
  await tap('用电安全')
  await tap('整改截止日期')
  await tap('确定')
  await tap('提交')
  await until(() => top() !== route, 'the page closes')
  expect(requests('appealSecondApprovel')[0]!.body).toMatchObject({
    rectifyUnitOldName: '云澜广场', rectifyUnitName: '星汇广场', rectifyDeadlineTime: expect.stringMatching(/ 00:00:00$/),
    id: expect.any(String),
  })
  expect(danger()).toMatchObject({ rectifyUnitName: '星汇广场', riskLevelName: '较大隐患', riskStatus: '2' })
  expect(openTasksOf(account('worker')).some(({ instId }) => instId === danger().instId)).toBe(true)
})

test('a danger is delayed, handed on and given to a merchant; a refusal keeps the form', async () => {
  begin('rectify')
  await openTask()
  await tap('延期申请')
  await tap('延期时间')
  await tap('确定')
  await type('延期事由', '等待配件')
  reply('RiskDelay', { code: 500, success: false, message: '延期次数已用完' })
  await tap('提交')
  await see('延期次数已用完')
  expect((find('延期事由') as HTMLTextAreaElement).value).toBe('等待配件')
  await tap('取消')

  await tap('其他项')
  await tap('转交商户整改')
  await tap('商户名称')
  await tap('一间书店')
  await type('转交原因', '商户自装')
  await tap('提交')
  await until(() => top() !== route, 'the page closes')
  expect(requests('transferMerchant')[0]!.body).not.toHaveProperty('taskId')

  await openTask()
  await tap('其他项')
  await see('隐患上诉')
  expect(find('转交商户整改')).toBeUndefined()
  await tap('取消')
  await tap('隐患转交')
  await tap('转交人')
  await tap('云澜广场')
  await tap('安全管理部')
  await tap('林晓岚')
  await tap('确定(1)')
  await type('转交原因', '休假')
  await tap('提交')
  await until(() => top() !== route, 'the page closes')
  expect(requests('RiskTransfer')[0]!.body).toMatchObject({
    applicantName: '陈大勇', transferorName: '林晓岚', transferorUser: [{ title: '林晓岚' }],
  })
  expect(openTasksOf(account('manager')).some(({ instId }) => instId === danger().instId)).toBe(true)
})
