import { expect, test } from 'vitest'
import { expireSession, signOut } from './session'
import { openApp, signInAs, until } from '../../tests/app'
import { openBrowser, openIn } from '../../tests/browser'

test('a second tab waits for a user whose session ran out, and starts anew once he has left', async () => {
  await openApp('', { as: 'manager' })
  const browser = openBrowser('')
  const open = () => openIn(browser).map(route => route?.split('/').slice(-2).join('/')).join()
  const tapThere = async (text: string) => (await until(
    () => [...browser.document.querySelectorAll<HTMLElement>('button, [role=tab]')]
      .find(one => one.textContent.includes(text)), `"${text}" is there`, 20_000,
  )).click()
  await tapThere('消息中心')
  await until(() => open() === 'tabBar/main,message/list', 'the tab has a page open', 20_000)
  const former = browser.document
  await expireSession()
  // It asks for something, and learns that the session is over.
  await tapThere('历史消息')
  await until(() => open() === 'tabBar/main,message/list,login/index', 'its pages wait below the sign-in', 20_000)
  await signInAs('manager')
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(browser.document).toBe(former)
  await signOut()
  await until(() => browser.document !== former && open() === 'login/index', 'it asks anew', 20_000)
})
