import dayjs from 'dayjs'
import { beforeEach, expect, test, vi } from 'vitest'
import { dangers } from '@demo/dangers'
import { hoursOf } from '@demo/opening-hours'
import { accounts } from '@demo/people'
import { desk } from '@demo/soon'
import { groupById } from '@demo/store-closing'
import { openTasksOf } from '@demo/workflow'
import type { CheckSubmission } from '@/api/service/store-close-check'
import { events, openPage, pageStack, relaunch, storage } from '@/runtime'
import {
  find, holdFiles, openApp, photo, reply, requests, see, tap, type, until,
} from '../../../../../../tests/app'
import { claim, closingPages, shopTask } from '../../../../../../tests/store-closing'

const page = `${closingPages}/shop-detail/index`
const open = (shop: string) => {
  const { taskId, flowType } = shopTask(shop)
  return openPage(page, { id: taskId, isSecondClose: flowType })
}
const sent = () => requests('submitItemTask').at(-1)?.body as CheckSubmission
const resultOf = (name: string) => sent().optionList.find(({ controlItemsName }) => controlItemsName === name)!
const isClosed = () => until(() => pageStack().at(-1)!.route !== page, 'the page has closed')
/** Unfolds an item, judges it and takes photos of it. */
async function judge(item: string, choice: string, photos = 0) {
  await tap(item)
  if (choice) await tap(choice)
  for (let number = 0; number < photos; number++) {
    const before = document.querySelectorAll('[aria-label="删除"]').length
    await tap('添加图片')
    await until(() => document.querySelectorAll('[aria-label="删除"]').length > before, 'the photo is there')
  }
  await tap(item)
}

beforeEach(async () => {
  await openApp('', { as: 'worker' })
  claim('一层、二层')
  holdFiles(await photo())
})

test('an abnormal point is reported, and its item comes back unfolded with the reason', async () => {
  await open('青禾童装')
  const worker = accounts.find(({ account }) => account === 'worker')!
  // Shortly after midnight the closing is still yesterday's.
  await see(hoursOf(worker.unitId, groupById(shopTask('青禾童装').groupId)!.begin).storeCloseTime)
  await tap('提交任务')
  await see('低压配电箱 请选择正常或异常')

  await tap('用电设备')
  reply('getOrgManageByUser', { code: 200, success: true, data: [] })
  await tap('异常')
  await see('获取用户所属机构失败')
  reply('getOrgManageByUser', () => undefined)
  await tap('重新加载')
  await tap('保存')
  await see('请选择责任部门')
  await tap('责任部门:')
  await tap('云澜广场')
  await tap('工程部')
  await tap('确定')
  await tap('责任人员:')
  await tap('陈大勇')
  await tap('整改期限:')
  const lastDay = dayjs().add(31, 'day')
  await tap(String(lastDay.date()))
  await tap('确定')
  await tap('添加图片')
  await see('上传成功')
  await type('请输入问题描述', '收银台插排未断电')
  await tap('保存')
  await until(() => pageStack().at(-1)!.route === page, 'the check is back')
  const { files, lastDate, ...point } = requests('saveRiskPoint')[0]!.body as Record<string, string>
  expect(point).toMatchObject({ taskControlItemsName: '用电设备', dutyDepName: '工程部', dutyPersonName: '陈大勇' })
  expect(lastDate).toBe(`${lastDay.format('YYYY-MM-DD')} 23:59:59`)
  expect(JSON.parse(files!)).toEqual([
    {
      size: expect.any(Number) as number, fileId: expect.any(String) as string, fileName: 'photo.jpg', isAbnormal: true,
    },
  ])
  await see('收银台插排未断电')
  await see('照片')
  // Whoever answers for it finds it among his tasks.
  expect(dangers[0]).toMatchObject({
    riskDescribe: '收银台插排未断电', merchantName: '青禾童装', rectifyUserName: '陈大勇', rectifyDeadlineTime: lastDate,
    images: files,
  })
  expect(openTasksOf(worker).map(({ instId }) => instId)).toContain(dangers[0]!.instId)
})

test('a shop is checked, and its photos go along with those of an abnormal point', async () => {
  const { merchantId, risks } = shopTask('青禾童装')
  risks[`${merchantId}0`] = { reason: '照明回路未断开', files: JSON.stringify([{ fileId: '77', fileName: 'risk.jpg' }]) }
  await open('青禾童装')
  await judge('低压配电箱', '', 1)
  const listReloads = vi.fn()
  events.once('refreshDetailList', listReloads)
  await tap('提交任务')
  await isClosed()
  expect(listReloads).toHaveBeenCalled()
  expect(sent()).toMatchObject({ audit: 'AGREE', taskId: shopTask('青禾童装').taskId })
  expect(sent().firstPhotoTime).toMatch(/^\d{4}-\d\d-\d\d \d\d:/)
  expect(resultOf('低压配电箱')).toMatchObject({ isException: '1', exceptionReason: '照明回路未断开', isExists: '1' })
  expect(resultOf('低压配电箱').fileUrl).toMatch(/^[^&]+fileId=77&.*&&[^&]+x-image-process=[^&]+$/)
  expect(JSON.parse((requests('errorRecord')[0]!.body as { message: string }).message)).toEqual(sent())
  expect([storage.get('threeLevelsOneLockDetail'), storage.get('first_photo_time')]).toEqual([[], ''])
})

test('without a network nothing is sent and nothing is lost, not even by a restart', async () => {
  await open('悦动健身')
  await judge('低压配电箱', '正常', 2)
  await judge('用电设备', '正常')
  reply('/obs', () => Promise.reject(new TypeError('Failed to fetch')))
  await tap('提交任务')
  await see('图片整体上传失败')
  expect(requests('submitItemTask')).toEqual([])

  await relaunch('pages/main-platform/tabBar/main')
  await open('悦动健身')
  reply('/obs', () => undefined)
  await tap('提交任务')
  await isClosed()
  expect(resultOf('低压配电箱').fileUrl.split('&&')).toHaveLength(2)
  expect(requests('/obs').filter(({ method }) => method === 'POST')).toHaveLength(4)
})

