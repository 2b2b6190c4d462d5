import { askPage, openPage, phone, storage, type Usage } from '@/runtime'

export const permissionPage = 'pages/main-platform/module/permission/index'

// ---- iOS -----------------------------------------------------------------------------------------

const restrictedUsages = {
  location: {
    key: 'NSLocationAlwaysAndWhenInUseUsageDescription', title: '位置信息', isUsable: (status: number) => status !== 2,
  },
  camera: { key: 'NSCameraUsageDescription', title: '摄像头', isUsable: (status: number) => status === 3 || status === 0 },
  photoLibrary: {
    key: 'NSPhotoLibraryAddUsageDescription', title: '照片库', isUsable: (status: number) => status === 3 || status === 0,
  },
}
const otherTitles = { contact: '通讯录', calendar: '日历', memo: '备忘录' }
/** Four characters each, read as a number: "deny" and "undt" (never asked). */
const closedRecording = [1684369017, 1970168948]
const iosLog = (text: string) => console.log(`▓ iOS Permission ▓ ${text}`)

/** Whether iOS lets the feature go on; what was never asked will be asked at its first use. */
export function judgeIosPermission(key: string): boolean {
  if (key in restrictedUsages) {
    const usage = restrictedUsages[key as keyof typeof restrictedUsages]
    const status = phone.permissions.authorisation(key as Usage)
    const canUse = usage.isUsable(status)
    iosLog(`${usage.key} (属性明细) AuthStatus: 0-从未申请过权限 1-用户不可控如家长限制机制 2-已禁止 3-已授权`)
    iosLog(`${usage.key} (${usage.title}) AuthStatus: ${status} CanUse:${canUse}`)
    return canUse
  }
  if (key === 'push') {
    const types = phone.permissions.authorisation(key)
    iosLog(`NSNotification (通知) AuthStatus: ${types} CanUse:${types !== 0}`)
    return types !== 0
  }
  if (key === 'record') {
    const permission = phone.permissions.authorisation(key)
    const canUse = !closedRecording.includes(permission)
    console.log('permissionStatus:', permission)
    console.log(canUse ? '麦克风权限已经开启' : '麦克风权限没有开启')
    return canUse
  }
  if (key in otherTitles) {
    const canUse = phone.permissions.authorisation(key as Usage) === 3
    console.log(`${otherTitles[key as keyof typeof otherTitles]}权限${canUse ? '已经开启' : '没有开启'}`)
    return canUse
  }
  return false
}

/**
 * The gate before camera and photo library. On iOS a refused permission is explained; Android features
 * ask for theirs with `requestAndroidPermission`.
 */
export function checkPermissionOrExplain(key: string): boolean {
  const { osName } = phone.system()
  if (osName !== 'iOS' || judgeIosPermission(key)) return true
  setTimeout(() => void openPage(permissionPage, { pageType: 'denied', key, osName }), 50)
  return false
}

// ---- Android -------------------------------------------------------------------------------------

interface RequestFailure {
  code: unknown
  message: string
}

/** Asks for one permission by its full name: 1 granted, 0 refused, -1 for good, or why it could not be asked. */
export async function requestAndroidPermission(name: string): Promise<1 | 0 | -1 | RequestFailure> {
  try {
    const { granted, refusedOnce, refusedForGood } = await phone.permissions.request([name])
    granted.forEach(one => console.log('已获取的权限：', one))
    refusedOnce.forEach(one => console.log('拒绝本次申请的权限：', one))
    refusedForGood.forEach(one => console.log('永久拒绝申请的权限：', one))
    return refusedForGood.length ? -1 : refusedOnce.length ? 0 : granted.length ? 1 : 0
  } catch (error) {
    const { code, message } = error as RequestFailure
    console.log(`申请权限错误：${code} = ${message}`)
    return { code, message }
  }
}

/** Asks Android users once to let the app run in the background; `next` runs when there is nothing to ask. */
export async function PowerManager(next?: () => void) {
  const isSettled = () => phone.permissions.isSparedBatterySaving() || storage.get('POWERMANAGER_FLAG') === 'ISOPEN'
  if (phone.system().osName !== 'Android' || isSettled()) return next?.()
  const goesOn = await askPage<boolean>(permissionPage, {
    pageType: 'normal', name: '完全后台运行能力', key: 'background', osName: 'Custom',
    describe: '为了能够更好接收推送以及相关任务，我们希望你在设置中->耗电管理中打开允许完全后台运行能力开关',
  }, { ok: 'PERMISSION_CLOSE' })
  if (goesOn === undefined) return // never answered: the question comes back
  storage.set('POWERMANAGER_FLAG', 'ISOPEN')
  if (goesOn) phone.openSettings('app')
}

// ---- both ----------------------------------------------------------------------------------------

/** Only pages that others add call it. */
export function checkSystemEnableLocation(): boolean {
  const isOn = phone.permissions.isLocationOn()
  console.log('系统定位开启:', isOn)
  return isOn
}

/** Where the phone could not be found: whoever has refused it reads how to allow it. */
export const askForPosition = () => (phone.system().osName === 'Android'
  ? requestAndroidPermission('android.permission.ACCESS_FINE_LOCATION') : checkPermissionOrExplain('location'))

/** Only pages that others add call it. */
export const gotoAppPermissionSetting = () => phone.openSettings('app')
