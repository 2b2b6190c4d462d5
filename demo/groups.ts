import type { Account } from './people.ts'

/** Who belongs to the groups by which the task area tells what people may do, by account. */
const groups: Record<string, string[] | undefined> = { RWXT_HXBZCY: ['admin', 'worker'], RWXT_RLG: ['worker'] }

export const isInGroup = ({ account }: Account, group: string) => groups[group]?.includes(account) ?? false
