import { phone } from '@/runtime'

/** Lengths of the window in pixels, for pages that lay out their own bars and heights. */
export function measureWindow() {
  const system = phone.system()
  const isAndroid = system.platform === 'android'
  const statusBar = system.statusBarHeight || 24
  const navigatorBar = system.navigationBarHeight || 44
  const bottomSafe = isAndroid ? system.screenHeight - system.resolutionHeight : system.safeAreaBottom
  return {
    top: 0,
    topSafe: statusBar + navigatorBar,
    width: system.windowWidth,
    height: isAndroid ? system.windowHeight - bottomSafe : system.windowHeight,
    statusBar, navigatorBar, bottomSafe,
    nvue: false,
    h5IsSystemBar: true,
  }
}

/** From pixels to the design's units, of which the screen's width holds 750. */
export const pxToRpx = (length: number) => length / (phone.system().windowWidth / 750)

/** Only pages that others add call it. */
export function getBodyHeightRpx() {
  const { height, statusBar, bottomSafe } = measureWindow()
  return pxToRpx(height - statusBar - bottomSafe)
}
