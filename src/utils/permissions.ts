import { shallowRef } from 'vue'
import { storage } from '@/runtime'
import { parseJsonList } from './json'

type Code = string | number
/** One permission code, or several of which any will do; none is open to everybody. */
export type Right = Code | Code[] | null

const key = 'COMMON_AUTH'
/** What the codes decide on the screen is worked out again when others arrive. */
const arrivals = shallowRef(0)

export function saveMenuAuth(codes: Code[]) {
  storage.set(key, codes)
  arrivals.value++
}

/** False until the codes of this user have arrived for the first time. */
export const isMenuAuthKnown = () => arrivals.value >= 0 && storage.get(key) !== ''

export function hasMenuAuth(right: Right = ''): boolean {
  const wanted = [right ?? ''].flat().map(String)
  const held = arrivals.value >= 0 ? parseJsonList<Code>(storage.get(key)).map(String) : []
  return !wanted.length || wanted.some(code => !code || held.includes(code))
}

/** The tabs, tiles or buttons that the user may have. */
export const grantedTabs = <Entry extends { right?: Right }>(entries: Entry[]) =>
  entries.filter(({ right }) => hasMenuAuth(right))
