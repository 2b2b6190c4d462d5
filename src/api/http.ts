import { phone, switchTab, toast } from '@/runtime'
import { appConfig, serverOrigin } from '@/settings'
import {
  forgetUser, homeTabOf, openSignIn, readToken, readUser, saveToken, saveUser, smsMark, type UserRecord,
} from '@/utils'

export interface ApiRequest {
  /** Path under the back end's origin, with its query. */
  url: string
  method: string
  data?: unknown
  headers?: Record<string, string>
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
  if (needsToken(request.url)) headers.Authorization = `Bearer ${readToken()}`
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

const parse = (text: string): unknown => {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

const longestWait = 60_000

/** Failures that the client told nobody about: whoever handles one may have to speak. */
const untold = new WeakSet<object>()
export const isUntold = (reason: unknown) => typeof reason === 'object' && reason !== null && untold.has(reason)

async function requestAdapter(request: ReturnType<typeof requestInterceptor>): Promise<Reply> {
  const { url, method, headers } = request
  try {
    const response = await fetch(serverOrigin + url, {
      method,
      headers,
      body: method === 'GET' ? undefined : encodeBody(request.data, headers['Content-type']),
      signal: AbortSignal.timeout(longestWait),
    })
    const data = parse(await response.text())
    return {
      statusCode: response.status, data, header: Object.fromEntries(response.headers),
      _config_: { url, method, headers },
    }
  } catch (error) {
    const failure = { errMsg: `request:fail ${error instanceof Error ? error.message : ''}` }
    console.log(failure)
    untold.add(failure)
    throw failure
  }
}

const firstFilled = (...values: unknown[]) => values.find(Boolean) ?? values.at(-1)
const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
const tagOf = ({ method, url }: Reply['_config_']) =>
  `[${method}]-[${url.replace(/([?&](?:password|captcha|smsCode)=)[^&]*/gi, '$1***')}]`
const logError = (code: unknown, reply: Reply, quiet: string, ...details: unknown[]) =>
  console.info(`▓ HTTP ▓ ERROR(✘ - ${code})${quiet}: ${tagOf(reply._config_)}-[${details.map(asText).join('-')}]`)

export function responseInterceptor(reply: Reply): unknown {
  const body = (reply.data && typeof reply.data === 'object' ? reply.data : {}) as Envelope
  const { code, success, message, data, result, show, detailMsg } = body

  if (reply.statusCode === 200) {
    console.info(`▓ HTTP ▓ SUCCESS(✔): ${tagOf(reply._config_)}`)
    if (code === 200 && success === true) return data || result
    if (code === 200 && success === false && message && show === true) {
      toast(message, { duration: 4000 })
      throw data
    }
    if (code === 500 && success === false) {
      const quiet = reply._config_.headers.noMessage === 'true'
      logError(code, reply, quiet ? '[No Message]' : '', message, data)
      if (quiet) return firstFilled(data, result, message)
      toast(message || appConfig.$netWorkErrorTip, { duration: 5000, position: 'bottom' })
      throw data
    }
    return reply.data
  }

  if (reply.statusCode === 503) {
    toast('当前网络环境不稳定，服务器开小差了', { position: 'bottom' })
    throw reply
  }
  // A late reply to a former session must not end the new one.
  const isCurrent = reply._config_.headers.Authorization === `Bearer ${readToken()}`
  if (reply.statusCode === 500 && (code === 401 || detailMsg === 'tokenInvalid')) {
    if (isCurrent) signOut()
    logError(code, reply, '', message, detailMsg)
    throw reply
  }
  if (reply.statusCode === 401 && isCurrent) void silentReLogin()
  else untold.add(reply)
  logError(reply.statusCode, reply, '', firstFilled(data, message, detailMsg))
  throw reply
}

function signOut() {
  forgetUser()
  void openSignIn()
}

/** Signs in again with what the user typed last time, when only the token has gone. */
async function silentReLogin() {
  const user = readUser()
  // An SMS code cannot be sent twice.
  if (!user.__account || !user.__password || user.__password === smsMark || readToken()) return signOut()
  try {
    const { access_token } = await apiClient.post<{ access_token: string }>('/api/api-uaa/oauth/mobile/token', {
      mobile: user.__account,
      password: user.__password,
    })
    saveToken(access_token)
    const fresh = await apiClient.get<UserRecord>('/api/api-user/user/org/osUser/current')
    saveUser({ ...user, ...fresh })
    await switchTab(homeTabOf(fresh))
  } catch {
    // The replies have said what there is to say; the state is what the steps before left.
  }
}

export const apiClient = {
  request: async <T>(request: ApiRequest) =>
    responseInterceptor(await requestAdapter(requestInterceptor(request))) as T,
  get: <T>(url: string, options: Pick<ApiRequest, 'headers'> = {}) =>
    apiClient.request<T>({ ...options, url, method: 'GET' }),
  post: <T>(url: string, data?: unknown) => apiClient.request<T>({ url, method: 'POST', data }),
}

// ---- api modules are tables of lines made with these ----------------------------------------------

// The default lets a line stay short; give `Args` where a wrong argument would do harm.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type AnyArgs = any[]
interface LineOptions<Args extends AnyArgs> {
  /** Makes the body from the arguments; otherwise the argument after those of the path is the body. */
  body?: (...args: Args) => unknown
  /** A refusal shows no message and is handed on. */
  quiet?: boolean
}

const line =
  (method: string) =>
    <Reply, Args extends AnyArgs = AnyArgs>(
      path: string,
      options: LineOptions<Args> | ((...args: Args) => unknown) = {},
    ) => {
      const { body, quiet } = typeof options === 'function' ? { body: options, quiet: false } : options
      return (...args: Args): Promise<Reply> => {
        let used = 0
        const url = path.replace(/\{\w+\}/g, () => encodeURIComponent(String(args[used++] ?? '')))
        const data = body ? body(...args) : args[used]
        return apiClient.request<Reply>({ url, method, data, headers: quiet ? { noMessage: 'true' } : undefined })
      }
    }

/** `{name}` in a path takes the arguments in order, encoded for an address. */
export const get = line('GET')
/** Sends the body as form fields. */
export const post = line('POST')
export const postJson = line('POSTJSON')
