import { isBeforeHome, phone, toast } from '@/runtime'
import { appConfig, serverOrigin } from '@/settings'
import { readToken, readUser, saveToken, saveUser, smsMark, type UserRecord } from '@/utils'
import { parseJson } from '@/utils/json'
import { expireSession, owner } from '@/utils/session'

export interface ApiRequest {
  /** Path under the back end's origin, with its query. */
  url: string
  method: string
  data?: unknown
  headers?: Record<string, string>
  /** Sent twice it leaves nothing twice. */
  isRepeatable?: boolean
}

interface Envelope {
  code?: number
  success?: boolean
  message?: string
  data?: unknown
  result?: unknown
  /** Whether a refusal with code 200 is for the user's eyes. */
  show?: boolean
  detailMsg?: string
}

interface Reply {
  statusCode: number
  data: unknown
  /** The body is what a service answers: not an empty one, nor the page of a Wi-Fi that wants a sign-in. */
  isAnswer: boolean
  header: Record<string, string>
  _config_: Required<Pick<ApiRequest, 'url' | 'method' | 'headers'>>
}

const noTokenPaths = [
  '/api/api-uaa/oauth/mobile/token',
  '/api/api-uaa/validata/smsCode',
  '/api/api-user/user/org/public/resetPassword',
  '/api/api-uaa/oauth/user/mobile/token',
  '/api/api-uaa/validata/validateCaptcha',
]
const needsToken = (url: string) =>
  !noTokenPaths.includes(url.split('?')[0]!) && !/validata\/(smsCode|validateMobile)/.test(url)

const contentTypes: Record<string, string | undefined> = {
  GET: 'application/json',
  POST: 'application/x-www-form-urlencoded',
  POSTJSON: 'application/json',
}

export function requestInterceptor(request: ApiRequest) {
  const { userId = '' } = readUser()
  const method = request.method.toUpperCase()
  const { platform, appVersion } = phone.system()
  const headers: Record<string, string> = {
    ...request.headers, version: appVersion, platform, userId, 'vek-Userid': userId,
  }
  if (needsToken(request.url)) headers.Authorization = `Bearer ${manner.token ?? readToken()}`
  const contentType = contentTypes[method]
  if (contentType) headers['Content-type'] = contentType
  return { ...request, headers, method: method === 'POSTJSON' ? 'POST' : method }
}

