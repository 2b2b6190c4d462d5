import { send } from './submit'

/** A record, called by its name, also where the server answers for a deleted one with nothing, or with an empty one. */
export const existing = <Found extends object>(record: Promise<Found | null | undefined>, name: string) =>
  send(() => record as Promise<Found>, found => Object.keys(found ?? {}).length > 0 || `该${name}不存在或已被删除`)
