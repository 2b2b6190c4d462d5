import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import {
  breakNetwork, delay, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'
import { goBack, openPage, pageStack } from '@/runtime'
import { toDate } from '@/utils/dates'
import { accounts } from '@demo/people'
import { applications, recruitPosts, talents } from '@demo/recruitment'

const folder = 'pages/subsystem/bms-task/process-matters/recruit-manage'
const opinion = '请填写简历评价，最多100字'
const comment = '现场经验丰富，沟通也很清楚。'
const done = (data: unknown) => ({ code: 200, success: true, data })
/** The first opening of a page fetches its code. */
const isOnTop = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `${end} is on top`, 15_000)
const atStage = (stage: string, step?: string) => applications.filter(({ interviewStatus, pendingEmploymentStage }) =>
  interviewStatus === stage && (step === undefined || pendingEmploymentStage === step))
const nameOf = (application: { talentId: string }) => talents.find(({ id }) => id === application.talentId)!.userName
const statusOf = (name: string) =>
  applications.find(({ talentId }) => talents.find(({ id }) => id === talentId)!.userName === name)!.interviewStatus

/** What the home page says of a stage: how many wait there, in the end as many as are expected. */
async function waiting(title: string, expected?: number) {
  const count = () => {
    const row = find(title, element => Boolean(element.closest('button')?.textContent.includes('待处理')))
    return Number(/待处理\s*(\d+)/.exec(row?.closest('button')?.textContent ?? '')?.[1])
  }
  await until(() => (expected === undefined ? count() >= 0 : count() === expected), `${expected ?? 'some'} at ${title}`)
  return count()
}
async function act(name: string, action: string) {
  await tap('处理', { within: name })
  await tap(action)
}
async function openStage(title: string) {
  if (!pageStack().at(-1)!.route.endsWith('recruit-manage/index')) await openPage(`${folder}/index`)
  await tap(title)
  await isOnTop('interviewList/index')
}
async function choosePerson(field: string, name: string) {
  await tap(field)
  await type('请选择', name)
  await tap(name)
  if (find('确定')) await tap('确定')
  await until(() => !find('人员选择'), 'the picker closes')
}

test('a candidate passes, with reasons that outlive a broken network', async () => {
  await openApp(`${folder}/index`, { as: 'admin' })
  const before = [await waiting('简历初审'), await waiting('初试')]
  const name = nameOf(atStage('2')[0]!)
  await openStage('简历初审')
  await act(name, '通过')
  await type(opinion, '经验丰富沟通清楚呢')
  await tap('提交')
  await see('请至少输入10字评价！')
  expect(requests('operateApplyPost')).toHaveLength(0)
  breakNetwork('operateApplyPost')
  await type(opinion, comment)
  await tap('提交')
  await see('可能已经提交')
  await seeNot('简历审核结果') // whether it is shows below
  reply('operateApplyPost', () => undefined)
  await tap('通过')
  expect(find(opinion) as HTMLTextAreaElement).toHaveProperty('value', comment)
  await tap('提交')
  await until(() => statusOf(name) === '3', 'he has moved on')
  expect(requests('operateApplyPost').at(-1)!.body)
    .toEqual({ applyPostId: atStage('3')[0]!.applyPostId, operate: '1', eval: comment })
  await seeNot(name)
  await goBack()
  await waiting('简历初审', before[0]! - 1)
  await waiting('初试', before[1]! + 1)
  await tap('初试')
  await tap(name)
  await isOnTop('recruitDetail/index')
  await see('面试信息')
  const own = () => [...document.querySelectorAll('textarea')].find(({ value }) => value === comment)
  const field = await until(own, 'the comment stands among the interviews')

  // Corrected, it saves itself: whether that arrives doesn't touch the next verdict.
  let lose = () => {}
  reply('updateFeedback', () => new Promise((_, reject) => (lose = () => reject(new TypeError('Failed to fetch')))))
  await userEvent.fill(field, `${comment}可以录用。`)
  await tap('储备')
  await until(() => requests('updateFeedback').length, 'it saves itself')
  await type(opinion, '先放进储备')
  lose()
  await see('可能已经提交')
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(find(opinion), 'the sheet is still open').toBeDefined()
})

