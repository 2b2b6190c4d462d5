import { beforeEach, expect, test } from 'vitest'
import {
  delay, find, holdFiles, openApp, photo, pull, reply, requests, see, seeNot, signInAs, swipe, tap, tapTwice, type,
  until,
} from '../../../../../../tests/app'
import { closingOrders, implementers } from '@demo/closing-orders'
import { desk } from '@demo/soon'
import { openPage } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'

const route = 'pages/subsystem/bms-project/module/close-store-implement/index'
const choose = async (field: string, option: string) => {
  await tap(field)
  await tap(option)
}
/** The message, and not the field that says the same. */
const read = (text: string) =>
  until(() => find(text, element => element.closest('[role=alert]') !== null), `the message "${text}"`)
const addPhoto = async () => {
  holdFiles(await photo())
  await tap('添加图片')
  await tap('相册')
}

beforeEach(() => {
  useSimulatedPhone()
  resetSimulated()
  desk.seconds = 0.2
})

test('from the proof of his qualification to a device that hangs', async () => {
  await openApp(route, { as: 'worker' })
  await tap('资格认证')
  await tap('提交')
  await see('请选择持有证书！')
  await choose('持有证书:', '电工证')
  await addPhoto()
  await see('1/6')
  await tap('提交')
  await until(() => requests('save-Implementerx')[0], 'the application')
  expect(requests('save-Implementerx')[0]!.body).not.toHaveProperty('rycTrainSituation')
  await until(() => implementers.at(-1)!.audtiStatus === '1', 'he passes')
  await tap('关闭')
  await tap('信息')
  await see('通过')

  await tap('待领')
  const [order] = closingOrders.filter(({ executeStatus }) => executeStatus === '0')
  await tap('领取', { first: true })
  await see('领取成功')
  await tap('待办')
  await tap('山野户外')
  await see('扫描设备条码')
  await tap('请选择接入点')
  await see('请扫码输入设备ID！')
  simulated.code = { text: 'NV20261231', format: 'code_128' }
  await tap('扫描设备条码')
  await see('NV20261231', 15_000)
  await choose('商户类型', '餐饮')
  await type('请输入配电箱位置', '后场')
  await choose('请选择接入点', '1231-接入点2')
  await choose('请选择配电箱编码', order!.boxes[0]!)
  await choose('请选择商户位置', '餐饮区')
  await tap('请选择流量卡截止日期')
  await tap('确定')
  await tap('刷新')
  await read('请输入楼层')
  await tap('请选择验收人')
  await type('请选择', '林晓岚')
  await tap('林晓岚')
  await type('请输入验收人联系电话', '12800000002')
  await tap('提交')
  await see('请上传安装照片！')
  await addPhoto()
  await see('1/9')
  await tap('提交')
  await read('请输入楼层')
  await type('楼层', 'F1')
  await tap('提交')
  await see('验收人联系电话格式不正确')
  await type('请输入验收人联系电话', '13800000002')
  await tap('刷新')
  await see('在线')
  // Another device has a state of its own.
  simulated.code = { text: 'NV20261232', format: 'code_128' }
  await tap('NV20261231')
  await see('NV20261232', 15_000)
  await seeNot('在线')
  await choose('请选择接入点', '1232-接入点2')
  await tap('刷新')
  await see('在线')
  await tap('提交')
  await see('提交成功！')
  expect(requests('close/commit')).toHaveLength(1)
  const { buildContent, deadline, ...body } = requests('close/commit')[0]!.body as Record<string, string>
  expect(body).toEqual({
    id: order!.id, deviceId: 'NV20261232', merchantType: '0', merchantTypeName: '餐饮', electricBoxPosition: '后场',
    accessPoint: '1232-接入点2', accessPointName: '1232-接入点2', electricBoxCode: order!.boxes[0],
    electricBoxCodeName: order!.boxes[0], position: '1', positionName: '餐饮区', deviceState: '在线', checker: '林晓岚',
    checkerUserId: expect.any(String), checkPhone: '13800000002', floor: 'F1',
  })
  expect(deadline).toMatch(/^\d{4}-\d\d-\d\d$/)
  expect(JSON.parse(buildContent!)).toMatchObject([{ fileId: expect.any(String), fileName: 'photo.jpg' }])

  await tap('已办')
  await tap('山野户外')
  await see('NV20261232')
  expect(find('刷新')).toBeUndefined()
  await seeNot('提交')
})