test('a merchant\'s own check is returned, comes back better and is approved', async () => {
  desk.seconds = 0
  shopTask('青禾童装').merchantState = '5'
  await open('青禾童装')
  await see('异常情况')
  await tap('低压配电箱')
  await see('商户自检')
  await tap('异常')
  await tap('退回任务')
  await see('低压配电箱 请填写异常原因')
  await type('请填写异常原因', '照明回路未断开')
  await tap('退回任务')
  await isClosed()
  expect([sent().audit, sent().firstPhotoTime, resultOf('低压配电箱').fileUrl]).toEqual(['RETURN', '', ''])

  await open('青禾童装')
  await see('退回任务') // what he had found is still there
  await tap('低压配电箱')
  await see('需拍摄不少于2张照片')
  await tap('低压配电箱')
  await judge('低压配电箱', '正常', 1)
  await tap('审核通过')
  await see('低压配电箱，按检查要求需拍摄不少于2张照片！')
  await judge('低压配电箱', '', 1)
  await tap('审核通过')
  await isClosed()
  expect([sent().audit, shopTask('青禾童装').state]).toEqual(['AGREE', '1'])
  expect(resultOf('低压配电箱')).toMatchObject({ isException: '0', exceptionReason: '' })
})

test('where the merchant does nothing, a report lets the checker do the check himself', async () => {
  reply('checkMerchantTask', new Response('', { status: 500 }))
  await open('一间书店')
  await see('重新加载')
  reply('checkMerchantTask', () => undefined)
  await tap('重新加载')
  await see('注意：商户还未提交闭店任务')
  await tap('知道了')
  await tap('异常情况')
  await tap('提交')
  await see('请选择异常原因')
  await tap('异常原因')
  await tap('商户未执行闭店任务')
  await tap('提交')
  await see('提交任务')
  expect(requests('abnormalReportMerchantTask')[0]!.body)
    .toEqual({ taskId: shopTask('一间书店').taskId, exceptionReason: '4', exceptionDescription: '' })
})

test('random photos stay the same after a restart; a returned check keeps its photos and takes a new one', async () => {
  const asked = () => document.querySelectorAll('[aria-label="需拍照"]').length
  const names = () => [...document.querySelectorAll('[aria-label="需拍照"]')].map(icon => icon.parentElement!.textContent)
  await open('山野户外')
  await see('红灯商户:')
  await until(asked, 'photos are asked for')
  expect(asked()).toBe(1)
  const before = names()
  await relaunch('pages/main-platform/tabBar/main')
  await open('山野户外')
  await until(asked, 'photos are asked for')
  expect(names()).toEqual(before)

  await open('云栖茶饮')
  await judge('用电设备', '', 1)
  await judge('可燃物', '无此设备')
  await relaunch('pages/main-platform/tabBar/main')
  await open('云栖茶饮')
  await tap('提交任务')
  await isClosed()
  const links = resultOf('用电设备').fileUrl.split('&&')
  expect(links.map(link => link.includes('/obs/'))).toEqual([false, false, true])
  expect(resultOf('可燃物')).toMatchObject({ isExists: '0', isException: '0' })
})

test('a shop that still has power: the devices are asked again, and the same action follows by itself', async () => {
  Object.assign(shopTask('老街火锅'), { state: '2', results: shopTask('云栖茶饮').results })
  await open('老街火锅')
  await judge('用电设备', '', 1)
  await tap('提交任务')
  await see('老街火锅1AL1配电箱尚未断电')
  const uploads = requests('/obs').length
  await tap('刷新')
  await see('正在更新设备状态')
  await tap('可燃物') // only looked at
  await until(() => pageStack().at(-1)!.route !== page, 'it is accepted', 8000)
  expect([sent().audit, requests('/obs').length]).toEqual(['AGREE', uploads])
})

test('who goes on before the devices have answered submits nothing', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  try {
    reply('checkMerchantTask', { code: 200, success: true, data: {
      merchantId: '1', merchantName: '小店', merchantLightStatus: '3', taskStatus: '3', isApproval: '0', detailList: null,
    } })
    reply('checkCloseStore', { code: 200, success: true, data: { closeStoreBStatus: 1, closeStoreBDesc: '空调' } })
    await open('老街火锅')
    const submitAnd = async (goOn: () => unknown) => {
      await tap('提交任务')
      await see('空调存在非24小时设备未断电')
      await tap('刷新')
      await see('正在更新设备状态')
      await goOn()
      await isClosed()
      await vi.advanceTimersByTimeAsync(6000)
      expect(find('空调')).toBeUndefined()
    }
    await submitAnd(() => openPage(`${closingPages}/abnormal-report/index`, { id: '1' }))
    history.back()
    await submitAnd(() => history.back())
    expect(requests('checkCloseStore')).toHaveLength(2)
  } finally {
    vi.useRealTimers()
  }
})

test('what the user does to a check while its devices answer is not sent half done', async () => {
  Object.assign(shopTask('老街火锅'), { state: '2', results: shopTask('云栖茶饮').results })
  await open('老街火锅')
  await judge('用电设备', '', 1)
  await tap('提交任务')
  await see('老街火锅1AL1配电箱尚未断电')
  await tap('刷新')
  await see('正在更新设备状态')
  await judge('可燃物', '无此设备')
  await see('检查内容有改动，请重新提交')
  expect(requests('submitItemTask')).toEqual([])
})
