import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { answerNo, openPage, phone } from '@/runtime'
import { openApp, reply, requests, see, seeNot, tap } from '../../tests/app'
import { checkForUpdate, readInstalledVersion } from './appUpdate'

const build = {
  versionNumber: '2.1', minorVersionNumber: '35', updateUrl: 'https://example.com/app', isActive: 'true',
  updateDesc: '',
}
const answer = (data: object | null, success = true) => reply('hasNewVersion', { success, data })

beforeEach(() => openApp('', { as: 'manager' }))

test('offers a published build, without the client’s headers', async () => {
  const offer = vi.fn()
  answer(build)
  await checkForUpdate('1.0', '1', false, offer)
  expect(offer.mock.calls).toEqual([[{
    versionCode: '2.1', versionName: 'V2.1(35)', versionInfo: '暂无更新说明', forceUpdate: false,
    downloadUrl: 'https://example.com/app',
  }]])
  const [sent] = requests('hasNewVersion')
  expect(sent!.body).toMatchObject({ versionNumber: '1.0', minorVersionNumber: '1', application: 'NV_APP' })
  expect([...sent!.headers.keys()]).toEqual(['content-type'])
})

test.each([
  ['a build without an address', { ...build, updateUrl: '' }],
  ['a build that is not released', { ...build, isActive: 'false' }],
  ['nothing', null],
])('does not offer %s', async (_, data) => {
  const offer = vi.fn()
  answer(data)
  await checkForUpdate('1.0', '1', true, offer)
  expect(offer).not.toBeCalled()
  await see('当前已是最新版本')
})

test('a check that failed does not say that all is up to date', async () => {
  answer(null, false)
  await checkForUpdate('1.0', '1', true)
  await see('检查更新失败，请稍后重试')
  await seeNot('当前已是最新版本')
})

test('a compulsory update cannot be put off, lies above every page and comes once', async () => {
  const openOutside = vi.spyOn(phone, 'openOutside').mockReturnValue()
  answer({ ...build, forceUpdate: 'true', updateDesc: '修复问题#优化体验' })
  for (const _ of [1, 2]) readInstalledVersion(({ version, versionCode }) => void checkForUpdate(version, versionCode))
  await see('优化体验')
  await openPage('pages/main-platform/module/message/list')
  expect(
    [...document.querySelectorAll('h2')].filter(title => title.textContent.includes('发现新版本') && title.checkVisibility())
  )
    .toHaveLength(1)
  await seeNot('暂不更新')
  answerNo()
  await nextTick()
  await tap('立即更新')
  expect(openOutside.mock.calls).toEqual([['https://example.com/app']])
  await see('V2.1(35)')
})
