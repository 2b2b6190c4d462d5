import type { Context } from 'hono'
import { type Account, accountOfToken } from './people.ts'

type Fields = Record<string, unknown>

export interface Call<Body = Fields> {
  /** Who asks; the outside world only reaches open services. */
  user: Account
  body: Body
  query: Record<string, string>
  params: Record<string, string>
  request: Request
}

// Each handler names the body it expects.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Handler = (call: Call<any>) => unknown
interface Route {
  method: string
  path: string
  open: boolean
  handle: Handler
}

/** By method and path, so that an edited service replaces its former self. */
export const routes = new Map<string, Route>()

const register = (open: boolean) => (prefix: string, handlers: Record<string, Handler>) => {
  for (const [name, handle] of Object.entries(handlers)) {
    const [method, path] = name.split(' ') as [string, string]
    routes.set(`${method} ${prefix}/${path}`, { method, path: `${prefix}/${path}`, open, handle })
  }
}

/**
 * Adds requests: `service('/api/x', { 'GET things/:id': ({ params }) => … })`. What a handler returns
 * goes out as `data` of a success; a `Response` goes out as it is.
 */
export const service = register(false)
/** The same without a token. */
export const openService = register(true)

class Refused extends Error {
  constructor(message: string, readonly data: unknown) {
    super(message)
  }
}
/** Thrown or returned by a handler that says no; the text is for the user, `data` for the page. */
export const refuse = (message: string, data: unknown = null) => new Refused(message, data)

/** A whole body of its own, for services that do not answer in the usual envelope. */
export const whole = (body: unknown, status = 200) => Response.json(body, { status })

/** The fire service answers most requests without a mark of success … */
export const fireReply = (data: unknown = null) => whole({ code: 200, message: '操作成功', data })
/** … and refuses in the same way. */
export const fireRefusal = (message: string) => whole({ code: 400, message, data: null })

async function readBody(request: Request): Promise<unknown> {
  const type = request.headers.get('content-type') ?? ''
  if (request.method === 'GET') return {}
  if (type.includes('form')) return Object.fromEntries(await request.formData())
  const text = await request.text()
  return text ? JSON.parse(text) : {}
}

export async function answer(context: Context, { open, handle }: Route): Promise<Response> {
  const request = context.req.raw
  const user = accountOfToken(request.headers.get('authorization')?.replace(/^Bearer /, '') ?? '')
  if (!user && !open) return whole({
    code: 401, success: false, message: '登录已失效，请重新登录', detailMsg: 'tokenInvalid',
  }, 500)
  try {
    const data = await handle({
      user: user!, request, body: await readBody(request), query: context.req.query(), params: context.req.param(),
    })
    if (data instanceof Refused) throw data
    return data instanceof Response ? data : whole({ code: 200, success: true, message: '操作成功', data: data ?? null })
  } catch (error) {
    if (error instanceof Refused) return whole({ code: 500, success: false, message: error.message, data: error.data })
    console.error('Stand-in back end:', error)
    return whole({ code: 500, success: false, message: '服务器内部错误' }, 500)
  }
}
