import { beforeAll, beforeEach, expect, test } from 'vitest'
import { dangers, unconfirmed } from '@demo/dangers'
import { expireTokens } from '@demo/people'
import { positions } from '@demo/places'
import { instanceOf, openTasksOf } from '@demo/workflow'
import type { DangerSubmission } from '@/api/service/hidden-danger'
import { busyTexts, openPage, pageStack, storage } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import {
  breakNetwork, delay, find, holdFiles, loseAnswer, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type,
  until,
} from '../../../../../../tests/app'

const route = 'pages/subsystem/bms-performance/danger-filling/danger-filling/danger-filling-v2'

beforeAll(useSimulatedPhone)
beforeEach(resetSimulated)

/** What a report needs that is not preset. */
async function fillIn(description: string) {
  await tap('隐患三级分类')
  await tap('消防安全/疏散通道/疏散通道堆放杂物')
  await tap('确认选择')
  await type('请输入隐患描述', description)
  await tap('整改责任人')
  await see('星汇广场')
  await tap('云澜广场')
  await tap('安全管理部')
  await tap('林晓岚')
}
async function takePhoto(colour?: string) {
  holdFiles(await photo('现场.jpg', colour))
  await tap('添加图片')
  await tap('拍照')
  await see('1/9')
}
const lastReport = () => requests('saveMainSubRisk').at(-1)!.body as DangerSubmission

/** The manager's tasks at a step. */
const tasksAt = (nodeKey: string) =>
  openTasksOf({ account: 'manager' })
    .filter(task => task.nodeKey === nodeKey).map(({ instId }) => instanceOf(instId)!.busKey)

test('a danger is reported, and the next report keeps what stays the same; the same again is refused', async () => {
  await openApp(route, { as: 'worker' })
  await tap('具体部位')
  await tap('消防泵房(B2-002)')
  await see('设备机房')
  await takePhoto()
  await fillIn('通道内堆放纸箱')
  await tap('提交')
  await see('系统正在监测中，请勿关闭页面...')
  await see('填报成功！', 8000)
  expect(requests('getAiCheckRes')).toHaveLength(2)
  expect(lastReport()).toMatchObject({
    belongUnitName: '云澜广场', rectifyUserName: '林晓岚', checkUnitTypeName: '门店自查', checkType: 'N-04-MDZC-QY',
    riskResume: '疏散通道堆放杂物', riskTypeName: '消防安全',
    checkTime: expect.stringMatching(/ 00:00:00$/), rectifyDeadlineTime: expect.stringMatching(/ 23:59:59$/),
    subList: [{
      addressCodeName: '消防泵房(B2-002)', controlAreaName: '设备机房', images: expect.stringContaining('现场.jpg'),
      id: expect.stringMatching(/^\d+$/),
    }],
  })
  expect(tasksAt('UserTask_1tzbsda')).toEqual([dangers[0]!.id])

  await see('请选择隐患三级分类')
  await seeNot('1/9')
  await see('消防泵房(B2-002)')
  await takePhoto()
  await fillIn('通道内堆放纸箱')
  await tap('提交')
  await see('警告：您提交的隐患项中存在1条与其他隐患信息完全一致，请认真履职。', 8000)
  expect(find('强制上传')).toBeUndefined()
  await tap('返回修改')
  await tap('查看相似隐患')
  await see('陈大勇')
  await tap('关闭')

  await tap('删除')
  await takePhoto('#d33')
  await tap('提交')
  await see('提示：您提交的隐患项中存在1条与其他隐患雷同，请返回修改。', 8000)
  await tap('强制上传')
  await see('填报成功！')
  expect(lastReport().subList[0]).toMatchObject({ descRepeatIds: dangers[1]!.id })
})

