/** An http or https address in full, or nothing. (`URL.canParse` is missing on phones of a few years ago.) */
export function webAddress(text: string, base?: string): URL | undefined {
  try {
    const url = new URL(text, base)
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}

/** What people write as an address: a path belongs to the server, and https goes without saying. */
export const writtenAddress = (text: string, server: string) =>
  // A number behind a colon is a port, but for these.
  /^\/(?!\/)/.test(text) || /^(tel:|mailto:|[a-z][a-z\d+.-]*:(?!\d))/i.test(text)
    ? webAddress(text, server)
    : webAddress(`https://${text.replace(/^\/\//, '')}`)
