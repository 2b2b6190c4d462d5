import { beforeEach, expect, test, vi } from 'vitest'
import { positions } from '@demo/places'
import {
  checkDangers, type CheckPlan, checkPlans, contentsOf, dangersOf, percentOf, placeText, recordsOf, signIns,
} from '@demo/security-checks'
import {
  breakNetwork, find, holdFiles, loseAnswer, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'
import { goBack, openPage, pageStack, phone, storage } from '@/runtime'
import { simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { signOut } from '@/utils/session'
import { placeFrom, readPlace, storePlace } from './check-place'
import { markOf } from './content-marks'
import { securityChecks } from './plans'

const planNamed = (name: string) => checkPlans.find(({ checkPlanName }) => checkPlanName.includes(name))!
/** Waits until this page lies on top. */
const at = (page: string) => until(() => pageStack().at(-1)!.route.endsWith(`/${page}`), `${page} is open`)
const bodies = (path: string) => requests(path).map(({ body }) => body)

/** From the user's plans to the check of a position type. */
async function openType(plan: string, positionType: string) {
  await openPage(`${securityChecks}/my-check`)
  await tap('执行中')
  await tap(plan)
  await at('check-list')
  await tap(positionType)
  await at('check-info')
}
async function choosePosition(road: string, name: string) {
  await tap(road)
  await at('select-position')
  await tap(name)
}

const monthly = () => planNamed('云澜广场月度')
/** The check of a position type as `check-list` opens it, at a position that nobody has checked. */
async function openCheck(plan: CheckPlan, positionType = '公共区域', positionTypeCode = '2', place = 'F3/中庭(F3-035)') {
  if (place) storePlace(plan.id, positionTypeCode, { name: place, id: '7' })
  await openPage(`${securityChecks}/check-info`, {
    planId: plan.id, projectId: plan.plaza, projectName: plan.plazaName, positionType, positionTypeCode,
    inspectedType: plan.inspectedType, status: plan.executeCheckStatus, checkWay: '现场检查', hasPoint: 1,
  })
}
async function addPhoto() {
  await tap('添加图片/视频')
  await tap('拍照')
}
/** A danger with all that it needs, in the last content. */
async function fillDanger(description: string) {
  await tap('选择分类')
  await tap('用电安全/配电设施/电缆沟积水')
  await addPhoto()
  await type('隐患描述', description)
}

useSimulatedPhone()
beforeEach(async () => {
  await openApp('', { as: 'worker' })
  holdFiles(await photo('现场.jpg'))
})

test('from my plans to a recorded danger with its photo; progress, locks and history follow at once', async () => {
  const plan = planNamed('云澜广场月度')
  const before = parseInt(percentOf(plan.id))
  await openType('云澜广场月度安全大检查', '公共区域')
  await choosePosition('拍照签到', '中庭(F2-027)')
  await tap('拍照')
  await at('check-info')
  await see('F2/中庭(F2-027)')
  await until(() => bodies('inspectorsSign/save').length === 2, 'the photo of the sign-in has followed')
  expect(bodies('inspectorsSign/save')[0]).toEqual({
    signWay: 'photo', user: '1600000000000000003', userName: '陈大勇', checkPlan: plan.id,
    checkContent: contentsOf(plan.id, '公共区域').map(({ id }) => id).join(),
  })

  await tap('提交并继续')
  await see('请选择检查内容！')
  const boxes = () =>
    [...document.querySelectorAll<HTMLElement>('[role=checkbox]')].filter(box => box.checkVisibility())
  await until(() => boxes().length === 3, 'the contents are listed')
  boxes().forEach(box => box.click())
  await tap('选择分类')
  await tap('用电安全/配电设施/电缆沟积水')
  await tap('提交并继续')
  await see('请选择需要上传的照片/视频！')
  await addPhoto()
  await tap('提交并继续')
  await see('请填写隐患描述！')
  let hear = (_text: string) => {}
  vi.spyOn(phone.speech, 'start').mockImplementationOnce(({ onResult }) => void (hear = onResult))
  const button = await see('按住说话')
  for (const event of ['pointerdown', 'pointerup']) button.dispatchEvent(new PointerEvent(event))
  await tap('提交并继续')
  await see('正在识别语音...')
  hear('电缆沟内有积水')
  await until(() => requests('saveList').length, 'the contents are saved')

  const [danger] = bodies('safetyCheckPlanDanger/save') as Record<string, string>[]
  expect(danger).toMatchObject({
    checkedUnit: plan.plaza, deleted: '0', positionType: '公共区域', riskAddressCode: 'F2/中庭(F2-027)',
    riskDescribe: '电缆沟内有积水',
    riskImages: '[]', refId: plan.id, riskNo: 'YH0018', riskItemAttrName: '基础项', riskStatic: '否',
  })
  await until(() => requests('safetyCheckPlanDanger/save').length === 2, 'the photo is attached')
  await until(() => !storage.get(`safeCheckLocalFile-${plan.id}-2`), 'nothing waits any more')
  expect(find('电缆沟内有积水')).toBeUndefined()

  await tap('历史隐患(1)')
  await at('history-position')
  await see('电缆沟内有积水')
  await goBack()
  await tap('部位进度')
  await at('check-schedule')
  await tap('用电安全')
  await see('现场.jpg')
  expect(find('疏散条件')!.closest('button'), 'nothing was found there to unfold').toBeNull()
  await goBack()
  await choosePosition('选择位置', '中庭(F2-027)')
  await see('检查人员：陈大勇(NV00003)')
  await goBack(2)
  await at('check-list')
  await see(`检查进度(${percentOf(plan.id)})`)
  expect(parseInt(percentOf(plan.id))).toBeGreaterThan(before)
})

test('the same position counts once, however it is reached; the code of another plaza is refused', async () => {
  const plan = monthly()
  const [mine, foreign] = [positions.find(position => placeText(position) === 'F3/中庭(F3-035)')!, positions.at(-1)!]
  breakNetwork('getItemByPosition')
  await openCheck(plan, undefined, undefined, '')
  const scan = async (text: string) => {
    await tap('扫码签到')
    await see('Norvane全扫码')
    simulated.code = { text, format: 'qr_code' }
  }
  await scan(foreign.code)
  await see('该商户不属于云澜广场！')
  await seeNot('该商户不属于云澜广场！')
  reply('getLocationDetail', { code: 200, success: true, data: [{ id: '1', name: '未入库', infos: null }] })
  await scan('unbound')
  await see('该商户不属于云澜广场！')
  reply('getLocationDetail', () => undefined)
  await scan(mine.code)
  await until(() => requests('getLocationDetail').length === 3, 'the code is read')
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(readPlace(plan.id, '2').name, 'without the contents nobody signs in').toBe('')
  reply('getItemByPosition', () => undefined)
  await scan(mine.code)
  await see('F3/中庭(F3-035)')
  await see('签到成功')
  expect(readPlace(plan.id, '2')).toEqual({
    name: 'F3/中庭(F3-035)', id: mine.id, floorCheckType: '0', isNotGeneralCheck: '0', merchantId: '',
    merchantName: 'F3/中庭(F3-035)',
  })
  const content = contentsOf(plan.id, '公共区域')[2]!
  find('用电安全', ({ role }) => role === 'tab')!.click()
  await until(() => requests('getItemByPosition').at(-1)!.query.checkItem === '用电安全', 'its contents are asked for')
  // The only content is marked by itself.
  await until(() => find('用电安全')?.closest('[aria-checked=true]'), 'the only content is marked')
  await tap('提交并继续')
  await until(() => content.checkProcess === '3/8', 'it counts')

  simulated.beacons = [{ uuid: '', major: mine.btMajor, minor: mine.btMinor, accuracy: 5 }, {
    uuid: '', major: mine.btMajor, minor: 3, accuracy: 5.01,
  }]
  storePlace(plan.id, '2', {})
  await tap('蓝牙签到')
  await at('BluetoothSign')
  await tap('F3/中庭(F3-035)')
  await at('check-info')
  expect(bodies('getBlueToothSpaceV3')).toEqual([{ orgId: plan.plaza, data: [`${mine.btMajor}-${mine.btMinor}`] }])
  expect(JSON.parse(signIns.at(-1)!.bluetooth!)).toMatchObject({ minor: mine.btMinor })
  expect(readPlace(plan.id, '2')).toMatchObject({ name: 'F3/中庭(F3-035)', isNotGeneralCheck: '0' })
  await until(() => find('用电安全')?.closest('[aria-checked=true]'), 'the only content is marked again')
  await tap('提交并继续')
  await until(() => requests('saveList').length === 2, 'it is saved again')
  expect(content.checkProcess).toBe('3/8')
})

test('without a network the photo waits with its percentage, and follows when the check is open again', async () => {
  const plan = monthly()
  breakNetwork('sysFile/upload')
  await openCheck(plan)
  await fillDanger('等网络恢复')
  await tap('提交并返回')
  await at('main')
  const [danger] = dangersOf(plan.id)
  expect([danger!.riskDescribe, danger!.riskImages]).toEqual(['等网络恢复', '[]'])
  await openCheck(plan)
  await see('0%')
  reply('sysFile/upload', () => undefined)
  await goBack()
  await openCheck(plan)
  await until(() => danger!.riskImages.includes('现场.jpg'), 'the photo is attached')
  await seeNot('0%')
})

test('what has been saved is not saved again when the rest fails', async () => {
  const plan = monthly()
  const before = checkDangers.length
  await openCheck(plan)
  await fillDanger('只登记一次')
  reply('safetyCheckPlanDanger/save', { code: 200, success: true, data: null })
  await tap('提交并继续')
  await see('操作失败，请稍后重试')
  reply('safetyCheckPlanDanger/save', () => undefined)
  reply('saveList', { code: 500, success: false, message: '服务繁忙' })
  await tap('提交并继续')
  await see('服务繁忙')
  await see('隐患已保存，请再次提交检查内容。')
  expect(document.querySelector('textarea')).toMatchObject({ value: '只登记一次', disabled: false })
  expect(document.querySelector('textarea')!.matches(':disabled')).toBe(true)
  reply('saveList', () => undefined)
  await tap('提交并继续')
  await until(() => document.querySelector('textarea')!.value === '', 'the form is empty again')
  expect(checkDangers.length).toBe(before + 1)
})

test('who got no answer for a danger is led to where it would stand', async () => {
  await openCheck(monthly())
  await fillDanger('也许已登记')
  loseAnswer('safetyCheckPlanDanger/save')
  await tap('提交并继续')
  await tap('隐患可能已经提交，请先查看历史隐患(1)')
  await at('history-position')
  await see('也许已登记')
})

test('a fire alarm whose point is wrong becomes the description, and stands in the test records', async () => {
  await openCheck(monthly())
  const openTests = async () => {
    await tap('更多')
    await tap('火警测试')
  }
  await openTests()
  await see('已完成(30)')
  // Held as on an iPhone, which says no more than that a finger came and went.
  const copy = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  const description = await see('点位描述:')
  description.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  await new Promise(resolve => setTimeout(resolve, 600))
  description.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }))
  await see('复制成功')
  expect(description.parentElement!.textContent).toContain(copy.mock.calls[0]![0])
  await tap('关闭')
  await type('隐患描述', '烟感被遮挡')
  await openTests()
  await tap('错误')
  await tap('点位描述错误')
  const said = () => document.querySelector('textarea')!.value.split('\n')
  const [, text = ''] = await until(() => said().length === 2 && said(), 'it stands below what was typed')
  expect(bodies('checkForFireAlarm/save')[0]).toMatchObject({
    checkPosition: 'F3/中庭(F3-035)', fireAlarmDesc: text, isCorrected: '0', spaceId: '7', inspectedByName: '陈大勇',
  })
  await type('隐患描述', `${said().join('\n')}，已报修`)
  await openTests()
  await tap('测试记录')
  await see(text)
  await tap('已完成')
  await tap('正确')
  await until(() => requests('checkForFireAlarm/save').length === 2, 'it is stored')
  await seeNot('火警管理')
  expect(said(), 'a right one takes back what was said of it').toEqual(['烟感被遮挡', '，已报修'])
})

