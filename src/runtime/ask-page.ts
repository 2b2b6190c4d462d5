import type { QueryInput } from './address'
import { events } from './events'
import { openPage } from './windows'

/** The app-wide events by which a page answers its opener. */
interface Answers {
  ok: string
  cancel?: string
}

/**
 * Opens a page and waits for its answer: what it sends with `ok`, or nothing when it cancels or has
 * gone without an answer.
 */
export function askPage<Answer>(
  route: string,
  query: QueryInput,
  { ok, cancel = '' }: Answers,
): Promise<Answer | undefined> {
  return new Promise(resolve => {
    const end = (answer?: Answer) => {
      events.off(ok, end)
      events.off(cancel, none)
      resolve(answer)
    }
    const none = () => end()
    events.on(ok, end)
    events.on(cancel, none)
    void openPage(route, query, { onClose: none }).then(opened => opened || none())
  })
}
