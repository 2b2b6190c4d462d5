import { expect, test } from 'vitest'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../tests/app'
import { businessProjects } from '@demo/business'
import { desk } from '@demo/soon'
import { projectApi, type ProjectRecord } from '@/api/service/business'
import { goBack, openPage } from '@/runtime'

const area = 'pages/subsystem/bms-project'
const open = (page: string, query = {}) => openApp(`${area}/${page}`, { as: 'manager', query })
const countIn = async (text: string) => Number(/\((\d+)\)/.exec((await see(text)).textContent)![1])

test('the regions add up to the number of all, and a region that failed to load its companies leaves no old ones', {
  timeout: 30_000,
}, async () => {
  await open('index/index')
  await tap('实施进度')
  await tap('消防设施实施')
  await see('项目实施统计(单位：个)')
  const all = [...document.querySelectorAll('[role=cell][data-column="1"]')].slice(0, 3)
    .reduce((sum, cell) => sum + Number(cell.textContent), 0)
  await tap('项目进度')
  expect(await countIn('全部(')).toBe(all)
  const running = await countIn('实施中(')
  await tap('实施中(')
  await until(() => document.querySelectorAll('article').length >= running, 'as many cards')

  await tap('筛选')
  await tap('大区')
  await tap('华东大区')
  await tap('城市公司')
  await tap('上海城市公司')
  breakNetwork('listCity')
  await tap('大区')
  await tap('华南大区')
  await seeNot('上海城市公司')
  await tap('确定')
  await until(() => requests('queryFireList').length > 2, 'a narrower list')
  expect(requests('queryFireList').at(-1)!.body).toMatchObject({
    area: expect.stringMatching(/\d+/), city: '', plaza: '', initialPaymentDateBegin: '', executeStatus: '实施中',
  })
})

test('a drawer that was closed keeps its choices, also over a search, and asks for nothing', async () => {
  await open('module/mechanical-implement/tab2/index')
  await see('钱江新城广场智慧机电系统项目')
  await tap('筛选')
  await tap('实施进展')
  await tap('暂停')
  await tap('关闭')
  expect(requests('getProjectInfo')).toHaveLength(1)
  await type('按项目名称模糊搜索', '广场')
  await tap('智慧机电项目实施')
  await until(() => requests('getProjectInfo').length === 2, 'the search')
  expect(requests('getProjectInfo')[1]!.body).toMatchObject({ implementStatus: '', projectName: '广场' })
  await tap('筛选')
  await see('暂停')
  await tap('确定')
  await until(() => requests('getProjectInfo').length === 3, 'the narrower list')
  expect(requests('getProjectInfo')[2]!.body).toMatchObject({ implementStatus: '暂停', projectName: '广场' })
})

test('the tabs of an implementation take turns, and one step back leads to where the user came from', async () => {
  await open('index/index')
  await tap('实施进度')
  await tap('智慧机电项目实施')
  for (const tab of ['项目进度', '项目总览', '项目进度']) await tap(tab)
  await see('按项目名称模糊搜索')
  await goBack()
  await see('经营管理')
  await see('客户与项目')
})

test('a step shows its table, and a tap on a file opens it', async () => {
  await open('module/mechanical-implement/tab2/index')
  reply('getAppProjectNode', { code: 200, success: true, data: {
    nodeName: '信息收集及验证', uploadFile: null, otherFile: '[{"fileId":"1","fileName":"不显示.pdf"}]',
    detailList: [
      { systemName: '空调系统', collectRate: '40%', rateFile: '[{"fileId":"2","fileName":"空调进度.xlsx"}]' },
      { systemName: '电梯系统', collectRate: null, rateFile: null },
    ],
  } })
  await openPage(`${area}/module/mechanical-implement/tab2/detail2`, { id: '1' })
  await see('信息收集及验证明细表')
  expect(find('不显示.pdf')).toBeUndefined()
  await tap('空调进度.xlsx')
  await see('在线预览')
})

test('renovations: a search within a state counts as many as it lists', async () => {
  await open('module/fire-fight-transform/index')
  await see('合同回款率')
  await tap('项目进度')
  const running = await countIn('实施中(')
  await tap('实施中(')
  await type('按项目名称模糊搜索', '广场')
  await tap('消防改造实施')
  await until(() => requests('fireexecute/list').at(-1)!.body, 'a search')
  expect(requests('fireexecute/list').at(-1)!.body)
    .toEqual({ projectName: '广场', executeState: '1', pageNo: 1, pageSize: 10 })
  await until(() => document.querySelectorAll('.van-pull-refresh article').length === running, 'as many rows')
})

test('a contract is worth what its bills add up to, and names its project in full', async () => {
  await open('module/contract/index')
  await type('按项目名称模糊搜索', 'A座&B座')
  await tap('客户合同管理')
  await seeNot('云澜广场')
  expect(requests('custom/list').at(-1)!.body).toEqual({ projectName: 'A座&B座', pageNo: 1, pageSize: 10 })
  const total = find('530,000')!.textContent
  await tap('更多操作')
  await tap('账单详情')
  await see('珠江汇广场A座&B座消防设施改造项目')
  await see('质保金')
  const bills = [...document.querySelectorAll('[role=row]')].slice(1)
    .map(row => Number(row.querySelector('[data-column="8"]')!.textContent.replaceAll(',', '')))
  expect(bills.reduce((sum, bill) => sum + bill, 0)).toBe(Number(total.replaceAll(',', '')))
})

test('feedback: another type asks for a reason anew, a broken network loses nothing, and the list knows', async () => {
  await open('module/price-feedback-management/index')
  await type('按项目名称模糊搜索', '西溪天街广场智慧消防')
  await tap('项目报价反馈')
  await until(() => (find('未完成') ? true : undefined), 'not done yet')
  await tap('更多操作')
  await tap('报价反馈')
  await see('客户报价反馈')
  await tap('价格偏高')
  await tap('超出预算')
  await tap('方案需调整')
  await type('请输入内容', '希望减少点位')
  await tap('提交')
  await see('请选择原因')
  await tap('工期过长')
  breakNetwork('priceFeedbackSave')
  await tap('提交')
  await until(() => requests('priceFeedbackSave').length === 1, 'the first try')
  expect((await see('请输入内容') as HTMLTextAreaElement).value).toBe('希望减少点位')
  reply('priceFeedbackSave', () => undefined)
  await seeNot('提交中...')
  await tap('提交')
  await see('已完成')
  expect(requests('priceFeedbackSave').at(-1)!.body).toMatchObject({
    feedBack: '方案需调整', feedBackReason: '工期过长', feedContent: '希望减少点位', priceId: expect.any(String),
  })
})

test('a new project is approved and quoted; an accepted price is signed, and the work waits to begin', async () => {
  desk.seconds = 0.2
  await open('module/project-list/index')
  const project = { ...businessProjects[0], PROJECT_NAME_: '望江门消防', PREDICT_AMOUNT_: '' }
  await projectApi.saveProject(project as unknown as ProjectRecord)
  await until(() => businessProjects[0]!.STATUS_NAME_ === '已报价', 'its quotation')
  await openPage(`${area}/module/price-feedback-management/index`)
  await tap('更多操作', { first: true })
  await tap('报价反馈')
  await see('望江门消防')
  await type('请输入内容', '同意')
  await tap('提交')
  await see('已成交')

  await openPage(`${area}/module/contract/index`)
  await see('望江门消防')
  await see('300,000')
  await openPage(`${area}/module/fire-control-implement/tab2/index`)
  await tap('待实施(')
  await see('望江门消防')
})
