import { expect, test, vi } from 'vitest'
import { buildings } from '@demo/buildings'
import { alarmFigures, buildingsIn } from '@demo/fire-figures'
import { busyTexts, type Camera, goBack, openPage, pageStack, phone, storage } from '@/runtime'
import {
  breakNetwork, delay, find, hurry, openApp, reply, requests, see, seeNot, tap, until,
} from '../../../../../tests/app'

const route = 'pages/subsystem/iot-facility/index/index'
const top = () => pageStack().at(-1)!
/** The figures on a unit's card, below its name. */
const figuresOf = async (name: string) =>
  [...(await see(name)).closest('button')!.querySelectorAll('b')].slice(1).map(figure => Number(figure.textContent))
const sum = (rows: number[][]) => rows.reduce((total, row) => total.map((count, at) => count + row[at]!))
const valuesOf = ({ qr, ys, zd }: ReturnType<typeof alarmFigures>) => [qr, ys, zd]

test('the alarms of each level add up, and the way leads back to the first page with the chosen time', async () => {
  await openApp(route, { as: 'admin' })
  await see('火警监管-大区')
  await tap('华东大区', { first: true })
  await until(() => top().query.orgKey, 'the region is open')
  expect(top().query).toEqual({ orgKey: '1601000000000000011', type: 'supervise', typeActive: 'fire', level: '3' })
  await see('火警监管')
  const cities = [await figuresOf('上海城市公司'), await figuresOf('杭州城市公司')]
  expect(sum(cities)).toEqual(valuesOf(alarmFigures(buildingsIn({ regionId: '1601000000000000011' }), '0')))

  const card = () => find('上海城市公司')?.closest('button')?.textContent
  const now = card()
  await tap('历史')
  await until(() => card() && card() !== now, 'the past is shown')
  expect(requests('getFireAlarmHistoryCount')).toHaveLength(1)
  const shanghai = await figuresOf('上海城市公司')
  await tap('上海城市公司')
  const plazas = []
  const below = buildingsIn({ cityId: '1601000000000000021' })
  for (const { buildingName } of below) plazas.push(await figuresOf(buildingName))
  expect(sum(plazas)).toEqual(shanghai)

  await tap('云澜广场办公楼')
  const { buildingId } = buildings[1]!
  await see('处理时间：')
  expect(requests('getFireAlarmRealCountList').at(-1)!.body)
    .toEqual({ params: { regionId: '', cityId: '', buildingId, eventType: '0', type: '2' } })

  const asked = requests('getFireAlarmHistoryCount').length
  await tap('回到首页')
  await until(() => pageStack().filter(page => page.route === route).length === 1, 'one page is left')
  await until(() => requests('getFireAlarmHistoryCount').length === asked + 1, 'the first page loads again, once')
  await see('华北大区')
  expect([find('历史')!.ariaSelected, requests('getFireAlarmHistoryCount').length]).toEqual(['true', asked + 1])
})

test('an empty kind of alarms gives way to the next, unless the user chose it', async () => {
  await openApp('', { as: 'admin' })
  reply('getFireAlarmRealCountList', { code: 200, success: true, data: [] })
  await openPage(route, { type: 'supervise', typeActive: 'fire', level: '1', orgKey: '170001', orgName: '购物中心' })
  const types = () => requests('getFireAlarmRealCountList')
    .map(({ body }) => (body as { params: { eventType: string } }).params.eventType).join('')
  await until(() => types() === '012', 'all kinds are tried')
  await until(() => find('自动火警', element => element.ariaSelected === 'true'), 'the last one stays')
  await tap('疑似火警')
  await until(() => types() === '0121', 'only the chosen kind is asked for')
  await see('暂无数据')
})

test('a late answer about another kind of alarms changes neither the rows nor what they are called', async () => {
  await openApp('', { as: 'admin' })
  const alarm = (pointDesc: string) => [{ pointDesc, fireType: '2', pointCode: '1', devTypeName: '', firstTime: '' }]
  const late: ((answer: Response) => void)[] = []
  reply('getFireAlarmRealCountList', ({ body }) => {
    const { type, eventType } = (body as { params: { type: string; eventType: string } }).params
    if (type === '2') return { code: 200, success: true, data: alarm('后厨') }
    return eventType === '2' ? new Promise<Response>(resolve => void late.push(resolve)) : { code: 200, success: true }
  })
  await openPage(route, { type: 'supervise', typeActive: 'fire', level: '1', orgKey: '170001', orgName: '购物中心' })
  await until(() => late.length, 'the last kind is asked for')
  await tap('历史')
  await see('后厨')
  late[0]!(Response.json({ code: 200, success: true, data: alarm('仓库') }))
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(find('真实火警', element => element.ariaSelected === 'true')).toBeDefined()
  expect(find('仓库')).toBeUndefined()
})

