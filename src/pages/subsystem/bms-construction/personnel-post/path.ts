import type { UserPosition } from '@/api/service/position'

/** A level that the user has passed. */
export interface Crumb {
  id: string
  name: string
  to: string
}
export const top: Crumb = { id: '', name: '-', to: '' }

/**
 * The levels that lead to a post: its path names them between the group and the post, its record has their ids. A name
 * that no level of the record bears is left out; a department may be called like its unit.
 */
export function pathOf(entry: UserPosition): Crumb[] {
  const record = entry as unknown as Record<string, string | undefined>
  const levels = Object.keys(record).filter(key => key.endsWith('Name')).map(key => key.replace('Name', ''))
    .filter(key => record[key])
  const crumbs = (entry.fullPath ?? '').split('-').slice(1, -1).flatMap(part => {
    const at = levels.findIndex(level => record[`${level}Name`] === part)
    const [key] = at < 0 ? [] : levels.splice(at, 1)
    return key ? [{ id: record[key]!, name: part, to: '' }] : []
  })
  return [top, ...crumbs]
}