test('an alarm that is judged again takes the place of its record, also of one that nobody answered for', async () => {
  const path = 'checkForFireAlarm/save'
  await openCheck(monthly())
  await tap('更多')
  await tap('火警测试')
  loseAnswer(path)
  await tap('正确', { first: true })
  await see('可能已经提交')
  await seeNot('可能已经提交')
  reply(path, () => undefined)
  breakNetwork('checkForFireAlarm/queryList')
  await tap('正确', { first: true })
  await see('加载失败，请检查网络后重试')
  expect(bodies(path)).toHaveLength(1)
  reply('checkForFireAlarm/queryList', () => undefined)
  await tap('正确', { first: true })
  await until(() => bodies(path).length === 2, 'it is stored again')
  expect(bodies(path)[1]).toMatchObject({ id: expect.any(String), isCorrected: '1' })
})

test('a danger without a position is recorded under the other items', async () => {
  const plan = monthly()
  storePlace(plan.id, '', { name: 'F3/中庭(F3-035)' })
  await openType('云澜广场月度安全大检查', '其他项')
  await tap('该隐患没有具体位置')
  await see('尚未确定当前位置')
  await tap('全部')
  await see('F3/中庭(F3-035)')
  await tap('该隐患没有具体位置')
  await tap('消防安全/疏散通道/应急照明不亮')
  await addPhoto()
  await type('隐患描述', '夜间巡查发现')
  await tap('提交并返回')
  await at('check-list')
  expect(dangersOf(plan.id)[0]).toMatchObject({
    riskDescribe: '夜间巡查发现', riskAddressCode: '', isNoPoint: '1', riskItemAttrName: '-', positionType: '',
  })
})

