import { expect, test, vi } from 'vitest'
import { openApp, see, seeNot, tap } from '../../../tests/app'
import { fileDialog } from '..'

test('a camera that was allowed late opens by another tap; the albums need none', async () => {
  await openApp('', { as: 'worker' })
  const opened: boolean[] = []
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {
    opened.push(navigator.userActivation.isActive)
  })
  void fileDialog.open({ source: 'albumImage' })
  await seeNot('相机已可使用')
  void fileDialog.open({ source: 'cameraImage' })
  await tap('打开相机')
  await vi.waitFor(() => expect(opened).toEqual([false, true]))

  vi.spyOn(navigator, 'userActivation', 'get').mockReturnValue({ isActive: false } as UserActivation)
  const declined = fileDialog.open({ source: 'cameraVideo' })
  await see('相机已可使用')
  await tap('取消')
  expect(await declined).toEqual([])
  vi.restoreAllMocks()
})
