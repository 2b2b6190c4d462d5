import { expect, test } from 'vitest'
import { goBack, pageStack } from '@/runtime'
import {
  breakNetwork, find, loseAnswer, openApp, reply, requests, see, seeNot, tap, type, until,
} from '../../../../../tests/app'
import { pathOf } from './path'

const route = 'pages/subsystem/bms-construction/personnel-post/index'
const placeholder = '输入Brimtalk名称或Brimtalk号进行搜索'
async function walk(...texts: string[]) {
  for (const text of texts) await tap(text)
}
const stars = () => [...document.querySelectorAll('label b')].filter(({ textContent }) => textContent === '*').length
const isOnTop = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `${end} is on top`)

test('a person gets a post, is found by name, led back to the department and taken off it', async () => {
  await openApp(route, { as: 'manager' })
  await tap('新增岗位')
  await see('请先选择层级架构')
  await walk('华南大区', '广州城市公司', '珠江汇广场', '工程部', '新增岗位')
  await see('您只能调整本单位的岗位人员')
  await walk('-', '华东大区', '上海城市公司', '云澜广场', '工程部', '新增岗位')
  await see('排序号')
  expect(stars()).toBe(7)
  await tap('保存')
  await see('请选择职务')
  await walk('职务', '专员')
  await type('岗位名称', '电梯-专员')
  await walk('人员', '安全管理部', '林晓岚', '保存')
  await see('新增成功')
  const { JOB, USER_, ...sent } = requests('savePosition')[0]!.body as Record<string, string>
  expect([JSON.parse(JOB!), JSON.parse(USER_!), sent]).toEqual([
    { label: '专员', value: expect.any(String) }, { label: '林晓岚', value: '1600000000000000002' },
    {
      ID_: '', ORG: '{"label":"云澜广场","value":"1601000000000000101"}',
      DEPT: '{"label":"工程部","value":"1602000000000000012"}', KEY_IS_: '{"label":"否","value":"0"}',
      USER_NO: 'NV00002', POSITION_NAME_: '电梯-专员', SN: 0,
    },
  ])
  await isOnTop('personnel-post/index')
  await see('电梯-专员')

  await type(placeholder, '林晓岚')
  await tap('岗位人员')
  await tap('商管集团-华东大区-上海城市公司-云澜广场-工程部-电梯-专员')
  await see('陈大勇(NV00003)')
  await tap('删除', { within: '电梯-专员' })
  await see('确定要删除该岗位人员配置吗?')
  await tap('确定')
  await see('删除成功')
  await seeNot('电梯-专员')
})

test('a post that is fixed keeps job and name, its person can change', async () => {
  await openApp(route, { as: 'manager' })
  await walk('华东大区', '上海城市公司', '云澜广场', '工程部')
  await tap('编辑', { within: '陈大勇(NV00003)' })
  await see('编辑岗位人员')
  await see('工程主管')
  expect([find('清除职务'), stars()]).toEqual([undefined, 7])
  await tap('职务')
  await see('当前部门下的职务不可编辑')
  await tap('清除人员')
  await tap('保存')
  await see('请选择人员')
  await tap('返回')
  await see('填写的内容尚未保存，确定离开吗？')
  await tap('留下')
  loseAnswer('savePosition')
  await walk('人员', '工程部', '陈大勇', '保存')
  await see('可能已经提交')
  await until(() => requests('getTreeByParentId').length === 6, 'the list below shows what has become of it')
  reply('savePosition', () => undefined)
  await tap('保存')
  await see('编辑成功')
  // Who is faster than the page loses no other one.
  await goBack()
  await new Promise(resolve => setTimeout(resolve, 1200))
  await isOnTop('personnel-post/index')
  expect(requests('getTreeByParentId')).toHaveLength(7)
})

test('posts that are out of date offer nothing, and a job that did not load says so', async () => {
  await openApp(route, { as: 'manager' })
  await walk('华东大区', '上海城市公司', '云澜广场', '工程部')
  breakNetwork('queryUserPositionByUserId')
  await tap('编辑', { within: '黄浩然(NV00008)' })
  await see('部分数据未能加载')
  await tap('职务')
  await see('加载失败，请检查网络后重试')
  await tap('返回')
  breakNetwork('getTreeByParentId')
  await tap('删除', { within: '陈大勇(NV00003)' })
  await tap('确定')
  await see('显示的可能不是最新')
  expect(find('陈大勇(NV00003)')!.closest('[inert]')).not.toBeNull()
})

test('what of a post comes at a second try stands beside the person chosen by then', async () => {
  await openApp(route, { as: 'manager' })
  await walk('华东大区', '上海城市公司', '云澜广场', '工程部')
  breakNetwork('position/getByIds')
  await tap('编辑', { within: '黄浩然(NV00008)' })
  await walk('人员', '工程部', '陈大勇')
  await type('请输入岗位名称', '值班长')
  reply('position/getByIds', () => undefined)
  await tap('重新加载')
  await see('经理')
  expect((await see('请输入岗位名称') as HTMLInputElement).value).toBe('值班长')
  await see('陈大勇')
})

test('a level without anything, and one whose lists are missing', async () => {
  await openApp(route, { as: 'manager' })
  reply('getTreeByParentId', { code: 200, success: true, data: { org: null, user: null } })
  await tap('华东大区')
  await see('数据为空')
  // Whoever leaves the search field is back at the top.
  reply('getTreeByParentId', () => undefined)
  await tap(placeholder)
  await tap('岗位人员')
  await see('华南大区')
  await seeNot('数据为空')
})

test('a path leads through the levels that its record names', () => {
  const record = {
    id: '1', userName: '乙区', region: '7', regionName: '甲区', org: '8', orgName: '乙区', dept: '9', deptName: '丙部',
  }
  const ids = (fullPath?: string) => pathOf({ ...record, fullPath }).map(({ id }) => id)
  expect([ids('集团-甲区-无-乙区-丙部-岗位'), ids('集团-岗位'), ids()]).toEqual([['', '7', '8', '9'], [''], ['']])
  expect(pathOf({ ...record, deptName: '乙区', fullPath: '集团-乙区-乙区-岗位' }).at(-1)!.id).toBe('9')
})