test('a danger beside the contents leaves the marks among them, and nobody leaves without being asked', async () => {
  await openCheck(monthly())
  await see('用电安全')
  await tap('消防设施')
  await tap('其他项')
  await tap('该隐患没有具体位置')
  await tap('消防安全/疏散通道/应急照明不亮')
  await addPhoto()
  await type('隐患描述', '顺带发现')
  await tap('提交并返回')
  await see('已勾选的检查内容尚未提交，确定离开吗？')
  await tap('留下')
  await see('F3/中庭(F3-035)')
  await tap('全部')
  await until(() => find('消防设施')?.closest('[aria-checked=true]'), 'the mark is still there')
  await tap('提交并返回')
  await at('main')
  expect(requests('saveOtherItem').filter(({ body }) => 'refId' in (body as object)).length).toBe(1)
  expect((bodies('saveList')[0] as object[]).length).toBe(1)
})

test('marks last until submitted or the position changes; what marked itself goes with its list', async () => {
  const listed = (name: string) => find(name, ({ tagName }) => tagName === 'B')
  const isMarked = (name: string) => Boolean(listed(name)?.closest('[aria-checked=true]'))
  const chooseItem = (name: string) => find(name, ({ role }) => role === 'tab')!.click()
  await openCheck(monthly(), undefined, undefined, '')
  await tap('选择分类')
  await tap('用电安全/配电设施/电缆沟积水')
  await see('请先确定当前位置')
  await choosePosition('选择位置', '中庭(F2-027)')
  await see('F2/中庭(F2-027)')
  await tap('消防设施')
  chooseItem('用电安全')
  await until(() => isMarked('用电安全'), 'the only content is marked')
  chooseItem('全部')
  await until(() => listed('消防设施'), 'all are listed')
  expect(['消防设施', '用电安全'].map(isMarked)).toEqual([true, false])
  await tap('提交并继续')
  await until(() => requests('saveList').length, 'it is saved')
  expect((bodies('saveList')[0] as object[]).length).toBe(1)

  await until(() => listed('消防设施') && !isMarked('消防设施'), 'nothing is marked')
  await tap('消防设施')
  await type('隐患描述', '先描述，再选位置')
  await choosePosition('选择位置', '中庭(F3-035)')
  await see('F3/中庭(F3-035)')
  await until(() => listed('消防设施'), 'the contents are listed')
  expect(isMarked('消防设施')).toBe(false)
  expect(document.querySelector('textarea')!.value).toBe('先描述，再选位置')
})

