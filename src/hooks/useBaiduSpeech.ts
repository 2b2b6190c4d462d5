import { onBeforeUnmount, ref } from 'vue'
import { phone, usePage } from '@/runtime'
import { trackUploads } from './uploadsEnded'

/** Its text comes a moment after a passage has ended; one without words has none. */
const longestWait = 3000

/**
 * Press to talk: what was said while the control was held becomes `speechResStr`. Until then the passage is on its way,
 * as a photo would be.
 */
export function useBaiduSpeech() {
  const speechResStr = ref('')
  let passage: Promise<void> | undefined
  let end = () => {}
  function handlePress() {
    end()
    const mine = (passage = new Promise<void>(resolve => (end = resolve)).then(() => {
      if (passage === mine) passage = undefined
    }))
    const ended = end
    phone.speech.start({
      onResult(text) {
        speechResStr.value = text
        ended()
      },
      onError(error) {
        console.info('▓ SPEECH ▓ ERROR(✘): ', JSON.stringify(error))
        ended()
      },
    })
  }
  function handleRelease() {
    phone.speech.stop()
    setTimeout(end, longestWait)
  }
  const forget = trackUploads({
    page: usePage().id, text: '正在识别语音...', underWay: () => (passage ? [passage] : []), hasFailed: () => false,
  })
  onBeforeUnmount(() => {
    handleRelease()
    forget()
  })
  return { handlePress, handleRelease, speechResStr }
}
