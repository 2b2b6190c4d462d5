import { beforeAll, expect, test, vi } from 'vitest'
import { defineComponent, h, watch } from 'vue'
import { simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { openApp, see, show } from '../../tests/app'
import { useBaiduSpeech } from './useBaiduSpeech'

beforeAll(useSimulatedPhone)

test('what is said while the control is held becomes the text', async () => {
  const heard = vi.fn()
  await openApp('', { as: 'worker' })
  show(defineComponent({
    setup() {
      const { handlePress, handleRelease, speechResStr } = useBaiduSpeech()
      watch(speechResStr, heard)
      return () => h('button', { onMousedown: handlePress, onMouseup: handleRelease }, '按住说话')
    },
  }))
  const talk = async (words: string) => {
    simulated.words = words
    const button = await see('按住说话')
    button.dispatchEvent(new MouseEvent('mousedown'))
    button.dispatchEvent(new MouseEvent('mouseup'))
    await Promise.resolve()
  }
  await talk('消防栓漏水')
  await talk('')
  simulated.permissions.microphone = 'refusedForGood'
  await talk('听不见')
  expect(heard.mock.calls.map(([text]) => text as string)).toEqual(['消防栓漏水'])
})
