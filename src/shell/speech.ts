import { SpeechRecognition } from '@capacitor-community/speech-recognition'
import type { phone } from '@/runtime'

/** The latest passage: the control may be let go before the system has begun to listen. */
let passage = 0

export const speech: typeof phone.speech = {
  start({ onResult, onError }) {
    const mine = ++passage
    const listen = async () => {
      const { speechRecognition } = await SpeechRecognition.requestPermissions()
      if (speechRecognition !== 'granted') throw new Error('not-allowed')
      // While he was asked for the right, nobody spoke.
      if (mine !== passage) return
      const { matches } = await SpeechRecognition.start({
        language: 'zh-CN', maxResults: 1, partialResults: false, popup: false,
      })
      onResult(matches?.[0] ?? '')
    }
    listen().catch((reason: unknown) => onError({ message: reason instanceof Error ? reason.message : reason }))
  },
  stop() {
    passage++
    // Android never answers this.
    SpeechRecognition.stop().catch(() => {})
  },
}
