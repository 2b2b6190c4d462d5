import { beforeEach, expect, test, vi } from 'vitest'
import { expireTokens } from '@demo/people'
import { breakNetwork, openApp, reply, requests, see, seeNot, until } from '../../tests/app'
import { storage } from '@/runtime'
import { readToken, readUser, saveLoginMode, saveToken, saveUser } from '@/utils'
import { apiClient, get, isUntold, post, postJson } from './http'
import { userApi } from './service/user'

beforeEach(() => openApp('', { as: 'manager' }))

const outcome = (run: Promise<unknown>) => run.then(value => ({ value }), (reason: unknown) => ({ reason }))
const page = () => location.hash

test('sends who asks, and each kind of body in its form', async () => {
  reply('/echo', { ok: 1 })
  await get('/api/echo?name={name}&id={id}')('A&B', 7)
  await post('/api/echo')({ a: '1 2', b: undefined })
  await postJson('/api/x/{id}/echo')('9', { list: [1] })
  await apiClient.request({ url: '/api/echo', method: 'postjson', data: {}, headers: { version: 'mine' } })
  const [read, form, json, other] = requests('/echo')
  expect(read).toMatchObject({ method: 'GET', query: { name: 'A&B', id: '7' } })
  expect(form!.body).toEqual({ a: '1 2' })
  expect(json).toMatchObject({ method: 'POST', path: '/api/x/9/echo', body: { list: [1] } })
  expect(other!.headers.get('version')).not.toBe('mine')
  const { userId } = readUser()
  expect(
    [...json!.headers].filter(([name]) =>
      ['authorization', 'userid', 'vek-userid', 'platform', 'content-type'].includes(name),
    ),
  ).toEqual([
    ['authorization', `Bearer ${readToken()}`],
    ['content-type', 'application/json'],
    ['platform', 'android'],
    ['userid', userId],
    ['vek-userid', userId],
  ])
})

test('leaves the token out where there is none to ask for', async () => {
  await Promise.allSettled([
    userApi.getUserTokenBySMS('13800000002', '123456'), userApi.getSmsCode('13800000002'),
    userApi.resetPassword('a', 'b'), userApi.getUserInfo(),
  ])
  expect(requests().map(({ headers }) => headers.has('authorization'))).toEqual([false, false, false, true])
  expect(requests('13800000002')[0]!.query).toEqual({ type: 'login' })
})

const list = [1]
test.for([
  ['data of a success', { code: 200, success: true, data: list }, { value: list }, ''],
  ['result where data is empty', { code: 200, success: true, data: null, result: list }, { value: list }, ''],
  [
    'a refusal to be shown', { code: 200, success: false, message: '不行', show: true, data: 'why' }, { reason: 'why' },
    '不行',
  ],
  [
    'a refusal not to be shown', { code: 200, success: false, message: '不行', show: false },
    { value: { code: 200, success: false, message: '不行', show: false } }, '',
  ],
  ['a failure', { code: 500, success: false, message: '失败了', data: null }, { reason: null }, '失败了'],
  ['another code', { code: 401, success: false }, { value: { code: 401, success: false } }, ''],
  ['a body without an envelope', { plain: true }, { value: { plain: true } }, ''],
] as const)('judges %s', async ([, body, expected, shown]) => {
  reply('/api/thing', body)
  expect(await outcome(get('/api/thing')())).toEqual(expected)
  if (shown) await see(shown)
})

test('keeps a quiet failure to itself and hands it on', async () => {
  reply('/api/thing', { code: 500, success: false, message: '悄悄地', data: null })
  expect(await outcome(get('/api/thing', { quiet: true })())).toEqual({ value: '悄悄地' })
  await seeNot('悄悄地')
})

test('tells callers which failures nobody has spoken of', async () => {
  breakNetwork('/api/broken')
  reply('/api/missing', Response.json({}, { status: 404 }))
  reply('/api/busy', Response.json({}, { status: 503 }))
  const reasons = await Promise.all(['/api/broken', '/api/missing', '/api/busy'].map(url => outcome(get(url)())))
  expect(reasons.map(one => 'reason' in one && isUntold(one.reason))).toEqual([true, true, false])
  await see('当前网络环境不稳定，服务器开小差了')
})

test('an expired token ends the session, in the way the user came in, and takes the rights along', async () => {
  storage.set('COMMON_AUTH', ['code'])
  expireTokens()
  await outcome(userApi.getUserInfo())
  await until(() => page().includes('login/index'), 'the sign-in page opens')
  expect([readUser(), readToken(), storage.get('COMMON_AUTH')]).toEqual([{}, '', ''])
})

test('a late reply to a former session leaves the new one alone', async () => {
  let arrive = () => {}
  const wait = new Promise<void>(resolve => (arrive = resolve))
  reply('/api/late', () => wait.then(() => Response.json({ code: 401 }, { status: 500 })))
  const late = outcome(get('/api/late')())
  await until(() => requests('/api/late').length, 'the request is on its way')
  saveToken('of the next session')
  arrive()
  await late
  expect(readToken()).toBe('of the next session')
})

test('signs in again silently when only the token has gone', async () => {
  saveUser({ ...readUser(), __account: 'worker', __password: 'Norvane123', fullName: 'old' })
  expect(localStorage.getItem('$user')).not.toContain('Norvane123')
  saveToken()
  reply('/api/thing', Response.json({}, { status: 401 }))
  await outcome(get('/api/thing')())
  await until(() => readUser().fullName === '陈大勇', 'the fresh record is stored')
  expect(readUser()).toMatchObject({ __account: 'worker', __password: 'Norvane123' })
  saveLoginMode('USUAL')
  await outcome(get('/api/thing')())
  await until(() => page().includes('login/index') && !readToken(), 'with a token a 401 ends the session')
})

test('writes no password or code into the log', async () => {
  const info = vi.spyOn(console, 'info').mockImplementation(() => {})
  await userApi.getUserTokenBySMS('13800000002', '123456')
  const lines = info.mock.calls.flat().join()
  info.mockRestore()
  expect(lines)
    .toContain('▓ HTTP ▓ SUCCESS(✔): [POST]-[/api/api-uaa/oauth/user/mobile/token?mobile=13800000002&captcha=***]')
})
