import { openPage, phone } from './runtime'
import { androidPermissionReasons, androidPermissionTitles } from './catalogue/permission-texts'
import { permissionPage } from './utils/permissionUtil'
import { push } from './utils/push'
import { followOwner } from './utils/session'

const pushDelay = 5000
const log = (moment: string, detail: unknown) => console.log(`▓ Android Permission ▓ ${moment}`, detail)

/** The user reads why, while Android asks for a permission. */
const permissionTips = Object.fromEntries(Object.entries(androidPermissionTitles).map(([key, title]) =>
  [`android.permission.${key}`, { title: `正在申请${title}权限`, reason: androidPermissionReasons[key]! }]))

/** All pages come to the phone in the background, to open without a network, too. */
async function keepOffline() {
  // A native shell has them all with it.
  if (import.meta.env.DEV || import.meta.env.MODE === 'phone' || !('serviceWorker' in navigator)) return
  try {
    await navigator.serviceWorker.register(`${import.meta.env.BASE_URL}sw.js`)
  } catch (error) {
    console.info('Pages are fetched when they are opened', error)
  }
}

/** What the app sets up on the phone at its start, beside its first page. */
export function launch() {
  const { osName } = phone.system()
  if (osName === 'Android') {
    phone.permissions.setTips(permissionTips)
    phone.permissions.watch({
      request: names => log('REQUEST', names),
      confirm: names => log('CONFIRM', names),
      complete(result) {
        log('Complete', result)
        const [name, state] = Object.entries(result)[0] ?? ['']
        if (state === 'denied') void openPage(permissionPage, {
          pageType: 'denied', key: name.split('.').at(-1), osName,
        })
      },
    })
  }
  followOwner()
  void phone.lockOrientation('portrait-primary')
  void keepOffline()
  setTimeout(push.init, pushDelay)
}
