const longestWait = 20_000
const period = 100

/** Whether a web server answers at all, whatever it says: a frame does not tell. */
export const canReach = (address: string) =>
  fetch(address.split('?')[0]!, {
    method: 'HEAD', mode: 'no-cors', credentials: 'omit', signal: AbortSignal.timeout(longestWait),
  })
    .then(() => true, () => false)

interface AddressWatch {
  /** The page stands on the screen. */
  shown: () => void
  caught: (address: string) => void
  /** The user has left it; only where it has a window of its own. */
  closed: () => void
}

/**
 * Opens a web page in a frame, keeps it from the first address that is wanted, and tells that; the returned
 * function ends the watch. A native shell shows the page in a window of its own and knows every address. A
 * browser tells only those of the app's own origin, when the frame is there: it leaves at once and its history
 * forgets the address.
 */
export function catchAddress(
  frame: HTMLIFrameElement, address: string, isWanted: (address: string) => boolean, { shown, caught }: AddressWatch,
): () => void {
  const looking = setInterval(() => {
    try {
      const { location } = frame.contentWindow!
      const { href } = location
      if (!isWanted(href)) return
      clearInterval(looking)
      frame.addEventListener('load', () => caught(href), { once: true })
      location.replace('about:blank')
    } catch {
      // A page of another origin keeps its address to itself.
    }
  }, period)
  frame.addEventListener('load', shown)
  frame.src = address
  return () => clearInterval(looking)
}
