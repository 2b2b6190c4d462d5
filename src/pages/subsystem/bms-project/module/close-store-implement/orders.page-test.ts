import { expect, test } from 'vitest'
import { holdFiles, openApp, photo, reply, requests, see, tap, until } from '../../../../../../tests/app'
import { desk } from '@demo/soon'

const open = (as: string) => openApp('pages/subsystem/bms-project/module/close-store-implement/index', { as })

test('who is not qualified is asked for his proof, which is looked at', { timeout: 30_000 }, async () => {
  desk.seconds = 0.2
  await open('worker')
  await tap('资格认证')
  await tap('提交')
  await see('请选择持有证书！')
  await tap('持有证书:')
  await tap('电工证')
  holdFiles(await photo())
  await tap('添加图片')
  await tap('相册')
  await see('1/6')
  await tap('提交')
  await until(() => requests('save-Implementerx')[0], 'the application')
  expect(requests('save-Implementerx')[0]!.body).not.toHaveProperty('rycTrainSituation')
  await tap('关闭')
  await tap('信息')
  await see('电工证')
})

test('an order is claimed, and names what is missing by its product', async () => {
  await open('manager')
  await tap('待领')
  await tap('领取', { first: true })
  await until(() => requests('close/receive')[0], 'the claim')
  await tap('待办')
  await tap('鲜渔小馆')
  await see('刷新')
  await tap('提交')
  await see('请上传安装照片！')
  await tap('刷新')
  await see('请扫码输入设备ID！')
  reply('detailInfo', { code: 200, success: true, data: {
    id: '1', intentionProject: 19, deviceId: 'A1', merchantType: '0', accessPoint: null,
  } })
  await tap('已办')
  await tap('待办')
  await tap('鲜渔小馆')
  await see('A1')
  await tap('刷新')
  await see('请输入配电箱位置')
})
