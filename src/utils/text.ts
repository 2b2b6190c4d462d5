import { isEmptyValue } from './fields'

/** What the user typed or pasted, without the spaces that came along. */
export const withoutSpace = (text: string) => text.replace(/\s/g, '')

export const isMobileNumber = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** Whether a name holds what was searched for, in letters of either case unless `exact`; without a search each does. */
export function contains(text: unknown, wanted: string, exact = false) {
  const folded = (letters: string) => (exact ? letters : letters.toLowerCase())
  return folded(String(text ?? '')).includes(folded(wanted.trim()))
}

/** Those parts of a title that are there. */
export const joined = (parts: unknown[], separator = '') => parts.filter(part => !isEmptyValue(part)).join(separator)

/** How many of all are done, with a dash for what a record lacks. */
export const doneText = (done: unknown, all: unknown) =>
  [done, all].map(count => (isEmptyValue(count) ? '-' : String(count))).join('/')

/** How the code of a point stands before its name, or with "()" the number of a person behind his; '' for none. */
export const bracketed = (code: unknown, [open, close] = '[]') =>
  (isEmptyValue(code) ? '' : `${open}${String(code)}${close}`)

/** Services write codes as texts or as numbers; the app compares texts. */
export const codeText = (code: unknown) => String(code ?? '')

/** A count on an icon: nothing for 0, and no more than two digits. */
export const badgeText = (count: number) => (count > 99 ? '99+' : count > 0 ? String(count) : '')

/** What somebody typed, to stand between markup. */
export const escapeMarkup = (text: string) => text.replace(/[&<>"']/g, char => `&#${char.charCodeAt(0)};`)

/** What stands in the disc of a user without a portrait. */
export const avatarText = (name = '') => (name.length > 3 ? name.slice(0, 2) : name.length === 3 ? name.slice(1) : name)
