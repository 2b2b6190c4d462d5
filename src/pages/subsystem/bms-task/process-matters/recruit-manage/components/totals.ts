/** The rows, and below them the sums of all their counts; without rows there is nothing to add up. */
export function withTotals<Row extends object>(rows: Row[], total: Row): Row[] {
  const sums: Record<string, number> = {}
  for (const row of rows) {
    for (const [key, value] of Object.entries(row)) {
      if (!(key in total) && typeof value === 'number') sums[key] = (sums[key] ?? 0) + value
    }
  }
  return [...rows, { ...sums, ...total }]
}
