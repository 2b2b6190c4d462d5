/*
 * Plays an office system with its own sign-in and page. The first service trades the token in the
 * address for a cookie and sends the browser on; the second reads that cookie to find the user,
 * shows one item and approves it. The page reports back to the window that frames it through
 * posted messages.
 */
import { accountOfToken } from '../people.ts'
import { type Call, openService } from '../service.ts'
import { escapeHtml, sendOn, webPage } from '../web-page.ts'
import { completeTask, instanceOf, openTasksOf } from '../workflow.ts'

/** The group's office system: its items are handled on pages of its own, which the app shows. */
const cookie = 'office'
/**
 * The name must stand at the start or after a separator, so a cookie that merely ends in the same
 * word is not taken for this one.
 */
const userOf = (request: Request) =>
  accountOfToken(new RegExp(`(?:^|; )${cookie}=([^;]+)`).exec(request.headers.get('cookie') ?? '')?.[1] ?? '')

// The app's token becomes a session here, and stays out of the addresses that follow.
openService('/forward-iam', {
  'GET index.html'({ query }) {
    // The address must be absolute, since URL throws on a bare path. Its path and query are
    // carried on; host and fragment are dropped.
    const target = new URL(query.redirect_uri!)
    return sendOn(
      target.pathname + target.search,
      { 'set-cookie': `${cookie}=${query.token}; Path=/jpaas; HttpOnly; SameSite=Lax` },
    )
  },
})

/**
 * Gives script text, not a message: it is used both in an onclick attribute and in a script
 * element.
 */
const tell = (action: string, tips = '') => `parent.postMessage({ data: [${JSON.stringify({ action, tips })}] }, '*')`
/**
 * Undefined when nobody is signed in or the user has no open task for this item.
 */
const openTask = (request: Request, instId?: string) => {
  const user = userOf(request)
  return user && openTasksOf(user).find(task => task.instId === instId)
}

openService('/jpaas', {
  'GET oa.html'({ query, request }) {
    const instance = instanceOf(query.inst ?? '')
    if (!instance || !userOf(request)) return webPage('工作事项', '<h1>工作事项</h1><p>该事项不存在，或登录已失效。</p>')
    // The approve button needs both the flag in the address and an open task of this user.
    const canAct = query.flag === 'APPROVE' && openTask(request, instance.instId)
    // The form has no action, so it posts to the same address and inst reaches the POST handler.
    // The script text holds double quotes from JSON and must be escaped to fit in the attribute.
    return webPage('工作事项', `<h1>${escapeHtml(instance.subject)}</h1><p>该事项由办公系统处理。</p>
      ${canAct ? '<form method="post"><button>同意</button></form>' : ''}
      <button style="background:#eef1f5;color:#333" onclick="${escapeHtml(tell('FLOW_BACK'))}">返回</button>`)
  },
  'POST oa.html'({ query, request }: Call) {
    completeTask(userOf(request)!, { taskId: openTask(request, query.inst)?.taskId, opinion: '同意' })
    return webPage('工作事项', `<p>已提交…</p><script>${tell('FLOW_FINISH', '办公系统审批成功')}</script>`)
  },
})
