import { beforeEach, expect, test } from 'vitest'
import { faults, reportDelay } from '@demo/faults'
import { openPage, pageStack } from '@/runtime'
import {
  find, holdFiles, openApp, photo, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'

const area = 'pages/subsystem/iot-facility/fault'
const building = { id: '170001', name: '云澜广场购物中心' }
const top = () => pageStack().at(-1)!.route.split('/').at(-1)
const addPhoto = async () => {
  holdFiles(await photo())
  await tap('添加图片')
  await tap('从相册选择照片')
  await see('上传成功')
}

beforeEach(() => openApp('', { as: 'worker' }))

test('a broken device is reported with point and photo, and stands among the faults', async () => {
  reportDelay.value = 0
  await openPage(`${area}/index`, building)
  await tap('故障报修')
  const rules = async (...texts: string[]) => {
    await until(() => top() === 'fault_report_repair', 'the form is open')
    await tap('提交')
    for (const text of texts) await see(text)
  }
  await rules('请选择故障处理人')
  reply('findSgTeamInfoById', { code: 200, success: true, data: { wbList: [] } })
  await tap('故障处理人')
  await see('该建筑暂无维保团队，没有可选的处理人')
  reply('findSgTeamInfoById', () => undefined)
  await tap('故障处理人')
  await see('何敏')
  expect(find('沈一鸣')).toBeUndefined() // of the second company
  await tap('何敏')
  await rules('请填写报修内容')
  await type('报修内容', '手报按钮破损')
  await rules('请上传拍照原图')
  await addPhoto()
  await rules('请选择故障点位')
  await tap('请选择点位')
  await tap('火灾报警系统')
  await tap('1#机1回路')
  const asked = requests('getFaultPointInfoByStep').length
  await see('1-01-002')
  await type('搜索', '1-01-003')
  await see('当前正在使用搜索模式,清空搜索回到列表')
  await seeNot('1-01-002')
  expect(requests('getFaultPointInfoByStep').length).toBe(asked)
  expect(requests('getFaultPointInfoByStep').at(-1)!.query).toMatchObject({ fasName: '火灾报警系统', loopName: '1#机1回路' })
  await tap('1-01-003')
  await see('[1-01-003]')
  reply('getRepair', { code: 400, message: '请稍后再报' })
  await rules('提交失败', '请稍后再报')
  reply('getRepair', () => undefined)
  await rules('提交成功')
  expect(requests('getRepair').at(-1)!.body).toEqual({
    buildingId: building.id, buildingName: building.name, executorId: '1600000000000000004', repairComment: '手报按钮破损',
    path: expect.stringContaining('fileId=') as string, pointId: expect.stringMatching(/^21170001/) as string,
    isWb: '1',
    faultType: '0', faultSource: '0',
  })
  await until(() => top() === 'index', 'the list is back')
  await tap('处理中')
  await tap('待处理')
  await see('手报按钮破损')
})

test('a fault is begun from its detail, completed with two devices, and read as a repair order', async () => {
  const [fault] = faults.filter(({ buildingId, status }) => buildingId === building.id && status === '0')
  Object.assign(fault!, { dataType: '手报按钮破损' })
  await openPage(`${area}/index`, building)
  await tap('手报按钮破损')
  await tap('立即处理')
  await tap('开始维修')
  await see('是否开始维修')
  await tap('确定')
  await see('处理信息成功')
  await until(() => top() === 'index', 'the detail has closed')
  await seeNot('手报按钮破损')
  await tap('处理中')
  await see('手报按钮破损')
  const complete = () =>
    [...find('手报按钮破损')!.closest('article')!.querySelectorAll('button')].at(-1)!.click()
  complete()
  await type('请输入维修说明', '更换按钮')
  await tap('取消')
  await tap('返回')
  await see('维修说明尚未提交，确定离开吗？')
  await tap('留下')
  complete()
  await see('4/200')
  for (const [name, count, price] of [['手动报警按钮 & 底座', '3', '0.1'], ['导线', '1', '0.2']] as const) {
    await tap('添加设备')
    await type('设备名称', name)
    await type('设备数', count)
    await type('单价（元）', price)
  }
  await tap('提交')
  await see('操作成功')
  await seeNot('更换按钮')
  await tap('故障维修单')
  await tap('手动报警按钮 & 底座')
  for (const text of ['更换按钮', '0.5', '报警系统', '开始维修', '完成维修']) await see(text)
})

test('from the maintenance pages the point is known, and nothing has to be filled in', async () => {
  await openPage(`${area}/fault-report-repair1`, { ...building, pointId: 'p', pointName: '中庭烟感' })
  await see('中庭烟感')
  await type('请输入报修内容', '掉线')
  await tap('应急维保')
  reply('getRepair', { code: 500 })
  await tap('提交')
  await see('提交失败')
  reply('getRepair', { code: 200 })
  await tap('提交')
  await until(() => top() !== 'fault-report-repair1', 'the page closes')
  expect(requests('getRepair').at(-1)!.body).toEqual({
    buildingId: building.id, buildingName: building.name, repairComment: '掉线', path: '', pointId: 'p', isWb: '0',
    faultType: '0', faultSource: '0',
  })
})

test('a repair whose parts load apart: steps as they came, nothing without devices', async () => {
  reply('getRepairInfo', { code: 500, message: '查询失败' })
  reply('getDetail', { code: 200, data: { repairLine: [
    { flg: '0', time: 't1', repairman: '' }, { flg: '3', time: 't2', startUser: '甲', endUser: '乙' },
  ] } })
  await openPage(`${area}/report_list_detail`, { id: '1', faultId: '2', devList: 'no list' })
  await see('查询失败')
  await see('指派给乙处理')
  expect([find('报警系统')?.textContent, find('设备1')]).toEqual(['报警系统', undefined])
  expect(requests('getDetail')[0]!.query).toEqual({ id: '2', type: '0', status: '3' })
})

test.each([
  ['fault/fault-statistics', 'faultStatistics', [{ perft: '0' }, { perft: '1' }]],
  ['fire-alarm/fire-statistics', 'numbersOfAlarm', [{ svOrElv: '7' }, { svOrElv: '14' }]],
])('%s: the building of the settings, each period asked anew', async (page, request, periods) => {
  await openPage(`pages/subsystem/iot-facility/${page}`)
  await until(() => requests(request).length === 1, 'the week is asked for')
  await tap('近14天')
  await until(() => requests(request).length === 2, 'the two weeks are asked for')
  expect(requests(request).map(({ query }) => query))
    .toEqual(periods.map(period => ({ buildingId: '170001', ...period })))
})
