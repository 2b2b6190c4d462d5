import type { Model } from '@/utils/fields'
import type { MediaItem } from '@/utils/files'
import { chooseSeveral } from './people'

/** A field's files as the record keeps them. */
export const filesText = (files: MediaItem[]) => (files.length ? JSON.stringify(files) : '')

export const severalField = <Key extends 'checkUser' | 'copyUser'>(key: Key, label: string, required = false) => ({
  key, textKey: `${key}Name` as const, label, required, kind: 'ask' as const,
  ask: (model: Model) => chooseSeveral(key, label, model),
})
