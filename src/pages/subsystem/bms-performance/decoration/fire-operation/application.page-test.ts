import { expect, test } from 'vitest'
import { merchants } from '@demo/places'
import { breakNetwork, openApp, reply, requests, see, seeNot, tap, type } from '../../../../../../tests/app'
import { openPage } from '@/runtime'

const route = 'pages/subsystem/bms-performance/decoration/fire-operation/apply'
const draft = () => requests('submitFireOperation').at(-1)!.body as Record<string, unknown>

test('a title tells place, type and time as they are; another plaza or category needs another place', async () => {
  await openApp(route, { as: 'manager' })
  await tap('所属广场')
  await tap('星汇广场')
  await see('该广场幕墙不可动火')
  await tap('提交')
  await see('请填写项目名称')
  const marked = () => [...document.querySelectorAll('.bg-danger\\/8')].map(field => field.textContent)
  expect(marked(), 'the field that can be filled in').toEqual([expect.stringContaining('商铺名称')])
  await tap('商铺名称')
  const shop = merchants.find(({ piazzaId }) => piazzaId === '1601000000000000102')!
  await tap(shop.merchantName)
  await see(`${shop.merchantName}乙类动火作业`)
  await tap('作业许可证类型')
  await tap('甲类其他')
  await see(`${shop.merchantName}甲类其他动火作业`)

  await type('请输入监护人员姓名', '赵小虎')
  await see('请填写监护人员手机号')

  await tap('返回')
  await see('填写的内容尚未保存，确定离开吗？')
  await tap('留下')
  breakNetwork('submitFireOperation')
  await tap('存草稿')
  await see('可能已经提交')
  reply('submitFireOperation', () => undefined)
  await tap('类别')
  await tap('公区')
  await see('请选择公区名称')
  await tap('所属广场')
  await tap('云澜广场')
  await seeNot('该广场幕墙不可动火')
  await tap('公区名称')
  await type('搜索', '消防泵房')
  await tap('消防泵房')
  await tap('存草稿')
  await see('保存成功')
  expect(draft()).toMatchObject({
    saveOrSubmit: '0', fillUnit: '云澜广场', type: '公区', workPermitType: '甲类其他', urgent: '否', shop: '', shops: '',
    shopName: '', snap: expect.any(String), snapName: '消防泵房', projectName: '甲类其他动火作业', checkUserUser: '',
  })
  expect(draft()).not.toHaveProperty('id')
})

test('who belongs to no plaza cannot apply, and a form whose choices did not come says so', async () => {
  await openApp(route, { as: 'admin' })
  await see('当前用户暂无所属广场，无法进行动火作业申请！')
  expect([...document.querySelectorAll<HTMLButtonElement>('footer button')].map(({ disabled }) => disabled))
    .toEqual([true, true])

  await openApp('', { as: 'worker' })
  breakNetwork('queryBatchDict')
  breakNetwork('isTabuFirePlaza')
  await openPage(route)
  await see('加载失败，请检查网络后重试')
  reply('queryBatchDict', () => undefined)
  await tap('重新加载')
  await see('所属广场')
  await see('未能确认该广场幕墙可否动火')
  reply('isTabuFirePlaza', { code: 200, success: true, data: 1 })
  await tap('重新加载')
  await see('该广场幕墙不可动火')
})
