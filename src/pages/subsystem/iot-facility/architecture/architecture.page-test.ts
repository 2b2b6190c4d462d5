import { expect, test } from 'vitest'
import { archived, pointsToComplete } from '@demo/archive'
import { goBack, openPage, pageStack } from '@/runtime'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../tests/app'

const route = 'pages/subsystem/iot-facility/architecture'
const id = '170001'
const rows = () => document.querySelectorAll('[data-route$=point-list] button b').length

test('a building is corrected, also at the second try, and read again as it was left', async () => {
  await openApp(`${route}/index`, { as: 'manager', query: { id } })
  breakNetwork('queryDropDown/98773')
  await tap('建筑基础信息')
  await tap('编辑')
  await type('请输入消控室电话', '010-12345678')
  await type('请输入建筑面积', '88888')
  history.back()
  await see('填写的内容尚未保存')
  await tap('留下')
  await tap('耐火等级')
  await see('加载失败，请检查网络后重试')
  reply('queryDropDown/98773', () => undefined)
  await tap('耐火等级')
  await tap('三级')
  breakNetwork('base-building/edit')
  await tap('确定')
  await see('可能已经提交')
  reply('base-building/edit', () => undefined)
  await tap('确定')
  await see('提交成功')
  expect(requests('base-building/edit').at(-1)!.body).toMatchObject({
    id, ctrlPhone: '010-12345678', fireRating: '2', fireRatingText: '三级', tenantId: '1',
  })
  expect((await see('确定') as HTMLButtonElement).disabled).toBe(true)
  await until(() => pageStack().at(-1)!.route.endsWith('architecture/index'), 'the page closes', 6000)
  expect(requests('base-building/edit')).toHaveLength(2)
  await see('88888㎡')
  await tap('建筑基础信息')
  await see('010-12345678')
  await see('三级')
  await tap('编辑')
  await type('请输入建筑面积', '99999')
  Object.assign(archived(id)!, { ctrlPhone: '021-87654321' })
  await tap('确定')
  await see('提交成功')
  expect(archived(id)!.ctrlPhone, 'a colleague has corrected it meanwhile').toBe('021-87654321')
  await goBack(1, 'key')
  await see('99999㎡')
})

test('each counter is as long as its list, and a point that is completed leaves its own', async () => {
  await openApp(`${route}/points`, { as: 'manager', query: { id } })
  for (const title of ['本月新增点位', '本月删除点位', '本季新增点位', '本季删除点位']) {
    const count = await until(
      () => Number(find(title)?.parentElement!.querySelector('b')?.textContent), 'the points are counted',
    )
    await tap(title)
    await until(() => {
      find('上拉加载更多')?.click()
      return rows() === count
    }, `all ${count} points are listed`)
    await goBack()
  }
  const open = pointsToComplete(id)
  await openPage(`${route}/point-detail`, { id: open[0]!.pointId, type: 'edit' })
  await tap('编辑')
  await tap('防火分区')
  await tap('B2层1号防火分区')
  await tap('所属消防系统')
  await tap('消火栓系统')
  await tap('确定')
  await see('提交成功')
  expect(pointsToComplete(id)).toHaveLength(open.length - 1)
})

test('who may not correct a building reads it, and why a point is refused', async () => {
  await openApp(`${route}/info`, { as: 'worker', query: { id } })
  await see('建筑地址')
  await seeNot('编辑')
  await openPage(`${route}/point-detail`, { id: pointsToComplete(id)[0]!.pointId, type: 'edit' })
  await tap('编辑')
  await tap('确定')
  await see('您没有修改点位信息的权限')
})
