import { storage } from '@/runtime'
import { serverOrigin } from '@/settings'

/** Holds the back end's address. */
export const $nv = {
  getServerUrl: () => serverOrigin,
  /** Whatever is passed, the app stays with the server it was built for. */
  setServerUrl(_origin?: string) {
    console.log('▓ SETSERVER_URL 当前访问域 ▓', serverOrigin)
    storage.set('SERVER_URL', serverOrigin)
  },
}
