import { type Envelope, exchange, isRecord } from './client'

export {
  apiClient, isSessionLost, isUnanswered, isUntold, sendAsUser, silently, withNewToken,
} from './client'

/** The back end or a page said no, with the text for the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    /** The user has read it already. */
    readonly isTold = message === '',
    /** What the back end adds to its no. */
    readonly data?: unknown,
  ) {
    super(message)
  }
}

/** Stands where the back end says no without a reason. */
export const noReason = '操作失败，请稍后重试'

/** Some services refuse with a body of their own, which the client hands on whole. */
function refusalIn(body: unknown): Refusal | undefined {
  if (typeof body !== 'object' || body === null) return
  const { success, code, message, msg, data } = body as Envelope & { msg?: string }
  if (success !== false && (typeof code !== 'number' || code === 200)) return
  return new Refusal(message || msg || noReason, false, data)
}

// ---- api modules are tables of lines made with these ----------------------------------------------

// The default lets a line stay short; give `Args` where a wrong argument would do harm.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type AnyArgs = any[]
interface LineOptions<Args extends AnyArgs> {
  /** Makes the body from the arguments; otherwise the argument after those of the path is the body. */
  body?: (...args: Args) => unknown
  /** A refusal shows no message and is handed on, as a value. */
  quiet?: boolean
  /**
   * Sent twice it leaves nothing twice: if no answer comes, nobody reads that it may have been done. That is taken for
   * granted of a GET, and of a POST whose name begins with get, query, select, find, list or is. Any other that only
   * asks, or sends a code, says true here; a GET that writes says false.
   */
  repeatable?: boolean
}

/** Many questions go by POST: how the services name them tells them from what changes something. */
const asksOnly = (path: string) => /\/(get|query|select|find|list|is)(?![a-z])[^/]*$/.test(path.split(/\?|\/\{/)[0]!)

const line = (method: string) => <Reply, Args extends AnyArgs = AnyArgs>(
  path: string, options: LineOptions<Args> | ((...args: Args) => unknown) = {},
) => {
  const { body, quiet, repeatable: isRepeatable = asksOnly(path) || undefined }: LineOptions<Args> =
    typeof options === 'function' ? { body: options } : options
  const taken = [...path.matchAll(/\{(\w+)\}/g)].map(([, name]) => name!)
  return async (...args: Args): Promise<Reply> => {
    let used = 0
    const named = method === 'GET' && isRecord(args[0]) ? args[0] : undefined
    if (import.meta.env.DEV && named) {
      const lost = Object.keys(named).filter(name => named[name] !== undefined && !taken.includes(name))
      if (lost.length) throw new Error(`Nothing in ${path} takes ${lost.join()}`)
    }
    const url = path.replace(/\{(\w+)\}/g, (_, name: string) =>
      encodeURIComponent(String((named ? named[name] : args[used++]) ?? '')).replaceAll('%2C', ','))
    const data = body ? body(...args) : args[used]
    const headers = quiet ? { noMessage: 'true' } : undefined
    const outcome = await exchange({ url, method, data, isRepeatable, headers })
    if ('reason' in outcome) {
      const { reason, told } = outcome
      throw told === undefined ? reason : new Refusal(told, true, reason)
    }
    const refusal = outcome.isWhole && !quiet && refusalIn(outcome.value)
    if (refusal) throw refusal
    return outcome.value as Reply
  }
}

/**
 * `{name}` in a path takes the arguments in order, or the field of that name where a record is given, encoded for an
 * address; the commas between joined ids stay commas. A refusal rejects with its message.
 */
export const get = line('GET')
/** Sends the body as form fields. */
export const post = line('POST')
export const postJson = line('POSTJSON')