test('sent back, a candidate says why; place and reviewers are corrected', async () => {
  await openApp('', { as: 'admin' })
  await openStage('初试')
  const name = nameOf(atStage('3')[0]!)
  await act(name, '回退')
  await type('请填写回退意见，最多100字', '请补充持证材料')
  await tap('提交')
  await until(() => statusOf(name) === '2', 'he is back')
  await openStage('简历初审')
  await see('请补充持证材料')
  await tap('改工作地点', { within: name })
  await tap('广州')
  await see('工作地点更新成功')
  // Who is there already keeps his name, whatever the directory says.
  breakNetwork('getUsersByIdlist')
  await tap('改审核人', { within: name })
  await type('请选择', accounts[0]!.fullName)
  await tap(accounts[0]!.fullName)
  await tap('确定')
  await see(`${accounts[1]!.fullName},${accounts[0]!.fullName}`)
  expect(atStage('2')[0]).toMatchObject({
    workPlace: '广州', workPlaceKey: '4', firstTrialUser: `${accounts[1]!.userId},${accounts[0]!.userId}`,
  })
})

test('accepted, a candidate comes as far as his first day and his staff file', { timeout: 120_000 }, async () => {
  const board = 'pages/subsystem/bms-task/process-matters/home-board/index'
  const hired = async () => {
    await openPage(board)
    await see('已入职')
    const text = () => find('已入职', undefined, { first: true })!.nextElementSibling!.textContent
    await until(() => /\d/.test(text()), 'the count of those who have joined')
    return Number(/\d+/.exec(text())![0])
  }
  await openApp('', { as: 'admin' })
  const before = await hired()
  await openStage('终试')
  const name = nameOf(atStage('5')[0]!)
  await act(name, '通过')
  await type(opinion, comment)
  await tap('提交')
  await until(() => statusOf(name) === '6', 'he is accepted')

  await openStage('待入职')
  const talks = atStage('6', '0').length
  await see(`谈薪 ${talks}`)
  breakNetwork('sysDic/listByKey')
  await act(name, '调整进度')
  await tap('报到跟进')
  await see('加载失败，请检查网络后重试')
  reply('sysDic/listByKey', () => undefined)
  await tap('报到跟进')
  await see('薪资已谈定')
  await tap('提交')
  await see('请选择领导签字进度、领导签字日期')
  for (const field of ['领导签字日期', '发送offer日期', '报到跟进日期']) {
    await tap(field)
    await tap('确定')
  }
  await tap('报到跟进:')
  await tap('已确认报到时间')
  await tap('提交')
  await see(`谈薪 ${talks - 1}`)
  await tap('报道跟进')
  await see(name)
  expect(requests('updateInterviewInfo').at(-1)!.body).toMatchObject({
    reportUser: name, pendingEmploymentStage: 3, reportContent: '', salaryStatus: '2', signStatus: '1',
    offerStatus: '1', reportStatus: '2', reportStatusName: '已确认报到时间', signTime: toDate().format('YYYY/MM/DD'),
  })

  await act(name, '调整进度')
  await tap('报到跟进:')
  await tap('已报到')
  await tap('提交')
  await see('正式报到二次确认')
  await type('确认内容：', '报到')
  await tap('保存')
  await see('请填入\'已报到\'')
  await type('确认内容：', '已报到')
  await tap('保存')
  await until(() => !atStage('6').some(one => nameOf(one) === name), 'he has joined')
  await seeNot(name)
  await openPage(`${folder}/index`)
  await tap('员工档案总览')
  await tap(name)
  await isOnTop('staff-files/detail/index')
  await see('教育经历')
  expect(await hired()).toBe(before + 1)
})

