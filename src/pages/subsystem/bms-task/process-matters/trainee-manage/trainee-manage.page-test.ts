import { expect, test } from 'vitest'
import { trainees } from '@demo/trainees'
import { goBack, openPage } from '@/runtime'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'

const area = 'pages/subsystem/bms-task/process-matters/trainee-manage'
const idOf = (name: string) => trainees.find(({ userName }) => userName === name)!.id
async function openArchive(name: string) {
  await openApp('', { as: 'manager' })
  await openPage(`${area}/trainee-archives-info`, { pkId: idOf(name) })
}

const cards = () => [...document.querySelectorAll<HTMLElement>('article')].filter(card => card.checkVisibility())
/** All pages of the list on top. */
async function allCards() {
  await until(() => {
    const end = find('已经到底了') ?? find('没有符合条件的数据') ?? find('没有日志信息')
    cards().at(-1)?.scrollIntoView()
    return end
  }, 'the list has ended')
  return cards()
}
/** The number behind a title, as in "在职(3)" or "全部 26". */
const countIn = async (title: string) => {
  const pattern = new RegExp(`^${title}[ (](\\d+)\\)?$`)
  const tab = await until(() => [...document.querySelectorAll<HTMLElement>('[role=tab]')]
    .findLast(one => one.checkVisibility() && pattern.test(one.innerText.trim())), `"${title}" has a count`)
  return Number(pattern.exec(tab.innerText.trim())![1])
}

test('a figure leads to the people behind it, and each tab has as many as it says', async () => {
  await openApp(`${area}/index`, { as: 'manager' })
  const within = '星汇工程部'
  const figure = (await until(() => find('在职', undefined, { within })?.closest('button'), 'a figure')).innerText
  await tap('在职', { within })
  await see('实习生档案')
  const active = await countIn('在职')
  expect(active).toBe(parseInt(figure))
  const totals = { 在职: 0, 离职: 0, 已录用: 0, 全部: 0 }
  for (const title of Object.keys(totals) as (keyof typeof totals)[]) {
    await tap(`${title}(`)
    totals[title] = await countIn(title)
    expect(await allCards(), title).toHaveLength(totals[title])
  }
  expect(totals.全部).toBe(totals.在职 + totals.离职 + totals.已录用)
  await tap('清除部门')
  await seeNot(`全部(${totals.全部})`)
  expect(await countIn('全部')).toBeGreaterThan(totals.全部)
  expect(await allCards()).toHaveLength(await countIn('全部'))
  expect(requests('app/appListTotal').at(-1)!.body).toMatchObject({ pageNo: 1, pageSize: 500, params: { dept: '' } })
})

test('an evaluation outlives a broken network, is found by its label and read without its author', async () => {
  await openApp(`${area}/trainee-archives`, { as: 'manager', query: { userType: '3' } })
  await tap('许佳宁')
  const own = trainees[0]!
  await tap('面试信息')
  await see('价值观契合，建议录用。')
  expect(requests('listInterviewsByApplyPost').at(-1)!.body).toEqual({ applyPostId: own.applyPostId })

  await tap('日常评价(2)')
  await tap('新增评价')
  await tap('提交')
  await see('优点标签不能为空！')
  await type('请输入优点标签', '特别能吃苦耐劳的人')
  await tap('请输入优点描述')
  await see('标签超过8个字段')
  expect(document.querySelector<HTMLInputElement>('[aria-label=优点标签]')!.value).toBe('特别能吃苦耐劳的人')
  await type('请输入优点标签', '特别能吃苦耐劳者')
  await tap('请输入优点描述')
  await see('删除特别能吃苦耐劳者')
  await type('请输入优点标签', '责任心强')
  for (const way of ['工作日志', '返回', '取消']) {
    await tap(way)
    await see('填写的内容尚未保存，确定离开吗？')
    await tap('留下')
    await seeNot('留下')
  }
  await type('请输入缺点标签', ',慢,马虎')
  breakNetwork('internEvaluation/insert')
  await tap('提交')
  await see('可能已经提交')
  await see('删除责任心强')
  reply('internEvaluation/insert', () => undefined)
  await tap('提交')
  await see('提交成功！')
  await see('日常评价(3)')
  expect(requests('internEvaluation/insert').at(-1)!.body).toEqual({
    strengthsLabels: '特别能吃苦耐劳者,责任心强', strengths: '', weaknessesLabels: '慢,马虎', weaknesses: '', otherAreas: '',
    refId: own.id,
  })

  await goBack()
  await tap('查询标签')
  await tap('特别能吃苦耐劳者')
  await until(() => cards().length === 1 && find('许佳宁'), 'the label finds him alone')

  await signInAs('trainee')
  await openPage('pages/subsystem/bms-task/process-matters/trainee-track/index')
  await see('3')
  await tap('导师评语')
  await see('特别能吃苦耐劳者')
  expect(find('林晓岚')).toBeUndefined()
})

