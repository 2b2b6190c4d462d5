import { expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { dangers } from '@demo/dangers'
import type { DangerSubmission } from '@/api/service/hidden-danger'
import { openPage, pageStack } from '@/runtime'
import { delay, holdFiles, openApp, photo, reply, requests, see, seeNot, tap, until } from '../../../../../../tests/app'
import DangerFilling from './danger-filling-v2.vue'

/** An approval page that shows the report inside itself. */
const host = 'pages/main-platform/module/message/detail'
const report = ref<InstanceType<typeof DangerFilling>>()
const isReadonly = ref(false)
const Host = defineComponent({
  setup: () => () => h('main', { class: 'h-full overflow-auto' }, h(DangerFilling, {
    ref: report, detailsIdFromApprove: dangers[0]!.id, dangerDetailsTypeFromApprove: 'DangerFilling', isApprove: true,
    hideHeader: true, readonly: isReadonly.value,
  })),
})
vi.mock('virtual:built-pages', async original => {
  const { default: pages } = await original<{ default: object }>()
  return { default: {
    ...pages, 'pages/main-platform/module/message/detail': () => Promise.resolve({ default: Host }),
  } }
})

test('an approval page corrects a danger through it and stays open', async () => {
  await openApp('', { as: 'manager' })
  await openPage(host)
  await see('更多信息')
  await seeNot('提交')
  await seeNot('扫码签到')
  expect(report.value!.validateForm()).toMatchObject({ isPass: true })
  expect(await Promise.all([report.value!.confirm(), report.value!.confirm()])).toEqual([true, false])
  expect(requests('updateMainSubRisk')[0]!.body).toMatchObject({
    id: dangers[0]!.id, images: dangers[0]!.images, approvalComment: '妥否，请领导审批',
  })
  expect(pageStack().at(-1)!.route).toBe(host)
})

test('who only reads a danger waits for nothing else', async () => {
  await openApp('', { as: 'manager' })
  isReadonly.value = true
  await openPage(host)
  await see(dangers[0]!.riskDescribe)
  expect(requests().filter(({ path }) => path.includes('/riskFill/')).map(({ path }) => path.split('/').at(-1)))
    .toEqual(['getMainSubDetail'])
  isReadonly.value = false
})

test('a danger found at several places keeps a card for each', async () => {
  await openApp('', { as: 'manager' })
  const place = { ...dangers[0]!, rectifyUser: '1', rectifyUserName: '陈大勇' }
  reply('getMainSubDetail', {
    code: 200, success: true,
    data: { ...place, subList: [place, { ...place, id: '2', addressCode: '2', addressCodeName: '中庭' }] },
  })
  await openPage(host)
  await see('子隐患2')
  await tap('添加子隐患')
  expect(await report.value!.confirm()).toBe(false)
  await see('子隐患信息有缺失，请补充完必填信息后再提交！')
  await tap('删除')
  await seeNot('子隐患3')
  expect(await report.value!.confirm()).toBe(true)
  expect(
    (requests('updateMainSubRisk')[0]!.body as DangerSubmission).subList.map(({ addressCodeName }) => addressCodeName)
  )
    .toEqual([place.addressCodeName, '中庭'])
})

test('what is approved while the danger loads waits for it, and a photo on its way goes with its place', async () => {
  await openApp('', { as: 'manager' })
  const place = { ...dangers[0]!, rectifyUser: '1', rectifyUserName: '陈大勇', images: '' }
  const subList = ['中庭', '库房', '泵房'].map((addressCodeName, at) => ({ ...place, id: `${at}`, addressCodeName }))
  let arrive = delay('getMainSubDetail', { code: 200, success: true, data: { ...place, subList } })
  await openPage(host)
  const isSaved = report.value!.confirm()
  await until(() => requests('getMainSubDetail').length, 'the danger is on its way')
  arrive()
  expect(await isSaved).toBe(true)

  arrive = delay('sysFile/upload')
  holdFiles(await photo('中庭.jpg'))
  await tap('添加图片', { first: true })
  await tap('拍照')
  await until(() => requests('sysFile/upload').length, 'the photo is on its way')
  await tap('删除', { first: true })
  await seeNot('子隐患3')
  arrive()
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(await report.value!.confirm()).toBe(true)
  const sentPhotos = () =>
    (requests('updateMainSubRisk').at(-1)!.body as DangerSubmission).subList.map(({ images }) => images)
  expect(sentPhotos()).toEqual(['', ''])

  // The last place goes on in the form itself.
  arrive = delay('sysFile/upload')
  holdFiles(await photo('泵房.jpg'))
  await tap('添加图片')
  await tap('拍照')
  await until(() => requests('sysFile/upload').length === 2, 'the photo is on its way')
  await tap('删除', { first: true })
  await seeNot('子隐患1')
  arrive()
  await until(() => document.querySelector('button[aria-label="泵房.jpg"] img'), 'the photo has arrived')
  expect(await report.value!.confirm()).toBe(true)
  expect(sentPhotos()).toEqual([expect.stringContaining('泵房.jpg')])
})
