import { expect, test } from 'vitest'
import {
  find, holdFiles, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../../tests/app'
import { openPage, pageStack, storage } from '@/runtime'
import { signOut } from '@/utils/session'

const folder = 'pages/subsystem/bms-task/process-matters/offer-advice'
const isOnTop = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `${end} is on top`)

test('a suggestion is put forward and found by who follows it up', async () => {
  await openApp(`${folder}/put-forward/index`, { as: 'worker' })
  await see('建言献策须知')
  await tap('今日不再显示')
  await tap('关闭')
  await tap('填报')
  await tap('提交表单')
  await until(() => document.querySelectorAll('label span.text-danger').length === 2, 'both labels turn red')
  expect(requests('saveSuggestion')).toHaveLength(0)
  await type('建议标题', '后厨加装燃气切断联动')
  await type('建议内容', ' ')
  holdFiles(await photo('现状.jpg'))
  await tap('选择文件')
  await see('现状.jpg')
  reply('saveSuggestion', { code: 400, message: '标题重复' })
  await tap('提交表单')
  await see('标题重复')
  reply('saveSuggestion', () => undefined)
  await tap('提交表单')
  await isOnTop('put-forward/index')
  await see('后厨加装燃气切断联动')
  expect(document.querySelector('.ground article b')?.textContent.trim()).toBe('后厨加装燃气切断联动')

  const { file, ...sent } = requests('saveSuggestion').at(-1)!.body as Record<string, string>
  expect(sent).toEqual({
    sourceAdvice: '1', sourceAdviceName: 'NorvaneAPP', type: '2', typeName: '管理类', targrtSystem: '6',
    targrtSystemName: '其他', title: '后厨加装燃气切断联动', content: ' ', rewardCollectionId: '',
  })
  expect(JSON.parse(file!))
    .toEqual([expect.objectContaining({ fileName: '现状.jpg', extname: 'jpg', createUser: '陈大勇' })])

  await signOut()
  await signInAs('worker')
  await openPage(`${folder}/put-forward/index`)
  await see('后厨加装燃气切断联动')
  expect(find('建言献策须知')).toBeUndefined()
  storage.set('isNoLongerShowToday', '2020-01-01')
  await openPage(`${folder}/put-forward/index`)
  await see('建言献策须知')

  await signInAs('manager')
  await openPage(`${folder}/collect-list/index`)
  await type('请输入建议标题', '燃气切断')
  await tap('填报人')
  await type('请选择', '陈大勇')
  await tap('陈大勇')
  await seeNot('巡查路线按客流时段调整')
  await tap('后厨加装燃气切断联动')
  await see('待接收')
  await tap('现状.jpg')
  await tap('在线预览')
  await isOnTop('webview/index')
})

test('categories follow the type; tabs ask for a verdict', async () => {
  await openApp(`${folder}/collect-list/index`, { as: 'manager' })
  await tap('建议分类')
  await see('请先选择建议类型')
  await tap('建议类型')
  await tap('系统类')
  await tap('建议分类')
  // The server deals out larger pages here; the next tab begins with its own.
  reply('querySuggestionPage', { code: 200, success: true, data: { data: [], pageSize: 20, totalPage: 1 } })
  await tap('任务系统')
  await see('没有符合条件的数据')
  await tap('待研讨', { first: true })
  await until(() => requests('querySuggestionPage').length === 4, 'each change asks once')
  expect(requests('querySuggestionPage').at(-1)!.body).toEqual({
    pageNo: 1, pageSize: 10, params: { adoptionSituation: '1', title: '', fillUser: '', type: '1', targrtSystem: '4' },
  })
})