test('pumps are followed down to the abnormal ones, each level by its own measure', async () => {
  await openApp(route, { as: 'admin' })
  await see('水泵监测')
  expect([find('水泵异常'), find('设备异常') && 'one name for all']).toEqual([undefined, 'one name for all'])
  await tap('水泵监测')
  await see('水泵异常')
  await tap('水泵异常说明')
  await see('水泵异常超12小时!')
  await tap('知道了')
  await tap('上海城市公司')
  await tap('云澜广场办公楼')
  await see('异常时间：')
  expect(top().query).toMatchObject({ type: 'device', typeActive: 'pumpMonitor', level: '1', orgName: '云澜广场办公楼' })
})

test('alarms that did not load are no 0', async () => {
  await openApp('', { as: 'admin' })
  await openPage(route, { type: 'supervise', typeActive: 'fire', level: '3', orgKey: '1601000000000000011' })
  const shown = () => find('真实火警', ({ tagName }) => tagName === 'DT')?.nextElementSibling?.textContent
  await until(() => Number(shown()) >= 0, 'the alarms are counted')
  breakNetwork('getFireAlarmHistoryCount')
  await tap('历史')
  await until(() => shown() === '-', 'nothing is known of the past')
})

test('a unit that comes without figures is only named', async () => {
  await openApp('', { as: 'admin' })
  reply('getFaultSupervisionCountList', { code: 200, success: true, data: [{ cityId: '7', cityName: '苏州城市公司' }] })
  await openPage(route, { type: 'supervise', typeActive: 'fault', level: '3', orgKey: '1' })
  await see('苏州城市公司')
  expect([find('超时故障', element => Boolean(element.closest('button'))), find('undefined')])
    .toEqual([undefined, undefined])
})

test('a section that failed offers another try, and the ranking grows by ten', async () => {
  await openApp('', { as: 'admin' })
  breakNetwork('getMaintainCountList')
  await openPage(route)
  await see('重新加载')
  reply('getMaintainCountList', () => undefined)
  await tap('重新加载')
  await see('维保合格率')
  const units = Array.from({ length: 23 }, (_, at) => ({
    regionName: '东', cityName: `城${at}`, buildingName: '', score: at === 22 ? null : 87.5,
  }))
  reply('getScoreRank/2', { code: 200, success: true, data: units })
  await tap('城市公司')
  await see('城9')
  expect([find('城10'), find('87.50') && 'two decimals']).toEqual([undefined, 'two decimals'])
  await tap('点击加载更多')
  await tap('点击加载更多')
  await see('城22')
  await seeNot('点击加载更多')
})

test('who may not see the group finds what waits in his buildings, and is refused elsewhere', async () => {
  await openApp(route, { as: 'manager' })
  await see('常用功能')
  expect(find('切换门店页面') ?? find('返回总部监控台')).toBeUndefined()
  await see('待处理14')
  await openPage(route, { type: 'supervise', level: '3', orgKey: '1601000000000000011' })
  await see('您没有查看集团消防数据的权限')
})

test('a tile that waits for the buildings opens nothing above another page', async () => {
  await openApp('', { as: 'manager' })
  const answer = delay('appFistPageBuildingList')
  await openPage(route)
  await tap('火警管理')
  await openPage('pages/main-platform/module/mine/about')
  answer()
  await until(() => !busyTexts.size, 'the buildings have come')
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(top().route).toBe('pages/main-platform/module/mine/about')
})

test('a face check left half-way counts as failed; one that passed leads on, wherever its page lies', async () => {
  await openApp(route, { as: '13900000000' })
  const states = () => requests('saveFaceRecognitionResult').map(({ body }) => body)
  await tap('查岗验岗')
  await until(() => top().route.includes('faceCompare'), 'the check opens')
  await goBack(1, 'key')
  await until(() => states().length, 'it is recorded')
  expect([states(), top().route]).toEqual([[{ faceRecognitionState: 3 }], route])

  vi.spyOn(phone, 'openCamera').mockResolvedValue({ snapshot: async () => new Blob(), close() {} } as Camera)
  hurry()
  reply('faceCompare', { data: { code: '001' } })
  const isClosed = () => !pageStack().some(page => page.route.includes('faceCompare'))
  breakNetwork('saveFaceRecognitionResult')
  await tap('查岗验岗')
  await until(() => states().length === 2, 'the result is sent')
  await until(isClosed, 'he may try again')
  expect([states()[1], top().route]).toEqual([{ faceRecognitionState: 2 }, route])

  const answer = delay('saveFaceRecognitionResult')
  await tap('查岗验岗')
  await until(() => states().length === 3, 'the result is sent')
  await openPage('pages/main-platform/module/mine/about')
  answer()
  await until(isClosed, 'the next page takes its place')
  expect(pageStack().at(-2)!.route).toBe('pages/subsystem/iot-facility/inspectSentries/index')
  await goBack(2)

  // A shift is the user's own, also where he has a single building.
  await tap('调班申请')
  await until(() => storage.get('singleMan') === 0, 'no building is chosen')
})