function encodeBody(data: unknown, contentType?: string) {
  if (data === undefined || contentType === undefined) return undefined
  if (contentType === contentTypes.POSTJSON) return JSON.stringify(data)
  const fields = Object.entries(data as Record<string, unknown>).filter(([, value]) => value !== undefined)
  return new URLSearchParams(fields.map(([name, value]) => [name, String(value)])).toString()
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const parse = (text: string): Pick<Reply, 'data' | 'isAnswer'> => {
  try {
    const body = parseJson(text)
    // An answer that is nothing stays `null`.
    if (isRecord(body) && 'data' in body) body.data ??= null
    return { data: body, isAnswer: true }
  } catch {
    return { data: text, isAnswer: false }
  }
}

const longestWait = 60_000

/** Failures that the client told nobody about: whoever handles one may have to speak. */
const untold = new WeakSet<object>()
export const isUntold = (reason: unknown) => typeof reason === 'object' && reason !== null && untold.has(reason)
/** The session had ended: the same request may succeed once the user is back. */
const unknownUser = new WeakSet<object>()
export const isSessionLost = (reason: unknown) =>
  typeof reason === 'object' && reason !== null && unknownUser.has(reason)
function sessionLost<Reason extends object>(reason: Reason): Reason {
  unknownUser.add(reason)
  return reason
}

/** Got no answer at all: the server may have done them all the same. */
const unanswered = new WeakSet<object>()
export const isUnanswered = (reason: unknown) =>
  typeof reason === 'object' && reason !== null && unanswered.has(reason)

async function requestAdapter(request: ReturnType<typeof requestInterceptor>): Promise<Reply> {
  const { url, method, headers, isRepeatable } = request
  // Nothing goes out of a phone that is offline, and a sign-in leaves nothing behind.
  const mayBeDone = method !== 'GET' && !isRepeatable && needsToken(url) && navigator.onLine
  try {
    const response = await fetch(serverOrigin + url, {
      method,
      headers,
      body: method === 'GET' ? undefined : encodeBody(request.data, headers['Content-type']),
      signal: AbortSignal.timeout(longestWait),
    })
    return {
      ...parse(await response.text()), statusCode: response.status, header: Object.fromEntries(response.headers),
      _config_: { url, method, headers },
    }
  } catch (error) {
    const failure = { errMsg: `request:fail ${error instanceof Error ? error.message : ''}` }
    console.log(failure)
    untold.add(failure)
    if (mayBeDone) unanswered.add(failure)
    throw failure
  }
}

const firstFilled = (...values: unknown[]) => values.find(Boolean) ?? values.at(-1)
const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
/** Neither secrets nor mobile numbers are for the log. */
const tagOf = ({ method, url }: Reply['_config_']) =>
  `[${method}]-[${url.replace(/([?&](?:password|captcha|smsCode)=)[^&]*/gi, '$1***').replace(/\b1[3-9]\d{9}\b/g, '***')}]`
const logError = (code: unknown, reply: Reply, quiet: string, ...details: unknown[]) =>
  console.info(`▓ HTTP ▓ ERROR(✘ - ${code})${quiet}: ${tagOf(reply._config_)}-[${details.map(asText).join('-')}]`)

/** What a caller gets: a value, or a reason; `told` is what the user has been shown of it. */
type Outcome = { value: unknown; /** The body as it came. */ isWhole?: boolean } | { reason: unknown; told?: string }

function outcomeOf(reply: Reply, tell: typeof toast): Outcome {
  const body = (reply.data && typeof reply.data === 'object' ? reply.data : {}) as Envelope
  const { code, success, message, data, result, show, detailMsg } = body

  if (reply.statusCode === 200) {
    console.info(`▓ HTTP ▓ SUCCESS(✔): ${tagOf(reply._config_)}`)
    if (!reply.isAnswer) {
      untold.add(reply)
      return { reason: reply }
    }
    // The number 0 is an answer, too, where nothing else is.
    if (code === 200 && success === true) return { value: data === 0 ? result ?? data : data || result }
    if (code === 200 && success === false && message && show === true) {
      tell(message, { duration: 4000 })
      return { reason: data, told: message }
    }
    if (code === 500 && success === false) {
      const quiet = reply._config_.headers.noMessage === 'true'
      logError(code, reply, quiet ? '[No Message]' : '', message, data)
      if (quiet) return { value: firstFilled(data, result, message) }
      const told = message || appConfig.$netWorkErrorTip
      tell(told, { duration: 5000, position: 'bottom' })
      return { reason: data, told }
    }
    return { value: reply.data, isWhole: true }
  }

  if (reply.statusCode === 503) {
    const told = '当前网络环境不稳定，服务器开小差了'
    tell(told, { position: 'bottom' })
    return { reason: reply, told }
  }
  if (isExpired(reply)) {
    logError(code ?? reply.statusCode, reply, '', firstFilled(data, message, detailMsg))
    return { reason: sessionLost(reply) }
  }
  untold.add(reply)
  logError(reply.statusCode, reply, '', firstFilled(data, message, detailMsg))
  return { reason: reply }
}

// ---- sessions --------------------------------------------------------------------------------------

function isExpired({ statusCode, data }: Pick<Reply, 'statusCode' | 'data'>) {
  const { code, detailMsg } = (data ?? {}) as Envelope
  return statusCode === 401 || (statusCode === 500 && (code === 401 || detailMsg === 'tokenInvalid'))
}

/** Signs in with what the user typed last time; false when the server will not have it. */
async function signInAgain(): Promise<boolean> {
  const user = readUser()
  const token = await exchange({
    url: '/api/api-uaa/oauth/mobile/token', method: 'POST',
    data: { mobile: user.__account, password: user.__password },
  }, false)
  const { access_token = '' } = ('value' in token && (token.value as { access_token?: string } | null)) || {}
  if (!access_token) return false
  saveToken(access_token)
  const record = await exchange({ url: '/api/api-user/user/org/osUser/current', method: 'GET' }, false)
  const fresh = 'value' in record ? (record.value as UserRecord | null) : null
  if (fresh?.userId !== user.userId) return false
  saveUser({ ...user, ...fresh })
  return true
}

/** One for all requests that wait for it. */
let signingIn: Promise<boolean> | undefined

/** Whether a request that the server did not know the user by may be sent once more. */
async function isKnownAgain(statusCode: number, sentToken = ''): Promise<boolean> {
  // One renewal serves all that the server did not know meanwhile.
  if (signingIn) return signingIn
  const token = readToken()
  // Others have renewed the session since, or ended it.
  if (sentToken !== `Bearer ${token}`) return token !== ''
  const { userId, __account, __password } = readUser()
  // He is on his way in. Elsewhere another tab has ended the session, or the sign-in page did not load.
  if (!userId && isBeforeHome()) return false
  // An SMS code cannot be sent twice.
  if (statusCode === 401 && __account && __password && __password !== smsMark && !token) {
    signingIn = signInAgain().finally(() => (signingIn = undefined))
    if (await signingIn) return true
  }
  void expireSession()
  return false
}

/** What holds for the requests that a call starts before its first `await`. */
let manner: { isSilent?: boolean; token?: string } = {}
const inManner = (more: typeof manner) => <T>(call: () => T): T => {
  const former = manner
  manner = { ...former, ...more }
  try {
    return call()
  } finally {
    manner = former
  }
}
/**
 * For what goes on by itself: a refusal rejects as ever, without a message above whatever the user does by then. It
 * covers the requests that the call starts before its first `await`.
 */
export const silently = inManner({ isSilent: true })
/** For who signs in: until his token is stored nothing else goes out with it. It covers what `silently` does. */
export const withNewToken = (token: string) => inManner({ token })

async function exchange(
  request: ApiRequest, mayRepeat = true, tell: typeof toast = manner.isSilent ? () => {} : toast,
): Promise<Outcome> {
  const isNewcomer = manner.token !== undefined
  const asker = owner()
  const sent = requestInterceptor(request)
  const reply = await requestAdapter(sent)
  // What a former user has asked for is not for the next one.
  if (asker !== owner()) return { reason: {} }
  if (isNewcomer && isExpired(reply)) {
    // No session has ended: he has to read that he is not in.
    untold.add(reply)
    return { reason: reply }
  }
  if (
    mayRepeat && needsToken(request.url) && isExpired(reply)
    && (await isKnownAgain(reply.statusCode, sent.headers.Authorization))
  ) return exchange(request, false, tell)
  return outcomeOf(reply, tell)
}

/** Files go by themselves: `send` takes them along with the token, and once more when that has been renewed. */
export async function sendAsUser(
  send: (headers: Record<string, string>) => Promise<Response>, mayRepeat = true,
): Promise<Response> {
  const sender = owner()
  const headers = { Authorization: `Bearer ${readToken()}` }
  const response = await send(headers)
  // A former user's file is not for the next one to send.
  if (sender !== owner()) throw response
  const { status } = response
  const data: unknown = status === 500 && (await response.clone().json().catch(() => null))
  if (!isExpired({ statusCode: status, data })) return response
  if (mayRepeat && (await isKnownAgain(status, headers.Authorization))) return sendAsUser(send, false)
  throw sessionLost(response)
}

export const apiClient = {
  async request<T>(request: ApiRequest): Promise<T> {
    const outcome = await exchange(request)
    if ('reason' in outcome) throw outcome.reason
    return outcome.value as T
  },
  get: <T>(url: string, options: Pick<ApiRequest, 'headers'> = {}) =>
    apiClient.request<T>({ ...options, url, method: 'GET' }),
  post: <T>(url: string, data?: unknown) => apiClient.request<T>({ url, method: 'POST', data }),
}

// ---- refusals --------------------------------------------------------------------------------------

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
  /** A question or a code whose path doesn't begin with a verb that says so: sent twice it leaves nothing twice. */
  repeatable?: boolean
}

/** Many questions go by POST: how the services name them tells them from what changes something. */
const asksOnly = (path: string) => /\/(get|query|select|find|list|is)(?![a-z])[^/]*$/.test(path.split(/\?|\/\{/)[0]!)

const line = (method: string) => <Reply, Args extends AnyArgs = AnyArgs>(
  path: string, options: LineOptions<Args> | ((...args: Args) => unknown) = {},
) => {
  const { body, quiet, repeatable: isRepeatable = asksOnly(path) }: LineOptions<Args> =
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
