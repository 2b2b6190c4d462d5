import { beforeEach, expect, test } from 'vitest'
import { accounts } from '@demo/people'
import { qualityCases } from '@demo/quality'
import { desk } from '@demo/soon'
import { openPage, pageStack } from '@/runtime'
import { saveMenuAuth } from '@/utils/permissions'
import {
  breakNetwork, find, holdFiles, loseAnswer, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../tests/app'

const area = 'pages/subsystem/bms-quality/ai-quality'
const manager = accounts.find(({ account }) => account === 'manager')!
const caseIn = (state: string, ours = true) =>
  qualityCases.find(({ assignStatus, piazza }) => assignStatus === state && (piazza === manager.unitId) === ours)!
const at = (page: string) => until(() => pageStack().at(-1)!.route === `${area}/${page}`, `${page} is on top`)
const body = (end: string) => requests(end).at(-1)!.body as Record<string, string>
/** A tab's count, as its badge shows it. */
const countOf = (title: string) => Number(find(title, undefined, { first: true })!.querySelector('i')?.textContent)
const choose = async (field: string, option: string) => {
  await tap(field)
  await tap(option)
}

beforeEach(() => void (desk.seconds = 30))

test('a case is assigned to a line and its handlers; what is missing is named, and both counts move', async () => {
  await openApp(`${area}/list`, { as: 'admin' })
  const row = caseIn('2', false)
  await tap('需人工分派', { first: true })
  await until(() => countOf('需人工分派'), 'the counts are known')
  const [manual, pending] = ['需人工分派', '待领取'].map(countOf)
  await tap(`编号：${row.suggestCode}`)
  await tap('指派条线')
  await tap('确定')
  await see('请选择责任判别')
  await choose('责任判别', '有责')
  const steps: [string, () => Promise<unknown>][] = [
    ['请选择指派条线', () => choose('条线', '运营条线')], ['请选择投诉级别', () => choose('投诉级别', '一般投诉')],
    ['请选择诉求分类', () => choose('投诉分类', '非举报类-环境卫生')], ['请选择紧急程度', () => choose('紧急程度', '紧急')],
    ['请选择处理层级', () => choose('处理层级', '广场')], ['请选择处理单位', () => choose('处理单位', '云澜广场')],
    ['请输入转派原因', () => type('转派原因', '属于广场日常管理范围')],
  ]
  for (const [warning, mend] of steps) {
    await tap('确定')
    await see(warning)
    await mend()
  }
  await see('林晓岚')
  await tap('确定')
  await see('指派条线成功')
  expect(body('assignSuggest')).toMatchObject({
    id: row.id, dutyJudge: '1', handler: manager.userId, handlerName: '林晓岚', handleUnit: manager.unitId,
    handleLevelName: '广场',
  })
  await at('list')
  await until(() => countOf('需人工分派') === manual! - 1 && countOf('待领取') === pending! + 1, 'both counts move')
  await seeNot(`编号：${row.suggestCode}`)
})

test('lines and levels narrow what follows them, and another level drops unit and handlers', async () => {
  await openApp('', { as: 'admin' })
  const row = caseIn('2')
  await openApp(`${area}/suggest`, { as: 'admin', query: { id: row.id, isPermissions: '1' } })
  await tap('指派条线')
  await choose('条线', '监察条线')
  await tap('投诉级别')
  await see('举报')
  expect(find('一般投诉')).toBeUndefined()
  await tap('举报')
  await tap('投诉分类')
  await see('违规收费')
  expect(find('非举报类-环境卫生')).toBeUndefined()
  await tap('违规收费')
  await tap('处理人')
  await see('请先选择处理层级')
  await choose('处理层级', '广场')
  await choose('处理单位', '云澜广场')
  await see('林晓岚')
  await choose('处理层级', '城市公司')
  await seeNot('林晓岚')
})

test('its handler claims it, adds a colleague and closes it with evidence, though the network breaks', async () => {
  desk.seconds = 1
  await openApp('', { as: 'manager' })
  const row = caseIn('4')
  await openApp(`${area}/list`, { as: 'manager' })
  await see('待领取')
  expect(find('需人工分派')).toBeUndefined()
  await tap('处理中', { first: true })
  await tap(`编号：${row.suggestCode}`)
  await tap('添加协同人')
  const add = async (...names: string[]) => {
    await tap('协同人')
    for (const name of names) {
      await type('请选择', name)
      await tap(name)
    }
    await tap('确定(', { first: true })
  }
  await add('陈大勇', '周明远', '许佳宁')
  await see('协同人最多只能选择两个')
  await add('陈大勇')
  await see('陈大勇')
  const colleague = (id: string, name: string) =>
    Object.assign(caseIn('4'), { cooperateUser: id, cooperateUserName: name, cooperateUserNo: '' })
  colleague('7,8', '甲,乙')
  await tap('确定')
  await see('已有协同人甲、乙，协同人最多只能选择两个')
  reply('suggest/get', { code: 200, success: true, data: null })
  await tap('确定')
  await see('该问题不存在或已被删除')
  reply('suggest/get', () => undefined)
  colleague('7', '甲')
  await tap('确定')
  await see('添加协同人成功')
  expect(body('addCooperateUser')).toMatchObject({ cooperateUserName: '甲,陈大勇', cooperateUserNo: ',NV00003' })

  await tap('处理')
  await tap('确定')
  await see('请选择处理结果,并且填写处理说明!')
  await tap('处理完成')
  await type('处理说明', '已清理并回访')
  holdFiles(await photo('整改前.jpg'), await photo('整改后.jpg'))
  await tap('选择文件')
  await see('整改后.jpg')
  breakNetwork('closeCase')
  await tap('确定')
  await see('可能已经提交')
  reply('closeCase', () => undefined)
  await tap('确定')
  await see('申请结案成功')
  const evidence = JSON.parse(body('closeCase').processingVouchers!) as Record<string, unknown>[]
  expect(evidence.map(({ fileName, fileUrl, size }) => [fileName, typeof fileUrl, typeof size]))
    .toEqual([['整改前.jpg', 'string', 'number'], ['整改后.jpg', 'string', 'number']])
  await see('已清理并回访')
  await see('处理凭证')
})

test('a case whose closing got no answer is seen as closed, and what was typed for it is no loss', async () => {
  desk.seconds = 1
  await openApp('', { as: 'manager' })
  const row = caseIn('4')
  await openPage(`${area}/suggest`, { id: row.id, isPermissions: '1' })
  await tap('处理')
  await tap('处理完成')
  await type('处理说明', '已清理并回访')
  loseAnswer('closeCase')
  await tap('确定')
  await see('可能已经提交')
  await tap('取消')
  await see('处理结果')
  history.back()
  await until(() => pageStack().at(-1)!.route !== `${area}/suggest`, 'nothing is asked')
})

test('of several handlers each keeps his own number, also where one has none', async () => {
  await openApp('', { as: 'manager' })
  const row = caseIn('3')
  Object.assign(row, { handler: `nobody,${manager.userId}`, handlerName: '某人,林晓岚', handlerNo: ',NV00002' })
  await openPage(`${area}/suggest`, { id: row.id, isPermissions: '1' })
  await tap('转派条线')
  await tap('处理人')
  await tap('确定(', { first: true })
  await tap('确定')
  await see('转派条线成功')
  expect(body('assignSuggest')).toMatchObject({ handler: `nobody,${manager.userId}`, handlerNo: ',NV00002' })
})

test('a number that was cleared can be searched again, and each tab brings new counts', async () => {
  await openApp(`${area}/list`, { as: 'admin' })
  const { suggestCode } = caseIn('2')
  const asked = () =>
    (requests('querySuggestList').at(-1)?.body as { params: { suggestCode: string } } | undefined)?.params.suggestCode
  const search = async () => {
    await type('请输入问题编号查询', suggestCode)
    ;(document.activeElement as HTMLElement).blur()
    await until(() => asked() === suggestCode, 'the number is searched')
  }
  await search()
  const before = requests('queryAssignStatusTotal').length
  await tap('已结案', { first: true })
  await until(() => requests('queryAssignStatusTotal').length > before, 'the counts are asked for')
  await tap('清除筛选')
  await until(() => !asked(), 'all are listed')
  await search()
})

test('a case that is sent back tells why when it is assigned again', async () => {
  await openApp('', { as: 'manager' })
  const row = caseIn('4')
  await openApp(`${area}/suggest`, { as: 'manager', query: { id: row.id, isPermissions: '1' } })
  await tap('退回重派')
  await tap('确定')
  await see('请填写回退说明')
  await type('回退说明', '属于物业公司')
  await tap('确定')
  await see('退回成功')
  await signInAs('admin')
  expect(qualityCases.find(({ id }) => id === row.id)!.assignStatus).toBe('2')
  await openPage(`${area}/suggest`, { id: row.id, isPermissions: '1' })
  await tap('指派条线')
  await see('属于物业公司')
})

test('a reply without data is no failure: nothing was found, or the case has gone', async () => {
  await openApp(`${area}/list`, { as: 'admin' })
  const nothing = { code: 200, success: true, data: null }
  reply('querySuggestList', nothing)
  reply('suggest/get', nothing)
  await tap('已结案', { first: true })
  await see('暂无数据')
  await openPage(`${area}/suggest`, { id: '1', isPermissions: '1' })
  await see('问题不存在')
})

test('who may see no state reads so, until his rights come', async () => {
  await openApp(`${area}/list`, { as: 'worker' })
  await see('暂无查看权限')
  expect(requests('querySuggestList')).toEqual([])
  const asked = () => requests('querySuggestList').map(({ body }) =>
    (body as { params: { assignStatus: string } }).params.assignStatus)
  saveMenuAuth(['s-man-applet', 's-closed-applet'])
  await until(() => asked().length, 'the first of his tabs loads')
  expect(asked()).toEqual(['2'])
  await tap('已结案', { first: true })
  await until(() => asked().length === 2, 'the other one loads')
  // The tab that he has chosen stays his when more come.
  saveMenuAuth(['s-total-applet', 's-man-applet', 's-closed-applet'])
  await see('全部')
  expect(asked()).toEqual(['2', '5'])
})
