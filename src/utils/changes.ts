const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/**
 * For a record that is sent back whole, though others may have changed it since it was loaded: as it is `now`, with
 * what this user has changed. `together`: keys of which one means nothing without the others, as a plaza and its city.
 */
export function withChanges<T extends object>(now: T, before: T, after: T, together: (keyof T)[][] = []): T {
  const keys = [...new Set([...Object.keys(before), ...Object.keys(after)])] as (keyof T)[]
  const changed = new Set(keys.filter(key => !isSame(before[key], after[key])))
  for (const group of together) if (group.some(key => changed.has(key))) group.forEach(key => changed.add(key))
  return { ...now, ...Object.fromEntries([...changed].map(key => [key, after[key]])) }
}

/** The same for a list: what he has taken out is gone, what he has changed or added is there, and the rest as it is. */
export function rowsWithChanges<Row>(now: Row[], before: Row[], after: Row[], idOf: (row: Row) => unknown): Row[] {
  const find = (rows: Row[], row: Row) => rows.find(one => idOf(one) !== undefined && idOf(one) === idOf(row))
  const kept = now.filter(row => !find(before, row) || find(after, row))
  const changed = after.filter(row => !isSame(row, find(before, row)))
  // A former try may have added them, though its answer got lost.
  const isThere = (row: Row) =>
    find(kept, row) ?? kept.find(one => isSame({ ...one, ...row }, one) && !find(before, one))
  return [...kept.map(row => find(changed, row) ?? row), ...changed.filter(row => !isThere(row))]
}