test('an order that is withdrawn can be claimed by others', async () => {
  await openApp('', { as: 'worker' })
  const { userId } = implementers.find(({ userName }) => userName === '陈大勇')!
  Object.assign(implementers.find(one => one.userId === userId)!, { audtiStatus: '1' })
  await openPage(route)
  await tap('待领')
  // What is only typed decides nothing.
  await type('请输入商户名称', '鲜渔')
  const letGo = delay('get-list')
  await tap('领取', { within: '老街火锅' })
  await until(() => find('领取')?.closest('[inert]'), 'no other is claimed by a row that moves up')
  letGo()
  await seeNot('老街火锅')
  expect(requests('get-list').at(-1)!.body).toMatchObject({ businessName: '' })
  await tap('待办')
  await swipe('老街火锅')
  await tap('撤销')
  await seeNot('老街火锅')

  await signInAs('manager')
  await openPage(route)
  await tap('待领')
  await see('老街火锅')
})

test('what the server does not confirm is no success, and a search outlasts an order', async () => {
  await openApp(route, { as: 'manager' })
  await type('请输入商户名称', '鲜渔')
  await tap('搜索')
  await seeNot('一间书店')
  reply('detailInfo', { code: 200, success: true, data: {
    id: '1', intentionProject: 24, deviceId: 'A10', merchantType: 0, position: '1', deadline: '2027-01-01',
    checker: '林晓岚', checkerUserId: 7, checkPhone: '13800000002', floor: 1, floorId: 12, opinion: null,
    deviceInstallPosition: '后场', deviceState: '在线', buildContent: '[{"fileId":"device-1","fileName":"a.jpg"}]',
  } })
  await tap('鲜渔小馆')
  await see('A10')
  await see('在线')
  reply('close/commit', { code: 200, success: true, data: { message: '设备已被占用' } })
  await tap('提交')
  await see('设备已被占用')
  // What was not touched goes back as it came.
  const body = requests('close/commit')[0]!.body
  expect(body).toMatchObject({ merchantType: 0, checkerUserId: 7, floor: 1, floorId: 12 })
  expect(body).not.toHaveProperty('opinion')
  expect(body).not.toHaveProperty('accessPoint')
  reply('close/commit', { code: 200, success: true, data: null })
  await tap('提交')
  await see('操作失败，请稍后重试')
  reply('close/commit', { code: 200, success: true, data: true })
  await tap('提交')
  await see('搜索')
  await see('鲜渔小馆')
  await tap('待办')
  expect((await see('请输入商户名称') as HTMLInputElement).value).toBe('鲜渔')
  expect(requests('get-list').at(-1)!.body).toMatchObject({ businessName: '鲜渔' })
  reply('detailInfo', { code: 200, success: true, data: null })
  await tap('鲜渔小馆')
  await see('没有找到该工单')
  await tap('待领')
  await see('老街火锅')
  reply('close/receive', { code: 200, success: true, data: null })
  await tap('领取', { first: true })
  await see('操作失败，请稍后重试')
})

test('a search that was taken back is over as the list is pulled', async () => {
  await openApp(route, { as: 'manager' })
  await type('请输入商户名称', '鲜渔')
  await tap('搜索')
  await seeNot('一间书店')
  await type('请输入商户名称', '')
  pull()
  await see('一间书店')
})

test('the second tap on the word that uncovers the withdrawal withdraws nothing', async () => {
  await openApp(route, { as: 'manager' })
  await tapTwice('左滑', { first: true })
  expect(requests('close/withdraw')).toEqual([])
  await tap('撤销', { first: true })
  await until(() => requests('close/withdraw').length, 'a tap of its own does')
})
