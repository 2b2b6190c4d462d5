import { expect, test } from 'vitest'
import { projectsOf } from '@demo/energy'
import { type Report, reports } from '@demo/energy-reports'
import { accounts } from '@demo/people'
import { openPage, pageStack, storage } from '@/runtime'
import { toDate } from '@/utils/dates'
import {
  breakNetwork, delay, holdFiles, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../tests/app'
import { dayColour, monthOption, yearOption } from './charts'
import { checkPicture, documentToSave, isComplete, summaryOf, titleOf } from './report'

const projects = (account: string) => projectsOf(accounts.find(one => one.account === account)!)
const plaza = projects('manager')[0]!
const region = projects('admin').find(({ projectName }) => projectName === '华东大区')!
const mine = (of: Report['type'], from: string) =>
  reports.find(report => report.orgId === plaza.projectId && report.type === of && report.from === from)!
const year = toDate().year()

/** The list of one kind, as somebody finds it with his project. */
async function list(kind: number, account: 'manager' | 'admin') {
  await signInAs(account)
  storage.set('energyUserProjectData', account === 'admin' ? region : plaza)
  storage.set('energyUserLevel', account === 'admin' ? 2 : 1)
  await openPage('pages/subsystem/iot-energy/index-content/index-content', { key: 'report', value: kind })
}
const saved = () => {
  const { reportData, ...rest } = requests('saveReport')
    .at(-1)!.body as { id: string; reportData: string; status: number }
  return { ...rest, document: JSON.parse(reportData) as ReturnType<typeof documentToSave> }
}

test('a monthly report from its first entry over a rejection to its approval', async () => {
  await openApp()
  const report = mine(0, toDate().format('YYYY-MM-01'))
  await list(0, 'manager')
  await tap(report.name)
  await tap('提交')
  await see('数据不能为空')
  await tap('编辑')
  for (const [wrong, button] of [['-5', '保存'], ['12吨', '提交']] as const) {
    await type('电用量', wrong)
    await tap(button)
    await see('用量和费用只能填写不小于0的数字')
    await seeNot('用量和费用只能填写不小于0的数字')
  }
  expect(requests('saveReport')).toEqual([])
  await type('电用量', '1000')
  await type('电费用', '830')
  await see('0.83元/kWh')
  await type('水用量', '50')
  await type('水费用', '230')
  await type('报表分析', '空调运行时间缩短')
  await tap('首页')
  await tap('留下')
  holdFiles(await photo('meter.gif'))
  await tap('添加图片')
  await tap('从相册选择照片')
  await see('只能上传png、jpeg、doc、pdf格式的文件!')
  holdFiles(await photo('meter.jpg'))
  await tap('添加图片')
  await tap('从相册选择照片')
  await until(() => requests('sysFile/upload').length, 'the photo is on its way')
  expect([...(requests('sysFile/upload').at(-1)!.body as FormData).keys()]).toEqual(['file'])
  breakNetwork('saveReport')
  await tap('保存')
  await see('可能已经提交')
  reply('saveReport', () => undefined)
  await tap('保存')
  await see('保存成功！')
  await seeNot('未填报')
  const { document, ...rest } = saved()
  expect(rest).toEqual({ id: report.id, status: 1 })
  expect(document.waterTotal).toMatchObject({ total: '50', totalCost: '230' })
  expect(document.waterTotal!.filpath).toMatch(/previewPublicFile\?fileId=[^&]+&time=\d+&isScale=false$/)
  expect(document.energyGw!.monthSummary).toBe('空调运行时间缩短')
  await tap('提交')
  await see('提交成功！')
  await see('审核中')

  await list(0, 'admin')
  await tap(report.name)
  await tap('审批')
  await tap('驳回')
  await tap('驳回')
  await see('请填写驳回信息！')
  await type('驳回原因', '水费有误')
  await tap('驳回')
  await see('审核驳回！')
  await seeNot(report.name)

  await list(0, 'manager')
  await tap('报表状态')
  await tap('已驳回')
  await tap(report.name)
  await see('驳回原因：水费有误')
  await tap('提交')
  await see('提交成功！')

  await list(0, 'admin')
  await tap(report.name)
  reply('saveReport', { code: 500, success: false, message: '该报表不在审核中' })
  await tap('审批')
  await tap('审核通过')
  await see('审核失败\n该报表不在审核中')
  reply('saveReport', () => undefined)
  await tap('审批')
  await tap('审核通过')
  await see('审核通过！')
  expect(report.status).toBe(4)
  expect(saved().document.waterTotal).toMatchObject({ total: '50' })
})

test('a report closes with neither a typed reason nor a picture on its way unasked', async () => {
  await openApp()
  const report = mine(0, toDate().format('YYYY-MM-01'))
  await list(0, 'manager')
  await tap(report.name)
  await tap('编辑')
  const arrive = delay('sysFile/upload')
  holdFiles(await photo('meter.jpg'))
  await tap('添加图片')
  await tap('从相册选择照片')
  await until(() => requests('sysFile/upload').length, 'it is on its way')
  await tap('返回列表')
  await tap('留下')
  arrive()

  report.status = 2
  await list(0, 'admin')
  await tap(report.name)
  await tap('审批')
  await tap('驳回')
  await type('驳回原因', '水费有误')
  await tap('关闭')
  await tap('返回列表')
  await tap('留下')
  history.back()
  await tap('仍然离开')
  await see('报表状态')
  expect(pageStack()).toHaveLength(2)
})

test('a yearly report takes the sums of its months once all of them are approved', async () => {
  await openApp()
  const name = `${plaza.projectName}${year - 1}年能耗报表`
  const december = mine(0, `${year - 1}-12-01`)
  await list(2, 'manager')
  await tap(name)
  await tap('导入')
  await see('存在未完成月度报表！')

  await list(0, 'admin')
  await tap('查询日期')
  await tap('开始时间')
  const wheel = await until(() => document.querySelector('.van-picker-column'), 'the years are shown')
  ;[...wheel.querySelectorAll<HTMLElement>('.van-picker-column__item')]
    .find(item => item.textContent.includes(`${year - 1}年`))!.click()
  await until(
    () => document.querySelector('.van-picker-column__item--selected')?.textContent.includes(String(year - 1)),
    'last year',
  )
  await tap('确定')
  await tap(december.name)
  expect(requests('queryReportList').at(-1)!.query).toEqual({
    orgId: region.projectId, startTime: `${year - 1}-01-01 00:00:00`, endTime: `${year}-12-31 23:59:59`,
    reportType: '0', status: '2',
  })
  await tap('审批')
  await tap('审核通过')
  await see('审核通过！')

  await list(2, 'manager')
  await tap(name)
  await tap('保存')
  await see('保存成功！')
  await tap('导入')
  await see('数据导入成功！')
  await tap('提交')
  await see('提交成功！')
  const months = reports.filter(({ orgId, type: kind, from }) =>
    orgId === plaza.projectId && kind === 0 && from.startsWith(String(year - 1)))
  expect(months).toHaveLength(12)
  expect(Number(saved().document.elecTotal!.total)).toBeGreaterThan(3_000_000)
  expect(saved().status).toBe(2)
})

test('what is typed after a reset that failed outlives the next load', async () => {
  await openApp()
  await list(0, 'manager')
  await tap(mine(0, toDate().format('YYYY-MM-01')).name)
  await tap('编辑')
  breakNetwork('reportDetail')
  await tap('重置')
  await see('重新加载')
  await type('电用量', '77')
  reply('reportDetail', () => ({ reportData: '{"elecTotal":{"total":"5"}}' }))
  await tap('重新加载')
  await seeNot('重新加载')
  await tap('保存')
  await see('保存成功！')
  expect(saved().document.elecTotal!.total).toBe('77')
})

test('after a save and a reset without network, another save keeps what is stored', async () => {
  await openApp()
  const report = mine(0, toDate().format('YYYY-MM-01'))
  await list(0, 'manager')
  await tap(report.name)
  await tap('编辑')
  await type('电用量', '77')
  Object.assign(report, { elecTotal: { totalCost: '60' }, waterTotal: { total: '5' } }) // by a colleague
  await tap('保存')
  await see('保存成功！')
  breakNetwork('reportDetail')
  await tap('重置')
  await see('重新加载')
  reply('reportDetail', () => undefined)
  await tap('保存')
  await until(() => requests('saveReport').length === 2, 'it is saved again')
  expect(saved().document).toMatchObject({ elecTotal: { total: '77', totalCost: '60' }, waterTotal: { total: '5' } })
})

test('without its document a report can neither be saved nor submitted', async () => {
  await openApp()
  await list(0, 'manager')
  breakNetwork('reportDetail')
  await tap(mine(0, toDate().format('YYYY-MM-01')).name)
  await see('重新加载')
  await tap('保存')
  await see('保存失败！')
  await tap('提交')
  await see('报表数据上传失败！')
  expect(requests('saveReport')).toHaveLength(0)
  reply('reportDetail', { code: 200, success: true, data: { reportData: 'null' } })
  await tap('重新加载')
  await see('报表数据加载失败')
  await tap('返回列表')
  await see('查询日期')
})

test('a report that is still on its way is waited for, not refused', async () => {
  await openApp()
  await list(0, 'manager')
  let arrive = (_: object) => {}
  reply('reportDetail', () => new Promise<object>(resolve => (arrive = resolve)))
  await tap(mine(0, toDate().format('YYYY-MM-01')).name)
  await tap('保存')
  await see('保存中...')
  arrive({ code: 200, success: true, data: { reportData: '{"elecTotal":{"total":"5"}}' } })
  await see('保存成功！')
  expect(saved().document.elecTotal).toEqual({ total: '5' })
})

test('documents keep what nobody has entered; names, colours, files and the summary', () => {
  const loaded = {
    summary: { publicGW: 5 }, elecTotal: { total: 7, filpath: 'a' }, energyGw: { monthSummary: 'x' }, more: 1,
  }
  expect(documentToSave(loaded, { elecTotal: { total: '8' }, waterTotal: {} }, '重填')).toEqual({
    ...loaded, elecTotal: { total: '8', filpath: 'a' }, waterTotal: {}, energyGw: { monthSummary: 'x', remark: '重填' },
  })
  expect([0, 1, 2].map(kind => titleOf(kind, '云澜广场2026年第1季度3月能耗报表')))
    .toEqual(['月度报表-云澜广场2026年第1季度3月', '季度报表-云澜广场2026年第1季度', '年度报表-云澜广场2026'])
  const full = { total: '5', totalCost: 8 }
  expect(['0', 0, '', null, 'x'].map(total => isComplete(1, { elecTotal: full, waterTotal: { ...full, total } })))
    .toEqual([true, false, false, false, false])
  const colours = [[5, 0], [0, 0], [105, 100], [110, 100], [111, 100]].map(([realEnergyData, controlData]) =>
    dayColour({ realEnergyData, controlData }))
  expect(colours).toEqual(['#ea5757', '#29a5fa', '#ffce41', '#ffce41', '#ea5757'])
  expect([monthOption, yearOption].map(option => option([{ date: null }]).xAxis))
    .toMatchObject([{ data: [''] }, { data: [''] }])
  expect(() => checkPicture(new File([], 'a.gif'))).toThrow('只能上传png、jpeg、doc、pdf格式的文件!')
  expect(() => checkPicture({ name: 'a.jpeg', size: 100 * 1_048_576 } as File)).toThrow('文件限制在100M以内!')

  const text = (item: object) =>
    summaryOf(0, { summary: { lowerThanGW: 1 }, energyGw: { itemEnergy: [{ itemName: '大商业公区', ...item }] } })
      .map(pieces => pieces.map(piece => piece.text).join(''))
  expect(text({ realEnergyData: 110, ringRatio: 10, sameRatio: -2 })[0]).toBe(
    '①本月管控值 0.00kWh，本月实际能耗0.00kWh，高于 管控值，同比上升0.00kWh(2.00%)，环比上升10.00kWh(10.00%)。',
  )
  expect(text({})[3]).toBe('④本月总支不平衡率 0.00%，合格。')
})
