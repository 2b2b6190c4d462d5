import { beforeEach, expect, test } from 'vitest'
import { punishments, type Punishment } from '@demo/punishments'
import { openTasksOf, tasks } from '@demo/workflow'
import { goBack, openPage, pageStack, storage } from '@/runtime'
import {
  breakNetwork, find, holdFiles, loseAnswer, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'
import { signByHand } from '../../../../../../tests/sign'
import { sizeText } from './appeal'

const route = 'pages/subsystem/bms-performance/bpm/Process_49117044873464/index'
const taskIdOf = ({ instId }: Punishment) => tasks.findLast(task => task.instId === instId)!.taskId
async function open(form: Punishment, flag = 'APPROVE') {
  await openPage(route, { instId: form.instId, taskId: taskIdOf(form), flag })
  await see('处罚事项')
}
const closed = () => until(() => pageStack().at(-1)!.route !== route, 'the page closes')
const body = (end: string) => requests(end).at(-1)!.body as Record<string, unknown>
/** Of the first days: one to sign, one whose appeal waits for its approver, one whose appeal was agreed to. */
const seeded = () => [...punishments] as [Punishment, Punishment, Punishment]

beforeEach(() => openApp('', { as: 'worker' }))

test('an appeal changes the amount, and who is punished signs the outcome', async () => {
  const [form] = seeded()
  const item = form.mergeList[1]!
  const taskId = taskIdOf(form)
  await open(form)
  await tap('提交申诉')
  await see('请添加申诉内容！')
  await tap('添加申诉内容')
  await tap('申诉原因')
  await tap('处罚额度过高')
  await tap('处罚事项')
  await tap(item.punishEvent)
  await type('请输入申诉理由', '已整改 <b>&')
  await tap('确定')
  await see('请填写完整信息！')
  await tap('建议处罚额度')
  await tap('0%')
  holdFiles(await photo('现场.jpg'))
  await tap('添加图片')
  await tap('从相册选择照片')
  await see('1/9')
  await tap('确定')
  await see('我的申诉')
  expect([...(requests('sysFile/upload')[0]!.body as FormData).keys()]).toEqual(['file'])

  breakNetwork('setPunish/appeal')
  await tap('提交申诉')
  await see('可能已经提交')
  expect(find('已整改 <b>&')).toBeTruthy()
  reply('setPunish/appeal', () => undefined)
  await seeNot('可能已经提交')
  const [first] = requests('setPunish/appeal')
  find('提交申诉')!.click()
  find('提交申诉')!.click()
  await closed()
  expect(requests('setPunish/appeal')).toHaveLength(2)
  const [{ file, ...sent }] = requests('setPunish/appeal')[1]!.body as [Record<string, string>]
  expect([{ file, ...sent }]).toEqual(first!.body)
  expect(sent).toEqual({
    appealReason: '2', appealReasonName: '处罚额度过高', flowTempOpinion: '申诉', mergeId: item.id, punishFormId: form.id,
    punishEvent: item.punishEvent, punishMoney: '10%', punishTypeName: '扣减月度绩效', reason: '已整改 <b>&', taskId,
    changedRate: '0%',
    adjustContent: '<view>建议调整处罚额度为：0%</view><view style="word-break: break-word">申诉理由：已整改 &#60;b&#62;&#38;</view>',
  })
  expect(JSON.parse(file!)).toMatchObject([{
    fileName: '现场.jpg', status: 'success', size: expect.stringMatching(/KB$/),
  }])

  await signInAs('manager')
  await open(form)
  await tap('同意申诉')
  await see('请先确认每一条申诉')
  await tap('确认调整')
  await tap('确认')
  await see('请选择调整后值')
  await tap('调整后额度')
  await tap('0%')
  await type('请输入意见', '属实')
  await seeNot('请选择调整后值')
  await tap('确认')
  await see('修改后：0%')
  expect(body('appealConfirm')).toEqual({
    id: form.appealRecordList[0]!.id, punishFormId: form.id, mergeId: item.id, changedRate: '0%', appealOpinion: '属实',
  })
  await tap('同意申诉')
  await closed()
  expect(body('completeTask')).toMatchObject({ checkType: 'AGREE', formJson: '{}', opinion: '同意申诉' })

  await signInAs('worker')
  await open(form)
  await see('修改后：0%')
  await tap('同意处罚')
  await see('同意处罚前请先进行电签！')
  await signByHand()
  await tap('同意处罚')
  await closed()
  const { signPic, ...consent } = body('setPunish/agree')
  expect(consent).toEqual({ formId: form.id, taskId: taskIdOf(form) })
  expect(JSON.parse(signPic as string)).toEqual([{
    pkId: expect.any(String), fileId: expect.any(String), fileName: 'signature.png', createTime: expect.any(String),
    createUser: '陈大勇',
  }])
  expect(openTasksOf({ account: 'worker' }).some(({ instId }) => instId === form.instId)).toBe(false)
})

test('a form that reaches its step only after it was opened offers that step', async () => {
  const [form] = seeded()
  const stand = (status: string) =>
    reply('queryPunishFormDetail', { code: 200, success: true, data: { ...form, status } })
  async function lookAgain() {
    await openPage('pages/main-platform/module/mine/about')
    await goBack()
  }
  stand('generating')
  await open(form)
  expect(find('同意处罚')).toBeUndefined()
  stand('bePunishedPersonApproval')
  await lookAgain()
  await see('同意处罚')
  // He has taken it elsewhere.
  stand('appealApproval')
  await lookAgain()
  await seeNot('同意处罚')
  expect(find('同意申诉'), 'that is for others').toBeUndefined()
})

test('an appeal names somebody else, whom its approver confirms', async () => {
  const [form] = seeded()
  const person = { changedPerson: '1600000000000000002', changedPersonName: '林晓岚', changedPersonNo: 'NV00002' }
  const choose = async () => {
    await type('搜索人员', '林晓岚')
    await tap('林晓岚')
  }
  reply('restApi/system/queryBatchDict', {
    code: 200, success: true, data: { appeal_reason: [{ value: 1, sn: '1', name: '责任人认定有误' }] },
  })
  await open(form)
  await tap('添加申诉内容')
  await tap('申诉原因')
  await tap('责任人认定有误')
  await tap('处罚事项')
  await tap(form.mergeList[0]!.punishEvent)
  await tap('建议责任人')
  await choose()
  await type('请输入申诉理由', '当日由她值班')
  await tap('确定')
  await see('我的申诉')
  history.back()
  await see('填写的内容尚未保存，确定离开吗？')
  await tap('留下')
  loseAnswer('setPunish/appeal')
  await tap('提交申诉')
  await seeNot('提交申诉')
  expect(find('同意申诉'), 'that is for others').toBeUndefined()
  expect(requests('setPunish/appeal')[0]!.body).toMatchObject([{
    appealReason: '1', ...person,
    adjustContent: '<view>建议修改责任人:林晓岚</view><view style="word-break: break-word">申诉理由：当日由她值班</view>',
  }])

  await signInAs('manager')
  await open(form)
  await tap('确认调整')
  await tap('确认')
  await see('请选择调整后责任人')
  await tap('调整后责任人')
  await choose()
  await seeNot('请选择调整后责任人')
  await tap('确认')
  await see('责任人修改为：林晓岚')
  expect(body('appealConfirm')).toEqual({
    id: form.appealRecordList[0]!.id, punishFormId: form.id, mergeId: form.mergeList[0]!.id, ...person,
    appealOpinion: '',
  })
})

/** The appeal is judged, and yet to be confirmed. */
async function adjustShare() {
  await signInAs('manager')
  await open(seeded()[1])
  await tap('确认调整')
  await tap('调整后额度')
  await tap('0%')
}

test('a confirmed appeal is not confirmed again while the page can\'t know of it', async () => {
  await adjustShare()
  breakNetwork('queryPunishFormDetail')
  await tap('确认')
  await see('显示的可能不是最新')
  expect(find('确认调整')!.closest('[inert]')).not.toBeNull()
  reply('queryPunishFormDetail', () => undefined)
  await tap('同意申诉')
  await closed()
  expect([requests('appealConfirm').length, requests('completeTask').length]).toEqual([1, 1])
})

test('whose confirmation got no answer sees what has become of the appeal', async () => {
  await adjustShare()
  loseAnswer('appealConfirm')
  await tap('确认')
  await see('可能已经提交')
  await tap('取消')
  await see('已确认')
  await tap('同意申诉')
  await closed()
  expect(requests('appealConfirm')).toHaveLength(1)
})

test('a refusal that was saved is not sent again when its completion failed', async () => {
  const form = seeded()[1]
  await signInAs('manager')
  await open(form)
  breakNetwork('completeTask')
  await type('请填写您的审批意见...', '理由不足')
  await tap('拒绝申诉')
  await see('可能已经提交')
  await seeNot('同意申诉')
  reply('completeTask', () => undefined)
  await seeNot('可能已经提交')
  await tap('拒绝申诉')
  await closed()
  expect(requests('appealRefuse').map(({ body }) => body)).toEqual([{ id: form.id }])
  expect(body('completeTask')).toMatchObject({ checkType: 'REFUSE', opinion: '理由不足' })
})

test.each([
  ['no signature is needed without an amount', { actualMoney: '0%' }, '', ''],
  ['a signature handed over is used once', {}, '[{"fileId":"7"}]', '[{"fileId":"7"}]'],
  ['one that the form has is enough', { signPic: '[{"fileId":"8"}]' }, '', '[{"fileId":"8"}]'],
])('%s', async (_, more, handedOver, signPic) => {
  const form = seeded()[0]
  reply('queryPunishFormDetail', {
    code: 200, success: true,
    data: {
      id: form.id, status: 'appealResultApproval', punishMoney: '20%', signPic: '[]', mergeList: form.mergeList,
      ...more,
    },
  })
  if (handedOver) storage.set('dev__PunishForApprove_SignPic', handedOver)
  breakNetwork('setPunish/agree')
  await open(form)
  await tap('同意处罚')
  await until(() => requests('setPunish/agree').length, 'the consent is sent')
  expect([body('setPunish/agree').signPic, storage.get('dev__PunishForApprove_SignPic')]).toEqual([signPic || '[]', ''])
})

test('opened to be read, the form offers nothing', async () => {
  await open(seeded()[0], 'DETIAL')
  await see('审批历史')
  expect(['同意处罚', '提交申诉', '添加申诉内容', '请点击进行电签'].filter(text => find(text))).toEqual([])
})

test('sizes are written in the largest fitting unit', () => {
  expect([0, 500, 1536, 1048576].map(sizeText)).toEqual(['0B', '500B', '1.5KB', '1MB'])
})
