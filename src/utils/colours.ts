const channels = (colour: string) => {
  if (colour.startsWith('rgb')) {
    const [red = NaN, green = NaN, blue = NaN, alpha = 1] = (colour.match(/[\d.]+/g) ?? []).map(Number)
    // As it looks on white.
    return [red, green, blue].map(value => 255 - (255 - value) * alpha)
  }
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
/** The ground on which black and white can be read equally well. */
const middle = 0.229

const written = (colour: number[]) => `#${colour.map(value => Math.round(value).toString(16).padStart(2, '0')).join('')}`

/**
 * A colour (#rrggbb or rgba) as it is, or as much darker as it takes for white writing on it, or itself on white or
 * another light ground; lighter on a dark one.
 */
export function legible(colour = '', ground = '#ffffff'): string {
  let shown = channels(colour)
  if (shown.some(Number.isNaN)) return colour
  const around = luminance(channels(ground)) + 0.05
  if (around < middle) {
    while ((luminance(shown) + 0.05) / around < least) shown = shown.map(value => value + (255 - value) * 0.05)
    return written(shown)
  }
  // The strongest channel gives way last: a darker orange is no brown.
  const strongest = shown.indexOf(Math.max(...shown))
  while (around / (luminance(shown) + 0.05) < least)
    shown = shown.map((value, at) => value * (at === strongest ? 0.98 : 0.95))
  return written(shown)
}

/** Dark writing of a colour on a pale ground of the same. */
export function quiet(colour: string): { color: string; background: string } {
  const own = channels(colour)
  const background = own.some(Number.isNaN) ? '#f0f2f5' : written(own.map(value => 255 - (255 - value) * 0.12))
  return { color: legible(colour, background), background }
}
