import { clearFiles, cover, ownerKey, pageStack, phone, relaunch, storage, uncover } from '@/runtime'
import { clearToken, clearUser, homeTabOf, type LoginMode, readLoginMode, readUser, type UserRecord } from '.'
import { isMenuAuthKnown, saveMenuAuth } from './permissions'

const rightsKey = 'COMMON_AUTH'

/** Whom each identity provider lets in without a password: who signed in there last. */
const knownKey = '$NVY_IAMUSER'
/** What belongs to the phone; all else in its storage is the user's and goes with him. */
const ofPhone = new Set([
  '__FIRST_LAUNCH_FLAG1', '__IS_AGREE_PRIVACY1', '__SAAS_SELECT', 'SERVER_URL', '$NVY_LOGIN', '$NVY_IAMTYPE',
  '$open-close-time', knownKey, 'POWERMANAGER_FLAG', 'deviceId', 'threeLevelsOneLockHelpCenter',
  'energyUserProjectData', 'energyUserProjectId', 'energyUserLevel',
])
/** Whose data lie on the phone, also while he has to sign in again. */
export const owner = () => readUser().userId || storage.get<string>(ownerKey)

/**
 * What waits on the phone for its user's next session, by the beginnings of its keys: his modules, the notices
 * that he has seen, and what he has yet to send.
 */
const own = [
  'NVY_TABSTITLE_1', 'NVY_ISSELECTLIST_1', 'COMMON_ALERT', 'safeCheck', 'threeLevelsOneLockDetail', 'first_photo_time',
  'reportColumns', 'isFirstOpenLog', 'workLog', 'recruit-detail-table', 'isNoLongerShowToday', 'patrolOwed',
]
const asideKey = (userId: string) => `$unsent-${userId}`

/** At the end of a session: whoever comes next neither sees nor sends it. */
function putAside(userId: string) {
  const keys = Object.keys(localStorage).filter(key => own.some(beginning => key.startsWith(beginning)))
  if (!userId || !keys.length) return
  const waiting = Object.fromEntries(keys.map(key => [key, storage.get(key)]))
  storage.set(asideKey(userId), { ...(storage.get<object>(asideKey(userId)) || {}), ...waiting })
  keys.forEach(key => storage.remove(key))
}
function bringBack(userId: string) {
  Object.entries(storage.get<object>(asideKey(userId)) || {}).forEach(([key, value]) => storage.set(key, value))
  storage.remove(asideKey(userId))
}

/** Answers when the files are gone, too. */
function wipe() {
  Object.keys(localStorage).filter(key => !ofPhone.has(key) && !key.startsWith(asideKey('')))
    .forEach(key => storage.remove(key))
  // Chosen files go, too, unless what is kept names them.
  const rest = JSON.stringify({ ...localStorage })
  return clearFiles(path => rest.includes(path)).catch(() => {})
}

const signInPages: Record<LoginMode, string> = {
  USUAL: 'pages/main-platform/login/index', IAM: 'pages/main-platform/login/iam',
}
/** The sign-in page of the way in that was used last. */
export const openSignIn = () => relaunch(signInPages[readLoginMode()])

export type Provider = 'QUORVETH' | 'CM'
const knownUsers = () => storage.get<Partial<Record<Provider, string>>>(knownKey) || {}
/** '?': whoever may have signed in there, whose record has not come yet. */
export const noteKnown = (provider: Provider, userId = '?') =>
  storage.set(knownKey, { ...knownUsers(), [provider]: userId })
/** Only who has left by an expiry comes back that way: after a sign-out the phone is nobody's. */
export function knowsAnother(provider: Provider) {
  const userId = knownUsers()[provider]
  return userId !== undefined && userId !== owner()
}

/** Whose pages this document holds. */
let holder = owner()
/** Starts anew where his pages would go on in the name of whoever is in by now; answers whether it does. */
function giveWay() {
  const isOver = Boolean(holder) && holder !== owner()
  if (isOver) void phone.restart()
  return isOver
}
/**
 * Another tab has the user's pages, too, as has one that the browser has kept to go back to. After an expiry they wait
 * for him, with what he has typed; for anybody else they give way.
 */
export function followOwner() {
  for (const event of ['storage', 'pageshow']) addEventListener(event, giveWay)
  // Either comes some moments late, and a tab that has slept acts before it hears of anything.
  const { fetch } = window
  window.fetch = (...request) => (giveWay() ? new Promise(() => {}) : fetch(...request))
}

export function signOut() {
  putAside(owner())
  return phone.restart(wipe())
}

/** Whose pages wait below the sign-in page, with his rights. */
let waiting: { userId?: string; rights: (string | number)[] } | undefined

/** The server does not know the user any more: he signs in above his open pages and goes on. */
export function expireSession() {
  // Another tab may have ended it before: the pages here wait for him, too.
  const userId = owner()
  const rights = storage.get<(string | number)[]>(rightsKey) || waiting?.rights || []
  clearUser()
  clearToken()
  storage.remove(rightsKey)
  if (userId) storage.set(ownerKey, userId)
  // A tab by itself holds nothing that would be lost.
  if (!userId || pageStack().length < 2) return openSignIn()
  waiting = { userId, rights }
  return cover(signInPages[readLoginMode()]).then(isOpen => isOpen || openSignIn())
}

/** What a push message asks for waits until somebody is in. */
const afterSignIn = new Set<() => unknown>()
export function whenSignedIn(run: () => unknown) {
  if (readUser().userId) run()
  else afterSignIn.add(run)
}
/** What a page could not load or store waits for the same user. */
export function whenBack(run: () => unknown) {
  const his = owner()
  whenSignedIn(() => owner() === his && run())
}

/**
 * Before a user's record is stored: what another one has left must not meet him. If there was one, answers when it is
 * gone: the app has to start anew then, since what he has begun would go on in the next one's name.
 */
export function receive({ userId = '' }: UserRecord) {
  const former = owner()
  let gone: Promise<void> | undefined
  if (former && former !== userId) {
    putAside(former)
    gone = wipe()
  }
  storage.set(ownerKey, (holder = userId))
  bringBack(userId)
  return gone
}

/** Where a user who has signed in goes on: at his open pages, or at home. */
export async function enterPages(user: UserRecord, home = homeTabOf(user)) {
  const isBack = waiting?.userId === user.userId
  const rights = waiting?.rights ?? []
  waiting = undefined
  if (isBack && !isMenuAuthKnown()) saveMenuAuth(rights)
  const isIn = (isBack && (await uncover())) || (await relaunch(home))
  if (isIn) afterSignIn.forEach(run => run())
  afterSignIn.clear()
  return isIn
}
