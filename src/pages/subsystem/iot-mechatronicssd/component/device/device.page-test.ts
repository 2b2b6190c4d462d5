import { expect, test, vi } from 'vitest'
import { endedAlarms, sceneOf } from '@demo/machine-alarms'
import { systemNamed } from '@demo/machines'
import { plazas } from '@demo/organisation'
import { goBack, openPage, pageStack, phone, relaunch } from '@/runtime'
import { readToken } from '@/utils'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../../tests/app'
import { shownValue } from '../../common/points'
import { allPointPaths, devicePaths, firstPointPaths, floorDevicesPath, multiCodeOf } from '../../common/systems'
import { figuresOf } from './cards'

const area = 'pages/subsystem/iot-mechatronicssd/component'
const projectId = 'Pj3101010001'
const paths = () => requests('pathApi/post').map(({ body }) => (body as { path: (string | null)[] }).path.join('/'))
const cards = () => [...document.querySelectorAll('article.border')].filter(card => card.checkVisibility())
const tiles = () => [...document.querySelectorAll('li b')].filter(tile => tile.checkVisibility())
  .map(tile => tile.parentElement!.textContent)

test('from a business unit to the second cold source, its parameters, alarms and diagram', async () => {
  const turned = vi.spyOn(phone, 'lockOrientation')
  await openApp('pages/subsystem/iot-mechatronicssd/index/index', { as: 'manager' })
  await tap('机电管理')
  reply('subsystemOverviewModule/listBySoId', ({ query: { soId } }) =>
    (soId!.endsWith('HVAC') ? Promise.reject(new TypeError('Failed to fetch')) : undefined))
  await tap('设备')
  await see('2#冷源系统')
  await see('运行数据未能加载')
  await seeNot('空调机组')
  reply('subsystemOverviewModule/listBySoId', () => undefined)
  await tap('重新加载')
  await see('空调机组')
  await tap('2#冷源系统')
  await until(() => tiles().length === 10, 'the first ten parameters are shown')
  expect(paths().slice(-2)).toEqual(['场景基础/设备/ACCC2/系统类型/运行参数点位', '场景数据/设备/冷源/ACCC2/系统'])
  expect(tiles()[4]).toBe('供冷运行工况')
  expect(tiles()[7]).toBe('--m³/h冷冻水总流量')
  await tap('查看所有实时参数')
  await until(() => tiles().length === 15, 'all are shown')
  await goBack()

  await tap('报警信息')
  await until(() => cards().length, 'its alarms load')
  expect(cards().filter(({ textContent }) => !textContent.startsWith('冷源2-'))).toEqual([])
  expect(requests('realTimeAlarmRecord')[0]!.body).toMatchObject({ ibmsSceneCode: 'lyxt2' })
  await tap('查看历史')
  await until(() => requests('historyAlarmRecord').length, 'its history loads')
  expect(requests('historyAlarmRecord').map(({ body }) => body)).toMatchObject([{ ibmsSceneCode: 'lyxt2' }])
  await goBack(2)

  turned.mockClear()
  await tap('查看系统图')
  await until(() => turned.mock.lastCall?.[0] === 'landscape-primary', 'the screen lies on its side')
  const address = document.querySelector<HTMLIFrameElement>('iframe[title="2#冷源系统"]')!.src
  expect(address).toBe(`${location.origin}/nrvnSystemsPage/#/systemDiagramPreview/?themeMode=light&projectId=${projectId}`
    + `&classCode=ACCC&systemName=${encodeURIComponent('冷源')}&subSystemName=ACCC2&token=Bearer%20${readToken()}`)
  await goBack()
  await until(() => turned.mock.lastCall?.[0] === 'portrait-primary', 'it is upright again')
  await tap('查看系统图')
  await until(() => turned.mock.lastCall?.[0] === 'landscape-primary', 'it lies on its side')
  await relaunch('pages/main-platform/login/index')
  await until(() => turned.mock.lastCall?.[0] === 'portrait-primary', 'nothing else lies on its side')
})

