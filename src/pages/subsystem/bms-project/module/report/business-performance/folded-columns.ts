import { storage } from '@/runtime'

/** The columns that a user has folded away, by the kind of table; some tables share a kind. */
const keyOf = (userId: string) => `reportColumns-${userId}`
type Folded = Record<string, string[] | undefined>
const all = (userId: string) => storage.get<Folded>(keyOf(userId)) || {}

export const readCollapsedColumns = (kind: string, userId: string) => all(userId)[kind] ?? []
export const saveCollapsedColumns = (kind: string, userId: string, columns: string[]) =>
  storage.set(keyOf(userId), { ...all(userId), [kind]: columns })
