import type { HomePageService } from '@/api/service/home'
import { openPage, openSheet, phone, toast } from '@/runtime'
import { appConfig } from '@/settings'
import { openWebViewNoNav, withToken } from '@/utils/web-view'
import LaunchingApp from './launching-app.vue'

/** A sub-system is a part of this app, another app, or a web page of the group. */
export async function openSubSystem(app: HomePageService, isOnTop: () => boolean): Promise<unknown> {
  const { applicationType, outsideChain, packageId = '', packageName = '' } = app
  if (applicationType === '1') return openPage(`pages/subsystem/${outsideChain}/index/index`)
  if (applicationType !== '3') return openWebViewNoNav(appConfig.$appName, withToken(outsideChain))
  const isInstalled = await phone.isInstalled({ packageId, scheme: outsideChain })
  if (!isOnTop()) return
  if (isInstalled) return openSheet(LaunchingApp, { app }, { firm: true })
  toast(`当前设备未安装"${packageName}"APP`, { position: 'bottom', duration: 5000 })
}
