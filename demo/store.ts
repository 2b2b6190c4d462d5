const resets: (() => void)[] = []

/** Open once the rows of its first day are there: what happens from then on is news to people. */
export const world = { isOpen: false }

/** Puts the whole stand-in back end back to its first day. */
export function resetDemo() {
  world.isOpen = false
  resets.forEach(reset => reset())
  world.isOpen = true
}

let lastId = 0
/** Ids are texts of 19 digits, longer than a number can hold. */
export const newId = () => String(1_700_000_000_000_000_000n + BigInt(++lastId) * 7919n)

/** Rows kept in memory: an array that `resetDemo` fills anew. */
export function table<Row>(seed: () => Row[]): Row[] {
  const rows = seed()
  resets.push(() => void rows.splice(0, rows.length, ...seed()))
  return rows
}

/** One value kept in memory, under `value`. */
export function cell<T>(seed: () => T): { value: T } {
  const holder = { value: seed() }
  resets.push(() => void (holder.value = seed()))
  return holder
}

/** Fills tables of other files, now and after each reset. */
export function seeding(seed: () => void) {
  seed()
  resets.push(seed)
}

export const pageOf = <Row>(rows: Row[], page: number | string, size: number | string = 10) =>
  rows.slice((Number(page) - 1) * Number(size), Number(page) * Number(size))