test('a lamp on its floor shows what the search finds', async () => {
  await openApp('pages/subsystem/iot-mechatronicssd/index/index', { as: 'manager' })
  for (const way of ['机电管理', '品质', '公共照明', '设备列表', '云澜广场购物中心/F2']) await tap(way)
  await see('F2中庭公区照明回路')
  expect(requests('pathApi/postPage')[0]!.body).toEqual({
    page: true, pageIndex: 0, pageSize: 200, params: { '所在楼层-id': '170001-F2' },
    path: ['基础对象', '品质', '公共照明', '公区照明回路', '清单'],
  })
  breakNetwork('pathApi/postPage')
  await tap('应急照明回路')
  await see('加载失败，请检查网络后重试')
  await seeNot('F2中庭公区照明回路')
  await tap('公区照明回路')
  reply('pathApi/postPage', () => undefined)
  await tap('重新加载')
  await tap('F2中庭公区照明回路')
  await until(() => tiles().length === 4, 'its values are shown')
  const values = tiles()

  await openPage(`${area}/device/DeviceSearch`, { projectId })
  await see('冷源1-1#离心式冷水机组')
  // The tap on a device ends the typing: it counts all the same.
  const goOn = delay('realTimeAlarmRecordByName')
  await type('请输入设备名', 'F2中庭公区')
  await tap('冷源1-1#离心式冷水机组')
  await until(() => pageStack().at(-1)!.route.endsWith('DeviceDetail'), 'the device opens')
  await goBack()
  goOn()
  await seeNot('冷源1-1#离心式冷水机组')
  await tap('F2中庭公区照明回路')
  await until(() => pageStack().at(-1)!.route.endsWith('DeviceDetail') && tiles().length === 4, 'the device opens')
  expect(tiles()).toEqual(values)
  await see('公共照明')
  await see('云澜广场购物中心')
})

test('the history is narrowed by days, level and subsystem, then by a name', async () => {
  await openApp(`${area}/alarm/AlarmHistory`, { as: 'manager', query: { projectId } })
  await until(() => requests('historyAlarmRecord').length === 1, 'the history loads once')
  const sent = () => requests('historyAlarmRecord').at(-1)!.body as Record<string, unknown>
  expect(sent()).not.toHaveProperty('ibmsSceneCode')
  await tap('筛选')
  await tap('较重')
  await tap('空调末端')
  await tap('确认')
  const wanted = endedAlarms(plazas()[0]!.id).filter(alarm => alarm.level === 2 && sceneOf(alarm).sceneCode === 'ktmd')
  expect(wanted.length).toBeGreaterThan(0)
  await until(() => cards().length === wanted.length, 'only these are left')
  expect(sent()).toMatchObject({ level: 2, ibmsSceneCode: 'ktmd', concern: 0 })
  await tap('筛选')
  await tap('起始时间')
  await tap('确定')
  await tap('确认')
  await until(() => requests('historyAlarmRecord').length === 3, 'the history loads again')
  expect(sent().startTime).toMatch(/^\d{4}\/\d\d\/\d\d 00:00:00$/)
  expect(sent()).not.toHaveProperty('endTime')
  await see('没有符合条件的数据')
  await tap('清除筛选')
  const [first] = await until(() => {
    const names = cards().map(card => card.querySelector('b')!.textContent)
    return names.length > 5 && names
  }, 'all are there again')
  const asked = requests('historyAlarmRecord').length
  await type('请输入设备名', first!)
  await tap('搜索')
  await until(() => cards().length === 1, 'one is left')
  expect(requests('historyAlarmRecord')).toHaveLength(asked)
  await tap(first!)
  await see('已持续时间')
  await see('报警自恢复时间')
})

test('what is not known breaks no page', async () => {
  await openApp('', { as: 'manager' })
  await openPage(`${area}/alarm/AlarmDetail`)
  await see('暂无数据')
  reply('realTimeAlarmRecordDetail', {
    code: 200, success: true, data: { id: '1', objName: '泵', comment: null, state: 2, ibmsSceneCode: 'jsxt3' },
  })
  await openPage(`${area}/alarm/AlarmDetail`, { id: '1' })
  await see('0次')
  await see('自恢复')
  await see('-')
  reply('api/pathApi/post', { code: 200, success: true, data: null })
  for (const page of ['DeviceList', 'DeviceRealtimeData']) {
    await openPage(`${area}/device/${page}`, { projectId, type: 'quality', systemName: '公共照明', systemId: 'SELT' })
    await see('暂无数据')
  }
  const flat = query('device', '1#冷源系统', 'ACCC1')
  const [types, pumps] = [[
    { 名称: '冷却塔', 是否显示: '0' }, { 名称: '水箱', 统计: [{ 名称: '总数', 数量: '0' }] }, { 名称: '冷冻水泵', 是否显示: null },
  ], [{ id: '1', localName: '一号泵', 报警数量: 0, alarm: 2 }]]
  reply('api/pathApi/post', ({ body }) =>
    ({ code: 200, success: true, data: (body as { path: string[] }).path.at(-1) === '清单' ? pumps : types }))
  await openPage(`${area}/device/DeviceList`, flat)
  await see('一号泵')
  expect([find('冷却塔'), find('水箱')]).toEqual([undefined, undefined])
  await see('报警')
})

const query = (type: string, systemName: string, systemId: string) => ({ projectId, type, systemName, systemId })
const device = (more: object) =>
  ({ ...query('device', '', ''), id: 'x', deviceType: 'T', systemType: '', ...more })

