import { silently, withNewToken } from '@/api/http'
import { commonApi } from '@/api/service/common'
import { userApi } from '@/api/service/user'
import { Refusal, send } from '@/hooks/submit'
import { type LoginMode, saveLoginMode, saveToken, saveUser, type UserRecord } from '@/utils'
import { saveMenuAuth } from '@/utils/permissions'
import { push } from '@/utils/push'
import { enterPages, receive } from '@/utils/session'

/** A reply without a token is a refusal. */
export const askToken = async (ask: () => ReturnType<typeof userApi.getUserTokenByAccount>) =>
  (await send(ask, reply => Boolean(reply?.access_token))).access_token

/** How much longer than for the user's data he waits for his rights; the home tab asks for them again. */
const longestWait = 3000

/** What every way in has in common once there is a token. */
export async function enterApp(
  mode: LoginMode, token: string, typed: Pick<UserRecord, '__account' | '__password'> = {},
) {
  const ask = withNewToken(token)
  const asked = ask(() => silently(commonApi.getMenuByCurrUser)).then(codes => codes ?? [], () => undefined)
  const user = await send(() => ask(userApi.getUserInfo), reply => Boolean(reply?.userId))
  // Nothing is stored before: replies that were asked for under another user's id are dropped, and what a former user
  // has left open must not go out in the name of the next.
  const rights = await Promise.race([asked, new Promise<void>(resolve => setTimeout(resolve, longestWait))])
  receive(user)
  saveToken(token)
  saveUser({ ...user, ...typed })
  if (rights) saveMenuAuth(rights)
  saveLoginMode(mode)
  push.bindMyself()
  push.setBadgeNumber()
  // The windows have said why a page did not open.
  if (!(await enterPages(user, mode === 'IAM' ? 'pages/main-platform/tabBar/main' : undefined))) throw new Refusal('')
}
