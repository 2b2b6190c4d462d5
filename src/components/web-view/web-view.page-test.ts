import { expect, test } from 'vitest'
import RichText from '@/components/rich-text/rich-text.vue'
import { openApp, see, show, until } from '../../../tests/app'
import { openFile } from '@/hooks/openFile'

test('a previewed document has no way to the token, and a map in a text leads nowhere', async () => {
  await openApp('', { as: 'worker' })
  void openFile({ fileId: 'place-1', fileName: '资质.html' }, ['online'])
  const frame = await until(() => document.querySelector('iframe'), 'the preview')
  expect(frame.sandbox.contains('allow-scripts')).toBe(true)
  expect(frame.sandbox.contains('allow-same-origin')).toBe(false)

  await openApp('', { as: 'worker' })
  show(RichText, { html: '<map><area href="https://elsewhere.example" shape="default"></map><p>正文</p>' })
  await see('正文')
  expect(document.querySelector('area')).toBeNull()
})
