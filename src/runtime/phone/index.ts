import { audio } from './audio'
import { beacons } from './beacons'
import { openCamera } from './camera'
import { dial, isInstalled, lockOrientation, openApp, openOutside, openSettings, restart, setBadge } from './device'
import { chooseFiles, openDocument, saveDocument } from './files'
import { nfc } from './nfc'
import { permissions } from './permissions'
import { position } from './position'
import type { PushPlugin } from './push'
import { speech } from './speech'
import { system } from './system'
import { canReach, catchAddress } from './web-frame'

export { alreadyRanging, type Beacon } from './beacons'
export type { Camera, CodeFormat } from './camera'
export type { OtherApp, SettingsScreen } from './device'
export type { ChosenFile, FileChoice, FileSource } from './files'
export { clearFiles, dropFile, fileDialog, keepFile, readFile, useFileUrl } from './files'
export type { Tag, TagRecord } from './nfc'
export { type PermissionTip, shownTip, type Usage, type Verdict } from './permissions'
export type { Position } from './position'
export type { LocalNotification, NotificationEvent, PushExtras, PushPlugin } from './push'
export type { SystemInfo } from './system'

/**
 * What only a phone can do; a browser does it as far as it can. A native shell, the simulated phone and
 * tests put their own services in place of single ones.
 */
export const phone = {
  system, restart, permissions, openSettings, lockOrientation, setBadge, dial, openOutside, isInstalled, openApp,
  chooseFiles, openDocument, saveDocument,
  openCamera, position, beacons, nfc, speech, audio,
  canReach, catchAddress,
  /** Absent where the app was built without the push service. */
  push: undefined as PushPlugin | undefined,
}
