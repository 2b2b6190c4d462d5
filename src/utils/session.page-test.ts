import { expect, test } from 'vitest'
import { expireSession, signOut } from './session'
import { openApp, signInAs, until } from '../../tests/app'
import { openBrowser, openIn } from '../../tests/browser'

test('a second tab waits for a user whose session ran out, and starts anew once he has left', async () => {
  await openApp('', { as: 'manager' })
  const browser = openBrowser('')
  const isAt = (route: string) => () => openIn(browser).at(-1) === route
  await until(isAt('pages/main-platform/tabBar/main'), 'the tab is open', 20_000)
  const former = browser.document
  await expireSession()
  await signInAs('manager')
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(browser.document).toBe(former)
  await signOut()
  await until(() => browser.document !== former && isAt('pages/main-platform/login/index')(), 'it asks anew', 20_000)
}, 60_000)