test('refusals and failures lose nothing, and a second tap sends nothing', async () => {
  await openApp(route, { as: 'manager' })
  await tap('提交')
  await see('请选择隐患三级分类')
  await fillIn('配电箱未上锁')
  await tap('提交')
  await see('请选择具体部位')
  await tap('具体部位')
  await type('搜索', 'f1-0')
  await tap('中庭(F1-019)')

  breakNetwork('sysFile/upload')
  holdFiles(await photo())
  await tap('添加图片')
  await tap('拍照')
  await see('点击重试')
  await tap('提交')
  await see('有照片尚未上传成功，请稍候或点击重试')
  reply('sysFile/upload', () => undefined)
  await tap('点击重试')
  await seeNot('点击重试')

  expireTokens()
  await tap('提交')
  await type('请输入您的账号(非Ko用户使用手机号码)', 'manager')
  await type('请输入密码', 'Norvane123')
  await tap('登 录')
  await see('刚才的操作未完成，请重试')

  breakNetwork('riskFill/aiCheck')
  await tap('提交')
  await see('检验失败，请联系管理员！')
  reply('riskFill/aiCheck', { code: 200, success: true, data: { subList: [{ addressCode: '1' }] } })
  reply('saveMainSubRisk', { code: 500, success: false, message: '该部位已停用' })
  await tap('提交')
  await see('该部位已停用')
  history.back()
  await tap('留下')
  expect((find('请输入隐患描述') as HTMLTextAreaElement).value).toBe('配电箱未上锁')
  expect(requests('getAiCheckRes')).toHaveLength(0)

  loseAnswer('saveMainSubRisk')
  await tap('提交')
  await see('没有收到答复，可能已经提交，请先查看再重试')
  expect(dangers[0]!.riskDescribe).toBe('配电箱未上锁')
  history.back()
  await see('没有收到答复，可能已经提交，确定离开吗？')
  await tap('留下')

  let save = (_: Response) => {}
  reply('saveMainSubRisk', () => new Promise<Response>(resolve => (save = resolve)))
  const button = await see('提交')
  button.click()
  button.click()
  await until(() => requests('saveMainSubRisk').length === 3, 'one more report is on its way')
  button.click()
  save(Response.json({ code: 200, success: true, data: ['1'] }))
  await see('填报成功！')
  expect(requests('saveMainSubRisk')).toHaveLength(3)
  expect(lastReport().images).toContain('photo.jpg')
  await until(() => !busyTexts.size, 'the next one may be filed')
  history.back()
  await until(() => pageStack().length === 1, 'nothing is left to ask about')
})

test('a report can be begun before what it needs has come, and goes out only with it', async () => {
  await openApp('', { as: 'admin' })
  for (const part of ['getUserInfo', 'queryBatchDict']) {
    const arrive = delay(part, { code: 500, success: false, message: '系统维护中' })
    await openPage(route)
    await type('请输入隐患描述', '配电箱未上锁')
    arrive()
    await see('填报所需信息未能加载')
    await tap('提交')
    await see('系统维护中')
    expect(find('请选择隐患三级分类')).toBeDefined()
    reply(part, () => undefined)
    await tap('重新加载')
    await see('安全监督管理中心')
    expect((find('请输入隐患描述') as HTMLTextAreaElement).value).toBe('配电箱未上锁')
    history.back()
    await tap('离开')
    await until(() => pageStack().length === 1, 'the page has closed')
  }

  const arrive = delay('getUserInfo')
  await signInAs('worker')
  await openPage(route, { code: positions[2]!.code })
  await see('中庭(B2-003)')
  arrive()
  await see('门店自查/', 8000)
  await see('中庭(B2-003)')
  history.back()
  await until(() => pageStack().length === 1, 'nothing was typed')

  await openPage(route)
  breakNetwork('getPositionType')
  await tap('具体部位')
  await tap('消防泵房(B2-002)')
  await see('网络开小差了')
  expect(find('消防泵房(B2-002)')).toBeUndefined()
  reply('getPositionType', { code: 500, success: false, message: '该部位未配置类型' })
  await tap('具体部位')
  await tap('消防泵房(B2-002)')
  await see('该部位未配置类型')
  await see('消防泵房(B2-002)')
})

test('the back key ends a check that does not end by itself', async () => {
  await openApp(route, { as: 'worker' })
  reply('getAiCheckRes', { code: 200, success: true, data: [{ riskId: '1', addressCode: '', photoIsRepeat: '' }] })
  await tap('具体部位')
  await tap('消防泵房(B2-002)')
  await fillIn('配电箱未上锁')
  await tap('提交')
  await until(() => requests('getAiCheckRes').length === 2, 'it asks again', 8000)
  history.back()
  await seeNot('系统正在监测中，请勿关闭页面...')
  await new Promise(resolve => setTimeout(resolve, 1300))
  expect([requests('getAiCheckRes').length, requests('saveMainSubRisk').length]).toEqual([2, 0])
  reply('getAiCheckRes', { code: 200, success: true, data: [{ riskId: 1, addressCode: 2, photoIsRepeat: 0 }] })
  await tap('提交')
  await see('填报成功！')
})