test('paths follow the system that they lead to', () => {
  const joined = (found: object) => Object.values(found).map(path => (path as (string | null)[]).join('/'))
  expect(allPointPaths(query('device', '末端', 'HVAC')).values).toEqual(['场景数据', '设备', null, 'HVAC', '系统'])
  expect(joined(firstPointPaths(query('operation', '客流管理', 'WEPM'))))
    .toEqual(['场景基础/运营/客流管理/系统类型/运行参数点位', '基础对象/系统/客流管理/客流统计'])
  expect([
    { systemName: '停车' }, { systemName: '停车管理' }, { systemName: '公共照明', type: 'quality' },
    { systemName: '1#给水系统', systemId: 'WSDW1' }, { systemName: '2#冷源系统', systemType: '设备', type: '' },
  ].map(more => joined(devicePaths(device(more))))).toEqual([
    ['场景基础/设备/停车/设备类型/T/运行参数点位', '基础对象/运营/停车统计/清单/x'],
    ['场景基础/设备/停车/设备类型/T/运行参数点位', '基础对象/设备全部/x'],
    ['场景基础/品质/公共照明/设备类型/T/运行参数点位', '基础对象/品质/公共照明/T/清单/x'],
    ['场景基础/设备/WSDW1/设备类型/T/运行参数点位', '基础对象/设备全部/x'],
    ['场景基础/设备/2#冷源系统/设备类型/T/运行参数点位', '基础对象/设备全部/x'],
  ])
  expect(floorDevicesPath(query('operation', '停车', 'WEGM'), 'F', 'T').join('/'))
    .toBe('场景数据/设备/停车/楼层数据/F/设备类型/T/清单')
  // Every name under which the pages ask for a system leads to it.
  for (const name of ['末端', 'HVAC', '停车统计', '防盗管理', '电梯管理', 'ACCC2', '2#冷源系统']) {
    expect(systemNamed(plazas()[0]!.id, name), name).toBeDefined()
  }
  expect([multiCodeOf('ACCH1'), multiCodeOf('HVAC')]).toEqual(['ACCH', undefined])
})

test('values are read as their parameter says', () => {
  const states = [{ code: '1', name: '运行' }]
  const cases: [object, unknown, string][] = [
    [{ dataSource: states }, 1, '运行'], [{ dataSource: JSON.stringify(states) }, '1', '运行'],
    [{ dataSource: states }, 2, '--'], [{ dataSource: 'not a list' }, 2, '2'],
    [{ dataType: 'DOUBLE' }, 23.456, '23.46'], [{ dataType: 'DOUBLE' }, '7', '7.00'],
    [{ dataType: 'DOUBLE' }, 'off', '--'], [{ dataType: 'DOUBLE' }, null, '--'], [{ dataSource: null }, 0, '0'],
  ]
  for (const [point, value, text] of cases) expect(shownValue(point, value)).toBe(text)
})

test('each kind of card counts in its own way', () => {
  const module = (className: string, classCode = '') => ({ show: 1, className, classCode })
  const type = (名称: string, counts: Record<string, number>) =>
    ({ 名称, 统计: Object.entries(counts).map(([name, 数量]) => ({ 名称: name, 数量 })) })
  const texts = (...args: Parameters<typeof figuresOf>) => figuresOf(...args).map(({ text }) => text)
  expect(texts('', [
    type('泵', { 总数: 10, 离线: 3 }), type('塔', { 总数: 10, 运行: 0 }), type('给水水箱', { 总数: 4, 运行: 1 }),
    type('半球机', { 总数: 10, 离线: 2 }), type('球机', { 总数: 5, 离线: 0 }), type('枪机', { 总数: 3, 离线: 3 }), { 名称: '无' },
  ], [module('泵'), module('塔'), module('给水水箱'), module('摄像机', 'OCAM'), module('无'), module('没有')]))
    .toEqual(['7/10', '0/10', '4/4', '13/18', '0/0', '0/0'])
  expect(texts('配电监控组件', { 清单: [{ localName: 'a', lULoadRate: 61.5 }, { localName: 'b' }] }, []))
    .toEqual(['61.5%', '0%'])
  expect(texts('停车管理组件', { 总数: 12, 车位负载率: 85.5 }, [])).toEqual(['12', '85.50'])
  expect(texts('停车管理组件', { 车位负载率: '85.5%' }, [])).toEqual(['85.5%'])
  expect(texts('客流管理组件', { in: 5 }, [module('进', 'in'), module('出', 'out')])).toEqual(['5', '0'])
  for (const className of ['', '配电监控组件', '门禁管理组件', '停车管理组件']) expect(texts(className, null, [])).toEqual([])
})
