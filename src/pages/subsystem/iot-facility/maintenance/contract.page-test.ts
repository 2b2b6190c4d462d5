/*
 * Drives the contract pages as a user would and then compares what was sent, or what the demo has
 * stored, with what the user really changed. `contracts` holds the demo's live records: a test
 * alters one in place to play a colleague who works on it while the form is open. The last test
 * follows the ticks of the systems sheet through closing, cancelling and ticking all.
 */
import { expect, test } from 'vitest'
import { contracts } from '@demo/contracts'
import { timeText } from '@demo/time'
import { openPage } from '@/runtime'
import { openApp, requests, see, seeNot, tap, type } from '../../../../../tests/app'
import { isOnTop, pickMoment } from '../../../../../tests/moment'

const area = 'pages/subsystem/iot-facility/maintenance'
const dayFrom = (days: number) => timeText(days).slice(0, 10)
const submitAndSee = async (text: string) => {
  await tap('提交')
  await see(text)
}

/**
 * Leaves the form with one fault on purpose: the owner's phone number is filled in but has a wrong
 * format, which the caller has to correct. The submit halfway shows that a missing area is
 * noticed. 上海市 is tapped twice, as the province and as the city.
 */
async function fillIn() {
  await type('请输入甲方名称', '云澜商业管理有限公司')
  await type('请输入甲方联系电话', '12800000000')
  await type('请输入乙方联系电话', '13900000001')
  await tap('乙方名称')
  await type('请输入服务单位名称进行搜索', '申安')
  await seeNot('安捷消防维保有限公司')
  await tap('申安消防工程有限公司')
  await submitAndSee('请补充完整合同项')
  await tap('请选择')
  for (const place of ['上海市', '上海市', '黄浦区']) await tap(place)
  await see('上海市-上海市-黄浦区')
}

test('a contract is added once; later its phone number is corrected, and nothing else', async () => {
  await openApp(`${area}/contract`, { as: '13900000000' })
  await tap('新增合同')
  await see('云澜广场购物中心') // his only building
  await fillIn()
  await submitAndSee('甲方手机号格式错误')
  await type('请输入甲方联系电话', '13800000000')
  await pickMoment('合同开始时间', dayFrom(-1))
  await see('开始时间不能早于当前时间')
  // The end is seen before anyone picks it: the form sets it 365 days after the start, here day
  // 396 from today. An end equal to the start is then refused.
  const [start, end] = [dayFrom(31), dayFrom(31 + 365)]
  expect(await pickMoment('合同开始时间', start)).toBe('contractAddTimeStart')
  await see(end)
  await pickMoment('合同结束时间', start)
  await submitAndSee('结束日期不能小于等于开始日期')
  expect(await pickMoment('合同结束时间', end)).toBe('contractAddTimeEnd')
  await submitAndSee('处理成功')
  await isOnTop('maintenance/contract')
  await see(`${start} 00:00:00`)
  const contract = {
    buildId: '170001', buildName: '云澜广场购物中心', ownerName: '云澜商业管理有限公司', ownerPhone: '13800000000',
    partybName: '申安消防工程有限公司', partybPhone: '13900000001', partyId: '5227', province: '上海市', city: '上海市', area: '黄浦区',
    addressDetail: '上海市上海市黄浦区', startTime: `${start} 00:00:00`, endTime: `${end} 00:00:00`,
    contractConfigs: ['67', '69', '87', '88', '79', '90', '101'].map(configCode => ({ configCode })), wbCount: 7,
  }
  // A single body also proves that the three refused submits before it sent nothing.
  expect(requests('addWbContract').map(({ body }) => body)).toEqual([contract])

  await tap('新增合同')
  await fillIn()
  await type('请输入甲方联系电话', '13800000000')
  await submitAndSee('已有维保合同正在生成中，请勿重复提交')
  // Still the one from before: the second contract is refused without a request to add it.
  expect(requests('addWbContract')).toHaveLength(1)
  await openPage(`${area}/contract`)

  await tap(`${start} 00:00:00`)
  await tap('编辑')
  await type('请输入甲方联系电话', '13700000000')
  // Confirming the picker without a change must leave the end as it was; the body below has the
  // same `endTime`.
  await tap('合同结束时间')
  await isOnTop('timePick/index')
  await tap('确认选择')
  await isOnTop('contract-add')
  // The form was opened before this change, yet the body must carry it: what the user corrected
  // goes on top of the record as it stands at the submit, not as it was when the form opened.
  const stored = contracts.at(-1)!
  stored.partybPhone = '13900000002' // by a colleague
  await submitAndSee('处理成功')
  expect(requests('wb-contract/update').at(-1)!.body).toEqual({
    ...contract, ownerPhone: '13700000000', partybPhone: '13900000002', id: stored.id, createTime: stored.createTime,
  })
})

test('what an old contract lacks is left to the colleague who fills it in', async () => {
  await openApp('', { as: 'manager' })
  // Taken away before the form opens, so that the form starts without an address. It must neither
  // block the submit nor overwrite the address that is stored in the meantime.
  const stored = Object.assign(contracts[0]!, { addressDetail: undefined })
  await openPage(`${area}/contract-add`, { id: stored.id })
  await type('请输入甲方联系电话', '13700000000')
  const address = { area: '浦东新区', addressDetail: '上海市上海市浦东新区世纪大道1号' }
  Object.assign(stored, address)
  await submitAndSee('处理成功')
  expect(stored).toMatchObject({ ownerPhone: '13700000000', ...address })
})

test('a contract takes more systems; only 取消 takes ticks back, and the fixed ones stay', async () => {
  await openApp(`${area}/contract-add`, { as: 'manager' })
  const ticked = () =>
    [...document.querySelectorAll('[role=checkbox][aria-checked=true]')].map(row => row.textContent.trim())
  await tap('检查计划')
  await see('选择检查计划')
  // Seven are fixed. 消防电源 makes eight and outlives 关闭, 取消 goes back to seven, and 全选 gives 17 and
  // then seven again; the two ticked last come at the end of the text, in their order.
  const fixed = ticked()
  expect(fixed).toHaveLength(7)
  await tap('消防电源')
  await tap('关闭')
  await tap('检查计划')
  expect(ticked()).toHaveLength(8)
  await tap('取消')
  await see('火灾报警系统,消火栓系统,自动喷水灭火系统')
  await tap('检查计划')
  expect(ticked()).toEqual(fixed)
  await tap('全选')
  expect(ticked()).toHaveLength(17)
  await tap('全选')
  await tap('厨房设备灭火装置')
  await tap('消防电梯')
  await tap('提交')
  await see('火灾报警系统,消火栓系统,自动喷水灭火系统,气体灭火系统,防烟排烟系统,消防应急广播,防火分隔设施,厨房设备灭火装置,消防电梯')
})
