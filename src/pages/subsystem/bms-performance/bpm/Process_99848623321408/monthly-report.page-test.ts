import { beforeEach, expect, test } from 'vitest'
import { dangersBelow } from '@demo/dangers'
import { monthlyReports } from '@demo/monthly-reports'
import { copies, instances, tasks } from '@demo/workflow'
import { goBack, openPage } from '@/runtime'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'

const route = 'pages/subsystem/bms-performance/bpm/Process_99848623321408/index'

async function openReport() {
  const report = monthlyReports.at(-1)!
  const { instId } = instances.find(({ busKey }) => busKey === report.id)!
  const { taskId } = tasks.find(task => task.isOpen && task.instId === instId)!
  await openPage(route, { instId, taskId, flag: 'APPROVE' })
  await see('本月填报总数')
  return { ...report, instId }
}
const textOf = (title: string) => find(title)!.nextElementSibling!.textContent.replace(/\s/g, '')
const valueOf = (title: string) => Number.parseFloat(textOf(title))

beforeEach(() => openApp('', { as: 'manager' }))

test('a report counts the dangers of its month, is approved with a copy, and the copy is answered', async () => {
  const { plazaId, month, instId } = await openReport()
  const filed = dangersBelow(plazaId).filter(({ fillTime }) => fillTime.startsWith(month))
  expect(filed.length).toBeGreaterThan(5)
  expect([valueOf('本月填报总数'), valueOf('重大安全隐患')])
    .toEqual([filed.length, filed.filter(({ riskLevel }) => Number(riskLevel) > 2).length])

  await tap('转发:')
  for (const name of ['华东大区', '上海城市公司', '云澜广场', '工程部', '陈大勇', '确定(1)']) await tap(name)
  await tap('批准')
  await see('流程审批成功')
  expect(requests('completeTask')[0]!.body).toMatchObject({ checkType: 'AGREE', copyUserAccounts: 'worker' })

  await signInAs('worker')
  await openPage(route, { instId, flag: 'COPY' })
  await see('本月填报总数')
  await type('请填写您的审批意见...', '本周内补齐')
  await goBack(1, 'key')
  await tap('留下')
  await tap('提交')
  await see('流程回复成功')
  expect(copies.find(copy => copy.instId === instId)).toMatchObject({ isReply: 'YES', replyContent: '本周内补齐' })
})

test('a block that failed says so and offers another try; all others stand', async () => {
  breakNetwork('queryRiskCoreRectify')
  breakNetwork('queryRiskCoreRectifyRed')
  breakNetwork('queryRiskCoreTrend')
  breakNetwork('queryRiskCoreMajorList')
  await openReport()
  await see('部分数据未能加载，下面的统计不完整')
  await see('重大隐患治理情况')
  expect(find('重大隐患治理情况（0项）')).toBeUndefined()
  expect([textOf('本月整改总数'), textOf('隐患整改-红灯'), valueOf('本月填报总数') > 0]).toEqual(['--', '--', true])
  await until(() => document.querySelectorAll('canvas').length === 3, 'the other charts are drawn')
  reply('queryRiskCoreRectify', () => undefined)
  reply('queryRiskCoreRectifyRed', () => undefined)
  reply('queryRiskCoreTrend', () => undefined)
  find('重新加载', element => Boolean(element.closest('[role=status]')))!.click()
  await seeNot('部分数据未能加载，下面的统计不完整')
  await until(() => valueOf('本月整改总数') > 0, 'the figure is there')
  reply('queryRiskCoreMajorList', { code: 200, success: true, data: { list: [] } })
  await tap('重新加载')
  await see('重大隐患治理情况（0项）')
  await tap('重新加载')
  await until(() => document.querySelectorAll('canvas').length === 5, 'all charts are drawn')
})

test('an item without its record says so, and nothing can be decided on it', async () => {
  const { taskId, instId } = tasks.find(task => task.isOpen && monthlyReports.some(({ id }) =>
    instances.some(one => one.instId === task.instId && one.busKey === id)))!
  reply('getTaskInfo', { success: true, data: { bpmTask: { taskId, instId } } })
  await openPage(route, { instId, taskId, flag: 'APPROVE' })
  await see('表单获取失败，请稍后重试')
  await seeNot('页面出错了')
  await seeNot('批准')
})
