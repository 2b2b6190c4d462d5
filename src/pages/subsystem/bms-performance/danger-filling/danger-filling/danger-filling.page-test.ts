import { expect, test } from 'vitest'
import { openApp, reply, requests, see, tap, type } from '../../../../../../tests/app'

test('the first report page chooses from its list and sends where each choice stands', async () => {
  await openApp('pages/subsystem/bms-performance/danger-filling/danger-filling/danger-filling', { as: 'worker' })
  await tap('具体部位')
  await tap('消防泵房(B2-002)')
  await see('设备机房')
  await tap('隐患三级分类')
  await tap('消防安全/灭火设施/灭火器压力不足')
  await type('请输入隐患描述', '压力表指针在红区')
  await tap('提交')
  await see('整改截至时间需在检查时间+5天至+30天之间！')
  await tap('隐患三级分类')
  await tap('消防安全/疏散通道/应急照明不亮')
  await tap('提交')
  await see('填报单位与整改单位为同一单位时，整改责任人必填！')
  await tap('整改责任人')
  await see('星汇广场')
  await tap('云澜广场')
  await tap('工程部')
  await tap('陈大勇')
  reply('riskFill/aiCheck', { code: 200, success: true, data: null })
  await tap('提交')
  await see('检验失败，请联系管理员！')
  reply('riskFill/aiCheck', { code: 200, success: true, data: { subList: [{ addressCode: '' }] } })
  await tap('提交')
  await see('填报成功！')
  expect(requests('saveMainSubRisk')[0]!.body).toMatchObject({
    riskTailName: '消防安全/疏散通道/应急照明不亮', riskTailIndex: [3], addressCodeIndex: 1, riskStaticIndex: [1],
    checkUnitTypeIndex: [0],
    checkTime: expect.stringMatching(/ 0:00:00$/), fillTime: expect.stringMatching(/^\d{4}(-\d\d){2} \d\d:\d\d:\d\d$/),
  })
})
