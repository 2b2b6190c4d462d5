import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { accounts, newToken } from '@demo/people'
import { breakNetwork, find, openApp, reply, requests, see, signInAs, tap, type, until } from '../../../../tests/app'
import { openPage, pageStack, phone, relaunch, storage } from '@/runtime'
import { appConfig } from '@/settings'
import { readLoginMode, readToken, readUser } from '@/utils'
import { expireSession, signOut } from '@/utils/session'

const mobile = '请填写您的手机号码'
const code = '6位短信验证码'
const at = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `the page ${end} opens`)
const isEnabled = (text: string) => !find(text)!.closest('button')!.disabled

beforeEach(() => openApp('pages/main-platform/login/index'))

test('signs in by a code, which can be asked for again after three minutes', async () => {
  await tap('短信验证码登录')
  await type(mobile, '138 0000 0002')
  await tap('获取验证码')
  await tap('我知道了')
  expect(requests()).toHaveLength(0)

  await type(mobile, '13800000002')
  breakNetwork('13800000002')
  await tap('获取验证码')
  await see('网络开小差了')
  expect(isEnabled('获取验证码')).toBe(true)
  reply('13800000002', () => undefined)
  await tap('获取验证码')
  await see('重新发送 (179s)')
  expect(isEnabled('重新发送')).toBe(false)
  expect(requests('smsCode/13800000002').at(-1)!.query).toEqual({ type: 'login' })

  for (const [typed, enabled] of [['12345', false], ['1234567', false], ['654321', true]] as const) {
    await type(code, typed)
    expect(isEnabled('登 录')).toBe(enabled)
  }
  await tap('登 录')
  await see('验证码错误')
  await type(code, '123456')
  await type(mobile, ' 138 0000 0002')
  await tap('登 录')
  await at('tabBar/main')
  expect(requests('user/mobile/token').at(-1)!.query).toEqual({ mobile: '13800000002', captcha: '123456' })
  expect(readUser()).toMatchObject({ fullName: '林晓岚', __account: '13800000002', __password: 'SMS-CODE' })
})

test('a new password: the number is proved, the rules hold, the server understands it', async () => {
  await tap('忘记了Norvane平台密码?')
  await type(mobile, '13800000003')
  await type(code, '123456')
  await tap('继续下一步')
  await at('login/retrieve')

  const field = '请填写您的新密码'
  for (const [typed, rule] of [
    ['Abc 123', '密码长度应为8~16位'],
    ['a13800000003', '密码不能包含账号或相同'],
    ['Abc12345密', '应包含数字、大小写字母及特殊字符至少两种'],
  ] as const) {
    await type(field, typed)
    await tap('确定')
    await until(() => document.querySelector('[role=alert]')?.textContent === rule, rule)
  }
  expect(requests('resetPassword')).toHaveLength(0)

  await type(field, 'New-pass 77')
  await see('非常安全')
  breakNetwork('resetPassword')
  await tap('确定')
  await see('网络开小差了')
  reply('resetPassword', () => undefined)
  await tap('确定')
  await tap('去登录')
  await at('login/index')
  expect(requests('resetPassword').at(-1)!.headers.has('authorization')).toBe(false)
  expect(accounts.find(({ account }) => account === 'worker')!.password).toBe('New-pass77')
})

test('who signs in with the account as password has to choose a new one', async () => {
  accounts.find(({ account }) => account === '13900000000')!.password = '13900000000'
  await type('请输入您的账号(非Ko用户使用手机号码)', '13900000000')
  await type('请输入密码', '13900000000')
  await tap('登 录')
  await see('非Ko用户首次登录需设置新密码')
  expect(pageStack().at(-1)!.query).toEqual({ account: '13900000000' })
  expect(readUser()).toEqual({})
})

// ---- identity providers ---------------------------------------------------------------------------

const shownForm = (name: string) => until(() => {
  const frame = document.querySelector<HTMLIFrameElement>(`iframe[title="${name}"]`)
  return frame?.checkVisibility() && frame.contentDocument?.querySelector('form')
}, `${name} shows its sign-in`)

async function signInAt(name: string) {
  const form = await shownForm(name)
  form.querySelector<HTMLInputElement>('[name=account]')!.value = '13900000000'
  form.querySelector<HTMLInputElement>('[name=password]')!.value = 'Norvane123'
  form.submit()
}

