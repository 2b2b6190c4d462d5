import { onBeforeUnmount, ref } from 'vue'
import { phone } from '@/runtime'

/** Press to talk: what was said while the control was held becomes `speechResStr`. */
export function useBaiduSpeech() {
  const speechResStr = ref('')
  const handlePress = () => phone.speech.start({
    onResult: text => (speechResStr.value = text),
    onError: error => console.info('▓ SPEECH ▓ ERROR(✘): ', JSON.stringify(error)),
  })
  const handleRelease = () => phone.speech.stop()
  onBeforeUnmount(handleRelease)
  return { handlePress, handleRelease, speechResStr }
}
