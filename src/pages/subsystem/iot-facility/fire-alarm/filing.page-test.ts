/*
 * Fills in the forms that file an alarm and checks what stops them, what they send and which pages
 * remain afterwards. Most tests open a form directly with an alarm in its query; two work on the
 * demo data, to see that a filed alarm moves from one list to another. One calls the function that
 * gives a form its first values without opening the app.
 */
import { expect, test } from 'vitest'
import { alarmsAt } from '@demo/fire-alarms'
import { realFires } from '@demo/real-fires'
import { goBack, openPage, pageStack } from '@/runtime'
import {
  breakNetwork, find, holdFiles, openApp, photo, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'
import { startOf } from './filings'

const area = 'pages/subsystem/iot-facility/fire-alarm'
const alarm = {
  id: '7', buildingId: '170001', buildingName: '云澜广场购物中心', fireType: '0', pointCode: '1-01', pointDesc: '中庭',
  firstTime: '2026-01-05 08:00:00', checkUser: '王伟', checkerId: 'w',
}
/**
 * The same alarm after its run has been proved: it brings a run time and two photos, the first
 * with its address in brackets.
 */
const verified = {
  ...alarm, checkTime: '95', picList: [
    { path: '[https://a/1.jpg]', checkType: 0 }, { path: 'https://a/2.jpg', checkType: 1 },
  ],
}
/**
 * A query holds only text, so the alarm goes as JSON and the batch flag as 'true' or 'false'.
 */
const open = (form: string, item: object = alarm, batch = 'false') =>
  openApp(`${area}/${form}`, { as: 'manager', query: { item: JSON.stringify(item), batch } })
/**
 * An empty time gives a photo that doesn't say when it was taken. The wait for its name keeps a
 * following submission from overtaking the photo.
 */
async function addPhoto(taken: string, name = 'a.jpg') {
  holdFiles(await photo(name, undefined, taken))
  await tap('添加图片')
  await tap('从相册选择照片')
  await until(() => find(name), 'the photo is listed')
}

test('the two ways to file a false alarm lead to each other with the same alarms', async () => {
  await open('filling-auto', verified, 'true')
  await see('王伟')
  await tap('人工填报')
  await see('添加图片')
  expect(pageStack().at(-1)!.query).toMatchObject({ batch: 'true', item: JSON.stringify(verified) })
})

test('a filed alarm is gone from the list below, and so is the other form half filled in', async () => {
  await openApp(`${area}/index`, { as: 'manager', query: { id: alarm.buildingId, name: alarm.buildingName } })
  await tap('待填报')
  await see('去填报')
  // The automatic form takes its photos from the alarm, so one is needed that already has some.
  const filed = alarmsAt(alarm.buildingId, '1').find(({ fireType, picList }) => fireType === '0' && picList)!
  await tap(filed.pointDesc)
  await tap('误报原因')
  await tap('吸烟或油烟')
  await tap('人工填报')
  await see('请选择')
  for (const choice of ['误报原因', '吸烟或油烟', '步行街点位', '否', '核实人员', '陈大勇', '提交']) await tap(choice)
  await until(() => pageStack().at(-1)!.query.isFlag === 'true', 'a new list takes the place of the form')
  // Both forms have left the stack, and a new list stands above the one the user came from. Going
  // back then shows that the older list has been refreshed as well.
  expect(pageStack().slice(1).map(({ route }) => route)).toEqual([`${area}/index`, `${area}/index`])
  await goBack()
  await see('去填报')
  await seeNot(filed.pointDesc)
})

test('a form begins with the run that was proved before', () => {
  const plain = ['https://a/1.jpg', 'https://a/2.jpg']
  const paths = verified.picList.map(({ path }) => path)
  expect(startOf('filling-auto', verified)).toMatchObject({ paths: plain, checkTime: '95', checkUser: '王伟' })
  expect(startOf('true-fire', verified)).toMatchObject({ paths, checkTime: '95' })
  // The manual form keeps a run time even without photos, but its user has to choose the checker
  // anew; the run test drops the time, as no photo backs it.
  expect(startOf('filling-man', { ...alarm, checkTime: '95' })).toMatchObject({ checkTime: '95', checkUser: '' })
  expect(startOf('run-test', { ...alarm, checkTime: '95' })).toMatchObject({ paths: [], checkTime: '' })
})

test('a false alarm with photos of his own: only those taken after it count', async () => {
  await open('filling-man', verified, 'true')
  await tap('误报原因')
  expect(document.querySelectorAll('li').length).toBe(6) // one cause has no text
  await tap('吸烟或油烟')
  await tap('步行街点位')
  await tap('否')
  await tap('核实人员')
  await tap('陈大勇')
  // A photo of the same second gives a run time of 0, which is not after the alarm; one without a
  // time can't be measured. Both meet the same message.
  for (const taken of ['2026-01-05 08:00:00', '']) {
    await addPhoto(taken)
    await tap('提交')
    await see('上传照片非报警核实原图')
    await tap('删除')
    // Deleting the uploaded photo empties the run time and doesn't bring back the alarm's own 95
    // seconds, so the next submission stops for want of a time.
    await see('上传照片后自动计算')
    expect(find('未重新上传时')).toBeUndefined()
  }
  await tap('提交')
  await see('跑点用时不能为空')
  expect(requests('commitAttentionManually')).toEqual([])
  await addPhoto('2026-01-05 08:00:01')
  // A refusal from the server leaves the form filled in, and the second try below needs no new
  // input.
  reply('commitAttentionManually', { code: 400, message: '该火警已填报，请勿重复提交' })
  await tap('提交')
  await see('该火警已填报，请勿重复提交')
  reply('commitAttentionManually', { code: 200 })
  await tap('提交')
  await see('处理成功')
  const body = requests('commitAttentionManually').at(-1)!.body as { paths: string }
  expect(body).toMatchObject({
    fireRemark: '吸烟或油烟', checkUser: '陈大勇', isWalkingStreet: '0', id: '7', checkTime: '1', isBatch: '1',
  })
  // Without a comma it is one address: the uploaded photo has replaced the two that came with the
  // alarm.
  expect(body.paths).toMatch(/^http[^,]*previewPublicFile\?fileId=[^,]*$/)
})

test.each([
  ['without a verification the automatic form cannot be filed', 'filling-auto', alarm, '跑点用时不能为空'],
  ['the device test names what the alarm lacks', 'equipment-test', { ...alarm, pointDesc: '' }, '点位描述不能为空'],
  ['the true fire asks for its video', 'true-fire', verified, '请上传视频'],
])('%s', async (_, form, item, text) => {
  await open(form, item)
  await tap('提交')
  await see(text)
  // Each of the three must be stopped on the page, before either of the two filing requests goes
  // out.
  expect([...requests('commitAttentionManually'), ...requests('submitTestFireInfo')]).toEqual([])
})

test('a device test is one tap, and a refusal leaves the page', async () => {
  await open('equipment-test')
  reply('submitTestFireInfo', { code: 400 })
  await tap('提交')
  await see('提交失败')
  reply('submitTestFireInfo', { code: 200 })
  await tap('提交')
  await see('处理成功')
  // toEqual rules out further keys: the point and time shown on the form are not sent. A batch
  // flag of 'false' becomes an empty isBatch.
  expect(requests('submitTestFireInfo').at(-1)!.body).toEqual({ typeSubdivision: '0', id: '7', isBatch: '' })
})

test('a true fire with photo and video: the network breaks, and the second try files it once', async () => {
  await openApp('', { as: 'manager' })
  const fire = alarmsAt(alarm.buildingId, '1').find(({ fireType }) => fireType === '2')!
  Object.assign(fire, { isAnswered: false, checkFireType: '' })
  // JSON drops a key that is undefined, so the form starts without photos. The replaced firstTime
  // makes the run time known: a photo of 08:02:00 is 120 seconds after 08:00:00.
  await openPage(`${area}/true-fire`, { item: JSON.stringify({
    ...fire, firstTime: alarm.firstTime, picList: undefined,
  }) })
  await type('请输入', '后厨起火')
  await addPhoto('2026-01-05 08:02:00')
  holdFiles(new File(['film'], 'fire.mp4', { type: 'video/mp4' }))
  await tap('添加视频')
  await tap('从相册选择视频')
  await see('fire.mp4')
  // A broken connection doesn't tell whether the request arrived. The message says so, and the
  // form stays as it is, video included, for another try.
  breakNetwork('submitTestFireInfo')
  await tap('提交')
  await see('可能已经提交')
  await see('fire.mp4')
  // A handler that answers undefined lets the request through to the demo data, which the checks
  // below find changed.
  reply('submitTestFireInfo', () => undefined)
  await tap('提交')
  await until(() => pageStack().at(-1)!.route === `${area}/index`, 'the list takes its place')
  expect(requests('submitTestFireInfo').at(-1)!.body).toMatchObject({
    cause: '后厨起火', typeSubdivision: '2', checkTime: '120', id: fire.id, isBatch: '',
    videoUrl: expect.stringContaining('fileId=') as string,
  })
  expect(alarmsAt(alarm.buildingId, '2').some(({ id }) => id === fire.id)).toBe(true)
  // Its photos answer it, too, and it is followed as what it is.
  expect(fire).toMatchObject({ isAnswered: true, checkFireType: '2', checkTime: '120' })
  // The id stands there once, although the form was submitted twice.
  expect(realFires[0]!.alarmIds).toEqual([fire.id])
})
