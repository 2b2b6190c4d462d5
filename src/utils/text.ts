/** What the user typed or pasted, without the spaces that came along. */
export const withoutSpace = (text: string) => text.replace(/\s/g, '')

export const isMobileNumber = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** A count on an icon: nothing for 0, and no more than two digits. */
export const badgeText = (count: number) => (count > 99 ? '99+' : count > 0 ? String(count) : '')

/** What somebody typed, to stand between markup. */
export const escapeMarkup = (text: string) => text.replace(/[&<>"']/g, char => `&#${char.charCodeAt(0)};`)
