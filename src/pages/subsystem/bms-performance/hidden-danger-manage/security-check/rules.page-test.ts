import { beforeEach, expect, test, vi } from 'vitest'
import { breakNetwork, find, openApp, photo, reply, requests, see, until } from '../../../../../../tests/app'
import { useCrossSysView } from '@/hooks/useCrossSysView'
import { keepFile, pageStack, readFile, storage } from '@/runtime'
import { placeFrom } from './check-place'
import { markOf } from './content-marks'
import { dangerRecord } from './danger-record'
import { isComplete } from './position-tile.vue'
import { queueFiles, queueKey } from './upload-queue'

beforeEach(() => openApp('', { as: 'worker' }))

test('a content is done at a position once, by the coverage of the check and of the floor', () => {
  const records = JSON.stringify([{ location: 'F1/中庭', useId: '9', useName: '别人', time: '' }])
  const half = { checkScope: '半覆盖检查楼层' }
  const cases: [given: object, place: object, checkProcess: string][] = [
    [{ checkProcess: '', checkNum: 12 }, {}, '1/12'], [{ checkProcess: '3/12' }, {}, '4/12'],
    [{ checkProcess: 'x/12', checkLocationRecords: 'no list' }, {}, '1/12'],
    [{ checkProcess: '3/12', checkLocationRecords: records }, {}, '3/12'],
    [{ checkProcess: '3/12', ...half }, {}, '4/12'], [{ checkProcess: '3/12' }, { isNotGeneralCheck: '1' }, '4/12'],
    [{ checkProcess: '3/12', ...half }, { isNotGeneralCheck: '1' }, '3/12'],
    [{ checkProcess: '3/12', ...half }, { isNotGeneralCheck: '1', floorCheckType: '1' }, '4/12'],
    [{ checkProcess: '3/12' }, { isNotGeneralCheck: '2' }, '3/12'],
  ]
  for (const [given, place, checkProcess] of cases) {
    const mark = markOf({ id: '1', checkItem: '', ...given }, placeFrom({ name: 'F1/中庭', ...place }))
    expect([given, place, mark.checkProcess]).toEqual([given, place, checkProcess])
    expect(JSON.parse(mark.checkLocationRecords)).toEqual([
      { location: 'F1/中庭', useId: '1600000000000000003', useName: '陈大勇(worker)', time: expect.any(String) },
    ])
  }
})

test('a position type is complete when all of it is done, and never when there is nothing to do', () => {
  expect(['0/0', '3/3', '4/3', '2/3', '', 'x'].map(checkProcess => isComplete({ checkProcess })))
    .toEqual([false, true, true, false, false, false])
})

test('new photos join those that the store check has stored; without new ones nothing waits', async () => {
  const key = queueKey('1', '2')
  const stored = { fileId: '8', fileName: '店铺.jpg' }
  expect(dangerRecord({ riskTail: 'YH1' } as never, { description: '', photos: [stored, { path: '/files/1' }] }))
    .toMatchObject({ riskNo: 'YH1', riskImages: JSON.stringify([stored]) })
  const entry = { id: '5', type: 'submit', locationName: '', selectCheckItem: '' } as const
  queueFiles(key, entry, [stored])
  expect(storage.get(key)).toBe('')

  reply('safetyCheckPlanDanger/save', { code: 200, success: true, data: { id: '5' } })
  const [path, gone] = [await keepFile(await photo('新.jpg')), '/files/gone.jpg']
  queueFiles(key, entry, [stored, { path, type: 'image/jpeg' }, { path: gone }])
  await until(() => requests('safetyCheckPlanDanger/save').length, 'they are attached')
  const { id, riskImages } = requests('safetyCheckPlanDanger/save')[0]!.body as { id: string; riskImages: string }
  expect([id, (JSON.parse(riskImages) as { fileName: string }[]).map(({ fileName }) => fileName)])
    .toEqual(['5', ['店铺.jpg', '新.jpg']])
  await until(async () => !(await readFile(path)), 'the phone needs no copy any more')
  expect(localStorage.getItem(key)).toBeNull()
})

test('what fails is tried again after a pause, and an uploaded file is not uploaded twice', async () => {
  const key = queueKey('1', '3')
  breakNetwork('safetyCheckPlanDanger/saveOtherItem')
  const path = await keepFile(await photo())
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  try {
    const tries = () => requests('saveOtherItem').length
    const settled = async () => {
      for (let turn = 0; turn < 40; turn++) await fetch(location.href).then(() => vi.advanceTimersByTimeAsync(0))
      return tries()
    }
    queueFiles(key, { id: '6', type: 'submitOther', locationName: '', selectCheckItem: '' }, [{ path }])
    expect(await settled()).toBe(1)
    await vi.advanceTimersByTimeAsync(4900)
    expect(await settled()).toBe(1)
    await vi.advanceTimersByTimeAsync(200)
    expect(await settled()).toBe(2)
    await vi.advanceTimersByTimeAsync(5100)
    expect(await settled()).toBe(2)
    reply('saveOtherItem', { code: 200, success: true, data: { id: '6' } })
    await vi.advanceTimersByTimeAsync(5000)
    expect(await settled()).toBe(3)
  } finally {
    vi.useRealTimers()
  }
  expect(requests('sysFile/upload').length).toBe(1)
  expect(storage.get(key)).toBe('')
})

test('a page whose route the server keeps opens by its code, with its parameters as they are', async () => {
  const { openCrossSysPage } = useCrossSysView()
  await until(() => storage.get('NVY_CROSS_SYS_MENU'), 'the home tab has stored its own')
  await openCrossSysPage('unknown')
  expect(pageStack().length).toBe(1)
  const list = 'pages/main-platform/module/message/list'
  storage.set('NVY_CROSS_SYS_MENU', [
    { pageCode: 'a', pageUrl: `/${list}?from=menu`, pageName: '消息' },
    { pageCode: 'a', pageUrl: '/other', pageName: '' },
    { pageCode: 'gone', pageUrl: '/pages/gone', pageName: '旧版' },
  ])
  const params = JSON.stringify({ name: '100%&鲜=渔' })
  await Promise.all([openCrossSysPage('a', { params }), openCrossSysPage('a', { params })])
  expect(pageStack().slice(1)).toEqual([{ route: list, query: { from: 'menu', params } }])
  expect(find('打开消息页面发生了错误')).toBeUndefined()
  await openCrossSysPage('gone')
  await see('打开旧版页面发生了错误')
})