test('what a colleague has checked since the page opened counts beside what is saved', async () => {
  const plan = monthly()
  const [content] = contentsOf(plan.id, '公共区域')
  expect(content!.checkProcess).toBe('3/8')
  await openCheck(plan)
  await see('用电安全')
  await tap('消防设施')
  find('用电安全', ({ role }) => role === 'tab')!.click()
  Object.assign(content!, markOf(content!, placeFrom({ name: 'F2/中庭(F2-027)' })))
  reply('getItemByPosition', { code: 200, success: true, data: contentsOf(plan.id, '公共区域').slice(1) })
  await tap('提交并返回')
  await see('检查内容已变更，请重新打开后检查')
  reply('getItemByPosition', () => undefined)
  await tap('提交并返回')
  await at('main')
  expect(content!.checkProcess).toBe('5/8')
  expect(recordsOf(content!).map(({ location }) => location).slice(-2)).toEqual(['F2/中庭(F2-027)', 'F3/中庭(F3-035)'])
})

test('the photo of a sign-in that has failed is there for another try', async () => {
  await openCheck(monthly(), undefined, undefined, '')
  reply('inspectorsSign/save', { code: 500, success: false, message: '服务繁忙' })
  await choosePosition('拍照签到', '中庭(F2-027)')
  await tap('拍照')
  await see('服务繁忙')
  reply('inspectorsSign/save', () => undefined)
  await tap('F2/中庭(F2-027)：照片签到未完成，点击重试')
  await at('check-info')
  await until(() => signIns.at(-1)?.photo?.includes('现场.jpg'), 'the photo has followed')
})

