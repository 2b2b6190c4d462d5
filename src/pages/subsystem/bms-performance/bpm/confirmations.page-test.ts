import { beforeEach, expect, test } from 'vitest'
import { dangers, type Unconfirmed, unconfirmed } from '@demo/dangers'
import { messages } from '@demo/messages'
import { openTasksOf, tasks } from '@demo/workflow'
import type { DangerSubmission } from '@/api/service/hidden-danger'
import { answerNo, openPage, pageStack } from '@/runtime'
import {
  breakNetwork, delay, find, holdFiles, loseAnswer, openApp, photo, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'

const pageOf = (code: string) => `pages/subsystem/bms-performance/bpm/Process_${code}/index`
const management = pageOf('94330615784671')
const merchants = pageOf('76282608192425')

/** Opens the to-do of a danger that awaits confirmation. */
async function open(route: string, danger: Unconfirmed) {
  const { taskId, nodeKey } = tasks.find(({ instId, isOpen }) => isOpen && instId === danger.instId)!
  await openPage(route, { instId: danger.instId, taskId, key: nodeKey, flag: 'APPROVE' })
}
const waiting = (holds: (danger: Unconfirmed) => boolean) =>
  unconfirmed.find(danger => danger.instId && danger.state === 'waiting' && holds(danger))!
const isOpen = ({ instId }: Unconfirmed) => openTasksOf({ account: 'manager' }).some(task => task.instId === instId)

beforeEach(() => openApp('', { as: 'manager' }))

test("business management's danger is submitted with the opinion, or closed in two steps", async () => {
  const danger = waiting(({ type }) => type === '商管提交隐患')
  const arrive = delay('getBusManageRiskDetail')
  await open(management, danger)
  await see('节点1信息')
  expect(find('隐患关闭'), 'nobody closes what he has not seen').toBeUndefined()
  arrive()
  await type('请填写您的审批意见...', '情况属实')
  await tap('隐患提交')
  await see('流程审批成功')
  expect(requests('saveMainSubRiskByBusiness')[0]!.body).toMatchObject({ flowObj: { opinion: '情况属实' } })
  expect([danger.state, isOpen(danger), dangers[0]!.riskStatus]).toEqual(['confirmed', false, '2'])

  const other = waiting(({ type }) => type === '商管提交隐患')
  await open(management, other)
  breakNetwork('riskClose')
  await tap('隐患关闭')
  await tap('确定')
  await see('可能已经提交')
  history.back()
  await see('提交只完成了一部分，离开后可能无法继续，确定离开吗？')
  await tap('留下')
  reply('riskClose', () => undefined)
  await tap('隐患关闭')
  await tap('确定')
  await until(() => other.state === 'closed', 'the danger is closed')
  expect(requests('completeTask').map(({ body }) => (body as { opinion: string }).opinion)).toEqual(['隐患关闭并作废'])
  // Who reported them hears of each once.
  expect(messages.filter(({ msgContent }) => msgContent.startsWith('您发起的“商管提交隐患')).map(({ msgTitle }) => msgTitle))
    .toEqual(['流程已作废', '流程已通过'])
})

test('a danger is closed also when the answer to the completion of its task got lost', async () => {
  const danger = waiting(({ type }) => type === '商管提交隐患')
  await open(management, danger)
  const close = async () => {
    await tap('隐患关闭')
    await tap('确定')
  }
  loseAnswer('completeTask')
  await close()
  await see('可能已经提交')
  expect([isOpen(danger), danger.state]).toEqual([false, 'waiting'])
  history.back()
  await see('隐患可能还没有关闭')
  await tap('留下')
  reply('completeTask', () => undefined)
  await close()
  await until(() => danger.state === 'closed', 'the danger is closed')
  expect(requests('completeTask')).toHaveLength(1)
})

test('a danger that comes only at another try is seen before it is submitted', async () => {
  breakNetwork('getBusManageRiskDetail')
  await open(management, waiting(({ type }) => type === '商管提交隐患'))
  await see('隐患提交')
  reply('getBusManageRiskDetail', () => undefined)
  await tap('隐患提交')
  await see('请先查看审批信息')
  expect(requests('saveMainSubRiskByBusiness')).toEqual([])
})

test("a merchant's danger is confirmed or rejected; one without a merchant is completed", async () => {
  // Of one that has gone the server says nothing.
  for (const answer of [{ code: 200, success: true, data: null }, undefined]) {
    reply('getUnconfirmRiskDetail', () => answer)
    const danger = waiting(({ merchantName }) => Boolean(merchantName))
    await open(merchants, danger)
    await tap('驳回隐患')
    expect(Boolean(find('确认隐患'))).toBe(!answer)
    if (answer) await tap('确定')
    await type('请选择或输入驳回理由', '重复提报')
    answerNo()
    await seeNot('商户隐患驳回')
    await tap('驳回隐患')
    if (answer) await tap('确定')
    await see('商户隐患驳回')
    expect(find('请选择或输入驳回理由') as HTMLTextAreaElement).toHaveProperty('value', '重复提报')
    await tap('确定')
    await until(() => pageStack().at(-1)!.route !== merchants, 'the page closes')
    expect([danger.state, isOpen(danger)]).toEqual(['rejected', false])
  }

  const nameless = waiting(({ type, merchantName }) => type === '商户提交隐患' && !merchantName)
  await open(merchants, nameless)
  loseAnswer('completeTask')
  await tap('复核主子隐患')
  await until(() => requests('completeTask').length, 'the task is tried')
  await see('可能已经提交')
  // The danger has gone out: nothing can be typed that would be lost.
  await see('隐患已保存，请再次提交以完成审批。')
  expect(document.querySelector('textarea:not([placeholder^="请填写您的审批意见"])')).toBeNull()
  history.back()
  await tap('留下')
  reply('completeTask', () => undefined)
  await seeNot('可能已经提交')
  await tap('复核主子隐患')
  await see('流程审批成功')
  expect(requests('saveMainSubRiskByMerchant')).toHaveLength(1)
  expect(requests('completeTask').map(({ body }) => (body as { opinion: string }).opinion)).toEqual(['复核主子隐患'])
  expect(nameless.state).toBe('confirmed')
})

test.for([
  [management, '商管提交隐患', '隐患提交', 'saveMainSubRiskByBusiness'],
  [merchants, '商户提交隐患', '复核主子隐患', 'saveMainSubRiskByMerchant'],
] as const)('a photo on its way goes out with the danger: %s', async ([route, kind, button, path]) => {
  await open(route, waiting(({ type, merchantName }) => type === kind && !merchantName))
  await see('添加图片')
  const arrive = delay('sysFile/upload')
  holdFiles(await photo('刚拍的.jpg'))
  await tap('添加图片', { first: true })
  await tap('拍照')
  await until(() => requests('sysFile/upload').length, 'the photo is on its way')
  await tap(button)
  await see('上传中,请稍后...')
  arrive()
  await see('流程审批成功')
  expect((requests(path)[0]!.body as DangerSubmission).subList[0]!.images).toContain('刚拍的.jpg')
})

test('what is done is only read', async () => {
  const { instId } = waiting(({ type }) => type === '商管提交隐患')
  await openPage(management, { instId, flag: 'DETIAL' })
  await see('流程图查看')
  await see('隐患描述')
  expect(['隐患提交', '添加图片', '请填写您的审批意见...'].filter(text => find(text))).toEqual([])
})
