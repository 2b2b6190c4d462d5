import { expect, test } from 'vitest'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../tests/app'
import { goBack, pageStack, storage } from '@/runtime'
import { readToken, readUser } from '@/utils'
import { hasMenuAuth, saveMenuAuth } from '@/utils/permissions'
import { expireSession } from '@/utils/session'

const account = '请输入您的账号(非Ko用户使用手机号码)'
const topRoute = () => pageStack().at(-1)!.route
const at = (end: string) => until(() => topRoute().endsWith(end), `the page ${end} opens`)

test('a newcomer agrees, starts, signs in, and signs out again', async () => {
  await openApp()
  await tap('不同意')
  await see('您必须同意隐私政策后才能使用APP')
  expect(storage.get('__IS_AGREE_PRIVACY1')).toBe('false')
  await tap('《使用条款与免责政策》')
  await at('webview/index')
  await goBack()
  await tap('同意')
  await seeNot('NorvaneAPP隐私政策提示')
  find('开始使用')!.click()
  await at('login/index')

  await type(account, ' wor ker')
  await type('请输入密码', 'Norvane123 ')
  await tap('登 录')
  await at('tabBar/main')
  expect(requests('mobile/token')[0]!.body).toEqual({ mobile: 'worker', password: 'Norvane123' })
  expect(readUser()).toMatchObject({ fullName: '陈大勇', __account: 'worker', __password: 'Norvane123' })

  await tap('我的')
  await tap('设置')
  await see('接收推送')
  await tap('退出')
  await tap('退出登录')
  await at('login/index')
  expect(readToken()).toBe('')
})

test('people from outside land on their own home', async () => {
  await openApp('pages/main-platform/login/index')
  await type(account, '13900000000')
  await type('请输入密码', 'Norvane123')
  await tap('登 录')
  await at('tabBar/noko')
})

test('a refusal or a broken network is explained and loses nothing; a second tap does not send twice', async () => {
  await openApp('pages/main-platform/login/index')
  expect(find('登 录')!.closest('button')!.disabled).toBe(true)
  await type(account, 'worker')
  await type('请输入密码', 'wrong')
  find('登 录')!.closest('button')!.click()
  find('登 录')!.closest('button')!.click()
  await see('用户名或密码错误')
  expect(requests('mobile/token')).toHaveLength(1)
  breakNetwork('mobile/token')
  await tap('登 录')
  await see('网络开小差了')
  reply('mobile/token', { code: 400, success: false, message: '账号已停用' })
  await tap('登 录')
  await see('账号已停用')
  expect(document.querySelector<HTMLInputElement>('input[type=password]')!.value).toBe('wrong')
  expect(readToken()).toBe('')

  reply('mobile/token', () => undefined)
  reply('osUser/current', { code: 400, success: false, message: '账号未分配单位' })
  await type('请输入密码', 'Norvane123')
  await tap('登 录')
  await see('账号未分配单位')
  expect(readUser()).toEqual({})
})

test.each([
  ['arrive late', ['own']],
  ['never arrive', undefined],
])('who signs in again has his rights at once; the former ones where they %s', async (_, codes) => {
  await openApp('pages/main-platform/module/message/list', { as: 'worker' })
  saveMenuAuth(['former'])
  // What the home tab asks for once more doesn't come in time.
  let answer = codes && Response.json({ code: 200, success: true, data: codes })
  reply('getMenuByCurrUser', () => new Promise<Response>(resolve => {
    if (answer) setTimeout(resolve, 400, answer)
    answer = undefined
  }))
  void expireSession()
  await type(account, 'worker')
  await type('请输入密码', 'Norvane123')
  await tap('登 录')
  await at('message/list')
  expect([hasMenuAuth('own'), hasMenuAuth('former')]).toEqual([Boolean(codes), !codes])
})
