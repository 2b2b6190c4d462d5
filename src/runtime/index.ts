import './old-phones'

export type { PageQuery, QueryInput } from './address'
export { askPage } from './ask-page'
export { asset } from './asset'
export * from './dialogs'
export { events, onAppEvent, onWindowMessage } from './events'
export {
  type BackFrom, holdPage, type Loss, mayGo, onPageBack, onPageHide, onPageReady, onPageShow, onPageUnload,
  onPageUpdate, type Page, pageKey, usePage, usePageQuery, wouldLose,
} from './page'
export * from './phone'
export { isScreenWide, turnScreen, watchScreen } from './screen'
export { ownerKey, storage } from './storage'
export { glance, guardTaps } from './taps'
export { openVault, vault } from './vault'
export * from './windows'
