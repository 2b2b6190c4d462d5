export interface SystemInfo {
  platform: 'android' | 'ios'
  /** Name of the operating system as it calls itself: "Android" or "iOS". */
  osName: string
  osVersion: string
  deviceModel: string
  deviceBrand: string
  deviceId: string
  /** Version of the installed app. */
  appVersion: string
  /** Its number, which rises with every build that is published. */
  appVersionCode: string
  statusBarHeight: number
  navigationBarHeight: number
  screenHeight: number
  /** Height of the display without the system's own bars. */
  resolutionHeight: number
  screenWidth: number
  windowHeight: number
  windowWidth: number
  safeAreaBottom: number
}

const isApple = /iPhone|iPad|Macintosh/.test(navigator.userAgent) && navigator.maxTouchPoints > 0

function deviceId() {
  const kept = localStorage.getItem('deviceId')
  if (kept) return kept
  const made = crypto.getRandomValues(new Uint32Array(4)).join('-')
  localStorage.setItem('deviceId', made)
  return made
}

export function system(): SystemInfo {
  const { width: windowWidth, height: windowHeight } = document.body.getBoundingClientRect()
  return {
    platform: isApple ? 'ios' : 'android',
    osName: isApple ? 'iOS' : 'Android',
    osVersion: /(?:Android|OS) ([\d._]+)/.exec(navigator.userAgent)?.[1]?.replaceAll('_', '.') ?? '',
    deviceModel: /Android [\d.]+; ([^)]+?)(?: Build|\))/.exec(navigator.userAgent)?.[1] ?? (isApple ? 'iPhone' : ''),
    deviceBrand: isApple ? 'Apple' : '',
    deviceId: deviceId(),
    appVersion: __APP_VERSION__,
    appVersionCode: String(__APP_VERSION__.split('.').reduce((code, part) => code * 100 + Number(part), 0)),
    statusBarHeight: 0,
    navigationBarHeight: 0,
    screenHeight: screen.height,
    resolutionHeight: screen.height,
    screenWidth: screen.width,
    windowHeight,
    windowWidth,
    safeAreaBottom: 0,
  }
}
