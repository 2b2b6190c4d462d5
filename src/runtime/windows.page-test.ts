import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { openApp, see, tap, until } from '../../tests/app'
import {
  askPage, type BackFrom, busy, busyTexts, confirm, cover, events, goBack, linkedPage, onAppEvent, onPageBack,
  onPageHide, onPageReady, onPageShow, onPageUnload, onPageUpdate, openPage, openSheet, type PageQuery, pageStack,
  relaunch, replacePage, switchTab, uncover, usePageBelow, usePageClose, usePageOpen, usePageQuery, usePageReplace,
} from '.'

const told: string[] = []
let keepOpen: BackFrom | undefined
/** What the newest page may do later, wherever it lies by then. */
let later: ReturnType<typeof laterOf>
const laterOf = () => ({
  close: usePageClose(), closeTwo: usePageClose(2), closeToList: usePageClose(list), open: usePageOpen(),
  replace: usePageReplace(), update: usePageBelow(),
})
const lateComponent = ref(false)
/** Where the next page fails. */
let fault: 'set-up' | 'drawing' | 'show' | undefined
const failAt = (moment: typeof fault) => {
  if (fault === moment) throw new Error(`at ${moment}`)
}

const Late = defineComponent({
  setup() {
    onPageShow(() => told.push('late show'))
    onPageReady(() => told.push('late ready'))
    return () => 'late'
  },
})
const Probe = defineComponent({
  setup() {
    const query = usePageQuery()
    const say = (moment: string) => () => void told.push(`${query.name ?? '-'} ${moment}`)
    say('set-up')()
    failAt('set-up')
    onPageShow(() => failAt('show'))
    onPageShow(say('show'))
    onPageReady(say('ready'))
    onPageHide(say('hide'))
    onPageUnload(say('unload'))
    onPageBack(from => from === keepOpen)
    onPageUpdate(payload => void told.push(`${query.name} update ${payload}`))
    onAppEvent<string>('ping', payload => void told.push(`${query.name ?? '-'} ${payload}`))
    later = laterOf()
    return () => failAt('drawing') ?? h('div', { class: 'h-full overflow-auto' }, [
      h('input'), h('button', { onClick: () => { throw new Error('at a tap') } }, `tap ${query.name}`),
      lateComponent.value && h(Late), h('div', { style: 'height: 3000px' }, JSON.stringify(query)),
    ])
  },
})
let slowPage: Promise<void> = Promise.resolve()

vi.mock('virtual:first-pages', () => ({ default: {} }))
vi.mock('virtual:built-pages', () => {
  const page = () => Promise.resolve({ default: Probe })
  const plain = [
    'pages/main-platform/init/init', 'pages/main-platform/tabBar/main', 'pages/main-platform/tabBar/mine',
    'pages/main-platform/module/message/list', 'pages/main-platform/module/message/detail', 'pages/plus/timePick/index',
  ]
  return {
    default: {
      ...Object.fromEntries(plain.map(route => [route, page])),
      'pages/main-platform/module/notice/list': () => slowPage.then(page),
      'pages/main-platform/module/notice/index': () => Promise.reject(new Error('offline')),
    },
  }
})

const list = 'pages/main-platform/module/message/list'
const detail = 'pages/main-platform/module/message/detail'
const main = 'pages/main-platform/tabBar/main'
const names = () => pageStack().map(({ query, route }) => query.name ?? route.split('/').at(-1))
const openQuery = () => pageStack().at(-1)!.query
/** The phone's back key, pressed when the history stands still. */
const key = async () => {
  const isStill = () => (history.state as { depth: number }).depth === pageStack().length
  await until(isStill, 'the history has followed')
  await new Promise(resolve => setTimeout(resolve, 80)) // no thumb is faster than the event of the last step
  const heard = new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
  history.back()
  await heard
  await until(isStill, 'the history has followed the key')
}

beforeEach(async () => {
  keepOpen = undefined
  fault = undefined
  lateComponent.value = false
  await openApp()
  await relaunch(main)
  told.length = 0
})

test('tells a page its moments in order, and the page below of its return', async () => {
  await openPage(list, { name: 'A' })
  expect(told).toEqual(['- hide', 'A set-up', 'A show', 'A ready'])
  told.length = 0
  await openPage(detail, { name: 'B' })
  events.emit('ping', 'hears')
  await goBack()
  expect(told).toEqual([
    'A hide', 'B set-up', 'B show', 'B ready', '- hears', 'A hears', 'B hears', 'B hide', 'B unload', 'A show',
  ])
  told.length = 0
  lateComponent.value = true
  await until(() => told.includes('late ready'), 'a later component hears what its page was told')
  expect(told).toEqual(['late show', 'late ready'])
})

