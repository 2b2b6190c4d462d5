/** A list that a record keeps as a list or as JSON text of one; never fails. */
export function parseJsonList<T = unknown>(value: unknown): T[] {
  if (Array.isArray(value)) return value as T[]
  try {
    const parsed: unknown = JSON.parse(value as string)
    if (Array.isArray(parsed)) return parsed as T[]
    return parsed ? [parsed as T] : []
  } catch {
    return []
  }
}