test('from the reserve a talent is invited to an interview', { timeout: 120_000 }, async () => {
  await openApp('', { as: 'admin' })
  await openStage('简历初审')
  const name = nameOf(atStage('2')[0]!)
  await act(name, '储备')
  await type(opinion, comment)
  await tap('提交')
  await until(() => statusOf(name) === '7', 'he is in reserve')
  await openPage(`${folder}/external-talent-pool/index`)
  await tap('储备 ')
  await act(name, '发起面试')
  await tap('面试岗位')
  await tap(recruitPosts.find(({ id }) => id === atStage('7')[0]!.jobId)!.positionName)
  await see('简历初审')
  await tap('面试阶段')
  await tap('初试')
  await tap('提交')
  await see('请选择面试官！')
  await choosePerson('面试官', accounts[1]!.fullName)
  await tap('面试类型')
  await tap('线上')
  await tap('面试时间')
  await tap('确定')
  await tap('提交')
  await see('面试时间不能早于当前时间！')
  // On the last day of a month tomorrow is out of the wheel's sight.
  const next = toDate().add(1, 'day')
  const isNear = next.month() === toDate().month()
  const tomorrow = isNear ? next : toDate().add(1, 'year')
  await tap('面试时间')
  await tap(tomorrow.format(isNear ? 'DD日' : 'YYYY年'))
  await tap('确定')
  await see(tomorrow.format('YYYY-MM-DD'))
  breakNetwork('saveInitInterView')
  await tap('提交')
  await see('可能已经提交')
  reply('saveInitInterView', () => undefined)
  await see(tomorrow.format('YYYY-MM-DD'))
  await tap('提交')
  await isOnTop('external-talent-pool/index')
  expect(requests('saveInitInterView')[0]!.body).toMatchObject({
    interviewStatus: '3', interviewStatusName: '初试', firstInterviewUser: accounts[1]!.userId, firstInterviewType: '1',
    interviewEntrance: '1',
  })
  await seeNot(name)
  await tap('进入面试')
  await see(name)
  await openStage('初试')
  await see(name)
  await see(`${tomorrow.format('YYYY/MM/DD')} `)
})

test('after an interview for another post every decision is about that one', async () => {
  await openApp('', { as: 'admin' })
  const { talentId: id, applyPostId, ...first } = atStage('7')[0]!
  const post = recruitPosts.find(one => one.id !== first.jobId)!
  applications.push({
    ...first, talentId: id, id: 'second', applyPostId: 'for another post', jobId: post.id, currentStage: '1',
  })
  await openPage(`${folder}/recruitDetail/index`, { id, refId: id, applyPostId, type: 'externalTalentPool' })
  await tap('发起面试')
  await tap('面试岗位')
  await tap(post.positionName)
  await tap('面试阶段')
  await tap('简历终审')
  await tap('提交')
  await isOnTop('recruitDetail/index')
  await tap('淘汰')
  await type(opinion, comment)
  await tap('提交')
  await until(() => requests('operateApplyPost').length, 'he is out')
  expect(requests('operateApplyPost')[0]!.body).toMatchObject({ applyPostId: 'for another post', operate: '8' })
})

test('progress belongs to whoever is on the screen', async () => {
  await openApp('', { as: 'admin' })
  const [first, second] = [atStage('6', '0')[0]!, atStage('6', '2')[0]!]
  await openStage('待入职')
  await tap(nameOf(first))
  await isOnTop('recruitDetail/index')
  await see('面试信息')
  await goBack()
  await openPage(`${folder}/external-talent-pool/index`, { status: '6' })
  await tap(nameOf(second))
  await isOnTop('recruitDetail/index')
  await tap('调整进度')
  await see('发送offer日期')
  await tap('发送offer:')
  await tap('已发送')
  await tap('提交')
  await isOnTop('external-talent-pool/index')
  expect(requests('updateInterviewInfo').map(({ body }) => (body as { id: string }).id)).toEqual([second.id])
  expect([second.offerStatus, first.pendingEmploymentStage]).toEqual(['1', '0'])
  // Without an application of his own there is nobody to save it to.
  await openPage(`${folder}/recruitDetail/index`, { id: second.talentId, refId: second.talentId })
  await tap('调整进度')
  await see('没有找到该候选人的入职进度')
})

test('a talent moves to another post', async () => {
  await openApp(`${folder}/external-talent-pool/index`, { as: 'admin' })
  const application = atStage('11')[0]!
  const name = nameOf(application)
  const post = recruitPosts.find(({ positionName }) => positionName === '工程经理')!
  await tap(name)
  await tap('调整岗位')
  await tap('提交')
  await see('岗位不能为空!')
  await tap('调整后岗位：')
  await type('请输入关键字查询', '工程经')
  await tap('工程经理')
  await see(post.deptName!)
  await tap('提交')
  await tap('确定')
  await isOnTop('external-talent-pool/index')
  expect(requests('adjustTalentPost')[0]!.body).toEqual({ jobId: post.id, userIds: application.talentId })
  await see('工程经理')
  await tap(name)
  await isOnTop('recruitDetail/index')
  await see('工程经理')
})

