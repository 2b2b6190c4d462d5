import { openPage, type QueryInput, toast } from '@/runtime'
import { appConfig, serverOrigin } from '@/settings'
import { writtenAddress } from './web-address'
import { readToken } from '.'

/** An address that signs the user in must not be left behind in history or address bar. */
const isSecret = (url: string) => /[?&](access_)?token=/i.test(url)

/** As `openPage` does. */
export type OpenPage =
  (route: string, query?: QueryInput, options?: { secret?: boolean }) => Promise<boolean>
/** `open`: that of `usePageOpen`, where the address had to be asked for. */
const opener = (route: `pages/main-platform/module/webview/${'index' | 'indexNoNav'}`) =>
  (title: string = appConfig.$appName, url = '', open: OpenPage = openPage) => {
    if (!url) return
    const address = writtenAddress(url, serverOrigin)?.href
    if (!address) {
      console.error('Not a web address:', url.split('?')[0])
      return toast('该地址无法打开')
    }
    return open(route, { title, url: address }, { secret: isSecret(address) })
  }

/** Shows a web page below the standard bar. */
export const openWebView = opener('pages/main-platform/module/webview/index')
/** The same on the whole screen. */
export const openWebViewNoNav = opener('pages/main-platform/module/webview/indexNoNav')

/** Pages of the group know the user by his token. */
export const withToken = (url: string) => url && `${url}${url.includes('?') ? '&' : '?'}token=${readToken()}`
