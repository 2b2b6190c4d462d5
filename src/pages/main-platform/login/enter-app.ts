import { userApi } from '@/api/service/user'
import { Refusal, send } from '@/hooks/submit'
import { type LoginMode, saveLoginMode, saveToken, saveUser, type UserRecord } from '@/utils'
import { push } from '@/utils/push'
import { enterPages, receive } from '@/utils/session'

/** Asks for a token and stores it; a reply without one is a refusal. */
export async function takeToken(ask: () => ReturnType<typeof userApi.getUserTokenByAccount>) {
  const { access_token } = await send(ask, reply => Boolean(reply?.access_token))
  saveToken(access_token)
}

/** What every way in has in common once the token is stored. */
export async function enterApp(mode: LoginMode, typed: Pick<UserRecord, '__account' | '__password'> = {}) {
  const user = await send(userApi.getUserInfo, reply => Boolean(reply?.userId))
  receive(user)
  saveUser({ ...user, ...typed })
  saveLoginMode(mode)
  push.bindMyself()
  push.setBadgeNumber()
  // The windows have said why a page did not open.
  if (!(await enterPages(user, mode === 'IAM' ? 'pages/main-platform/tabBar/main' : undefined))) throw new Refusal('')
}