test('somebody in reserve has no stage that he could pass', async () => {
  await openApp('', { as: 'admin' })
  const { talentId: id, applyPostId } = atStage('7')[0]!
  await openPage(`${folder}/recruitDetail/index`, { id, refId: id, applyPostId, type: 'externalTalentPool' })
  await tap('重点储备')
  await see('简历审核结果')
  const options = [...document.querySelectorAll('[role=radio]')].map(({ textContent }) => textContent.trim())
  expect(options).toEqual(['储备', '淘汰'])
})

test('a decision goes by the record, also when that comes late', async () => {
  await openApp('', { as: 'admin' })
  const { talentId: id, applyPostId } = atStage('11')[0]!
  const query = { id, refId: id, applyPostId, approvalButton: '8' }
  const question = '是否确认将该人才恢复为储备？'
  let arrive = delay('getTalentPoolDetail', { code: 500, success: false, message: '系统繁忙' })
  await openPage(`${folder}/recruitDetail/index`, query)
  await see('简历详情')
  expect(find('淘汰')).toBeUndefined()
  arrive()
  await see('系统繁忙')
  arrive = delay('getTalentPoolDetail')
  await tap('淘汰')
  // Who has left for another page is not asked there.
  await openPage(`${folder}/recruitPost/index`)
  arrive()
  await see('合计')
  expect(find(question)).toBeUndefined()
  arrive = delay('getTalentPoolDetail')
  await goBack()
  await tap('淘汰')
  expect(find(question)).toBeUndefined()
  arrive()
  await see(question)
})

test('an opinion that was put by goes along, also when it comes late', async () => {
  await openApp('', { as: 'admin' })
  const name = nameOf(atStage('2')[0]!)
  await openStage('简历初审')
  await act(name, '淘汰')
  await type(opinion, comment)
  await tap('暂存')
  await see('已暂存')
  const arrive = delay('getFeedbackCache')
  await tap('淘汰', { within: name })
  await tap('提交')
  expect(requests('operateApplyPost')).toHaveLength(0)
  arrive()
  await until(() => statusOf(name) === '8', 'he is out')
  expect(requests('operateApplyPost')[0]!.body).toMatchObject({ eval: comment })
})

test('who has been decided on can be tapped only once his list has loaded anew', async () => {
  await openApp('', { as: 'admin' })
  const name = nameOf(atStage('2')[0]!)
  await openStage('简历初审')
  await act(name, '通过')
  await type(opinion, comment)
  breakNetwork('getInterviewPage')
  await tap('提交')
  await see('显示的可能不是最新')
  expect(find(name)!.closest('[inert]')).not.toBeNull()
  reply('getInterviewPage', () => undefined)
  await tap('重新加载')
  await seeNot(name)
  expect(statusOf(name)).toBe('3')
})

test('a late answer for another tab changes no count, and tabs come together', async () => {
  await openApp('', { as: 'admin' })
  await openStage('待入职')
  const count = `谈薪 ${atStage('6', '0').length}`
  await see(count)
  const arrive = delay('getPendingEmploymentPage', done({ data: [], summaryMap: { 0: 99 } }))
  await tap(count)
  reply('getPendingEmploymentPage', () => undefined)
  await tap('领导签字')
  await see(nameOf(atStage('6', '1')[0]!))
  arrive()
  await new Promise(resolve => setTimeout(resolve, 100)) // it would be counted by now
  expect(find(count)).toBeDefined()

  const nameStates = delay('sysDic/listByKey')
  await openPage(`${folder}/staff-files/index`)
  await until(() => document.querySelectorAll('[role=tab]').length, 'the tabs are made')
  await see('林晓岚')
  expect(find('全部')).toBeUndefined()
  nameStates()
  await see('全部')
})

test('a manager may do no more in the pool than leave a remark', async () => {
  await openApp(`${folder}/external-talent-pool/index`, { as: 'manager' })
  const name = nameOf(atStage('11')[0]!)
  await tap('处理', { within: name })
  await see('评价标签')
  expect(['待入职', '储备', '淘汰'].filter(text => find(text, element => Boolean(element.closest('.van-swipe-cell__right')))))
    .toEqual([])
  await tap('评价标签')
  await tap('提交')
  await see('标签内容不能为空!')
  await type('标签内容：', '适合夜班值守')
  await tap('提交')
  await until(() => requests('addEvaluationTag').length, 'it is saved')
  expect(requests('addEvaluationTag')[0]!.body).toMatchObject({ label: '适合夜班值守', reportStatus: '1' })
  await seeNot('标签内容：')
  // The first tap puts the card back in its place.
  await tap(name)
  await tap(name)
  await see('适合夜班值守')
})

