import { expect, test, vi } from 'vitest'
import { expireSession, signOut } from './session'
import { openApp, signInAs, until } from '../../tests/app'
import { readUser } from '.'
import { openBrowser, openIn } from '../../tests/browser'

/** Another tab, where the user's pages wait below the sign-in. */
async function openCovered() {
  await openApp('', { as: 'manager' })
  const browser = openBrowser('')
  const open = () => openIn(browser).map(route => route?.split('/').slice(-2).join('/')).join()
  const tapThere = async (text: string) => (await until(
    () => [...browser.document.querySelectorAll<HTMLElement>('button, [role=tab]')]
      .find(one => one.textContent.includes(text)), `"${text}" is there`, 20_000,
  )).click()
  await tapThere('消息中心')
  await until(() => open() === 'tabBar/main,message/list', 'the tab has a page open', 20_000)
  await expireSession()
  // It asks for something, and learns that the session is over.
  await tapThere('历史消息')
  await until(() => open() === 'tabBar/main,message/list,login/index', 'its pages wait below the sign-in', 20_000)
  return { browser, former: browser.document, open, tapThere }
}

test('a second tab waits for a user whose session ran out, and starts anew once he has left', async () => {
  const { browser, former, open } = await openCovered()
  await signInAs('manager')
  await new Promise(resolve => setTimeout(resolve, 500))
  expect(browser.document).toBe(former)
  await signOut()
  await until(() => browser.document !== former && open() === 'login/index', 'it asks anew', 20_000)
})

test('somebody else who signs in starts anew: nothing that the former user has begun goes on', async () => {
  const { browser, former, open, tapThere } = await openCovered()
  for (const [field, text] of Object.entries({ username: 'worker', 'current-password': 'Norvane123' })) {
    const input = former.querySelector<HTMLInputElement>(`[autocomplete=${field}]`)!
    input.value = text
    input.dispatchEvent(new Event('input'))
  }
  await tapThere('登 录')
  await until(() => browser.document !== former && open() === 'tabBar/main', 'he is at home', 20_000)
})

test('starting anew takes three seconds at most, and until then nothing is stored or sent any more', async () => {
  await openApp('', { as: 'manager' })
  const browser = openBrowser('')
  await until(() => openIn(browser).length, 'the app runs', 20_000)
  const former = browser.document
  const run = Reflect.get(browser, 'eval') as (code: string) => Promise<typeof import('@/runtime')>
  const { phone, storage } = await run("import('/src/runtime/index.ts')")
  const begin = performance.now()
  void phone.restart(new Promise(() => {}))
  storage.set('draft', 'his')
  const answered = vi.fn()
  browser.fetch('/').then(answered, answered)
  await until(() => browser.document !== former, 'the new document', 20_000)
  expect([storage.get('draft'), answered.mock.calls.length]).toEqual(['', 0])
  expect(performance.now() - begin).toBeGreaterThan(2900)
})

test('an address that a former user has left in the history leads home, his own one leads on', async () => {
  await openApp('', { as: 'manager' })
  const browser = openBrowser('')
  const isAt = (end: string) => openIn(browser).at(-1)?.endsWith(end)
  await until(() => isAt('tabBar/main'), 'the app runs', 20_000)
  async function goBackTo(writtenFor?: string) {
    const former = browser.document
    browser.history.replaceState({ depth: 2, writtenFor }, '', '#/pages/main-platform/module/message/list')
    browser.location.reload()
    await until(() => browser.document !== former && openIn(browser).length, 'it starts', 20_000)
  }
  await goBackTo('somebody else')
  await until(() => isAt('tabBar/main'), 'he is at home', 20_000)
  await new Promise(resolve => setTimeout(resolve, 1000))
  expect(isAt('tabBar/main')).toBe(true)
  await goBackTo(readUser().userId)
  await until(() => isAt('message/list'), 'his page opens', 20_000)
})
