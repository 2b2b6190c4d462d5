import { beforeEach, expect, test, vi } from 'vitest'
import { breakNetwork, openApp, reply, requests, see, seeNot } from '../../tests/app'
import { readToken, readUser } from '@/utils'
import { apiClient, get, isUntold, post, postJson, silently } from './http'
import { userApi } from './service/user'

beforeEach(() => openApp('', { as: 'manager' }))

const outcome = (run: Promise<unknown>) => run.then(value => ({ value }), (reason: unknown) => ({ reason }))
const ask = (url: string) => apiClient.request({ url, method: 'GET' })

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
  ['0 as data', { code: 200, success: true, data: 0 }, { value: 0 }, ''],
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
  expect(await outcome(ask('/api/thing'))).toEqual(expected)
  if (shown) await see(shown)
})

test('nothing in a record is undefined, for defaults, and its key stays; lists keep their gaps', async () => {
  const record = { name: null, count: 0, places: [null, { floor: null }] }
  reply('/api/thing', { code: 200, success: true, data: record })
  const known = { name: undefined, count: 0, places: [null, { floor: undefined }] }
  expect(await get('/api/thing')()).toStrictEqual(known)
  reply('/api/thing', { data: null, total: null })
  expect(await get('/api/thing')()).toStrictEqual({ data: null, total: undefined })
})

test.for([
  [{ code: 200, success: false, message: '不行' }, '不行'],
  [{ code: 400, msg: '没有权限' }, '没有权限'],
  [{ code: 500, success: false, message: '失败了', data: null }, '失败了'],
  [{ code: 200, success: true, data: { code: 7, success: false } }, ''],
  [{ code: 200, msg: 'ok', data: [] }, ''],
  [{ rows: [] }, ''],
] as const)('an api method takes %j for what it is', async ([body, refused]) => {
  reply('/api/thing', body)
  const result = await outcome(get('/api/thing')())
  expect('reason' in result ? (result.reason as Error).message : '').toBe(refused)
})

test.each(['', '<!doctype html><title>Wi-Fi</title>'])('takes no text for an answer: "%s"', async text => {
  reply('/api/thing', new Response(text))
  const result = await outcome(get('/api/thing')())
  expect('reason' in result && isUntold(result.reason)).toBe(true)
})

test('keeps a quiet failure to itself and hands it on', async () => {
  reply('/api/thing', { code: 500, success: false, message: '悄悄地', data: null })
  expect(await outcome(get('/api/thing', { quiet: true })())).toEqual({ value: '悄悄地' })
  await seeNot('悄悄地')
})

test('a refusal of what goes on by itself rejects without a message', async () => {
  reply('/api/thing', { code: 500, success: false, message: '后台失败', data: null })
  const [silent] = await Promise.all([outcome(silently(() => get('/api/thing')())), outcome(ask('/api/other'))])
  expect('reason' in silent && (silent.reason as Error).message).toBe('后台失败')
  await seeNot('后台失败')
})

test('tells callers which failures nobody has spoken of', async () => {
  breakNetwork('/api/broken')
  reply('/api/missing', Response.json({}, { status: 404 }))
  reply('/api/busy', Response.json({}, { status: 503 }))
  const reasons = await Promise.all(['/api/broken', '/api/missing', '/api/busy'].map(url => outcome(get(url)())))
  expect(reasons.map(one => 'reason' in one && isUntold(one.reason))).toEqual([true, true, false])
  await see('当前网络环境不稳定，服务器开小差了')
})

test('writes no password or code into the log', async () => {
  const info = vi.spyOn(console, 'info').mockImplementation(() => {})
  await userApi.getUserTokenBySMS('13800000002', '123456')
  const lines = info.mock.calls.flat().join()
  info.mockRestore()
  expect(lines)
    .toContain('▓ HTTP ▓ SUCCESS(✔): [POST]-[/api/api-uaa/oauth/user/mobile/token?mobile=***&captcha=***]')
})
