import { silently, withNewToken } from '@/api/http'
import { commonApi } from '@/api/service/common'
import { userApi } from '@/api/service/user'
import { Refusal, send } from '@/hooks/submit'
import { phone, storage } from '@/runtime'
import { saveLoginMode, saveToken, saveUser, type UserRecord } from '@/utils'
import { saveMenuAuth } from '@/utils/permissions'
import { push } from '@/utils/push'
import { enterPages, noteKnown, type Provider, receive } from '@/utils/session'

/** A reply without a token is a refusal. */
export const askToken = async (ask: () => ReturnType<typeof userApi.getUserTokenByAccount>) =>
  (await send(ask, reply => Boolean(reply?.access_token))).access_token

/** Which identity provider was the last to let somebody in. */
export const providerKey = '$NVY_IAMTYPE'

/** How much longer than for the user's data he waits for his rights; the home tab asks for them again. */
const longestWait = 3000

/** What every way in has in common once there is a token; he has typed something, or a provider knows him. */
export async function enterApp(
  token: string, { provider, ...typed }: Pick<UserRecord, '__account' | '__password'> & { provider?: Provider },
) {
  const ask = withNewToken(token)
  const asked = ask(() => silently(commonApi.getMenuByCurrUser)).then(codes => codes ?? [], () => undefined)
  const user = await send(() => ask(userApi.getUserInfo), reply => Boolean(reply?.userId))
  // Nothing is stored before: what a former user has left open must not go out in the name of the next.
  const rights = await Promise.race([asked, new Promise<void>(resolve => setTimeout(resolve, longestWait))])
  const formerGone = receive(user)
  saveToken(token)
  saveUser({ ...user, ...typed })
  if (rights) saveMenuAuth(rights)
  saveLoginMode(provider ? 'IAM' : 'USUAL')
  if (provider) {
    storage.set(providerKey, provider)
    noteKnown(provider, user.userId)
  }
  if (formerGone) return void (await phone.restart(formerGone))
  push.bindMyself()
  push.setBadgeNumber()
  // The windows have said why a page did not open.
  if (!(await enterPages(user, provider ? 'pages/main-platform/tabBar/main' : undefined))) throw new Refusal('')
}
