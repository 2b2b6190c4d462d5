/*
 * Keeps the session in storage: the user's record, the token, the login mode and the opening
 * hours, each under a key of its own. The password is locked on its way in and unlocked on its way
 * out, so callers handle it as typed. Record and token are saved and cleared separately, yet
 * `isSignedIn` needs both.
 */
import { storage, vault } from '@/runtime'
import { appConfig } from '@/settings'

export interface UserRecord {
  userId?: string
  fullName?: string
  account?: string
  tenantId?: string
  unitName?: string
  deptId?: string
  deptName?: string
  positionName?: string
  email?: string
  mobile?: string
  sex?: string
  userNo?: string
  birthday?: string
  entryTime?: string
  /** File id of the portrait. */
  photo?: string
  /** "true" for people outside the group. */
  isNonKo?: string
  /** What the user typed at sign-in; serves signing in again silently. */
  __account?: string
  __password?: string
  [field: string]: unknown
}

export interface OpenCloseTime {
  openTime: string
  bizCloseTime: string
}

export type LoginMode = 'USUAL' | 'IAM'

/** Stands for the password of someone who came in by SMS code. */
export const smsMark = 'SMS-CODE'

/**
 * Replaces the whole record, so fields left out are gone. The lock goes on a copy: the caller's
 * object keeps the typed password.
 */
export function saveUser(user: UserRecord = {}) {
  const password = user.__password
  storage.set('$user', password ? { ...user, __password: vault.lock(password) } : user)
  console.log('cache key:$user information success')
}
/**
 * Nothing stored reads as an empty record. A password that `vault` doesn't recognise as locked
 * comes back as it was stored.
 */
export function readUser(): UserRecord {
  const user = storage.get<UserRecord>('$user') || {}
  const password = user.__password
  return password && vault.isLocked(password) ? { ...user, __password: vault.unlock(password) } : user
}
export function clearUser() {
  storage.remove('$user')
  console.log('clear user information success')
}

export function saveToken(token = '') {
  storage.set('$token', token)
  console.log('save key:$token information success')
}
export const readToken = () => storage.get<string>('$token')
export function clearToken() {
  storage.remove('$token')
  console.log('clear token information success')
}

export const saveLoginMode = (mode: LoginMode) => storage.set('$NVY_LOGIN', mode)
export const readLoginMode = (): LoginMode => storage.get<LoginMode>('$NVY_LOGIN') || 'USUAL'

const noHours: OpenCloseTime = { openTime: '', bizCloseTime: '' }
export const saveOpenCloseTime = (hours: OpenCloseTime = noHours) => storage.set('$open-close-time', hours)
/**
 * A fresh copy, so that a caller who changes the result leaves the shared default alone.
 */
export const readOpenCloseTime = (): OpenCloseTime => storage.get<OpenCloseTime>('$open-close-time') || { ...noHours }

/** What people call an account: the server adds where it belongs to. */
export const shortAccount = ({ account }: UserRecord) => (account ?? '').split('#')[0]!

/**
 * An empty record or an empty token, which the savers store when called without arguments, counts
 * as signed out.
 */
export const isSignedIn = () => Object.keys(readUser()).length > 0 && readToken() !== ''

/**
 * Compares with the text "true"; a boolean would not match. `$isSaas` overrides the record for
 * everyone.
 */
export const homeTabOf = (user: UserRecord) =>
  `pages/main-platform/tabBar/${user.isNonKo === 'true' || appConfig.$isSaas ? 'noko' : 'main'}`
