import { asset, type NotificationEvent, openPage, pageTable, phone, storage } from '@/runtime'
import { appConfig } from '@/settings'
import { readOpenCloseTime, readUser } from '.'
import { whenSignedIn } from './session'

const alarmSounds = ['bdrw', 'aqxc1', 'aqxc2', 'aqxc3', 'aqxc4', 'aqxc5', 'aqxc6', 'aqxc7']
const backgroundPause = 1500

const log = (...texts: unknown[]) => console.log('▓ 极光推送Jpush服务 ▓ ', ...texts)

/** Minutes since midnight of "HH:mm". */
function minuteOf(time: string) {
  const [hour, minute] = time.split(':').map(part => (part.trim() ? Number(part) : NaN))
  return hour! * 60 + minute!
}

/** The opening minute is inside, the closing minute outside; a plaza may close after midnight. */
export function isWithinBusinessHours(openTime: string, closeTime: string, now = new Date()): boolean {
  const [open, close, minute] = [minuteOf(openTime), minuteOf(closeTime), now.getHours() * 60 + now.getMinutes()]
  return close < open ? minute >= open || minute < close : open <= minute && minute < close
}

function arrived({ alertSound = '' }: NonNullable<NotificationEvent['extras']>) {
  const { openTime, bizCloseTime } = readOpenCloseTime()
  if (!alarmSounds.includes(alertSound) || isWithinBusinessHours(openTime, bizCloseTime)) return
  const sound = asset(`common/mp3/${alertSound}.mp3`)
  if (phone.system().osName === 'Android') phone.audio.play(sound)
  else setTimeout(() => phone.audio.playInBackground(sound), backgroundPause)
}

async function opened({ pushCode, openType, pkId, pageUrl = '' }: NonNullable<NotificationEvent['extras']>) {
  if (!pushCode || String(openType) !== '2') return
  if (pushCode === 'bpm') return void openPage('pages/main-platform/tabBar/pended')
  const [route = ''] = pageUrl.split('?')
  const { routes } = await pageTable()
  if (!routes.has(route.replace(/^\//, ''))) return log('不是应用内的页面：', pageUrl)
  log(`PUSH_${pushCode}`, pkId)
  storage.set(`PUSH_${pushCode}`, pkId)
  storage.set('PUSH_ID', pkId ?? '')
  void openPage(pageUrl, { isPush: 1 })
}

/** The plugin, or nothing after saying that this build has none. */
function plugin(text = '当前环境不包含极光') {
  if (!phone.push) log(text)
  return phone.push
}

/** The app's one contact with the push service; without it the app runs on. */
export const push = {
  get jgJPush() {
    return phone.push
  },
  init() {
    const service = plugin('当前环境不包含极光推送 [如需调试推送请使用自定义基座]')
    if (!service) return
    log('极光服务已开启')
    service.initJPushService()
    service.getRegistrationID(({ registerID }) => log('RegistrationID', registerID))
    log('极光监听已开启')
    service.addTagAliasListener(result => log('标签别名添加注册', JSON.stringify(result)))
    service.addNotificationListener(event => {
      log('通知事件回调：', JSON.stringify(event))
      if (!event.extras) return
      if (event.notificationEventType === 'notificationArrived') arrived(event.extras)
      const { notificationEventType: type, extras } = event
      if (type === 'notificationOpened') whenSignedIn(() => void opened(extras))
    })
    service.addConnectEventListener(event => log('连接状态回调：', JSON.stringify(event)))
  },
  /** Directs the signed-in user's messages to this phone. */
  bindMyself() {
    const { userId } = readUser()
    const alias = { sequence: userId, alias: userId }
    const service = plugin()
    if (!service) return
    service.setAlias(alias)
    log('极光别名设置:', JSON.stringify(alias))
  },
  unbindMyself() {
    const alias = { sequence: readUser().userId }
    const service = plugin()
    if (!service) return
    service.deleteAlias(alias)
    log('删除别名:', JSON.stringify(alias))
  },
  setBadgeNumber(count = 0) {
    const service = plugin()
    if (!service) return
    phone.setBadge(count)
    service.setBadge(count)
  },
  /** False when there is nothing to say. */
  addLocalNotification(title = appConfig.$appName, content = '', extras: Record<string, unknown> = {}) {
    const service = plugin()
    if (!service) return
    if (content === '') return false
    service.addLocalNotification({
      messageID: '1', title, content, extras: { userId: readUser().userId, ...extras }, sound: 'sound.caf',
    })
    log('本地推送成功')
  },
}
