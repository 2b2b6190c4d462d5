import { beforeEach, expect, test } from 'vitest'
import { alarms, alarmsAt } from '@demo/fire-alarms'
import { goBack, openPage, pageStack } from '@/runtime'
import { saveMenuAuth } from '@/utils/permissions'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../tests/app'

const list = 'pages/subsystem/iot-facility/fire-alarm/index'
const building = { id: '170001', name: '云澜广场购物中心' }
const alarm = (id: string, more: object = {}) => ({
  id, buildingId: building.id, buildingName: building.name, infoType: '0', fireType: '1', pointCode: `1-${id}`,
  pointDesc: `${id}号点位`, firstTime: '2026-01-05 08:00:00', lastTime: '', ...more,
})
const listIs = (...rows: object[]) =>
  reply('getFireTreatmentWindow', { code: 200, data: { tableData: rows, pageParam: { totalRows: rows.length } } })
const handled = () => requests('pendingInfo').map(({ query }) => query)

beforeEach(() => openApp('', { as: 'manager' }))

test('who may only see what is done has that one tab', async () => {
  await openPage(list, building)
  await see('批量处理')
  saveMenuAuth(['fireCompletedList'])
  await seeNot('待填报')
  await until(() => requests('getFireTreatmentWindow').at(-1)!.query.fireStatus === '2', 'its alarms are asked for')
  expect([find('待处理'), find('批量处理')]).toEqual([undefined, undefined])
})

test.each([null, {}, { tableData: null }])('a reply of %j is an empty list', async data => {
  reply('getFireTreatmentWindow', { code: 200, data })
  await openPage(list, building)
  await see('暂无数据')
})

test('an alarm is confirmed, a warning closed, and the list says how it went', async () => {
  listIs(alarm('1'), alarm('2', { infoType: '6' }))
  await openPage(list, building)
  await see('2号点位')
  for (const [answer, text] of [
    [{ code: 400, message: '火警已被处理' }, '火警已被处理'], [{ code: 400 }, '误报火警处理失败'],
    [{ code: 200, data: null }, '误报火警成功，已处理回路火警1条'], [{ code: 200, data: 3 }, '误报火警成功，已处理回路火警3条'],
  ] as const) {
    reply('pendingInfo', answer)
    await tap('误报火警')
    await tap('确定')
    await see(text)
  }
  expect(handled()[2]).toEqual({ id: '1', fireType: '0' })
  reply('backToNormal', { code: 400 })
  await tap('已正常处理')
  await see('处理失败')
  reply('backToNormal', { code: 200 })
  await tap('已正常处理')
  await see('已正常处理成功')
})

test('an alarm that was confirmed can not be confirmed again while the list loads, nor when that fails', async () => {
  listIs(alarm('1'), alarm('2'))
  await openPage(list, building)
  await see('2号点位')
  reply('pendingInfo', { code: 200, data: 1 })
  breakNetwork('getFireTreatmentWindow')
  await tap('误报火警', { first: true })
  await tap('确定')
  await see('误报火警成功，已处理回路火警1条')
  await see('显示的可能不是最新')
  expect(find('1号点位')!.closest('[inert]')).toBeTruthy()
  listIs(alarm('2'))
  await tap('重新加载')
  await seeNot('1号点位')
  await until(() => !find('2号点位')!.closest('[inert]'), 'the other can be tapped again')
})

test('a batch confirms the fire alarms and leaves the warnings', async () => {
  listIs(alarm('1'), alarm('2', { infoType: '6' }), alarm('3'))
  await openPage(list, building)
  await tap('批量处理')
  await see('已选0条')
  await tap('批量处理')
  await see('暂无选择')
  for (const id of [3, 2, 1]) await tap(`${id}号点位`)
  await tap('批量处理')
  reply('pendingInfo', { code: 500, message: '' })
  await tap('测试火警')
  await tap('确定')
  await see('测试火警处理失败')
  await see('已选3条')
  reply('pendingInfo', { code: 200, data: 9 })
  await tap('批量处理')
  await tap('测试火警')
  await tap('确定')
  await see('处理成功,已处理回路火警2条')
  await seeNot('已选3条')
  expect(handled()).toEqual([{ id: '1,3', fireType: '1' }, { id: '1,3', fireType: '1' }])
})

test('who may not handle alarms is offered none of it', async () => {
  await openApp(list, { as: '13900000000', query: building })
  await see('选择人员')
  expect(['确认火警', '已正常处理', '批量处理'].map(text => find(text))).toEqual([undefined, undefined, undefined])
})

test('three test alarms are filed as one run test, but not together with a false one', async () => {
  await openPage(list, building)
  await tap('待填报')
  await see('去填报')
  const tests = alarmsAt(building.id, '1').filter(({ fireType }) => fireType === '1').slice(0, 3)
  const wrong = alarmsAt(building.id, '1').find(({ fireType }) => fireType === '0')!
  await tap('批量填报')
  for (const { pointDesc } of [...tests, wrong]) await tap(pointDesc)
  await tap('批量填报')
  await see('火警类型不同，请重新选择！')
  await tap(wrong.pointDesc)
  await tap('批量填报')
  await see('跑点测试')

  await tap('提交')
  await see('测试人员不能为空')
  await see('请选择核实人员')
  expect(requests('submitTestFireInfo')).toEqual([])
  await tap('测试单位')
  await tap('华东大区')
  await type('点击输入各级检查人员', '陈大勇')
  await seeNot('测试人员不能为空')
  await type('单店组织人员', '林晓岚')
  await tap('步行街点位')
  await tap('否')
  await tap('核实人员')
  await tap('陈大勇')
  await type('存在问题', '无')
  await tap('提交')
  await see('处理成功')
  const [first] = tests
  expect(requests('submitTestFireInfo').at(-1)!.body).toEqual({
    testUnit: '华东大区', tester: '陈大勇', organizer: '林晓岚', checkUser: '陈大勇', checkerId: '1600000000000000003',
    isWalkingStreet: '0', paths: first!.picList!.map(({ path }) => path).join(','), cause: '无', standardCost: '180秒',
    checkTime: first!.checkTime, typeSubdivision: '1', id: tests.map(({ id }) => id).join(','), isBatch: '1',
  })
  await until(() => pageStack().at(-1)!.query.isFlag === 'true', 'a new list takes the place of the form')
  expect(alarms.filter(({ id }) => tests.some(one => one.id === id)).map(({ handling }) => handling))
    .toEqual(['done', 'done', 'done'])
  await goBack()
  await see('批量填报')
  expect(find('取消'), 'the batch has ended').toBeUndefined()
})