test('hands over every value as it was given', async () => {
  const query = {
    name: 'A&B 100%#店?x=1+1', json: '{"a":["b=c"]}', empty: '', zero: 0, absent: undefined, nothing: null,
  }
  await openPage(list, query)
  expect(openQuery()).toEqual({ name: query.name, json: query.json, empty: '', zero: '0' })
  await openPage(`/${detail}?name=100%&url=https%3A%2F%2Fx.y%2F%3Fa%3Db&sum=1=1`)
  expect(openQuery()).toEqual({ name: '100%', url: 'https://x.y/?a=b', sum: '1=1' })
  await openPage('./list', { name: 'relative' })
  expect(pageStack().at(-1)!.route).toBe(list)
})

test('goes back by steps, to a route, with the key and with forward closed', async () => {
  for (const name of ['A', 'B', 'C', 'D']) await openPage(name === 'B' ? list : detail, { name })
  await goBack(list)
  expect(names()).toEqual(['main', 'A', 'B'])
  await replacePage(detail, { name: 'E' })
  await key()
  expect(names()).toEqual(['main', 'A'])
  history.forward()
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(names()).toEqual(['main', 'A'])
  await goBack('pages/plus/nfc/index')
  expect(names()).toEqual(['main'])
})

test('asks the top page before it closes, and says who asks', async () => {
  await openPage(list, { name: 'A' })
  keepOpen = 'key'
  await key()
  expect(names()).toEqual(['main', 'A'])
  const answer = confirm('Sure?')
  keepOpen = undefined
  await key()
  expect(await answer).toBe(false)
  expect(names()).toEqual(['main', 'A'])
  keepOpen = 'bar'
  expect(await goBack()).toBe(false)
  expect(await goBack(1, 'app')).toBe(true)
})

test('a sheet stays with its page: below the pages above it, and gone when it closes', async () => {
  const isSeen = () => document.querySelector('[role=dialog]')?.checkVisibility()
  await openPage(list, { name: 'A' })
  const answer = openSheet(() => 'sheet')
  await until(isSeen, 'the sheet is shown')
  await openPage(detail, { name: 'B' })
  expect(isSeen()).toBe(false)
  await key()
  expect(names()).toEqual(['main', 'A'])
  expect(isSeen()).toBe(true)
  const end = busy()
  await key()
  expect(isSeen()).toBe(true)
  end()
  await goBack()
  expect(await answer).toBeUndefined()
})

test('drops a page that loads after the user has gone elsewhere, and says when one cannot be opened', async () => {
  let arrive = () => {}
  slowPage = new Promise(resolve => (arrive = resolve))
  const slow = openPage('pages/main-platform/module/notice/list')
  const twice = [openPage(list, { name: 'A' }), openPage(list, { name: 'A' })]
  expect(await Promise.all(twice)).toEqual([true, false])
  arrive()
  expect(await slow).toBe(false)
  expect(names()).toEqual(['main', 'A'])
  for (const route of ['pages/main-platform/module/notice/index', 'pages/plus/nfc/index', 'pages/nowhere']) {
    expect(await openPage(route)).toBe(false)
    await until(() => document.querySelector('[role=alert]'), 'the user is told')
  }
})

test('a page that is long in coming can be given up by the back key', async () => {
  let arrive = () => {}
  slowPage = new Promise(resolve => (arrive = resolve))
  await openPage(list, { name: 'A' })
  const slow = openPage('pages/main-platform/module/notice/list')
  await until(() => busyTexts.size, 'he sees that it loads')
  await key()
  expect([await slow, names(), busyTexts.size]).toEqual([false, ['main', 'A'], 0])
  arrive()
})

test('keeps tabs alive with their place and input, until a relaunch', async () => {
  const shown = () => document.querySelector<HTMLElement>(`[data-route="${main}"]`)!
  shown().querySelector('input')!.value = 'typed'
  shown().querySelector('.overflow-auto')!.scrollTop = 500
  await switchTab('pages/main-platform/tabBar/mine')
  await openPage(list, { name: 'A' })
  await switchTab(main)
  expect(names()).toEqual(['main'])
  expect(shown().querySelector('input')!.value).toBe('typed')
  expect(shown().querySelector('.overflow-auto')!.scrollTop).toBe(500)
  told.length = 0
  await relaunch(main)
  expect(told.filter(moment => moment.endsWith('unload'))).toHaveLength(2)
  expect(shown().querySelector('input')!.value).toBe('')
})

