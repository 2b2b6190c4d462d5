import { expect, test } from 'vitest'
import { openApp, requests, see, signInAs, tap, type, until } from '../../../../../tests/app'
import { openPage } from '@/runtime'
import { accounts } from '@demo/people'
import { completeTask, openTasksOf } from '@demo/workflow'

const folder = 'pages/subsystem/bms-project/module/qualification-document-management'

test('documents are asked for, approved, and then open', { timeout: 40_000 }, async () => {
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
  await type('请输入申请事由', '投标需要')
  await tap('提交')
  await until(() => requests('saveDocApply')[0], 'the request')
  expect(requests('saveDocApply')[0]!.body).toMatchObject({
    applyDoc: '3002,3001', applyDocName: '营业执照,安全生产许可证', applyDocArray: ['3002', '3001'], copyUser: '', attachments: '',
    approveUserName: '周明远',
  })

  await signInAs('admin')
  const { taskId } = openTasksOf({ account: 'admin' }).at(-1)!
  completeTask(accounts[0]!, { taskId, opinion: '同意' })

  await signInAs('worker')
  await openPage(`${folder}/index`)
  await see('审批完成')
  await tap('更多操作')
  await tap('文档下载列表')
  await tap('营业执照.pdf')
  await see('在线预览')
})
