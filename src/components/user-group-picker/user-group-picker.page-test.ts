import { beforeEach, expect, test } from 'vitest'
import { createApp, h } from 'vue'
import { breakNetwork, delay, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../tests/app'
import { type Chosen, choosePeople } from '@/hooks/choosePeople'
import { glance, storage } from '@/runtime'
import UserGroupPicker from './user-group-picker.vue'

beforeEach(() => openApp('', { as: 'manager' }))
const walk = async (...titles: string[]) => {
  for (const title of titles) await tap(title)
}
const officePath = ['华东大区', '上海城市公司', '云澜广场', '工程部']

test('one tap chooses a person, who is offered again the next time', async () => {
  const first = choosePeople()
  await walk(...officePath, '陈大勇')
  const { ids, names } = (await first) as Chosen
  expect([ids, names]).toEqual([['1600000000000000003'], ['陈大勇']])
  const second = choosePeople()
  await see('最近选择')
  await tap('陈大勇')
  expect((await second)!.names).toEqual(['陈大勇'])
  const third = choosePeople()
  await see('最近选择')
  history.back()
  expect(await third).toBeUndefined()
})

test('a person chosen before can be taken back; a tap beside the picker does not close it', async () => {
  const choice = choosePeople({ selected: [{ userId: '1600000000000000003', title: '' }] })
  await see('陈大勇')
  document.querySelector<HTMLElement>('[role=dialog]')!.click()
  await tap('移除陈大勇')
  await tap('确定')
  expect((await choice)!.ids).toEqual([])
})

test('an empty name of the caller gives way to that of the record', async () => {
  const choice = choosePeople({ multiple: true, selected: [{ id: '1600000000000000002', fullName: '' }] })
  await see('林晓岚')
  await tap('确定(1)')
  expect((await choice)!.items[0]).toMatchObject({ fullName: '林晓岚', title: '林晓岚' })
})

test('the first of several who is ticked moves no row below the thumb', async () => {
  void choosePeople({ multiple: true })
  await type('搜索人员', '陈大勇')
  const height = () => document.querySelector('[role=dialog] footer')!.clientHeight
  const before = height()
  await tap('陈大勇')
  await see('移除陈大勇')
  expect(height()).toBe(before)
})

test('whom a search puts in the place of others takes no tap until an eye can have followed', async () => {
  void choosePeople()
  await see('华东大区')
  glance.ms = 300
  await type('搜索人员', '陈大勇')
  const found = await see('陈大勇')
  expect(found.closest('[inert]')).not.toBeNull()
  await until(() => !found.closest('[inert]'), 'he can be chosen')
})

test('several people from levels, search and groups, each once; an empty choice is an answer', async () => {
  const choice = choosePeople({ multiple: true, selected: [{ id: '1600000000000000002' }] })
  await see('林晓岚')
  await type('搜索人员', '陈大勇')
  await tap('陈大勇')
  await until(() => find('确定(2)'), 'two are chosen')
  const goOn = delay('getAllUserByCommonGroupId')
  await walk('按分组', '系统设定分组', '安全管理人员')
  expect(document.querySelector('[role=dialog] .van-loading__spinner')!.clientHeight).toBeGreaterThan(20)
  await tap('一键全选')
  await see('加载中...')
  goOn()
  await see('移除赵文博')
  await tap('一键反选')
  await tap('移除陈大勇')
  await tap('确定')
  expect((await choice)!.ids).toEqual([])
  expect(storage.get('COMPONENTS_USER_RECENT')).toEqual([])
})

test('units carry their names, and a leaf is chosen by its mark', async () => {
  const choice = choosePeople({ type: 'group', isScreen: true, title: '部门选择' })
  await see('云澜广场')
  await tap('选择工程部')
  await tap('选择运营部')
  await tap('确定(1)')
  expect((await choice)!.names).toEqual(['运营部'])
})

test('a plaza is found below its city or by name, and carries the id that is asked for', async () => {
  const recent = [{ id: '1', title: '陈大勇', fullName: '陈大勇' }]
  storage.set('COMPONENTS_USER_RECENT', recent)
  const plaza = '1601000000000000101'
  const choice = choosePeople({ type: 'project', idType: 'orgId', selected: [{ id: plaza }] })
  await see('移除云澜广场')
  await walk('商管集团', '华东大区', '上海城市公司', '选择星汇广场', '确定(1)')
  expect(await choice).toMatchObject({ ids: ['1601000000000000102'], names: ['星汇广场'] })
  expect(requests('getOrgByLevel').map(({ query }) => query.level)).toEqual(['4', '3', '2', '1'])

  const projects = choosePeople({ type: 'project', multiple: true, selected: [{ id: `PG_${plaza}` }] })
  await see('移除云澜广场')
  await type('搜索广场', '星汇')
  await walk('星汇广场', '确定(2)')
  expect((await projects)!.ids).toEqual([`PG_${plaza}`, 'PG_1601000000000000102'])
  expect(storage.get('COMPONENTS_USER_RECENT')).toEqual(recent)
})

test('a tree that starts at one organisation never shows more, even when finding it failed at first', async () => {
  reply('dwdOrg/getByIdList', { code: 500, success: false, message: '组织服务维护中' })
  const choice = choosePeople({ isScreen: true, multiple: true })
  await until(() => find('组织服务维护中')?.matches('p'), 'the sheet itself says why')
  reply('dwdOrg/getByIdList', () => undefined)
  await type('搜索人员', 'NV')
  await see('林晓岚')
  await seeNot('周明远')
  await type('搜索人员', '无人')
  await walk('云澜广场', '工程部', '陈大勇')
  await new Promise(resolve => setTimeout(resolve, 1000)) // longer than a search waits
  expect(requests('osUser/getUser')).toHaveLength(1)
  await tap('确定(1)')
  expect((await choice)!.names).toEqual(['陈大勇'])
})

test('a page can place the picker itself', async () => {
  const heard: unknown[] = []
  const app = createApp({
    render: () => h(UserGroupPicker, {
      value: true, title: '审批人选择', select: [{ id: '1600000000000000002' }],
      onConfirm: ([first]) =>
        heard.push(first!.fullName, first!.checked), 'onUpdate:value': isOpen => heard.push(isOpen),
    }),
  })
  app.mount(document.createElement('div'))
  await see('审批人选择')
  await walk('按分组', '系统设定分组', '工程人员', '陈大勇')
  await until(() => heard.length === 3, 'the page hears the choice')
  expect(heard).toEqual(['陈大勇', true, false])
  app.unmount()
})

test('a failed level can be asked again, and a late one does not replace the newer', async () => {
  breakNetwork('getByParentId')
  const choice = choosePeople()
  await tap('华东大区')
  await see('加载失败，请检查网络后重试')
  let arrive = () => {}
  const wait = new Promise<void>(resolve => (arrive = resolve))
  reply('getByParentId', ({ query }) => (query.parentId === '1601000000000000012' ? wait.then(() => Response.json({
    code: 200, success: true, data: [{ groupId: 'x', name: '迟到的部门' }],
  })) : undefined))
  await tap('重新加载')
  await see('上海城市公司')
  await walk('集团', '华南大区', '集团', '华北大区')
  await see('北京城市公司')
  arrive()
  await seeNot('迟到的部门')
  expect(requests('getByParentId').length).toBeGreaterThan(3)
  history.back()
  await choice
})
