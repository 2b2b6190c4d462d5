import { onErrorCaptured, ref } from 'vue'

/** How Vue names these moments, in words while developing and by number in a build. */
const drawing = /^(setup function|render function|component update)$|#runtime-(0|1|15)$/

/**
 * True once something within the calling component has failed to be set up or drawn. An error in a tap's handler
 * leaves it, and what was typed, alone.
 */
export function useBroken() {
  const isBroken = ref(false)
  onErrorCaptured((error, _, moment) => {
    if (!drawing.test(moment)) return
    console.error(error)
    isBroken.value = true
    return false
  })
  return isBroken
}
