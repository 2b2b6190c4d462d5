import { expect, test } from 'vitest'
import { openApp, until } from '../../tests/app'
import { openBrowser, openIn } from '../../tests/browser'

const home = 'pages/main-platform/tabBar/main'
const messages = 'pages/main-platform/module/message/list'
const notices = 'pages/main-platform/module/notice/list'

test('a link from outside leads home, a reload back to the page', async () => {
  await openApp('', { as: 'manager' })
  const browser = openBrowser(`#/${notices}`)
  const open = () => openIn(browser)
  const arriveAt = (route: string) => until(
    () => open().at(-1) === route && browser.location.hash.startsWith(`#/${route}`), `${route} is on top`, 20_000,
  )
  async function stayAtHome() {
    await arriveAt(home)
    await new Promise(resolve => setTimeout(resolve, 1500)) // what a link names would follow
    expect(open()).toEqual([home])
  }
  await stayAtHome()

  const tile = () => [...browser.document.querySelectorAll('button')].find(one => one.textContent.includes('消息中心'))
  ;(await until(tile, 'the tile is there')).click()
  await arriveAt(messages)
  browser.location.reload()
  await until(() => !open().length, 'it loads')
  await arriveAt(messages)
  expect(open()).toEqual([home, messages])

  browser.location.hash = `#/${notices}`
  await until(() => !open().length, 'it starts again')
  await stayAtHome()
})
