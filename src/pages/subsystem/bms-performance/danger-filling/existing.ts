import { send } from '@/hooks/submit'

/** A danger, also where the server answers for a deleted one with nothing, or with an empty record. */
export const existing = <Danger extends object>(danger: Promise<Danger | undefined>) =>
  send(() => danger as Promise<Danger>, found => Object.keys(found ?? {}).length > 0 || '该隐患不存在或已被删除')
