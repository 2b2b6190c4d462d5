import { expect, test } from 'vitest'
import { askPage, pageStack } from '@/runtime'
import { find, openApp, requests, see, seeNot, tap, type, until } from '../../../../../../../tests/app'

const route = 'pages/subsystem/bms-performance/danger-filling/danger-filling/components/RiskStandardList'
const ask = (query = {}) => askPage(route, query, { ok: 'update-riskTail' })

test('hands back the marked classification and offers it again as a recent one', async () => {
  await openApp('', { as: 'worker' })
  const answer = ask()
  await tap('确认选择')
  await see('未获取到隐患三级分类信息，请重新选择！')
  await type('请输入分类名称模糊搜索', '燃气')
  await seeNot('消防安全/疏散通道/疏散通道堆放杂物')
  await tap('燃气安全/餐饮后厨/燃气软管老化')
  await tap('燃气安全/餐饮后厨/燃气报警器失效')
  await tap('确认选择')
  expect(await answer).toMatchObject({
    riskTailName: '燃气安全/餐饮后厨/燃气报警器失效', rectificationDeadline: 7, riskType: '4', riskTypeName: '燃气安全',
  })
  await until(() => pageStack().length === 1, 'the page closes')

  // Opened with a choice it shows that choice, marked; a second tap takes the mark away and shows all.
  const { riskTail, riskTailName } = (await answer) as Record<string, string>
  const second = ask({ riskTail, riskTailName })
  await see('最近选择')
  expect(document.querySelectorAll('[aria-pressed=true]')).toHaveLength(2)
  await tap(riskTailName!)
  await see('消防安全/疏散通道/疏散通道堆放杂物')
  await tap('确认选择')
  await see('未获取到隐患三级分类信息，请重新选择！')
  await tap(riskTailName!)
  await tap('确认选择')
  expect(await second).toMatchObject({ riskTail })
})

test('45 classifications come in three pages, each with its standard', async () => {
  await openApp(route, { as: 'worker' })
  await see('消防安全/疏散通道/疏散通道堆放杂物')
  await until(() => {
    const scroller = find('消防安全/疏散通道/疏散通道堆放杂物')!.closest('.overflow-y-auto')!
    scroller.scrollTop = scroller.scrollHeight
    return find('已经到底了')
  }, 'the end is reached')
  expect(requests('getRiskStandardList').map(({ body }) => (body as { pageNo: number }).pageNo)).toEqual([1, 2, 3])
  await tap('判定标准')
  await see('隐患判定标准')
  await see('履职管理')
})
