import { type NotificationEvent, phone, type PushExtras, type PushPlugin } from '@/runtime'

/** The push service's plugin, as far as the app uses it. */
interface JPush {
  init: () => void
  getRegistrationID: (done: (id: string) => void) => void
  getConnectionState: (done: (state: unknown) => void) => void
  setAlias: (alias: { sequence: number; alias: string }, done: Listener, failed: Listener) => void
  deleteAlias: (alias: { sequence: number }, done: Listener, failed: Listener) => void
  setBadgeNumber: (count: number) => void
  addLocalNotification: (
    look: number, content: string, title: string, id: number, delay: number, extras: string,
  ) => void
}
type Listener = (result: unknown) => void
interface Notification extends Event {
  title?: string
  alert?: string
  extras?: PushExtras
}

const events = { 'jpush.receiveNotification': 'notificationArrived', 'jpush.openNotification': 'notificationOpened' }

/** Absent where the app was built without a key of the service. */
export function pushPlugin(): PushPlugin | undefined {
  const { JPush: service } = window as { JPush?: JPush }
  if (!service) return
  // The plugin looks here for what kind of phone it is on.
  Object.assign(window, { device: { platform: 'Android' } })
  let sequence = 0
  let hearAlias: Listener = () => {}
  // The message whose tap has started the app is told at the first call, which may come before anybody listens.
  const early: NotificationEvent[] = []
  let hear: (event: NotificationEvent) => void = event => void early.push(event)
  for (const [name, notificationEventType] of Object.entries(events)) {
    document.addEventListener(name, event => {
      const { title, alert, extras } = event as Notification
      hear({ notificationEventType, title, content: alert, extras })
    })
  }
  return {
    initJPushService() {
      service.init()
      // Without this right no message is shown. Who refuses it is left in peace.
      phone.permissions.ask('android.permission.POST_NOTIFICATIONS')
        .catch((reason: unknown) => console.info('Notifications:', String(reason)))
    },
    getRegistrationID: answer => service.getRegistrationID(registerID => answer({ registerID })),
    addTagAliasListener: listener => void (hearAlias = listener),
    addNotificationListener(listener) {
      hear = listener
      early.splice(0).forEach(listener)
    },
    addConnectEventListener: listener => service.getConnectionState(listener),
    // The service counts its orders; it knows no texts for them.
    setAlias: ({ alias = '' }) => service.setAlias({ sequence: ++sequence, alias }, hearAlias, hearAlias),
    deleteAlias: () => service.deleteAlias({ sequence: ++sequence }, hearAlias, hearAlias),
    setBadge: count => service.setBadgeNumber(count),
    addLocalNotification: ({ messageID, title, content, extras }) =>
      service.addLocalNotification(0, content, title, Number(messageID), 0, JSON.stringify(extras)),
  }
}
