import { beforeEach, expect, test, vi } from 'vitest'
import { expireTokens } from '@demo/people'
import { defineComponent, h, ref } from 'vue'
import { delay, holdFiles, openApp, photo, reply, requests, see, show, tap, type, until } from '../../tests/app'
import NvImageUpload from '@/components/nv-image-upload/nv-image-upload.vue'
import { warnBeforeLeaving } from './leaving'
import { onceBack, submit, toRead } from './submit'
import { type Loaded, useLoad } from './useLoad'
import { useTabs } from './useTabs'
import {
  busyTexts, confirm, goBack, keepFile, openPage, openSheet, pageStack, phone, questions, readFile, storage, switchTab,
  usePageClose, usePageOpen,
} from '@/runtime'
import { clearUser, readToken, readUser, saveToken, saveUser } from '@/utils'
import type { MediaItem } from '@/utils/files'
import { hasMenuAuth, saveMenuAuth } from '@/utils/permissions'
import { expireSession, followOwner, signOut, whenSignedIn } from '@/utils/session'
import { get, isSessionLost, sendAsUser } from '@/api/http'
import { userApi } from '@/api/service/user'

const routes = () => pageStack().map(({ route }) => route.split('/').at(-1))
const signIn = async (account: string) => {
  await type('请输入您的账号(非Ko用户使用手机号码)', account)
  await type('请输入密码', 'Norvane123')
  await tap('登 录')
}
const search = () => document.querySelector<HTMLInputElement>('[data-route$="message/list"] input')!

beforeEach(async () => {
  await openApp('pages/main-platform/module/message/list', { as: 'manager' })
  await until(() => hasMenuAuth('dangerFilling'), 'the rights are known')
  await tap('历史消息')
  await type('请输入你要查询的关键字', '消防')
})

async function expire() {
  expireTokens()
  await userApi.getUserInfo().catch(() => {})
  await until(() => routes().at(-1) === 'index', 'the sign-in page opens')
}

test('who has to sign in again finds his pages as he left them, and nobody reaches them before', async () => {
  await expire()
  expect([routes(), readUser(), readToken(), hasMenuAuth('dangerFilling')]).toEqual([
    ['main', 'list', 'index'], {}, '', false,
  ])
  expect([await goBack(), await goBack(2)]).toEqual([false, false])
  await tap('短信验证码登录')
  await until(() => routes().at(-1) === 'smscode', 'another way to sign in opens')
  await goBack(5)
  expect(routes()).toEqual(['main', 'list', 'index'])
  await signIn('manager')
  await until(() => routes().length === 2, 'the pages are back')
  expect([search().value, hasMenuAuth('dangerFilling')]).toEqual(['消防', true])
})

test('what waits on the phone is what it has become meanwhile, also below the sign-in', async () => {
  storage.set('workLog', 'unsent')
  await expire()
  storage.remove('workLog')
  await signIn('manager')
  await until(() => routes().length === 2, 'the pages are back')
  expect(storage.get('workLog')).toBe('')
})

test('who signs out leaves all his pages: he waits for what is being sent, and stays where it fails', async () => {
  await openPage('pages/main-platform/module/mine/setting')
  const leave = async () => {
    await tap('退出')
    await tap('退出登录')
  }
  let fail = (_: Error) => {}
  void submit('', () => new Promise((_, reject) => (fail = reject)), { inTurn: true })
  await leave()
  fail(new TypeError('Failed to fetch'))
  await see('网络开小差了')
  expect(routes()).toEqual(['main', 'list', 'setting'])
  await leave()
  await see('登 录')
})

test('what would be lost is not asked about above a sign-in: the page waits for its user', async () => {
  show(defineComponent(() => {
    warnBeforeLeaving(() => true, { store: expireSession })
    return () => '意见'
  }))
  await see('意见')
  await goBack(1, 'key')
  await until(() => !busyTexts.size && routes().at(-1) === 'index', 'he has to sign in')
  expect([questions.length, routes()]).toEqual([0, ['main', 'list', 'index']])
})

test('what was under way does not bring the user past the sign-in, nor cost him his work', async () => {
  const Sheet = defineComponent(() => () => h('input', { placeholder: '意见' }))
  const answer = openSheet(Sheet)
  await type('意见', '未写完')
  let closeLater = () => {}
  await openPage('pages/main-platform/module/mine/about')
  show(defineComponent(() => {
    closeLater = usePageClose()
    return () => null
  }))
  // A page opens, and a message is tapped, just as the session ends; then a covered page closes itself.
  const opening = openPage('pages/main-platform/module/mine/accountSafe')
  await expire()
  await opening
  expect([await switchTab('pages/main-platform/tabBar/pended'), routes()]).toEqual([
    false, ['main', 'list', 'about', 'index'],
  ])
  whenSignedIn(() => void openPage('pages/main-platform/module/mine/setting'))
  closeLater()
  await signIn('manager')
  await until(() => routes().at(-1) === 'setting', 'the message opens its page')
  await goBack('pages/main-platform/module/message/list')
  await until(() => document.querySelector<HTMLInputElement>('[placeholder=意见]')?.value === '未写完', 'the text is there')
  history.back()
  expect(await answer).toBeUndefined()
})

