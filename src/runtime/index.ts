import './old-phones'

export { linkedPage, type PageQuery, type QueryInput } from './address'
export { askPage } from './ask-page'
export { asset } from './asset'
export * from './dialogs'
export { events, onAppEvent, onWindowMessage } from './events'
export {
  type BackFrom, holdPage, type Loss, mayGo, onPageBack, onPageHide, onPageReady, onPageShow, onPageUnload,
  onPageUpdate, type Page, pageKey, usePage, usePageQuery, wouldLose,
} from './page'
export { pageTable } from './page-code'
export * from './phone'
export { isScreenWide, turnScreen, watchScreen } from './screen'
export { ownerKey, storage } from './storage'
export * from './tab-bar'
export { glance, guardTaps } from './taps'
export { openVault, vault } from './vault'
export * from './windows'