test('lets a page show through, and act for itself alone wherever it lies by then', async () => {
  await openPage(list, { name: 'A' })
  await openPage(detail, { name: 'B' })
  const { close, open, replace, update } = later
  await openPage('pages/plus/timePick/index', { name: 'overlay' })
  update('saved')
  expect(told.at(-1)).toBe('A update saved')
  expect(await open(list, { name: 'late' })).toBe(false)
  const visible = [...document.querySelectorAll<HTMLElement>('[data-route]')]
    .filter(page => page.checkVisibility()).map(page => page.dataset.route)
  expect(visible).toEqual([detail, 'pages/plus/timePick/index'])
  close()
  expect(names()).toEqual(['main', 'A', 'overlay'])
  expect(await replace(list, { name: 'late' })).toBe(false)

  await goBack()
  for (const name of ['B', 'C', 'D']) await openPage(detail, { name })
  const { closeTwo, closeToList } = later
  await openPage(detail, { name: 'top' })
  closeTwo()
  expect(names()).toEqual(['main', 'A', 'B', 'top'])
  closeToList()
  expect(names()).toEqual(['main', 'A', 'B', 'top'])
})

test('a result takes the place of its own page, also when another has opened meanwhile', async () => {
  await openPage(detail, { name: 'A' })
  let arrive = () => {}
  slowPage = new Promise(resolve => (arrive = resolve))
  const result = later.replace('pages/main-platform/module/notice/list', { name: 'result' })
  await openPage(list, { name: 'B' })
  arrive()
  expect(await result).toBe(true)
  expect(names()).toEqual(['main', 'result', 'B'])
  // What it was for is done, and must not be done again.
  expect(await later.replace('pages/main-platform/module/notice/index')).toBe(false)
  expect(names()).toEqual(['main', 'B'])
})

test('below a sign-in, a result waits as the page does whose place it takes', async () => {
  await openPage(detail, { name: 'A' })
  const { replace } = later
  await cover('pages/plus/timePick/index')
  await replace(list, { name: 'result' })
  expect([await goBack(), names()]).toEqual([false, ['main', 'result', 'index']])
  await uncover()
  expect(names()).toEqual(['main', 'result'])
})

test('a tap that comes while a page opens does not land on the one below', async () => {
  await openPage(list, { name: 'A' })
  const { left, top } = (await see('tap A')).getBoundingClientRect()
  const reached = () => document.elementFromPoint(left + 2, top + 2)?.closest('button')
  let arrive = () => {}
  slowPage = new Promise(resolve => (arrive = resolve))
  const slow = openPage('pages/main-platform/module/notice/list')
  await until(() => !reached(), 'the page below is out of reach')
  arrive()
  await slow
  await goBack()
  await until(reached, 'it is in reach again')
})

test.each([
  ['#/pages/main-platform/module/message/list?name=A', true], ['#/pages/plus/faceCompare/faceCompare', false],
  ['#/../../plus/faceCompare/faceCompare', false], ['#/pages/../pages/plus/nfc/index', false],
  ['#/pages/main-platform/module/webview/index?url=x', false], ['', false],
])('a link to %s opens a page: %s', (hash, opens) => expect(linkedPage(hash) !== undefined).toBe(opens))

test('keeps a query with a token out of the address', async () => {
  await openPage(list, { name: 'A' })
  await until(() => location.hash === `#/${list}?name=A`, 'the address names the page')
  await openPage(detail, { token: 'secret' } satisfies PageQuery, { secret: true })
  await until(() => location.hash === '#/', 'the address is bare')
})

test('asks a page and hears its answer alone, or nothing once the page has gone', async () => {
  const ask = (name: string) => askPage<string>(detail, { name }, { ok: 'chosen', cancel: 'dropped' })
  const isTop = (name: string) => until(() => openQuery().name === name, `${name} is open`)

  const first = ask('A')
  await isTop('A')
  events.emit('chosen', 'one')
  await goBack()
  expect(await first).toBe('one')

  const second = ask('B')
  await isTop('B')
  await goBack()
  expect(await second).toBeUndefined()

  // What an earlier page still says is not for the next opener.
  events.emit('chosen', 'late')
  const third = ask('C')
  await isTop('C')
  events.emit('dropped')
  expect(await third).toBeUndefined()
  expect(await askPage('pages/nowhere', {}, { ok: 'chosen' })).toBeUndefined()
})

const drawing = ['set-up', 'drawing'] as const
test.each(drawing)('a page that fails at %s says so, and may be left or tried again', async moment => {
  fault = moment
  await openPage(list, { name: 'A' })
  await see('页面出错了')
  await tap('重新加载')
  await see('页面出错了')
  fault = undefined
  await tap('重新加载')
  await see('tap A')
  fault = moment
  await openPage(detail, { name: 'B' })
  await tap('返回')
  await until(() => names().join() === 'main,A', 'the page closes')
  await see('tap A')
})

test('what fails at a moment or a tap leaves the page and the others alone', async () => {
  fault = 'show'
  await openPage(list, { name: 'A' })
  expect(told).toContain('A show')
  document.querySelector<HTMLInputElement>(`[data-route="${list}"] input`)!.value = 'typed'
  await tap('tap A')
  expect(document.querySelector<HTMLInputElement>(`[data-route="${list}"] input`)!.value).toBe('typed')
  await openPage(detail, { name: 'B' })
  expect(names()).toEqual(['main', 'A', 'B'])
})