test.each([
  ['CM', '商管IAM', 'kdp_vek'],
  ['QUORVETH', '集团IAM', 'kd_zhxf'],
])('signs in and out at the provider %s, and leaves no trace of the token', async (provider, name, client) => {
  const log = vi.spyOn(console, 'log')
  await relaunch('pages/main-platform/login/iam', { type: provider })
  await signInAt(name)
  await at('tabBar/main')
  const token = readToken()
  expect(readUser()).toMatchObject({ fullName: '何敏' })
  expect(readUser()).not.toHaveProperty('__account')
  expect([readLoginMode(), storage.get('$NVY_IAMTYPE')]).toEqual(['IAM', provider])
  expect(JSON.stringify([log.mock.calls, location.href, history.state])).not.toContain(token)

  await openPage('pages/main-platform/module/mine/setting')
  await tap('退出')
  await tap('退出登录')
  await at('login/iam')
  expect([readToken(), readUser(), readLoginMode()]).toEqual(['', {}, 'IAM'])
  // Had the provider kept the session, it would have let the user in again.
  expect((await shownForm(name)).ownerDocument.location.search).toContain(client)
  await tap('切换用户名登录')
  await at('login/index')
})

test('whom a provider knows though he has never arrived here does not let the next one in', async () => {
  const { catchAddress } = phone
  vi.spyOn(phone, 'catchAddress').mockImplementationOnce((frame, address, _isWanted, heard) =>
    catchAddress(frame, address, () => false, heard))
  await tap('商管Brimtalk用户(OA账号)')
  await signInAt('商管IAM')
  await until(() => document.querySelector('iframe')?.contentWindow?.location.search.includes('token'), 'he is known')
  await tap('切换用户名登录')
  await tap('商管Brimtalk用户(OA账号)')
  await shownForm('商管IAM')
})

test('a provider lets nobody in without a password but him whose session ran out', async () => {
  const enter = () => relaunch('pages/main-platform/login/iam', { type: 'CM' })
  await enter()
  await signInAt('商管IAM')
  await at('tabBar/main')
  await expireSession()
  await at('tabBar/main')

  // The provider hears nothing of his sign-out: a page that tells of a failure stands there, too.
  vi.spyOn(phone, 'catchAddress').mockImplementationOnce((_frame, _address, _isWanted, { shown }) => {
    shown()
    return () => {}
  })
  await signOut()
  await see('切换用户名登录')
  await enter()
  await signInAt('商管IAM')
  await at('tabBar/main')

  await expireSession()
  await signInAs('manager')
  await signOut()
  await enter()
  await signInAt('商管IAM')
  await at('tabBar/main')
})

test('a provider that does not answer leads back to the password', async () => {
  breakNetwork('oauth2/authorize')
  await tap('商管Brimtalk用户(OA账号)')
  await see('IAM 链接超时')
  await at('login/index')

  // Who has gone elsewhere meanwhile isn't called back.
  let answer = (_isThere: boolean) => {}
  const asked = vi.spyOn(phone, 'canReach').mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  await relaunch('pages/main-platform/login/iam', { type: 'CM' })
  await until(() => asked.mock.calls.length, 'the provider is asked')
  await relaunch('pages/main-platform/login/password')
  answer(false)
  await new Promise(resolve => setTimeout(resolve, 100))
  await at('login/password')
  asked.mockRestore()
})

test('only the server gives a token away; a user record that does not arrive can be asked for again', async () => {
  const { $iamcm_login: signIn } = appConfig
  const { prod } = signIn
  onTestFinished(() => void (signIn.prod = prod))
  signIn.prod = prod.replace(/redirect_uri=[^&]+/, 'redirect_uri=https://server.example/in')
  let tell = (_address: string): unknown => undefined
  const opened: string[] = []
  const watch = vi.spyOn(phone, 'catchAddress').mockImplementation((_frame, first, isWanted, { caught }) => {
    opened.push(first)
    tell = address => isWanted(address) && caught(address)
    return () => {}
  })
  const open = async (times: number) => {
    await tap('商管Brimtalk用户(OA账号)')
    await until(() => opened.length === times, 'the provider is opened')
  }
  await open(1)
  breakNetwork('osUser/current')
  const token = newToken(accounts[1]!)
  for (const other of [
    '', 'about:blank', 'https://idp.example/?token=1', 'https://server.example/?csrf_token=1',
    `https://server.example/logout?redirectUrl=${encodeURIComponent('https://idp.example/?token=1')}`,
  ]) expect(tell(other), other).toBe(false)
  tell(`https://server.example/home?a=1&token=${token}`)
  await see('加载失败，请检查网络后重试')
  // Nothing that goes on in the background may use it before.
  expect([readToken(), readLoginMode(), storage.get('$NVY_IAMTYPE')]).toEqual(['', 'USUAL', ''])
  // Whoever it was, the provider knows him: the next one has to say who he is.
  await tap('切换用户名登录')
  await open(2)
  expect(opened.map(first => first.includes('/logout?'))).toEqual([false, true])
  tell(`https://server.example/home?token=${token}`)
  await see('加载失败，请检查网络后重试')
  reply('osUser/current', () => undefined)
  await tap('重新加载')
  await at('tabBar/main')
  watch.mockRestore()
})
