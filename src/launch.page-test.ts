import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { openScanner } from '@/hooks/openScanner'
import { goBack, pageStack, phone, storage } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { judgeIosPermission, PowerManager, requestAndroidPermission } from '@/utils/permissionUtil'
import { openApp, see, seeNot, tap, until } from '../tests/app'
import { launch } from './launch'

const camera = 'android.permission.CAMERA'
let openSettings: ReturnType<typeof vi.spyOn>

beforeAll(() => {
  useSimulatedPhone()
  launch()
})
beforeEach(async () => {
  resetSimulated()
  openSettings = vi.spyOn(phone, 'openSettings').mockReset()
  await openApp('', { as: 'manager' })
})

test('Android asks with a reason, and a refusal leads to the setting', async () => {
  simulated.permissions.camera = 'unasked'
  const fail = vi.fn()
  void openScanner({ fail, success: fail })
  await see('正在申请摄像头权限')
  await tap('拒绝且不再询问')
  await see('摄像头已禁止')
  await seeNot('正在申请摄像头权限')
  await goBack(1, 'key')
  await see('摄像头已禁止')
  await tap('去开启')
  await seeNot('摄像头已禁止')
  expect(openSettings.mock.calls).toEqual([['permissions', [camera]]])
  expect(fail).not.toBeCalled()
})

test('Android answers 1, 0 and -1, or why it could not ask', async () => {
  expect(await requestAndroidPermission(camera)).toBe(1)
  simulated.permissions.camera = 'refusedOnce'
  expect(await requestAndroidPermission(camera)).toBe(0)
  simulated.permissions.camera = 'refusedForGood'
  expect(await requestAndroidPermission(camera)).toBe(-1)
  vi.spyOn(phone.permissions, 'ask').mockRejectedValueOnce({ code: 7, message: 'busy' })
  expect(await requestAndroidPermission(camera)).toEqual({ code: 7, message: 'busy' })
})

test('iOS explains a refused camera before the scanner opens', async () => {
  simulated.platform = 'ios'
  simulated.permissions.camera = 'refusedForGood'
  const fail = vi.fn()
  expect(await openScanner({ fail })).toBe(false)
  expect(fail.mock.calls).toEqual([['No Permission']])
  await see('用于选择相册内二维码图片进行识别')
  await tap('去开启')
  await until(() => openSettings.mock.calls.length, 'the settings open')
  expect(openSettings.mock.calls).toEqual([['app']])
})

test.each([
  ['camera', [true, false, false, true]],
  ['photoLibrary', [true, false, false, true]],
  ['location', [true, true, false, true]],
  ['contact', [false, false, false, true]],
  ['unknown', [false, false, false, false]],
])('iOS lets %s go on by its state', (key, usable) => {
  const state = vi.spyOn(phone.permissions, 'authorisation')
  expect([0, 1, 2, 3].map(status => (state.mockReturnValue(status), judgeIosPermission(key)))).toEqual(usable)
  state.mockRestore()
})

test('running in the background is asked for once, and its answer concerns nobody else', async () => {
  const next = vi.fn()
  await PowerManager(next)
  expect(next).toBeCalledTimes(1)
  expect(storage.get('POWERMANAGER_FLAG')).toBe('')

  simulated.isSparedBatterySaving = false
  const asked = PowerManager(next)
  await see('开启完全后台运行能力权限')
  await tap('取消')
  await asked
  expect([
    storage.get('POWERMANAGER_FLAG'), next.mock.calls.length, openSettings.mock.calls.length,
  ]).toEqual(['ISOPEN', 1, 0])

  // The first asker no longer listens when another permission page is answered.
  simulated.permissions.camera = 'refusedForGood'
  void openScanner({})
  await see('摄像头已禁止')
  await tap('去开启')
  await until(() => pageStack().length === 1, 'the page has closed')
  expect(openSettings.mock.calls).toEqual([['permissions', [camera]]])
  await PowerManager(next)
  expect(next).toBeCalledTimes(2)
})
