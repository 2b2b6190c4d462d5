import { expect, test } from 'vitest'
import { goBack, openPage, pageStack, questions } from '@/runtime'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'

const root = 'pages/subsystem/bms-construction/merchant-management'
const projectId = 'Pj3101010001'
const body = (end: string) => requests(end).at(-1)!.body as { params: Record<string, string> }
const shop = '山野 & 海（100%）'

async function search(text: string) {
  await type('请输入商户名称或铺位号', text)
  await until(() => body('getMerchantPage').params.keyWord === text, `${text} is searched for`)
}
async function act(name: string, button: string, question: string, done: string) {
  await tap(button, { within: name })
  await see(question)
  expect(questions[0]!.title).toBe(name)
  await tap('确定')
  await see(done)
}
const openList = (deleted = '0') =>
  openApp(`${root}/index`, { as: 'manager', query: { projectId, deleted, title: '云澜广场' } })

test('a lease ends and begins again, its merchant gets a new status, another is deleted and restored', async () => {
  await openApp('pages/subsystem/bms-construction/index/index', { as: 'manager' })
  await see('本日开闭店时间信息')
  await tap('全部应用')
  await tap('已生效商户')
  await search('山野 & 海')
  await act(shop, '失效租赁', '商户失效后将在列表及小程序端隐藏进入待处理商户列表！', '确认失效租赁成功！')
  await seeNot(`${shop}(SH5020)`)
  await tap('待处理商户')
  await act(shop, '租赁生效', '客户生效后将在列表及小程序端展示！', '确认租赁生效成功！')
  await tap('已生效商户')
  await search('山野 & 海')
  await tap('编辑', { within: shop })
  await see(`${shop}商户编辑`)
  await tap('确定')
  await see('请选择营业状态！')
  await tap('营业状态')
  await tap('停业')
  breakNetwork('merchant/save')
  await tap('确定')
  await see('可能已经提交')
  reply('merchant/save', () => undefined)
  await tap('确定')
  await see('修改成功!')
  expect(Object.entries(body('merchant/save'))).toEqual([['id', expect.any(String)], ['businessStatus', '3']])
  await until(() => pageStack().at(-1)!.route.endsWith('merchant-management/index'), 'the list is back')
  await see('停业')

  await search('云栖茶饮')
  await act('云栖茶饮', '删除', '确定要删除吗?删除后可通过合同主ID再同步。', '确认失效删除成功！')
  await tap('删除商户')
  await act('云栖茶饮', '恢复', '确定要恢复吗？', '确认恢复成功！')
  await seeNot('云栖茶饮(SH1003)')
})

test('a card offers what its lease allows', async () => {
  const lease = { leaseBunkId: 1, contractId: 2, merchantSource: 1, zlContractStatus: 0 }
  const rows = [
    { deleted: 0, ...lease }, { deleted: 0, ...lease, zlMerchantId: 3 }, { deleted: 0, merchantSource: '0' },
    { deleted: 0, merchantSource: 1, zlContractStatus: 1 }, { deleted: '3', ...lease }, { deleted: 3, contractId: 2 },
    { deleted: 1 }, { deleted: 1, ...lease },
  ]
  await openApp('', { as: 'manager' })
  reply('getMerchantPage', {
    code: 200, success: true, data: { data: rows.map((row, at) => ({ ...row, id: String(at), merchantName: null })) },
  })
  await openPage(`${root}/index`, { projectId })
  await see('明细')
  const buttons = [...document.querySelectorAll('article')].slice(-rows.length)
    .map(card => [...card.querySelectorAll('button')].slice(1).map(({ textContent }) => textContent.trim()).join(' '))
  expect(buttons).toEqual([
    '明细 编辑 失效租赁', '明细 编辑', '明细 编辑 删除', '明细 编辑 删除', '明细 租赁生效 删除', '明细 删除', '明细 恢复', '明细',
  ])
})

test('filters and search go out with the tab, which clears them; what fails says why', async () => {
  await openList('3')
  await see('北岸咖啡(SH6021)')
  await tap('商户分类')
  await tap('服务')
  await see('云端桌游体验馆(SH6022)')
  await seeNot('北岸咖啡(SH6021)')
  expect(requests('getMerchantPage').at(-1)!.body).toEqual({
    pageNo: 1, pageSize: 10, sortField: '', sortOrder: 'asc',
    params: { projectId, deleted: '3', merchantType: '3', businessStatus: '', zlContractStatus: '', keyWord: '' },
  })
  await tap('删除商户')
  await see('天天果园(SH6024)')
  expect([body('getMerchantPage').params.merchantType, find('状态', ({ textContent }) => textContent === '状态')])
    .toEqual(['', undefined])
  reply('getMerchantPage', new Response('{}', { status: 502 }))
  await tap('已生效商户')
  await see('服务器异常，请稍后重试')
  breakNetwork('getMerchantPage')
  await tap('重新加载')
  await see('网络异常，请检查网络连接')
})

test('contract and staff of a merchant; what it lacks reads so', async () => {
  await openList()
  await tap('鲜渔小馆(SH1001)')
  await see('鲜渔小馆详情')
  await see('45m²')
  await tap('员工信息')
  await see('王磊')
  await tap('职务', { first: true })
  await tap('安全员')
  await seeNot('王磊')
  expect(body('getMerchantStaffPage').params).toEqual({
    projectId, merchantId: expect.any(String), deleted: '', position: '3', userType: '', fullName: '',
  })
  await tap('员工信息')
  await see('王磊')
  await goBack()
  reply('getMerchantById', { code: 200, success: true, data: { merchantSpaceDTO: { contractTime: '2024-03-05' } } })
  await openPage(`${root}/merchantinfo`, { id: '1', name: '甲' })
  await see('2024/3/5至')
  expect(find('无信息')).toBeDefined()
  await tap('员工信息')
  await until(() => body('getMerchantStaffPage').params.merchantId === '1', 'the staff of this merchant is asked for')
})
