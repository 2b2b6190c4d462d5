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
  /** Sent twice it leaves nothing twice; so does a GET, unless this says otherwise. */
  isRepeatable?: boolean
}

export interface Envelope {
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

export const isRecord = (value: unknown): value is Record<string, unknown> =>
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

/** Something that is known of single failures, beside what they say. */
function mark() {
  const marked = new WeakSet<object>()
  return {
    add<Reason extends object>(reason: Reason) {
      marked.add(reason)
      return reason
    },
    has: (reason: unknown) => typeof reason === 'object' && reason !== null && marked.has(reason),
  }
}
/** The client has told nobody: whoever handles it may have to speak. */
const untold = mark()
/** The session had ended: the same request may succeed once the user is back. */
const sessionLost = mark()
/** No answer came at all: the server may have done it all the same. */
const unanswered = mark()
export const { has: isUntold } = untold
export const { has: isSessionLost } = sessionLost
export const { has: isUnanswered } = unanswered

async function requestAdapter(request: ReturnType<typeof requestInterceptor>): Promise<Reply> {
  const { url, method, headers, isRepeatable = method === 'GET' } = request
  // Nothing goes out of a phone that is offline, and a sign-in leaves nothing behind.
  const mayBeDone = !isRepeatable && needsToken(url) && navigator.onLine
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
    if (mayBeDone) unanswered.add(failure)
    throw untold.add(failure)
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
    if (!reply.isAnswer) return { reason: untold.add(reply) }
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
    return { reason: sessionLost.add(reply) }
  }
  logError(reply.statusCode, reply, '', firstFilled(data, message, detailMsg))
  return { reason: untold.add(reply) }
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

/** Sends a request; what has become of it, with the user told of a refusal. */
export async function exchange(
  request: ApiRequest, mayRepeat = true, tell: typeof toast = manner.isSilent ? () => {} : toast,
): Promise<Outcome> {
  const isNewcomer = manner.token !== undefined
  const asker = owner()
  const sent = requestInterceptor(request)
  const reply = await requestAdapter(sent)
  // What a former user has asked for is not for the next one.
  if (asker !== owner()) return { reason: {} }
  // No session has ended: he has to read that he is not in.
  if (isNewcomer && isExpired(reply)) return { reason: untold.add(reply) }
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
  throw sessionLost.add(response)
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
