import { expect, test } from 'vitest'
import { businessProjectById, customers } from '@demo/business'
import { goBack, openPage, pageStack } from '@/runtime'
import {
  breakNetwork, delay, openApp, reply, requests, see, seeNot, tap, tapTwice, type, until,
} from '../../../../../tests/app'

const area = 'pages/subsystem/bms-project'
const choose = async (field: string, option: string) => {
  await tap(field)
  await tap(option)
}

async function fillCustomer(name: string) {
  await type('请输入客户名称', name)
  await choose('单位类别', '酒店')
  await choose('所属行业', '文化旅游')
  await choose('客户类型', '重点客户')
  await type('请输入客户地址', '滨江大道1号')
}

async function fillProject(name: string) {
  await choose('所属广场', '按广场名称搜索')
  await type('按广场名称搜索', '珠江汇')
  await tap('珠江汇广场')
  await see('华南大区 / 广州城市公司 / 珠江汇广场')
  await type('请输入项目名称', name)
  await choose('意向系统', '智慧能源系统')
  await choose('项目类型', '改造项目')
  await choose('首次联系时间', '确定')
  await type('请输入客户对接人', '赵敏')
  await type('请输入对接人电话', '13712345678')
}

test('a new customer is counted, and found in the list', async () => {
  await openApp(`${area}/index/index`, { as: 'manager' })
  await see('22')
  await tap('新增客户')
  await see('KH000023')
  await tap('提交')
  expect(requests('saveCus')).toHaveLength(0)
  await fillCustomer('望江酒店')
  await tap('提交')
  await see('23')
  expect(requests('saveCus').at(-1)!.body).toEqual({
    ID_: null, CUS_NO_: 'KH000023', CUS_NAME_: '望江酒店', CUS_TYPE_: '3', INDUSTRY_TYPE_: '5', CUS_LEVEL_: '2',
    CUS_ADDRESS_: '滨江大道1号',
  })

  await tap('客户列表')
  await type('按客户名称模糊搜索', '望江')
  await tap('客户列表')
  await seeNot('云澜商业管理有限公司')
  await see('望江酒店')
})

test('a customer’s new project stands first in the list', async () => {
  await openApp(`${area}/module/custom-list/index`, { as: 'manager' })
  await see('云澜商业管理有限公司')
  await tap('更多操作', { first: true })
  await tap('新增项目')
  await see('云澜商业管理有限公司')
  await fillProject('望江酒店能源改造')
  await choose('项目地址', '广东省')
  await tap('广州市')
  await tap('天河区')
  await see('广东省广州市天河区')
  await type('请输入预计金额', '30')
  await see('中型项目')
  await tap('下一步')
  await tap('项目推荐人(Koa)')
  await tap('集团')
  await type('请选择', '陈大勇')
  await tap('陈大勇')
  await tap('提交')
  await see('望江酒店能源改造')
  const { body } = requests('saveProject').at(-1)! as { body: Record<string, string> }
  expect(body).toMatchObject({
    AREA_NAME_: '华南大区', CITY_NAME_: '广州城市公司', PROJECT_SCALE_: '2', PREDICT_AMOUNT_: '30',
    RECOMMEND_MAN_NAME_: '陈大勇',
  })
  expect(body).not.toHaveProperty('SEARCH_MAN_')
  expect(JSON.parse(body.ADDRESS_!)).toMatchObject({ province: '广东省', city_code: '440100', county: '天河区' })
})

test('a progress entry stands on the page below, also when the project had not loaded', async () => {
  await openApp(`${area}/module/project-list/followUp`, { as: 'manager', query: { id: '2300000000000000003' } })
  await see('已签约')
  breakNetwork('getProjectTrackRecordDetail')
  await tap('进度填报')
  await see('重新加载')
  await tap('提交')
  await see('请输入跟进详情')
  await type('请详细描述跟进内容', '客户同意方案，下周签约。')
  reply('getProjectTrackRecordDetail', () => undefined)
  await tap('提交')
  await see('提交成功')
  await see('客户同意方案，下周签约。')
  expect(requests('addProjectTrackRecordDetail').at(-1)!.body)
    .toEqual({ PROJECT_ID_: '2300000000000000003', UPDATE_SCHEDULE_: '客户同意方案，下周签约。' })
})

test('a correction changes what was corrected, and the list shows it; approved projects stay', async () => {
  await openApp(`${area}/module/project-list/index`, { as: 'manager' })
  await type('按项目名称模糊搜索', '星汇广场智慧机电系统项目')
  await tap('项目列表')
  await seeNot('云澜广场智慧消防设施系统项目')
  await tap('更多操作')
  await tap('修改项目')
  await type('请输入对接人电话', '13899998888')
  // A colleague is at it, too.
  Object.assign(businessProjectById('2300000000000000002')!, { REMARK_: '节后签约', CONTACTS_: '钱进' })
  await tap('下一步')
  const letGo = delay('updateProject')
  await tap('提交')
  // Only the form goes, though he is somewhere else by then.
  await openPage(`${area}/module/custom-list/index`)
  letGo()
  await until(() => pageStack().length === 3, 'the form has gone')
  expect(pageStack().slice(1).map(({ route }) => route))
    .toEqual(['project-list', 'custom-list'].map(name => `${area}/module/${name}/index`))
  await goBack()
  await see('13899998888')
  const sent = requests('updateProject').at(-1)!.body as Record<string, string>
  expect(sent).toMatchObject({
    PHONE_: '13899998888', REMARK_: '节后签约', CONTACTS_: '钱进', BUSINESS_NAME_: '消防业务',
    PROJECT_ID_: '2300000000000000002',
  })
  expect(JSON.parse(sent.ADDRESS_!)).toMatchObject({ county: '浦东新区' })

  await type('按项目名称模糊搜索', '云澜广场智慧消防设施系统项目')
  await tap('项目列表')
  await see('审批通过')
  await tap('更多操作')
  await tap('修改项目')
  await see('审批通过的合同不支持修改')
})

