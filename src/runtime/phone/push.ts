/** What the server sends along with a notification. */
export interface PushExtras {
  alertSound?: string
  pushCode?: string
  openType?: string | number
  pkId?: string
  pageUrl?: string
  [field: string]: unknown
}

export interface NotificationEvent {
  notificationEventType: string
  title?: string
  content?: string
  extras?: PushExtras
}

export interface LocalNotification {
  messageID: string
  title: string
  content: string
  extras: Record<string, unknown>
  sound: string
}

/** The push service's own operations, as its plugin offers them. */
export interface PushPlugin {
  initJPushService: () => void
  getRegistrationID: (answer: (result: { registerID: string }) => void) => void
  addTagAliasListener: (listener: (result: unknown) => void) => void
  addNotificationListener: (listener: (event: NotificationEvent) => void) => void
  addConnectEventListener: (listener: (event: unknown) => void) => void
  setAlias: (alias: { sequence?: string; alias?: string }) => void
  deleteAlias: (alias: { sequence?: string }) => void
  setBadge: (count: number) => void
  addLocalNotification: (notification: LocalNotification) => void
}
