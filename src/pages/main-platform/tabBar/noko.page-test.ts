import { afterEach, expect, test, vi } from 'vitest'
import { pageStack, relaunch, storage, tabBar } from '@/runtime'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../tests/app'

const noko = 'pages/main-platform/tabBar/noko'
const outsider = { as: '13900000000' }
const codesAre = (...codes: string[]) => reply('getMenuByCurrUser', { code: 200, success: true, data: codes })
afterEach(() => void vi.restoreAllMocks())

test('tiles count what waits and follow the rights, also when these arrive late', async () => {
  await openApp('', outsider)
  await see('云澜广场购物中心')
  await see('待处理14')
  expect(find('水泵监测')!.parentElement!.textContent.replace(/\s/g, '')).toBe('水泵监测待处理12')
  expect(find('商户管理')!.parentElement!.textContent).toBe('商户管理')
  expect(tabBar.map(({ visible }) => visible)).toEqual([false, true, true, false, true])

  storage.remove('COMMON_AUTH')
  breakNetwork('getMenuByCurrUser')
  await relaunch(noko)
  await see('加载失败，请检查网络后重试')
  codesAre('building')
  reply('appFistPageStatistic', { code: 500, message: '统计服务不可用', data: null })
  await tap('重新加载')
  await see('建筑信息')
  await see('故障管理')
  expect(find('火警管理') ?? find('待处理')).toBeUndefined()
})

const alarmCodes = ['firePendingList', 'firePendingFillingList', 'fireCompletedList']
test.each([
  ['one building is opened at once', ['云澜'], alarmCodes, '火警管理', 'fire-alarm/index', 1],
  ['several are listed first', ['云澜', '星汇'], alarmCodes, '火警管理', 'building-screening/building-screening', 0],
  [
    'who only sends photos goes to the requests for them', ['云澜', '星汇'], ['fireCompletedList', 'fireRunFeedbackList'],
    '火警管理', 'fire-alarm/run-some', 0,
  ],
  ['but not without a building', [], ['fireRunFeedbackList'], '火警管理', 'building-screening/building-screening', 0],
  ['a page of its own gets the building', ['云澜'], ['merchantClose'], '商户管理', 'merchant-manage/index', 1],
  ['the building is left for a page that reads it', ['云澜'], ['buildinglinkageList'], '联动信息', 'linkage-info/linkage', 1],
])('%s', async (_, names, codes, tile, page, singleMan) => {
  await openApp('', outsider)
  // A page that is not there yet is named in the log.
  const log = vi.spyOn(console, 'error').mockReturnValue(undefined)
  const tableData = names.map((buildingName, index) => ({ buildingId: `b${index}`, buildingName }))
  codesAre(...codes)
  reply('appFistPageBuildingList', { code: 200, data: { tableData, pageParam: { totalRows: names.length } } })
  storage.remove('COMMON_AUTH')
  const asked = requests('appFistPageBuildingList').length
  await relaunch(noko)
  await until(() => requests('appFistPageBuildingList').length > asked, 'the buildings are asked for')
  if (names.length === 1) await see(names[0]!)
  await seeNot('待处理0')
  await tap(tile)
  const went =
    await until(
      () => (pageStack().length > 1 ? pageStack().at(-1)!.route : (log.mock.calls.at(-1)?.[1] as string)),
      'a page is opened',
    )
  expect([went, storage.get('singleMan')]).toEqual([`pages/subsystem/iot-facility/${page}`, singleMan])
  if (tile === '联动信息') expect(storage.get('linkInfo')).toEqual(tableData[0])
})

test("a member of the group's staff who gets here changes nothing", async () => {
  await openApp('', { as: 'manager' })
  await see('安全微课堂')
  const shown = tabBar.map(({ visible }) => visible)
  const before = requests('saveUserDevice').length
  await relaunch(noko)
  await see('林晓岚')
  expect([tabBar.map(({ visible }) => visible), requests('saveUserDevice').length]).toEqual([shown, before])
})
