interface Recognition extends EventTarget {
  lang: string
  maxAlternatives: number
  continuous: boolean
  start: () => void
  stop: () => void
  abort: () => void
}
interface SpeechEnd {
  onResult: (text: string) => void
  onError: (error: unknown) => void
}

let running: Recognition | undefined

/** Turns one spoken passage into text. */
export const speech = {
  start({ onResult, onError }: SpeechEnd) {
    const { SpeechRecognition, webkitSpeechRecognition } =
      window as unknown as Record<string, (new () => Recognition) | undefined>
    const Engine = SpeechRecognition ?? webkitSpeechRecognition
    if (!Engine) return onError({ message: 'No speech recognition' })
    running?.abort()
    running = Object.assign(new Engine(), { lang: 'zh-CN', maxAlternatives: 1, continuous: false })
    running.addEventListener('result', event => {
      const { results } = event as Event & { results: { transcript: string }[][] }
      onResult(results[0]?.[0]?.transcript ?? '')
    })
    running.addEventListener('error', event => onError({ message: (event as Event & { error: string }).error }))
    running.start()
  },
  /** The end of the passage: its text may still follow. */
  stop: () => running?.stop(),
}
