const seeds = new Map<string, number>()
/** A number that stands for a text. */
export function seedOf(text: string) {
  const known = seeds.get(text)
  if (known !== undefined) return known
  const seed = [...text].reduce((sum, char) => Math.imul(sum ^ char.charCodeAt(0), 16_777_619), 2_166_136_261)
  seeds.set(text, seed)
  return seed
}
/** From 0 to 1, the same for the same turn: an hour, a row's number. */
export function chance(seed: number, turn: number) {
  const mixed = Math.imul(seed ^ (turn * 2_654_435_761), 2_246_822_519)
  return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32
}
