import { expect, test } from 'vitest'
import { dangers } from '@demo/dangers'
import type { DangerSubmission } from '@/api/service/hidden-danger'
import { holdFiles, openApp, photo, requests, see, seeNot, tap, type } from '../../../../../../tests/app'

const route = 'pages/subsystem/bms-performance/danger-filling/danger-filling/danger-filling-v2'

/** What a report needs that is not preset. */
async function fillIn(description: string) {
  await tap('请选择隐患三级分类')
  await tap('消防安全/疏散通道/疏散通道堆放杂物')
  await tap('确认选择')
  await type('请输入隐患描述', description)
  await tap('请选择整改责任人')
  await tap('云澜广场')
  await tap('安全管理部')
  await tap('林晓岚')
}
async function takePhoto(colour?: string) {
  holdFiles(await photo('现场.jpg', colour))
  await tap('添加图片')
  await tap('拍照')
  await see('1/9')
}
const lastReport = () => requests('saveMainSubRisk').at(-1)!.body as DangerSubmission

test('a danger is reported, and the next report starts with what stays the same', async () => {
  await openApp(route, { as: 'manager' })
  await tap('请选择具体部位')
  await tap('消防泵房(B2-002)')
  await see('设备机房')
  await takePhoto()
  await fillIn('通道内堆放纸箱')
  await tap('提交')
  await see('系统正在监测中，请勿关闭页面...')
  await see('填报成功！', 8000)
  expect(requests('getAiCheckRes')).toHaveLength(2)
  expect(lastReport()).toMatchObject({ riskDescribe: '通道内堆放纸箱', belongUnitName: '云澜广场', rectifyUserName: '林晓岚' })
  await see('请选择隐患三级分类')
  await see('消防泵房(B2-002)')
  expect(dangers[0]).toMatchObject({ riskDescribe: '通道内堆放纸箱', riskStatus: '1' })
  await seeNot('通道内堆放纸箱')
})
