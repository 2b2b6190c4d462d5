import { expect, test } from 'vitest'
import {
  find, loseAnswer, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'
import { isOnTop } from '../../../../../../tests/moment'
import { choosePerson, decide } from '../../../../../../tests/office'
import { goBack, openPage } from '@/runtime'
import { accounts } from '@demo/people'
import { reportContexts, reportPlans } from '@demo/report-plans'
import { tasks } from '@demo/tasks'

const folder = 'pages/subsystem/bms-task/process-matters'
const [admin, , worker] = accounts as [typeof accounts[0], typeof accounts[0], typeof accounts[0]]
const planOf = (name: string) => reportPlans.find(plan => plan.name === name)!

async function follow(name: string, action: string) {
  await tap('左滑', { within: name })
  await tap(action)
}

test('a report from its plan to its summary', { timeout: 120_000 }, async () => {
  const name = '泵房治理阶段汇报'
  await openApp('', { as: 'worker' })
  const { id } = tasks.find(({ userId, taskStatus }) => userId === worker.userId && taskStatus === '3')!
  await openPage(`${folder}/task-manage/task-detail/components/TaskReport`, { id })
  await type('请输入汇报名称', name)
  await tap('汇报级别')
  await tap('乙')
  await tap('汇报时间')
  await tap('确定')
  await tap('评审小组')
  await tap('工程评审小组')
  await tap('所在部门')
  await tap('安全监督管理中心')
  await choosePerson('汇报人', worker.fullName)
  await choosePerson('审批人', admin.fullName)
  await type('申请描述', '汇报阶段成果')
  await tap('提交')
  await until(() => planOf(name), 'it is planned')

  await signInAs('admin')
  await openPage(`${folder}/work-report/index`)
  await follow(name, '通知')
  await see('审批中，无法进行通知')
  expect(requests('reportNotice')).toHaveLength(0)
  await decide(`汇报计划：${name}`, '同意', 'admin')
  await until(() => planOf(name).applicationStatus === 'agree', 'it is approved')
  await openPage(`${folder}/work-report/index`)
  await follow(name, '通知')
  await until(() => planOf(name).status === '1', 'the reporter is told')
  await follow(name, '已报')
  await until(() => planOf(name).status === '2', 'it was held')
  expect(requests('finishReportPlan')[0]!.body).toEqual({ pkId: planOf(name).pkId, finishType: '1' })

  await signInAs('worker')
  await openPage(`${folder}/work-report/index`)
  await tap('汇报纪要')
  await tap(name)
  await tap('编辑')
  await type('汇报纪要', '评审小组同意方案')
  await tap('保存')
  await see('保存成功')
  const { reportContextNo, ...sent } = requests('saveReportContext')[0]!.body as Record<string, unknown>
  expect(reportContextNo).toMatch(/^JY\d{7,8}$/)
  expect(sent).toMatchObject({
    reportId: planOf(name).id, reportContext: '评审小组同意方案', writeStatus: '0', files: '',
    reportDate: planOf(name).date, dateTime: planOf(name).dateTime,
  })
  await seeNot('编辑')
  await goBack()
  await isOnTop('work-report/index')
  await until(() => find('已完成', undefined, { within: name }), 'the list knows it')

  await signInAs('manager')
  await openPage(`${folder}/report-summary/index`)
  await until(() => find('已完成', undefined, { within: name }), 'so does the page of summaries')
  await tap(name)
  await see('只能查看自己的数据')
  await tap('确认')
  await isOnTop('report-summary/index')
})

test('only who may act on all plans finds actions, on those that are open', async () => {
  await openApp(`${folder}/work-report/index`, { as: 'worker' })
  await see('总数：4')
  expect(find('左滑')).toBeUndefined()
  await signInAs('admin')
  await openPage(`${folder}/work-report/index`)
  const held = reportPlans.find(({ status }) => status === '1')!
  await tap('左滑', { within: held.name })
  expect(find('再报', undefined, { within: held.name })!.parentElement!.textContent).toBe('免报再报已报删除')
  await tap('删除', { within: held.name })
  await tap('取消')
  expect(requests('deletePlanById')).toHaveLength(0)
  // Who gets no answer sees that it was done, and doesn't put it off once more.
  loseAnswer('rereport')
  await tap('再报', { within: held.name })
  await see('可能已经提交')
  await see('总数：3')
  await tap('明日汇报')
  await see(held.name)
  await see('乙类：2')
})

test('what did not load reads as no 0, what is gone closes its page', async () => {
  await openApp('', { as: 'admin' })
  reply('todayPlanCountByStatus', new Response('', { status: 502 }))
  await openPage(`${folder}/work-report/index`)
  await see('总数：-')
  await see('重新加载')
  await openPage(`${folder}/work-report/components/ReportDetail`, { id: '1' })
  await see('汇报计划不存在或已删除')
  await isOnTop('work-report/index')
  reply('queryReportPlanById', { code: 500, success: false, message: '系统繁忙' })
  await openPage(`${folder}/work-report/components/ReportDetail`, { id: reportPlans[0]!.id })
  await see('重新加载')
  // Longer than a page without a record stays.
  await new Promise(resolve => setTimeout(resolve, 2000))
  reply('queryReportPlanById', () => undefined)
  await tap('重新加载')
  await see(reportPlans[0]!.name)
  reply('auth/isAllAuthorizedUser', new Response('', { status: 502 }))
  await openPage(`${folder}/report-summary/index`)
  await until(() => requests('auth/isAllAuthorizedUser').length > 1, 'his rights were asked for')
  reply('auth/isAllAuthorizedUser', () => undefined)
  await tap('防火卷帘逐樘测试进展汇报')
  await isOnTop('components/SummaryDetail')
})

test('a summary being written outlasts a server that stumbles and its end elsewhere', async () => {
  await openApp('', { as: 'worker' })
  const summary = reportContexts.find(({ mainUser }) => mainUser === worker.userId)!
  summary.writeStatus = '0'
  await openPage(`${folder}/work-report/components/SummaryDetail`, { id: summary.reportId })
  await tap('编辑')
  await type('汇报纪要', '评审小组同意延后一周')
  reply('reportContextDetailByReportId', new Response('', { status: 503 }))
  await openPage(`${folder}/report-summary/index`)
  await goBack()
  await see('显示的可能不是最新')
  // Longer than a page without a record stays.
  await new Promise(resolve => setTimeout(resolve, 2000))
  reply('reportContextDetailByReportId', () => undefined)
  Object.assign(summary, { writeStatus: '1', reportContext: '已在电脑上填报' })
  await tap('重新加载')
  await see('已在电脑上填报')
  await tap('保存')
  await see('该纪要已填报，不能再修改')
  summary.writeStatus = '0'
  await openPage(`${folder}/report-summary/index`)
  await goBack()
  await seeNot('已在电脑上填报')
  const joinUserName = '许佳宁'
  reply('reportContextDetailByReportId', { code: 200, success: true, data: { ...summary, joinUserName } })
  await tap('保存')
  await see('保存成功')
  expect(requests('saveReportContext').at(-1)!.body, 'as its plan is now').toMatchObject({ joinUserName })
  expect(summary.reportContext).toBe('评审小组同意延后一周')
})