test('a plan that has ended is for reading, and only photos that wait can still go', async () => {
  const plan = planNamed('上月安全大检查')
  await openCheck(plan, undefined, undefined, '')
  await see('用电安全')
  await tap('查看')
  await see('用电安全/配电设施/电缆沟积水')
  await tap('其他项')
  await see('消防安全/疏散通道/应急照明不亮')
  expect(['尚未确定当前位置', '照片自动上传', '该隐患没有具体位置', '提交并返回'].filter(text => find(text))).toEqual([])
  expect(document.querySelector('[role=checkbox], .van-icon-circle')).toBeNull()
})

test('who signs in before the contents have arrived signs in for them all the same', async () => {
  let arrive = () => {}
  const arrived = new Promise<void>(resolve => (arrive = resolve))
  const data = [{ id: '7', checkItem: 'a' }, { id: '8', checkItem: 'b' }]
  reply('getItemByPosition', () => arrived.then(() => Response.json({ code: 200, success: true, data })))
  const noList = { floorId: '0', floorName: 'B3', type: '0', locationList: null }
  const floor = {
    ...noList, floorId: '1', floorName: 'F1', locationList: [
      { id: '1', name: 'F1/大厅', floorName: 'F1' }, { id: '2', name: 'F1/库房', floorName: 'F1', lockMark: 1 },
    ],
  }
  reply('getSpaceTypeListV3', { code: 200, success: true, data: [noList, floor] })
  await openCheck(monthly(), undefined, undefined, '')
  await tap('选择位置')
  arrive()
  await at('select-position')
  expect(storage.get('$checkContentIds')).toBe('7,8')
  reply('getLatestRecord', { code: 200, success: true, data: { inspectedByName: '林晓岚' } })
  await tap('库房')
  await see('检查人员：林晓岚')
  await tap('关闭')
  await tap('大厅')
  await see('F1/大厅')
})

test('the last mark of a plan brings the notice that the phone is done', async () => {
  await openType('疏散通道专项检查', '疏散通道')
  await choosePosition('选择位置', '疏散楼梯(RF-061)')
  await at('check-info')
  await tap('应急照明')
  await until(() => find('应急照明')?.closest('[aria-checked=true]'), 'the only content is marked')
  await tap('提交并返回')
  await see('您已完成手机端检查，请在电脑端进行后续流程操作！')
  await tap('知道了')
  await see('检查进度(100%)')
})

test('a photo that waits is neither seen nor sent by somebody else on the same phone', async () => {
  const plan = monthly()
  await openCheck(plan)
  await tap('照片自动上传')
  await fillDanger('稍后上传')
  await tap('提交并继续')
  await see('0%')
  await signOut()
  await signInAs('manager')
  await openCheck(plan, undefined, undefined, '')
  await see('尚未确定当前位置')
  expect(find('0%')).toBeUndefined()
  await signOut()
  await signInAs('worker')
  await openCheck(plan, undefined, undefined, '')
  await see('F3/中庭(F3-035)')
  expect(requests('sysFile/upload')).toEqual([])
  await tap('立即上传')
  await until(() => dangersOf(plan.id)[0]!.riskImages.includes('现场.jpg'), 'he sends it himself')
})