test('who is in both groups does not see the way to the first day', async () => {
  await openApp(`${folder}/index`, { as: 'worker' })
  await see('终试')
  await until(() => requests('isTargetUser').length === 2, 'both groups are asked for')
  expect([find('待入职'), find('员工档案总览'), find('外部人才池总览')]).toEqual([undefined, undefined, undefined])
  await signInAs('admin')
  await openPage(`${folder}/index`)
  await see('待入职')
})

test('what a card offers follows its codes; one odd record breaks no list', async () => {
  await openApp('', { as: 'admin' })
  const rows = [
    { id: '1', userName: '只可储备', approvalButton: '11', firstInterviewEval: '[{"broken' },
    { id: '2', userName: '没有权限', approvalButton: null, currentStage: null },
  ]
  reply('getInterviewPage', done({ data: rows, pageNo: 1, pageSize: 10, totalPage: 1 }))
  await openPage(`${folder}/interviewList/index`, { key: '4', title: '简历终审' })
  await see('只可储备')
  await see('没有权限')
  // "11" is neither "1" nor "6": the list knows no step for it.
  expect(find('处理')).toBeUndefined()
})

test('what did not load is no 0, and comes at another try', async () => {
  await openApp('', { as: 'admin' })
  breakNetwork('getStagePendingCount')
  await openPage(`${folder}/index`)
  await see('重新加载')
  expect(find('简历初审')!.closest('button')!.textContent).toMatch(/待处理\s*-/)
  reply('getStagePendingCount', () => undefined)
  await tap('重新加载')
  await waiting('简历初审')
})

test('columns stay folded; a detail tab begins with the posts that are open', async () => {
  await openApp(`${folder}/recruitPost/index`, { as: 'admin' })
  await see('合计')
  await tap('招聘岗位明细')
  await tap('收起工作地')
  await seeNot('工作地')
  await type('搜索岗位名称', '主管')
  const arrive = delay('getPostDetailPage')
  await tap('下一页')
  await until(() => requests('getPostDetailPage').length === 2, 'the next page is asked for')
  // Who is quicker than the reply turns on from there.
  find('下一页')!.click()
  arrive()
  expect(requests('getPostDetailPage')[1]!.body).toMatchObject({ pageNo: 2, params: { positionName: '' } })
  const control = () => document.querySelector('.van-pagination__page-desc')!.textContent.trim()
  await until(() => control().startsWith('3/'), 'the third page stands there')
  breakNetwork('getPostDetailPage')
  await tap('上一页')
  await see('重新加载')
  expect(control()).toMatch(/^3\//)
  reply('getPostDetailPage', () => undefined)
  await tap('招聘岗位总览')
  await see('合计')
  await tap('招聘岗位明细')
  await see('安全主管')
  expect(find('工作地')).toBeUndefined()
  expect(requests('getPostDetailPage').at(-1)!.body).toEqual({
    pageNo: 1, pageSize: 10, params: { positionName: '', urgencyLevel: '', recruitingPersonnelName: '', status: '3' },
  })
  await tap('展开全部列')
  await see('工作地')
  expect(localStorage.getItem('recruit-detail-table')).toBeNull()
})

test('an opinion is saved when its field is left, and never lost before', async () => {
  await openApp('', { as: 'admin' })
  await openStage('终试')
  await tap(nameOf(atStage('5')[0]!))
  await isOnTop('recruitDetail/index')
  await type('我的评价', '同意，薪资另议')
  void goBack(1, 'bar')
  await see('修改的评价尚未保存，确定离开吗？')
  reply('updateFeedback', done({ message: '已归档' }))
  await tap('留下')
  await see('修改失败！')
  expect(find('我的评价')).toHaveProperty('value', '同意，薪资另议')
  reply('updateFeedback', () => undefined)
  await tap('我的评价')
  await tap('面试信息')
  await see('修改成功！')
})
