/*
 * Opens the pages that show one alarm, and the one that picks people, as a signed-in user would,
 * and checks the texts, images, requests and page stack that follow. The sample alarm reaches a
 * detail page through storage or through a scripted list reply, and has to be there before the
 * page opens. The tests only read the shared sample, so none depends on what another did. The
 * people page gets its teams from a scripted reply instead.
 */
import { expect, test } from 'vitest'
import { openPage, pageStack, storage } from '@/runtime'
import { find, openApp, reply, requests, see, tap, until } from '../../../../../tests/app'

const area = 'pages/subsystem/iot-facility/fire-alarm'
/**
 * The building name has 10 characters and the point description 14, just long enough to be cut:
 * the pages are expected to keep 9 and 13 of them before the dots. The first photo address stands
 * in brackets and the second is empty.
 */
const alarm = {
  id: '7', buildingId: '1', buildingName: '一二三四五六七八九十', pointCode: '1-01', pointDesc: '一二三四五六七八九十一二三四',
  firstTime: '2026-01-05 08:00:00', lastTime: '', deviceName: '烟感7', devTypeName: '烟感', checkTime: '95', fireType: '3',
  checkFireType: '', checkUser: '王伟', checkUserPost: '工程主管', executor: '消控室', fireTypeVal: '误报火警',
  picList: [{ path: '[https://a.example/1.jpg]', checkType: 0 }, { path: '', checkType: 1 }],
}
/**
 * Decoding makes a bracket visible even where the address holds it as %5B; the filter leaves out
 * other images of the page.
 */
const photos = () =>
  [...document.querySelectorAll('img')].map(({ src }) => decodeURI(src)).filter(src => src.includes('1.jpg'))

test.each([
  ['pending-detail', 'fireDeatil', {}, ['待处理火警', '确认火警', '烟感7'], true],
  ['complete-detail', 'fireDeatil', {}, ['处理单位-消控室', '误报火警', '烟感', '跑点用时：95秒'], false],
  [
    'run-some-detail', 'fireRunSome', { id: '7', toType: 1, buildingId: '1' }, ['已反馈火警', '确认火警', '烟感7', '跑点用时：95秒'],
    false,
  ],
])('%s shows the alarm in its own words', async (page, key, query, texts, keepsBrackets) => {
  await openApp('', { as: 'manager' })
  storage.set(key, alarm)
  await openPage(`${area}/${page}`, query)
  for (const text of [...texts, '一二三四五六七八九...', '[1-01]一二三四五六七八九十一二三...', '工程主管-王伟', '设备图片']) await see(text)
  // Comparing with a list of one also proves that the photo is shown exactly once. Only the
  // pending page is expected to show its address as recorded, brackets included.
  expect(photos().map(src => src.includes('['))).toEqual([keepsBrackets])
})

test('what is not known of an alarm may come as null', async () => {
  // infoType is added first so that it, too, is among the keys set to null; id and fireType are
  // taken out and stay known.
  const { id, fireType, ...others } = { ...alarm, infoType: '0' }
  const unknown = Object.fromEntries(Object.keys(others).map(key => [key, null]))
  await openApp('', { as: 'manager' })
  reply('getFireTreatmentWindow', {
    code: 200,
    data: { tableData: [{ ...unknown, id, fireType, buildingName: '云澜广场' }], pageParam: { totalRows: 1 } },
  })
  await openPage(`${area}/index`)
  await tap('已完成')
  await tap('云澜广场')
  await see('处理单位')
})

test('an alarm that waits for photos leads to them; its own never show', async () => {
  await openApp('', { as: 'manager' })
  storage.set('fireRunSome', alarm)
  await openPage(`${area}/run-some-detail`, { id: '7', toType: 0, buildingId: '1' })
  await see('消控室值班-消控室')
  expect(photos()).toEqual([])
  await tap('立即处理')
  await tap('照片选取')
  await see('是否照片选取')
  await tap('确定')
  await see('火警核实反馈')
  // The whole stored alarm travels as JSON, brackets and empty fields included, and toEqual allows
  // no further key in the query.
  expect(pageStack().at(-1)!.query).toEqual({
    id: '7', type: '2', name: alarm.buildingName, buildingId: '1', item: JSON.stringify(alarm),
  })
})

test('a refused confirmation leaves the detail open; without the right there is no button', async () => {
  await openApp('', { as: 'manager' })
  storage.set('fireDeatil', alarm)
  await openPage(`${area}/pending-detail`)
  reply('pendingInfo', { code: 400, message: '火警已被处理' })
  await tap('立即处理')
  await tap('测试火警')
  await tap('确定')
  await see('提交失败')
  expect(requests('pendingInfo').at(-1)!.query).toEqual({ id: '7', fireType: '1' })
  expect(pageStack().at(-1)!.route).toBe(`${area}/pending-detail`)
  // The second user lacks the right. The title is awaited first, since a missing button proves
  // nothing on a page that has not been drawn yet.
  await openApp(`${area}/pending-detail`, { as: '13900000000' })
  await see('报警详情')
  expect(find('立即处理')).toBeUndefined()
})

test('people are ticked in each of their teams, and called where the page is opened for it', async () => {
  // The same person belongs to two teams on purpose: ticking him in one must leave the other's
  // count at 0. His missing number leads to the last message.
  const users = [{ userId: '1', userName: '王伟', position: '主管', mobile: null }]
  const teams = {
    sgList: [{ teamName: '安全部', users }, { teamName: '空', users: null }], wbList: [{ teamName: '维保公司', users }],
  }
  await openApp('', { as: 'manager' })
  reply('findSgTeamInfoById', { code: 200, success: true, data: teams })
  await openPage(`${area}/select-person`, { buildingId: '9', phone: '1' })
  await see('共0人，已选择0人')
  await tap('完成')
  await see('请选择人员')
  await tap('维保公司')
  await tap('选择王伟')
  await until(() => find('维保公司')!.closest('.van-cell')!.textContent.includes('已选择1人'), 'its team counts him')
  expect(find('安全部')!.closest('.van-cell')!.textContent).toContain('已选择0人')
  await tap('王伟-主管')
  await tap('拨打电话')
  await see('无号码')
})