test('a code or a beacon says where the user stands; another choice replaces it', async () => {
  const [first, , third] = positions
  await openApp(route, { as: 'manager' })
  await tap('扫码签到')
  await see('Norvane全扫码')
  simulated.code = { text: first!.code, format: 'qr_code' }
  await see('高压配电室(B2-001)')

  simulated.beacons = [
    { uuid: '', major: 101, minor: 3, accuracy: 1.2 }, { uuid: '', major: 101, minor: 5, accuracy: 9 },
  ]
  await new Promise(resolve => setTimeout(resolve, 500))
  await tap('蓝牙签到')
  await tap('签到')
  await see('已定位到中庭(B2-003)')
  expect(requests('getPositionAndType')[0]!.body).toEqual({ orgId: first!.unitId, data: ['101-3'] })

  await openPage(route, { code: third!.code })
  await see('中庭(B2-003)')
  await tap('具体部位')
  await tap('消防泵房(B2-002)')
  await see('设备机房')
  await seeNot('中庭(B2-003)')

  // A code that names no plaza is one of his own, which may still be on its way; its positions come meanwhile.
  const arrive = delay('getUserInfo')
  const known = requests('compartmentsByProjectId').length
  reply('getCodeInfoByCodeNum', { code: 200, success: true, data: { addressCodeName: '中庭(F1-019)' } })
  await openPage(route)
  await tap('扫码签到')
  await see('Norvane全扫码')
  simulated.code = { text: 'F1-019', format: 'qr_code' }
  await until(() => requests('getCodeInfoByCodeNum').length === 2, 'the code is read')
  expect(requests('compartmentsByProjectId')).toHaveLength(known + 1)
  arrive()
  await see('已定位到中庭(F1-019)')
  await see('云澜广场')
})

const waiting = (type: string, hasMerchant = false) =>
  unconfirmed.find(danger => danger.type === type && Boolean(danger.merchant) === hasMerchant && danger.taskId)!

test("business management's danger is confirmed with its pictures, its task and its own opinion", async () => {
  await openApp('pages/main-platform/module/message/list', { as: 'manager' })
  const danger = waiting('商管提交隐患')
  storage.set('msgmessage', '情况属实')
  reply('saveMainSubRiskByBusiness', { code: 500, success: false, message: '请稍后再试' })
  await openPage(route, { detailsId: danger.id, dangerType: 'SG', taskId: danger.taskId })
  await see(danger.addressCodeName)
  await tap('隐患提交')
  await see('请稍后再试')
  reply('saveMainSubRiskByBusiness', () => undefined)
  await tap('隐患提交')
  await until(() => pageStack().length === 2, 'the page closes')

  const [refused, saved] = requests('saveMainSubRiskByBusiness').map(({ body }) => body as DangerSubmission)
  expect(refused!.flowObj).toMatchObject({ taskId: danger.taskId, opinion: '情况属实' })
  expect(saved).toMatchObject({
    unConfirmId: danger.id, approvalComment: '妥否，请领导审批', flowObj: { opinion: '' },
    subList: [{ id: danger.id, images: danger.images }],
  })
  expect([danger.state, dangers[0]!.riskDescribe]).toEqual(['confirmed', danger.riskDescribe])
})

test("a merchant's danger leaves two pages when saved, with or without a task; a danger can be closed", async () => {
  await openApp('pages/main-platform/module/message/list', { as: 'manager' })
  const danger = waiting('商户提交隐患')
  await openPage('pages/main-platform/module/mine/about')
  await openPage(route, { detailsId: danger.id, dangerType: 'SH' })
  breakNetwork('saveMainSubRiskByMerchant')
  await tap('隐患提交')
  await until(() => requests('saveMainSubRiskByMerchant').length === 1, 'it is sent')
  await see('隐患提交')
  reply('saveMainSubRiskByMerchant', () => undefined)
  await tap('隐患提交')
  await until(() => pageStack().length === 2, 'both pages close')
  expect(requests('completeTask')).toHaveLength(0)
  expect(dangers[0]).toMatchObject({ riskDescribe: danger.riskDescribe, riskBelong: 'merchantRisk' })

  const other = waiting('商管提交隐患')
  await openPage(route, { detailsId: other.id, dangerType: 'SG', taskId: other.taskId })
  await tap('隐患关闭')
  await tap('确认')
  await until(() => other.state === 'closed' && pageStack().length === 2, 'it is closed')
  expect(requests('completeTask')[0]!.body).toMatchObject({ opinion: '隐患关闭并作废' })
})