test('an evaluation is changed with all that it held, and deleted after a question', async () => {
  await openArchive('许佳宁')
  await tap('日常评价(2)')
  await tap('评价人：林晓岚')
  await tap('编辑')
  await tap('删除主动学习')
  await tap('提交')
  await see('提交成功！')
  expect(requests('updateSave').at(-1)!.body).toMatchObject({
    createByName: '林晓岚', strengthsLabels: '细致认真', weaknessesLabels: '沟通偏少', otherAreas: '建议下月跟随一次联动测试。',
  })
  await tap('评价人：林晓岚')
  await tap('删除')
  await see('是否确认删除？')
  await tap('确定')
  await see('删除成功！')
  await see('日常评价(1)')
})

test('only his own recommendation can be written, with 100 points at the most', async () => {
  await openArchive('许佳宁')
  await tap('录用评价')
  await see('评价人：周明远')
  await tap('填写')
  await type('根据考核标准评分，满分100', '101')
  await tap('提交')
  await see('必填项不能为空')
  await type('填写是否建议录用及建议试用岗位，不超过100字', '建议录用为安全专员')
  await tap('提交')
  await see('满分100分')
  expect(requests('submitEvaluation')).toEqual([])
  await type('根据考核标准评分，满分100', '88')
  await tap('提交')
  await see('88')
  expect(find('编辑', undefined, { within: '评价人：林晓岚' })).toBeDefined()
  expect(document.body.innerText.match(/编辑|填写/g)).toHaveLength(1)
  expect(requests('submitEvaluation')[0]!.body).toMatchObject({
    evalutionName: '林晓岚', evalutionScore: '88', hiringRecommendation: '建议录用为安全专员', internId: idOf('许佳宁'),
  })
  // What is opened once more and stays as it was closes without a question, before the archive does.
  await tap('编辑')
  await see('提交')
  await tap('返回')
  await see('录用评价记录')
})

test('the archive of a consultant has his terms, no word on hiring, and a count of none', async () => {
  await openArchive('吴春梅')
  await see('日常评价(0)')
  await see('入司日期:')
  for (const label of ['工作信息', '当前薪资', '合同期限', '合同结束日期', '所属合作单位']) await see(label)
  for (const label of ['录用评价', '所在组组长']) expect(find(label), label).toBeUndefined()
})

test('the logs are those of yesterday, and written and missing ones add up', async () => {
  await openApp(`${area}/trainee-log-list`, { as: 'manager' })
  const yesterday = new Date(Date.now() - 864e5).toLocaleDateString('sv')
  await see(yesterday)
  const counts: number[] = []
  for (const title of ['全部', '已填报', '未填报']) {
    await tap(`${title} `)
    counts.push(await countIn(title))
    expect(await allCards(), title).toHaveLength(counts.at(-1)!)
  }
  expect(counts[1]! + counts[2]!).toBe(counts[0])
  expect(Math.min(...counts)).toBeGreaterThan(0)
  expect(requests('pageLog').at(-1)!.body).toMatchObject({
    params: { fillStatus: '0', startTime: yesterday, endTime: yesterday, userType: '3' },
  })
})

test.each(['高伟', '高伟强'])('the archive of %s has no days of whoever is called alike', async name => {
  await openArchive(name)
  await tap('工作日志')
  await see(name)
  const names = (await allCards()).map(card => card.querySelector('b')!.innerText)
  expect(new Set(names)).toEqual(new Set([name]))
  await tap('考勤信息')
  await see('平均出勤时长')
  expect(await allCards()).toHaveLength(1)
})

test('the report says of a trainee what his own page says', async () => {
  const figures = (within?: string) =>
    find('请假', undefined, { within })!.closest<HTMLElement>('.grid')!.innerText.replace(/\s+/g, ' ')
  await openApp(`${area}/trainee-clock-in-report`, { as: 'manager' })
  await see('许佳宁')
  const reported = figures('许佳宁')
  expect(reported).toMatch(/[1-9]/)
  await signInAs('trainee')
  await openPage('pages/subsystem/bms-task/process-matters/trainee-track/clockInStatistics')
  await tap('周')
  await tap('月')
  await until(() => find('请假') && figures() === reported, `his own page says ${reported}`)
})

test('a mentor sees the archives alone, and evaluates without a word on hiring', async () => {
  await openApp(`${area}/index`, { as: 'worker' })
  await see('顾问档案')
  for (const name of ['日志填报记录', '考勤统计', '预备队员人数统计', '招聘情况统计']) expect(find(name)).toBeUndefined()
  await tap('实习生档案')
  await tap('许佳宁')
  await tap('日常评价(2)')
  await seeNot('录用评价')
  await tap('新增评价')
  await type('请输入优点标签', '好学')
  await tap('提交')
  await see('提交成功！')
  await see('评价人：陈大勇')
})
