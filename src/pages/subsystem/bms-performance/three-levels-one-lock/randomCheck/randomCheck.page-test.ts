import { beforeEach, expect, test } from 'vitest'
import { merchants } from '@demo/places'
import { newTask, tasks, tasksOf } from '@demo/store-closing'
import { events, openPage, pageStack } from '@/runtime'
import { simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import {
  delay, holdFiles, openApp, photo, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../../tests/app'
import { claim, closingPages, shopTask } from '../../../../../../tests/store-closing'

const page = `${closingPages}/randomCheck/index`
const route = () => pageStack().at(-1)!.route
const isChecking = () => until(() => route() === `${closingPages}/shop-detail/index`, 'the check is open')
const merchantOf = (shop: string) => merchants.find(({ merchantName }) => merchantName === shop)!
let group: ReturnType<typeof claim>

useSimulatedPhone()
beforeEach(async () => {
  await openApp('', { as: 'worker' })
  group = claim('随机')
  holdFiles(await photo())
  await openPage(page, { params: JSON.stringify({ groupId: group.groupId, piazzaName: '云澜广场', finishedPoint: 0 }) })
})

test('shops are added by photo and by code, checked, and the whole is submitted', async () => {
  await see('请点击右下角"+"号，签到后执行抽查任务。')
  tasks.push(newTask(group.groupId, merchantOf('一间书店')))
  // A row may name another group and plaza: the page's own count.
  const { id: merchantId, merchantName } = merchantOf('青禾童装')
  const row = { id: '1', groupId: '2', piazza: '3', listCount: 4, merchantId, merchantName }
  reply('queryRecentTask', { code: 200, success: true, data: { list: [row], total: 1, floorNameList: [] } })
  await tap('添加抽查任务')
  await tap('青禾童装')
  reply('queryRecentTask', () => undefined)
  await tap('拍照手动添加任务')
  await tap('提交表单')
  await see('请拍摄签到照片')
  await tap('添加图片')
  await see('上传成功')
  await tap('提交表单')
  await isChecking()
  history.back()
  await until(() => route() === page, 'the suggestions are back')
  expect(requests('randomSignInTask').at(-1)!.body).toEqual({
    type: '1', groupId: group.groupId, fileUrl: expect.stringMatching(
      /\/storeCloseTask\/\d{8}\/virora\d+\.jpg$/
    ) as string,
    merchantId: merchantOf('青禾童装').id, piazza: group.plazaId, listCount: 0,
  })
  await tap('关闭')
  await tap('提交任务')
  await see('至少抽查3家商户后才能提交任务')

  // Checked at random some days ago: the user is asked twice, before and after the sign-in.
  await tap('添加抽查任务')
  await type('请输入商户名或铺位号进行搜索', '鲜渔')
  await tap('搜索')
  await tap('鲜渔小馆')
  await see('抽查，请确认是否再次检查')
  await tap('确认')
  simulated.code = { text: merchantOf('鲜渔小馆').code, format: 'qr_code' }
  await tap('扫描二维码添加任务')
  await see('该商户一周内已抽查过')
  await tap('确认')
  await isChecking()
  expect(pageStack().at(-1)!.query).toEqual({ id: shopTask('鲜渔小馆', '随机').taskId })
  history.back()
  await until(() => route() === page, 'the suggestions are back')
  await tap('关闭')
  // The last shop's list is still on its way.
  let go = () => {}
  const later = new Promise<undefined>(resolve => (go = () => resolve(undefined)))
  reply('queryRandomTaskListByGroup', () => later as never)
  await openPage(`${closingPages}/help/index`)
  history.back()
  await until(() => route() === page, 'the group is back')
  await tap('提交任务')
  expect(requests('submitRandomTask')).toEqual([])
  go()
  await see('还有3家商户未完成闭店检查')
  tasksOf(group.groupId).forEach(task => (task.state = '1'))
  let isTold = false
  events.once('refreshPageDeal', () => (isTold = true))
  await tap('提交任务')
  await until(() => route() !== page, 'the page has closed')
  expect(isTold).toBe(true)
})

test('what counts the shops waits for them', async () => {
  const group = claim('随机')
  let answer = delay('queryRandomTaskListByGroup')
  await openPage(page, { params: JSON.stringify({ groupId: group.groupId }) })
  await tap('添加抽查任务')
  await see('加载中...')
  expect(requests('queryRecentTask')).toEqual([])
  answer()
  await see('一间书店')

  tasks.push(newTask(group.groupId, merchantOf('一间书店')))
  answer = delay('queryRandomTaskListByGroup')
  await openPage(`${closingPages}/help/index`)
  history.back()
  await until(() => route() === page, 'the group is back')
  await tap('青禾童装')
  simulated.code = { text: 'x', format: 'qr_code' }
  await tap('扫描二维码添加任务')
  await see('加载中...')
  answer()
  await until(() => requests('randomSignInTask').length, 'the sign-in is sent')
  expect(requests('randomSignInTask')[0]!.body).toMatchObject({ listCount: 1 })
})

test('suggestions come by light and floor; an answer to a code that names no task opens no check', async () => {
  const last = () => requests('queryRecentTask').at(-1)!.body
  await tap('添加抽查任务')
  await see('一间书店')
  await tap('筛选')
  await tap('绿灯')
  await tap('F2')
  await tap('关闭')
  // The floor stays as tapped, the light as it was.
  await tap('搜索')
  await seeNot('一间书店')
  expect(last()).toEqual({
    piazza: group.plazaId, pageNumber: 1, pageSize: 15, lightStatus: '', floorName: 'F2', merchantName: '',
  })
  for (const msg of ['', '该商户暂不参与抽查']) {
    reply('randomSignInTask', { code: 200, success: true, data: msg && { msg } })
    await tap('青禾童装')
    simulated.code = { text: 'x', format: 'qr_code' }
    const loads = requests('queryRandomTaskListByGroup').length
    await tap('扫描二维码添加任务')
    if (msg) {
      await see(msg)
      await tap('确认')
    }
    await until(() => requests('queryRandomTaskListByGroup').length >= loads + 2, 'the group has loaded anew')
    expect(route()).toBe(page)
  }
})