test('what follows a success waits for the user; a page that has done its work closes below the sign-in', async () => {
  const acts: { open: ReturnType<typeof usePageOpen>; close: () => void }[] = []
  const Acts = defineComponent(() => {
    acts.push({ open: usePageOpen(), close: usePageClose() })
    return () => null
  })
  show(Acts)
  const arrive = delay('/api/save', { code: 200, success: true, data: null })
  void submit('', get('/api/save'), { async then() {
    if (await confirm('继续检查吗')) await acts[0]!.open('pages/main-platform/module/mine/setting')
  } })
  await until(() => requests('/api/save').length, 'it is on its way')
  await openPage('pages/main-platform/module/mine/about')
  show(Acts)
  await until(() => acts.length === 2, 'both pages can act')
  const ending = expireSession()
  acts[1]!.close() // the sign-in page is still on its way
  await ending
  arrive()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect([routes(), questions.length]).toEqual([['main', 'list', 'index'], 0])
  await signIn('manager')
  await tap('确定', { within: '继续检查吗' })
  await until(() => routes().join() === 'main,list,setting', 'it opens its page')
})

test.each([
  ['before', false], ['after', true],
])('what is on its way as the session ends has its result, %s the user is back', async (_, isBack) => {
  const arrive = delay('/api/save', { code: 200, success: true, data: null })
  const saved = submit('正在保存', () => get('/api/save')(), { done: '保存成功', then: () => toRead() })
  await until(() => requests('/api/save').length, 'it is on its way')
  await expire()
  if (isBack) {
    await signIn('manager')
    await see('正在保存')
    expect(await submit('', () => Promise.resolve())).toBe(false)
  }
  arrive()
  await see('保存成功')
  expect(busyTexts.size, 'what follows holds him on his own pages only').toBe(Number(isBack))
  if (!isBack) await signIn('manager')
  expect(await saved).toBe(true)
})

test('what could not be loaded or uploaded comes by itself once he is back; a write waits for his tap', async () => {
  const photos = ref<MediaItem[]>([])
  let parts: Loaded<string>[] = []
  show(defineComponent(() => {
    parts = ['one', 'two'].map(name => useLoad(get<string>(`/api/${name}`), '', { lazy: true }))
    return () => h(NvImageUpload, { onChange: (list: MediaItem[]) => (photos.value = list) })
  }))
  const former = `Bearer ${readToken()}`
  const expireFor = (path: string, ms: number, answer?: object) => reply(path, async ({ headers }) => {
    await new Promise(resolve => setTimeout(resolve, ms))
    return headers.get('authorization') === former ? Response.json({}, { status: 401 }) : answer!
  })
  expireFor('sysFile/upload', 300)
  expireFor('/api/one', 300, { code: 200, success: true, data: 1 })
  // This refusal comes when the others have ended the session.
  expireFor('/api/two', 900, { code: 200, success: true, data: 2 })
  holdFiles(await photo())
  await tap('添加图片/视频')
  await tap('从相册选择照片')
  parts.forEach(part => void part.reload())
  expireFor('/api/save', 300)
  const saved = submit('', get('/api/save'), { inTurn: true })
  await until(() => routes().at(-1) === 'index', 'the sign-in page opens')
  await signIn('manager')
  await until(() => photos.value.length, 'the photo is stored')
  await until(() => parts.map(({ value }) => value).join() === '1,2', 'both parts have come')
  await see('刚才的操作未完成，请重试')
  expect([await saved, requests('/api/save').length]).toEqual([false, 1])
})

test('who had to sign in before an action had what it needs reads that it was not done', async () => {
  let part!: Loaded<string>
  show(defineComponent(() => {
    part = useLoad(get<string>('/api/one'), '', { lazy: true })
    return () => null
  }))
  await until(() => part, 'the page is there')
  reply('/api/one', Response.json({}, { status: 401 }))
  void part.reload()
  expect(await submit('', part.need)).toBe(false)
  reply('/api/one', { code: 200, success: true, data: 1 })
  await signIn('manager')
  await see('刚才的操作未完成，请重试')
})

test('rights that come late bring tabs, and leave the user in his own', async () => {
  saveMenuAuth(['b'])
  let tabs!: ReturnType<typeof useTabs>
  show(defineComponent(() => {
    tabs = useTabs([{ title: '甲', right: 'a' }, { title: '乙', right: 'b' }])
    return () => null
  }))
  await until(() => tabs?.current?.title === '乙', 'the only one is open')
  saveMenuAuth(['a', 'b'])
  expect([tabs.items.length, tabs.at, tabs.current?.title]).toEqual([2, 1, '乙'])
})

