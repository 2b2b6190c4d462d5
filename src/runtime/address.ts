/** Values a page may be opened with. Absent ones (undefined, null) do not travel. */
export type QueryInput = Record<string, string | number | boolean | null | undefined>
export type PageQuery = Record<string, string | undefined>

export interface Address {
  route: string
  query: PageQuery
}

const decode = (text: string) => {
  try {
    return decodeURIComponent(text)
  } catch {
    return text // written by hand somewhere, as in "100%"
  }
}

/** Splits at the first "?", then "&", then the first "=": values may hold further "=" and "?". */
export function readAddress(text: string): Address {
  const at = text.indexOf('?')
  const route = (at < 0 ? text : text.slice(0, at)).replace(/^[#/]+/, '')
  const query: PageQuery = {}
  for (const pair of at < 0 ? [] : text.slice(at + 1).split('&')) {
    if (!pair) continue
    const equals = pair.indexOf('=')
    query[decode(equals < 0 ? pair : pair.slice(0, equals))] = equals < 0 ? '' : decode(pair.slice(equals + 1))
  }
  return { route, query }
}

export function writeAddress({ route, query }: Address): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value!)}`)
  return `/${route}${pairs.length ? `?${pairs.join('&')}` : ''}`
}

/** The page that `to` means when a page at `from` names it: "./x" and "../x" are relative to its folder. */
export function resolveRoute(to: string, from = ''): string {
  if (!to.startsWith('.')) return to.replace(/^\/+/, '')
  const parts = from.split('/').slice(0, -1)
  for (const part of to.split('/')) {
    if (part === '..') parts.pop()
    else if (part !== '.') parts.push(part)
  }
  return parts.join('/')
}

export function toQuery(input: QueryInput): PageQuery {
  const present = Object.entries(input).filter(([, value]) => value !== undefined && value !== null)
  return Object.fromEntries(present.map(([name, value]) => [name, String(value)]))
}

/** The ways in: who is signed in has no use for a stored link to them. */
export const isWayIn = (route: string) => /^pages\/main-platform\/(init|login)\//.test(route)
/** These act at once on what their query says, which is nothing for a link from outside. */
const closedToLinks = /^pages\/(plus|main-platform\/module\/(permission|webview))\//
export const isOpenToLinks = (route: string) => !isWayIn(route) && !closedToLinks.test(route)

/** The page that a link names, if links may lead there. One with steps up could reach what is closed to them. */
export function linkedPage(hash: string): Address | undefined {
  const address = readAddress(hash)
  return address.route && !address.route.includes('.') && isOpenToLinks(address.route) ? address : undefined
}
