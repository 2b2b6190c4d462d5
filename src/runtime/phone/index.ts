import { system } from './system'

export type { SystemInfo } from './system'

/** What only a phone can do; a browser does it as far as it can. */
export const phone = { system }
