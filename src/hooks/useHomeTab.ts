import { watch } from 'vue'
import { commonApi } from '@/api/service/common'
import { phone, showTabs } from '@/runtime'
import { readUser } from '@/utils'
import { saveMenuAuth } from '@/utils/permissions'
import { PowerManager } from '@/utils/permissionUtil'
import { checkForUpdate, readInstalledVersion } from './appUpdate'
import { useLoad } from './useLoad'

/** Keeps on the phone what the server says; a failure leaves what is there until the next show. */
export function useStored<Reply>(load: () => Promise<Reply>, store: (reply: Reply) => void) {
  const loaded = useLoad<{ reply: Reply } | null>(async () => ({ reply: await load() }), null, { retry: true })
  watch(() => loaded.value, answer => answer && store(answer.reply), { flush: 'sync' })
  return loaded
}

/** What a home tab does once the user is in. `settled` runs unless a question about the phone comes first. */
export function useHomeTab(tabs: number[], settled?: () => void) {
  showTabs(...tabs)
  readInstalledVersion(({ version, versionCode }) => void checkForUpdate(version, versionCode))
  commonApi.saveUserDevice({ ...phone.system(), org: readUser().unitName ?? '' }).catch(() => {})
  void PowerManager(settled)
  return { rights: useStored(commonApi.getMenuByCurrUser, codes => saveMenuAuth(codes ?? [])) }
}
