/*
 * Plays both sides of a sign-in by redirect: the provider that issues codes and the back end that
 * takes them. A request to authorize is checked against the known clients, then answered from the
 * session cookie or by a password form. Success puts a code in the shared map and redirects to the
 * client's path, where the code is exchanged for a token and the browser is sent on to /jpaas/.
 */
import { type Account, accountOfToken, accounts, newToken } from '../people.ts'
import { type Call, openService } from '../service.ts'
import { newId } from '../store.ts'
import { escapeHtml, sendOn, webPage } from '../web-page.ts'

/** Where each client of the provider may send people who have signed in. */
const clients: Record<string, { name: string; redirect: string }> = {
  kdp_vek: { name: '商管统一身份认证', redirect: '/api/api-uaa/oauth/user/LoginBySgLkCode' },
  kd_zhxf: { name: '集团统一身份认证', redirect: '/jpaas/user/qrcodeLogin' },
}
/**
 * A missing or relative address gives '', because URL.canParse needs a full one.
 */
const pathOf = (address = '') => (URL.canParse(address) ? new URL(address).pathname : '')

/** Each code serves once. */
const codes = new Map<string, Account>()

// ---- the provider ----------------------------------------------------------------------------------

const session = (value: string, seconds: number) =>
  ({ 'set-cookie': `idp=${value}; Path=/idp; HttpOnly; SameSite=Lax; Max-Age=${seconds}` })
/**
 * The name must stand at the start or after "; ", so a cookie whose name merely ends in idp is not
 * taken for this one.
 */
const accountOfSession = (request: Request) =>
  accountOfToken(/(?:^|; )idp=([^;]+)/.exec(request.headers.get('cookie') ?? '')?.[1] ?? '')

/**
 * Call it only after isKnown has accepted the query, as the client is looked up without a check.
 * The redirect uses the registered path, and state goes back unchanged for the client to compare.
 */
function handOver(account: Account, query: Record<string, string>, headers = {}) {
  const code = newId()
  codes.set(code, account)
  return sendOn(
    `${clients[query.client_id!]!.redirect}?${new URLSearchParams({ code, state: query.state ?? '' })}`, headers,
  )
}

/**
 * An unregistered client yields undefined, which no result of pathOf equals, so it is refused.
 */
const isKnown = ({ client_id = '', redirect_uri }: Record<string, string>) =>
  clients[client_id]?.redirect === pathOf(redirect_uri)
const unknown = () => webPage('无法登录', '<h1>无法登录</h1><p>应用未在身份认证平台登记。</p>')

/**
 * The form has no action, so it posts to its own URL and keeps client_id and state in the query.
 * The account is escaped because it repeats what the user typed.
 */
const form = ({ name }: { name: string }, account = '', problem = '') => webPage(name, `
  <form method="post" style="padding-top:130px"><h1>${name}</h1>${problem && `<p role="alert">${problem}</p>`}
  <input name="account" value="${escapeHtml(account)}" placeholder="OA账号" aria-label="OA账号" autocomplete="username" autocapitalize="off" required>
  <input name="password" type="password" placeholder="OA密码" aria-label="OA密码" autocomplete="current-password" required>
  <button>授权登录</button></form>`)

openService('/idp/oauth2', {
  'GET authorize'({ query, request }) {
    if (!isKnown(query)) return unknown()
    const account = accountOfSession(request)
    // A live session skips the form and goes straight to a new code.
    return account ? handOver(account, query) : form(clients[query.client_id!]!)
  },
  'POST authorize'({ query, body }: Call<{ account: string; password: string }>) {
    if (!isKnown(query)) return unknown()
    const account = accounts.find(one => one.account === body.account && one.password === body.password)
    // Success also sets the session cookie for 3600 seconds; a failure shows the form again with
    // the account filled in.
    return account
      ? handOver(account, query, session(newToken(account), 3600))
      : form(clients[query.client_id!]!, body.account, '账号或密码错误')
  },
})

// ---- what the back end does after it, and to sign out -----------------------------------------------

function redeem({ query }: Call) {
  const account = codes.get(query.code!)
  // Deleted before the outcome is known, so a second use of the same code ends on the failure
  // page.
  codes.delete(query.code!)
  if (!account) return webPage('登录失败', '<h1>登录失败</h1><p>授权码已失效，请返回重试。</p>')
  return sendOn(`/jpaas/?${new URLSearchParams({ token: newToken(account) })}`)
}
/** Back to the sign-in page, and to no other. */
const signOut = ({ query }: Call) =>
  sendOn(`/idp/oauth2/authorize${new URL(query.redirectUrl!).search}`, session('', 0))

// Signing out expires the cookie with Max-Age=0; otherwise authorize would sign the same person in
// again at once. Only the query of redirectUrl is carried over, so the sign-in page still knows
// its client.
openService('/api/api-uaa/oauth', {
  'GET user/LoginBySgLkCode': redeem,
  'GET iam/logout': signOut,
  'GET iamcm/logout': signOut,
})
openService('/jpaas', {
  'GET user/qrcodeLogin': redeem,
  'GET ': () => webPage('Norvane', '<p>正在进入…</p>'),
})