test('what was not touched goes back as it came', async () => {
  await openApp(`${area}/module/project-list/index`, { as: 'manager' })
  reply('getProjectDetail', { code: 200, success: true, data: {
    CUS_ID_: '1', CUS_NAME_: '甲', PLAZA_: '2', PLAZA_NAME_: '乙', PROJECT_NAME_: '丙', INTENTION_PROJECT_: 1,
    PROJECT_TYPE_: '1', CONTACT_DATE_: '2026-12-01', CONTACTS_: '丁', PHONE_: '1', PREDICT_AMOUNT_: '约50',
    PROJECT_SCALE_: '2', ADDRESS_: null,
  } })
  reply('updateProject', { code: 200, success: true, data: null })
  await openPage(`${area}/module/project/index`, { id: '9' })
  await see('乙')
  await tap('下一步')
  await tap('提交')
  await until(() => requests('updateProject')[0], 'the correction')
  expect(requests('updateProject')[0]!.body).toMatchObject({
    INTENTION_PROJECT_: 1, PREDICT_AMOUNT_: '约50', PROJECT_SCALE_: '2',
  })
})

test('the wizard makes one customer, however often the project is refused', async () => {
  await openApp(`${area}/module/customerProject/index`, { as: 'manager' })
  await see('KH000023')
  await fillCustomer('湖畔酒店')
  await tap('下一步')
  await fillProject('珠江汇广场A座&B座消防设施改造项目')
  await tap('下一步')
  await tap('提交')
  await see('已有名为')
  await tap('返回')
  await see('客户已保存，项目尚未保存')
  await tap('留下')
  await tap('上一步')
  await type('请输入项目名称', '湖畔酒店消防')
  await tap('上一步')
  await type('请输入客户地址', '环湖路9号')
  await tapTwice('下一步') // takes one step
  await tap('下一步')
  await tap('提交')
  await until(() => requests('saveProject').length === 2, 'two tries')
  const [first, second] = requests('saveCus').map(({ body }) => body as Record<string, string>)
  expect(first).not.toHaveProperty('ID_')
  expect(second).toMatchObject({ ID_: expect.any(String), CUS_ADDRESS_: '环湖路9号' })
  expect(requests('saveProject').map(({ body }) => (body as Record<string, string>).CUSTOMER_ID_))
    .toEqual([second!.ID_, second!.ID_])
})

test('of a customer that a colleague has corrected, too, only the own correction is saved', async () => {
  await openApp('', { as: 'manager' })
  const customer = customers.find(({ CUS_NAME_ }) => CUS_NAME_ === '云澜商业管理有限公司')!
  await openPage(`${area}/module/customer/index`, { id: customer.ID_ })
  await type('请输入客户地址', '滨江大道9号')
  customer.CUS_NAME_ = '云澜商业集团'
  await tap('提交')
  await until(() => customer.CUS_ADDRESS_ === '滨江大道9号', 'it is saved')
  expect(customer.CUS_NAME_).toBe('云澜商业集团')
})

test('a name that exists is refused, and others’ customers are theirs', async () => {
  await openApp(`${area}/module/customer/index`, { as: 'manager' })
  await see('KH000023')
  await fillCustomer('星汇置业有限公司')
  await tap('提交')
  await see('客户“星汇置业有限公司”已存在')
  expect((await see('请输入客户地址') as HTMLInputElement).value).toBe('滨江大道1号')

  await openApp(`${area}/module/custom-list/index`, { as: 'worker' })
  await type('按客户名称模糊搜索', '白云里')
  await tap('客户列表')
  await seeNot('云澜商业管理有限公司')
  await tap('更多操作')
  await tap('修改客户')
  await see('该客户由白云里广场创建，您不能修改')
})

test('a plaza right below a region has no city company, also when it was found by search', async () => {
  await openApp(`${area}/module/project/index`, { as: 'manager' })
  const answer = (data: object) => ({ code: 200, success: true, data })
  reply('getOrgByLevelName', answer([{ orgId: '9', shortName: '直属广场', parentId: '8' }]))
  reply('getOrgManageInfoById', answer({ orgId: '8', shortName: '西部大区', parentId: '66166' }))
  await choose('所属广场', '按广场名称搜索')
  await type('按广场名称搜索', '直属')
  await tap('直属广场')
  await see('西部大区 / 直属广场')
})

test('nothing came: a list is empty, a history has no entries, and no form opens without its record', async () => {
  await openApp('', { as: 'manager' })
  const nothing = { code: 200, success: true, data: null }
  for (const end of ['getProjectList', 'getProjectTrackRecordDetail', 'getProjectDetail', 'priceFeedbackDetail'])
    reply(end, nothing)
  await openPage(`${area}/module/project-list/index`)
  await see('暂无数据')
  await openPage(`${area}/module/project-list/followUp`, { id: '9' })
  await see('首次联系时间:')
  await openPage(`${area}/module/project/index`, { id: '9' })
  await see('没有找到该项目')
  await openPage(`${area}/module/price-feedback-management/price-feedback`, { id: '9' })
  await see('没有找到该报价')
  await seeNot('提交')
})
