/** One record of a tag's message, as the NFC Forum lays it out. */
export interface TagRecord {
  /** Type name format: 1 well-known, 4 external. */
  format: number
  type: string
  payload: Uint8Array
}

export interface Tag {
  id: Uint8Array
  /** Absent on tags that hold no message. */
  records?: TagRecord[]
}

interface WebTag extends Event {
  serialNumber: string
  message: { records: { recordType: string; data?: DataView; lang?: string; encoding?: string }[] }
}
type WebReader = EventTarget & { scan: (options: { signal: AbortSignal }) => Promise<void> }

const bytesOf = (data?: DataView) => (data ? [...new Uint8Array(data.buffer, data.byteOffset, data.byteLength)] : [])

/** The browser has taken a record's head off; here it gets it back. */
function recordOf({ recordType, data, lang = '', encoding }: WebTag['message']['records'][number]): TagRecord {
  if (recordType === 'text') {
    const language = [...new TextEncoder().encode(lang)]
    return {
      format: 1, type: 'T',
      payload: new Uint8Array([
        language.length | (encoding?.startsWith('utf-16') ? 0x80 : 0), ...language, ...bytesOf(data),
      ]),
    }
  }
  if (recordType === 'url') return { format: 1, type: 'U', payload: new Uint8Array([0, ...bytesOf(data)]) }
  return { format: recordType.includes(':') ? 4 : 2, type: recordType, payload: new Uint8Array(bytesOf(data)) }
}

export const nfc = {
  /** Listens for tags until the returned function is called; fails without NFC or when it is switched off. */
  async listen(onTag: (tag: Tag) => void): Promise<() => void> {
    const Reader = (window as { NDEFReader?: new () => WebReader }).NDEFReader
    if (!Reader) throw new Error('No NFC')
    const reader = new Reader()
    const end = new AbortController()
    reader.addEventListener('reading', event => {
      const { serialNumber, message } = event as WebTag
      const id = serialNumber ? serialNumber.split(':').map(byte => parseInt(byte, 16)) : []
      onTag({ id: new Uint8Array(id), records: message.records.map(recordOf) })
    }, { signal: end.signal })
    await reader.scan({ signal: end.signal })
    return () => end.abort()
  },
}
