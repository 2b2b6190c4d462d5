import { beforeEach, expect, test, vi } from 'vitest'
import { h } from 'vue'
import RichText from '@/components/rich-text/rich-text.vue'
import { find, openApp, see, show, tap, until } from '../../../tests/app'
import { openFile } from '@/hooks/openFile'
import { openPage, pageStack, phone, replacePage } from '@/runtime'
import { openWebView } from '@/utils/web-view'

const top = () => pageStack().at(-1)!.route
const shown = `${location.origin}/static/common/img/empty.svg?a=1&b=2`

beforeEach(() => openApp('', { as: 'manager' }))

const frameOf = (title: string) =>
  until(() => document.querySelector<HTMLIFrameElement>(`iframe[title="${title}"]`), 'the web page is shown')
const post = (frame: Window, data: unknown) =>
  (frame as Window & typeof globalThis).eval(`parent.postMessage(${JSON.stringify(data)}, '*')`)
const pause = () => new Promise(resolve => setTimeout(resolve, 50))

test('a web page ends a workflow step or goes back, but nobody speaks for it', async () => {
  await openWebView('表单', shown)
  const frame = await frameOf('表单')
  await new Promise(resolve => frame.addEventListener('load', resolve, { once: true }))
  expect(frame.src).toBe(shown)
  await see('表单')

  window.postMessage({ data: [{ action: 'FLOW_BACK' }] }, '*')
  post(frame.contentWindow!, { data: [{ action: 'OTHER' }, { action: 'FLOW_BACK' }] })
  await pause()
  expect(top()).toContain('webview/index')

  post(frame.contentWindow!, { data: [{ action: 'FLOW_FINISH' }] })
  await see('流程审批成功')
  expect(pageStack()).toHaveLength(2)
})

test('opens web addresses only, says so of others, and lets none take the place of the app', async () => {
  await openWebView('x', '')
  for (const url of ['javascript:alert(1)', 'file:///etc/passwd']) {
    await openWebView('x', url)
    await see('该地址无法打开')
  }
  expect(pageStack()).toHaveLength(1)
  for (const [title, url, address, isOurs] of [
    ['服务器页面', '/mp-static/privacy.html', `${location.origin}/mp-static/privacy.html`, true],
    ['外部页面', 'www.example.com:8443/a?b=1', 'https://www.example.com:8443/a?b=1', false],
  ] as const) {
    await openWebView(title, url)
    const { src, allow, sandbox } = await frameOf(title)
    expect([src, allow.includes('camera')]).toEqual([address, isOurs])
    expect([...sandbox].sort()).toEqual([
      'allow-downloads', 'allow-forms', 'allow-modals', 'allow-popups', 'allow-same-origin', 'allow-scripts',
    ])
  }
  // As a link from outside would.
  await openPage('pages/main-platform/module/webview/index', { title: '链接', url: 'javascript:parent.hit=1' })
  expect((await frameOf('链接')).hasAttribute('src')).toBe(false)
})

test('a result closes itself after five seconds and tells the pages below', async () => {
  await openPage('pages/main-platform/module/bpm/result')
  await see('处理成功')
  await see('系统会在4s后自动关闭')
  await until(() => pageStack().length === 1, 'the page closes', 6000)
})

test('a document that could act as the app is saved, whatever its name says', () => {
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const show = vi.spyOn(window, 'open').mockReturnValue(window)
  const kinds = ['text/html', 'image/svg+xml', '', 'application/pdf', 'image/png']
  kinds.forEach(type => phone.openDocument(new Blob(['x'], { type }), '报告.pdf'))
  expect([save.mock.calls.length, show.mock.calls.length]).toEqual([3, 2])
  vi.restoreAllMocks()
})

test('a web page that has gone on by itself leaves no dead presses of the back key behind', async () => {
  await openWebView('手册', shown)
  const frame = await frameOf('手册')
  await new Promise(resolve => frame.addEventListener('load', resolve, { once: true }))
  for (const step of [1, 2]) frame.contentWindow!.history.pushState({}, '', `#${step}`)
  await replacePage('pages/main-platform/module/mine/about')
  await until(() => !document.querySelector('iframe'), 'the web page has gone')
  await new Promise(resolve => setTimeout(resolve, 800)) // the history is put right
  history.back()
  await until(() => pageStack().length === 1, 'the first press closes the page', 1500)
})

test('a previewed document has no way to the token, whatever has opened it', async () => {
  void openFile({ fileId: 'place-1', fileName: '资质.html' }, ['online'])
  const { sandbox, src } = await until(() => document.querySelector('iframe'), 'the preview')
  expect([sandbox.contains('allow-scripts'), sandbox.contains('allow-same-origin')]).toEqual([true, false])
  const policy = (await fetch(src)).headers.get('content-security-policy')
  expect(policy?.split(' ')).toEqual(['sandbox', ...sandbox])
})

test('links in a text dial, scroll to a part of it, or open a page', async () => {
  const dial = vi.spyOn(phone, 'dial').mockReturnValue()
  const html = `<a href="tel:10086">客服</a><a href="#part">第二章</a><a name="nowhere">第一章</a>
    <svg height="40"><a xlink:href="/mp-static/privacy.html"><text y="30">图纸</text></a></svg>
    <p style="height: 3000px"></p><h2 id="part">目标</h2>`
  show(() => h('div', { style: 'height: 300px; overflow: auto' }, h(RichText, { html })))
  await tap('客服')
  expect(dial.mock.calls).toEqual([['10086']])
  await tap('第一章')
  await tap('第二章')
  await until(() => find('目标')!.getBoundingClientRect().top < innerHeight, 'the part is in sight')
  expect(pageStack()).toHaveLength(1)
  await tap('图纸')
  expect((await frameOf('图纸')).src).toBe(`${location.origin}/mp-static/privacy.html`)
})

test('a document behind a link in a text is previewed: a frame would leave it blank', async () => {
  show(RichText, { html: '<a href="/files/a%20b.PDF?v=1">值班制度</a>' })
  await tap('值班制度')
  const { searchParams } = new URL((await frameOf('在线预览')).src)
  expect(atob(searchParams.get('url')!)).toContain(`${location.origin}/files/a%20b.PDF?v=1&fullfilename=`)
})

test('maps and formulas in a text lead nowhere', async () => {
  const away = 'href="https://elsewhere.example"'
  show(RichText, {
    html: `<map><area ${away} shape="default"></map><math ${away}><mi xlink:${away}>压力</mi><mo ${away}>=</mo></math>`,
  })
  expect((await see('压力')).closest('math')!.outerHTML).not.toContain('elsewhere')
  expect(document.querySelector('area')).toBeNull()
})