test('anybody else starts afresh, and finds nothing of the former user', async () => {
  storage.set('draft', 'private')
  await expire()
  const again = vi.fn()
  onceBack(await userApi.getUserInfo().catch((reason: unknown) => reason), again)
  await signIn('worker')
  await until(() => routes().join() === 'main', 'the home tab opens')
  expect(again).not.toHaveBeenCalled()
  expect([readUser().fullName, storage.get('draft'), document.querySelectorAll('[data-route]').length])
    .toEqual(['陈大勇', '', 1])
})

test('the silent sign-in serves all requests that wait, once, and leaves the user where he is', async () => {
  saveUser({ ...readUser(), __account: 'manager', __password: 'Norvane123' })
  expect(localStorage.getItem('$user')).not.toContain('Norvane123')
  saveToken()
  const unknown = Response.json({}, { status: 401 })
  reply('/api/thing', ({ headers }) =>
    (headers.get('authorization') === 'Bearer' ? unknown : { code: 200, success: true, data: 7 }))
  expect(await Promise.all([get('/api/thing')(), get('/api/thing')()])).toEqual([7, 7])
  expect([requests('mobile/token').length, requests('/api/thing').length, routes()]).toEqual([1, 4, ['main', 'list']])
  // One that the server knows nobody by in another way waits for the same renewal.
  saveToken()
  reply('/api/other', ({ headers }) => (headers.get('authorization') === 'Bearer'
    ? Response.json({ detailMsg: 'tokenInvalid' }, { status: 500 }) : { code: 200, success: true, data: 8 }))
  expect(await Promise.all([get('/api/thing')(), get('/api/other')()])).toEqual([7, 8])
  // Refused for good: the session is over.
  reply('/api/thing', Response.json({}, { status: 401 }))
  await get('/api/thing')().catch(() => {})
  await until(() => routes().at(-1) === 'index', 'the sign-in page opens')
})

test('a late reply to a former user changes nothing', async () => {
  let arrive = () => {}
  const wait = new Promise<void>(resolve => (arrive = resolve))
  reply('/api/late', () => wait.then(() => Response.json({ code: 200, success: true, data: 'his' })))
  const late = get('/api/late')().catch(() => 'dropped')
  const upload = sendAsUser(() => wait.then(() => new Response('', { status: 401 }))).catch(isSessionLost)
  await until(() => requests('/api/late').length, 'the request is on its way')
  saveUser({ userId: 'next' })
  arrive()
  expect(await late).toBe('dropped')
  // His file does not wait for a session: it would be the next one's.
  expect(await upload).toBe(false)
})

test('a sign-out leaves only what belongs to the phone; what is not sent yet waits for its own user', async () => {
  const [lost, kept] = await Promise.all(['a', 'b'].map(name => keepFile(new File([name], `${name}.jpg`))))
  const queue = 'safeCheckLocalFile-1-2'
  storage.set(queue, [kept])
  storage.set('COMPONENTS_USER_RECENT', ['somebody'])
  clearUser() // another tab has met the end of his session
  await signOut()
  await see('登 录')
  expect([storage.get('COMPONENTS_USER_RECENT'), storage.get('$user'), storage.get(queue)]).toEqual(['', '', ''])
  expect(storage.get('__FIRST_LAUNCH_FLAG1')).toBe('true')
  await until(async () => !(await readFile(lost!)), 'the file has gone')

  await signIn('worker')
  await until(() => routes().join() === 'main', 'somebody else is in')
  expect(storage.get(queue)).toBe('')
  storage.set(queue, 'his own')
  // His session ends by itself, and the first user takes the phone.
  await expire()
  await signIn('manager')
  await until(() => readUser().account === 'manager' && routes().join() === 'main', 'the first user is back')
  expect(storage.get(queue)).toEqual([kept])
  expect(await readFile(kept!)).toBeDefined()
})

test('a page that the browser has kept starts anew, and sends nothing, unless it is the same user who is in', () => {
  const restart = vi.spyOn(phone, 'restart').mockResolvedValue(undefined)
  const tell = (event: string) => dispatchEvent(new PageTransitionEvent(event, { persisted: true }))
  followOwner()
  tell('pagehide')
  tell('pageshow')
  expect(restart).not.toHaveBeenCalled()
  saveUser({ userId: 'next' })
  void get('/api/thing')() // before it hears of him
  expect([restart.mock.calls.length, requests('/api/thing').length]).toEqual([1, 0])
  tell('pageshow')
  expect(restart).toHaveBeenCalledTimes(2)
  restart.mockRestore()
})
