import { userApi } from '@/api/service/user'
import { switchTab } from '@/runtime'
import { homeTabOf, type LoginMode, saveLoginMode, saveUser, type UserRecord } from '@/utils'
import { push } from '@/utils/push'

/** What every way in has in common once the token is stored. */
export async function enterApp(mode: LoginMode, typed: Pick<UserRecord, '__account' | '__password'> = {}) {
  const user = await userApi.getUserInfo()
  saveUser({ ...user, ...typed })
  saveLoginMode(mode)
  push.bindMyself()
  push.setBadgeNumber()
  await switchTab(mode === 'IAM' ? 'pages/main-platform/tabBar/main' : homeTabOf(user))
}
