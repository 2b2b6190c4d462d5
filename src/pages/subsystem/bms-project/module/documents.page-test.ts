import { expect, test } from 'vitest'
import { openApp, pull, requests, see, seeNot, signInAs, tap, type, until } from '../../../../../tests/app'
import { goBack, openPage, switchTab } from '@/runtime'

const pended = 'pages/main-platform/tabBar/pended'
const folder = 'pages/subsystem/bms-project/module/qualification-document-management'

test('documents are asked for, approved, and then open', async () => {
  await openApp(`${folder}/apply`, { as: 'worker' })
  await see('周明远')
  await tap('提交')
  expect(requests('saveDocApply')).toHaveLength(0)
  await type('请输入标题', '云澜广场投标')
  await tap('使用期限')
  await tap('确定')
  await tap('申请文档')
  await tap('安全生产许可证')
  await tap('营业执照')
  await tap('确定')
  await type('请输入用途', '云澜广场')
  await tap('抄送人')
  await type('搜索人员', '林晓岚')
  await tap('林晓岚')
  await tap('确定(1)')
  await type('请输入申请事由', '投标需要')
  await tap('提交')
  await until(() => requests('saveDocApply')[0], 'the request')
  expect(requests('saveDocApply')[0]!.body).toMatchObject({
    applyDoc: '3002,3001', applyDocName: '营业执照,安全生产许可证', applyDocArray: ['3002', '3001'], attachments: '',
    approveUserName: '周明远', copyUserName: '林晓岚',
  })
  await seeNot('使用期限') // the form has closed
  await openPage(`${folder}/index`)
  await see('审批中')

  const subject = '资质文档申请：云澜广场投标'
  await signInAs('manager')
  await switchTab(pended)
  await tap('转发/抄送')
  await see(subject)

  await signInAs('admin')
  await switchTab(pended)
  await tap(subject)
  await tap('同意')
  await tap('批准')
  await see('流程审批成功')

  await signInAs('worker')
  await openPage(`${folder}/index`)
  pull()
  await see('审批完成')
  await tap('更多操作')
  await tap('文档下载列表')
  for (const name of ['营业执照.pdf', '安全生产许可证.pdf']) {
    await tap(name)
    await tap('在线预览')
    await until(() => document.querySelector('iframe')?.src.includes('onlinePreview'), `${name} opens`)
    await goBack()
  }
})
