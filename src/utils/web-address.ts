/** An http or https address in full, or nothing. (`URL.canParse` is missing on phones of a few years ago.) */
export function webAddress(text: string, base?: string): URL | undefined {
  try {
    const url = new URL(text, base)
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}
