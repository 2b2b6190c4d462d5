import { expect, test, vi } from 'vitest'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, tap, until,
} from '../../../../../../../tests/app'
import { goBack, openPage, phone } from '@/runtime'

const route = 'pages/subsystem/bms-project/module/report/business-performance/index'
const open = () => openApp(route, { as: 'admin' })
const cells = (column: number) => [...document.querySelectorAll(`[role=cell][data-column="${column}"]`)]
  .filter(cell => cell.checkVisibility()).map(({ textContent }) => Number(textContent.replaceAll(',', '')))
const sum = (numbers: number[]) => numbers.reduce((all, one) => all + one, 0)

test('each level adds up to the row that was tapped, and folded columns stay folded', async () => {
  await open()
  await see('华东大区')
  const region = cells(2)[0]!
  await tap('华东大区')
  await see('上海城市公司')
  expect(Math.abs(sum(cells(2)) - region)).toBeLessThan(2)
  const city = cells(2)[0]!
  await tap('收起有效合同额')
  await tap('上海城市公司')
  await see('云澜广场')
  expect(Math.abs(sum(cells(2)) - city)).toBeLessThan(2)
  const plaza = cells(2)[0]!
  await tap('云澜广场')
  await see('云澜广场智慧消防设施系统项目')
  expect(Math.abs(sum(cells(5)) - plaza)).toBeLessThan(2)
  expect(requests('getPlazaContractList').at(-1)!.body).toMatchObject({ plazaCode: expect.any(String), pageNo: 1 })
  await tap('单店')
  await see('西溪天街广场')

  await signInAs('admin')
  await openPage(route)
  await tap('城市公司')
  await see('上海城市公司')
  expect(find('收起有效合同额')).toBeUndefined()
})

test('“返回上一级” leads up although the contracts did not load', async () => {
  await open()
  await tap('月度回款')
  await tap('华东大区')
  await tap('上海城市公司')
  await see('云澜广场')
  breakNetwork('getMonthlyContractList')
  await tap(String(cells(2)[0]))
  await see('加载失败')
  await tap('返回上一级')
  await see('云澜广场')
  await see('合计')
})

test('another period keeps the department that was opened, a reset filter shows all again', async () => {
  const last = (name: string) => requests(name).at(-1)!.body as Record<string, string>
  const choose = async (period: string) => {
    await tap('筛选')
    await tap('日期')
    await tap(period)
    await tap('确定')
    await tap('确定')
  }
  await open()
  await tap('事业部/产品')
  await tap('机电事业部')
  await see('智慧机电系统')
  await choose('本年')
  await until(() => last('getBusinessIntentionProjectList').endDate!.endsWith('12-31'), 'another period')
  expect(last('getBusinessIntentionProjectList').businessDepart).toBe('2')

  await tap('利润表')
  await see('机电事业部')
  await tap('筛选')
  await tap('请选择事业部')
  await tap('消防事业部')
  await tap('确定')
  await until(() => last('getProfitList').businessDepart === '1', 'one department')
  await tap('机电事业部')
  await choose('本年')
  await until(() => last('getProfitIntentionProjectList').endDate!.endsWith('12-31'), 'another period')
  expect(last('getProfitIntentionProjectList').businessDepart).toBe('2')

  await tap('利润表')
  await tap('筛选')
  await tap('请选择事业部')
  await tap('消防事业部')
  await tap('确定')
  await until(() => last('getProfitList').businessDepart === '1', 'one department')
  await tap('筛选')
  await tap('重置')
  await tap('确定')
  await until(() => !last('getProfitList').businessDepart, 'all departments')
})

test('amounts that are missing count as 0 in the sums', async () => {
  await open()
  reply('getCollectionList', { code: 200, success: true, data: { total: 2, list: [
    { accountsName: '甲', amount: 15_000, registerAmt: 15_000 }, { accountsName: '乙', amount: 15_000 },
  ] } })
  await tap('收款汇总表')
  await see('合计')
  expect(cells(3)).toEqual([2, 2, 4])
  expect(cells(4)).toEqual([2, 0, 2])
  expect(requests('getCollectionList').at(-1)!.body).not.toHaveProperty('startDate')
})

test('on its side the page stands up first, and only then closes', async () => {
  const turned = vi.spyOn(phone, 'lockOrientation')
  await open()
  await tap('横屏')
  expect(turned).toHaveBeenLastCalledWith('landscape-primary')
  expect(document.body.offsetWidth).toBe(innerWidth)
  await goBack(1, 'key')
  expect(turned).toHaveBeenLastCalledWith('portrait-primary')
  await see('经营业绩报表')
  await goBack(1, 'key')
  await seeNot('经营业绩报表')

  await openPage(route)
  await tap('横屏')
  await signInAs('worker')
  expect(turned).toHaveBeenLastCalledWith('portrait-primary')
})
