import { openPage } from '@/runtime'
import { appConfig } from '@/settings'
import { webAddress } from './web-address'
import { readToken } from '.'

/** An address that signs the user in must not be left behind in history or address bar. */
const isSecret = (url: string) => /[?&](access_)?token=/i.test(url)

const opener = (route: string) => (title: string = appConfig.$appName, url = '') => {
  if (!webAddress(url)) return url && console.error('Not a web address:', url.split('?')[0])
  return openPage(route, { title, url }, { secret: isSecret(url) })
}

/** Shows a web page below the standard bar. */
export const openWebView = opener('pages/main-platform/module/webview/index')
/** The same on the whole screen. */
export const openWebViewNoNav = opener('pages/main-platform/module/webview/indexNoNav')

/** Pages of the group know the user by his token. */
export const withToken = (url: string) => url && `${url}${url.includes('?') ? '&' : '?'}token=${readToken()}`
