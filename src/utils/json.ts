/** A record's `null` becomes undefined, which defaults know. Its key stays, and a list keeps its gaps. */
function settle(value: unknown) {
  if (typeof value !== 'object' || value === null) return
  if (Array.isArray(value)) return value.forEach(settle)
  const record = value as Record<string, unknown>
  for (const key of Object.keys(record)) {
    if (record[key] === null) record[key] = undefined
    else settle(record[key])
  }
}

/** Reads what a server has written, as a reply or as a text within one. */
export function parseJson(text: string): unknown {
  const value: unknown = JSON.parse(text)
  settle(value)
  return value
}

/** A list that a record keeps as a list or as JSON text of one; never fails. */
export function parseJsonList<T = unknown>(value: unknown): T[] {
  if (Array.isArray(value)) return value as T[]
  try {
    const parsed: unknown = parseJson(value as string)
    if (Array.isArray(parsed)) return parsed as T[]
    return parsed ? [parsed as T] : []
  } catch {
    return []
  }
}
