import UpdateDialog from '@/components/update-dialog/update-dialog.vue'
import { openSheet, phone, toast } from '@/runtime'
import { appConfig, serverOrigin } from '@/settings'

/** What the user is told of a newer build. */
export interface AppUpdate {
  versionCode: string
  versionName: string
  versionInfo: string
  forceUpdate: boolean
  downloadUrl: string
}

interface PublishedBuild {
  versionNumber: string
  minorVersionNumber: string
  updateUrl?: string
  isActive?: string
  updateDesc?: string
  forceUpdate?: string
}

interface InstalledVersion {
  version: string
  versionCode: string
}
export function readInstalledVersion(use: (installed: InstalledVersion) => void) {
  const { appVersion, appVersionCode } = phone.system()
  use({ version: appVersion, versionCode: appVersionCode })
}

let isOffering = false
/** Shows an update above all pages; a compulsory one comes back until it is installed. */
async function offerUpdate(update: AppUpdate) {
  if (isOffering) return
  isOffering = true
  do await openSheet(UpdateDialog, { update }, { firm: true, everywhere: true })
  while (update.forceUpdate)
  isOffering = false
}

const failed = '检查更新失败，请稍后重试'

/** Asks whether a newer build is published. `manual`: the user asked and hears that there is none, too. */
export async function checkForUpdate(
  versionNumber: string,
  minorVersionNumber: string,
  manual = false,
  onUpdate: (update: AppUpdate) => unknown = offerUpdate,
) {
  const question = {
    versionNumber, minorVersionNumber, releasePlatform: phone.system().platform, application: appConfig.$appCode,
  }
  console.info(`▓ 当前应用信息 ▓ ${Object.entries(question).map(pair => pair.join('=')).join(', ')}`)
  console.info(`▓ 检测更新服务地址 ▓ ${serverOrigin}`)
  try {
    const response = await fetch(`${serverOrigin}/api/api-construction/construction/core/public/hasNewVersion`, {
      method: 'POST', headers: { 'Content-type': 'application/json' }, body: JSON.stringify(question),
    })
    const reply = (await response.json()) as { success?: boolean; data?: PublishedBuild }
    console.log('更新检测结果：', JSON.stringify(reply))
    const { success, data: build } = reply
    if (success === true && build && build.isActive === 'true' && build.updateUrl) {
      return void onUpdate({
        versionCode: build.versionNumber,
        versionName: `V${build.versionNumber}(${build.minorVersionNumber})`,
        versionInfo: build.updateDesc || '暂无更新说明',
        forceUpdate: build.forceUpdate === 'true',
        downloadUrl: build.updateUrl,
      })
    }
    if (manual || success !== true) console.log('APP:暂无可用更新')
    // A server that could not answer has not said that there is none.
    if (manual) toast(success === true ? '当前已是最新版本' : failed)
  } catch (error) {
    console.log('更新检测失败：', String(error))
    if (manual) toast(failed)
  }
}
