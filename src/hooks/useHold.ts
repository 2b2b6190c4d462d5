import { onBeforeUnmount } from 'vue'

const holdTime = 500

/** Tells when the user holds an element for a while: phones have no event of their own that all of them send. */
export function useHold() {
  let timer = 0
  let isHeld = false
  const stop = () => clearTimeout(timer)
  onBeforeUnmount(stop)

  /**
   * The listeners of an element that should not let its text be selected (`select-none`). `run` comes while the
   * finger is still down, `letGo` after it: only then may the clipboard be written.
   */
  const listeners = ({ run, letGo }: { run?: () => unknown; letGo?: () => unknown }) => ({
    pointerdown() {
      isHeld = false
      stop()
      timer = window.setTimeout(() => {
        isHeld = true
        run?.()
      }, holdTime)
    },
    pointerup() {
      stop()
      if (isHeld) letGo?.()
    },
    pointercancel: stop,
    pointerleave: stop,
    contextmenu: (event: Event) => event.preventDefault(),
  })
  /** Whether the present tap ends a hold, and opens nothing. */
  const endsHold = () => {
    const wasHeld = isHeld
    isHeld = false
    return wasHeld
  }
  return { listeners, endsHold }
}
