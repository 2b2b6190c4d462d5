const channels = (colour: string) => {
  const digits = colour.replace('#', '')
  const wide = digits.length === 3 ? [...digits].map(digit => digit + digit).join('') : digits
  return [0, 2, 4].map(at => parseInt(wide.slice(at, at + 2), 16))
}
const linear = (value: number) =>
  (value / 255 <= 0.04045 ? value / 255 / 12.92 : ((value / 255 + 0.055) / 1.055) ** 2.4)
const luminance = ([red = 0, green = 0, blue = 0]: number[]) =>
  0.2126 * linear(red) + 0.7152 * linear(green) + 0.0722 * linear(blue)

/** The least contrast at which small writing is easy to read. */
const least = 4.5

/** A colour (#rrggbb) as it is, or as much darker as it takes for white writing on it, or itself on white. */
export function legible(colour: string): string {
  let shown = channels(colour)
  if (shown.some(Number.isNaN)) return colour
  while (1.05 / (luminance(shown) + 0.05) < least) shown = shown.map(value => value * 0.96)
  return `#${shown.map(value => Math.round(value).toString(16).padStart(2, '0')).join('')}`
}
