import type { Tag, TagRecord } from '@/runtime'

export interface TagText {
  language: string
  text: string
}

/** What a tag says, as pages receive it. */
export interface TagReading {
  /** The id as lower-case hexadecimal. */
  bindCode: string
  /** The id as one decimal number of at least ten digits. */
  nfcId: string
  textContent: (TagText | string)[]
}

/** Prefixes of the NFC Forum's URI records by their code, from 1. */
const addressPrefixes = [
  'http://www.', 'https://www.', 'http://', 'https://', 'tel:', 'mailto:', 'ftp://anonymous:anonymous@', 'ftp://ftp.',
  'ftps://',
  'sftp://', 'smb://', 'nfs://', 'ftp://', 'dav://', 'news:', 'telnet://', 'imap:', 'rtsp://', 'urn:', 'pop:', 'sip:',
  'sips:',
  'tftp:', 'btspp://', 'btl2cap://', 'btgoep://', 'tcpobex://', 'irdaobex://', 'file://', 'urn:epc:id:', 'urn:epc:tag:',
  'urn:epc:pat:', 'urn:epc:raw:', 'urn:epc:', 'urn:nfc:',
]

const decode = (bytes: Uint8Array, encoding = 'utf-8') => new TextDecoder(encoding).decode(bytes)

function readText(payload: Uint8Array): TagText | undefined {
  const head = payload[0] ?? 0
  const languageLength = head & 0x3f
  if (payload.length < 2 || payload.length < languageLength + 1) return
  const body = payload.subarray(1 + languageLength)
  // Without a byte order mark, such text has its high bytes first.
  const isLittleEndian = body[0] === 0xff && body[1] === 0xfe
  const encoding = head & 0x80 ? (isLittleEndian ? 'utf-16le' : 'utf-16be') : 'utf-8'
  return { language: decode(payload.subarray(1, 1 + languageLength)), text: decode(body, encoding) }
}

function readRecord({ format, type, payload }: TagRecord): TagText | string | undefined {
  if (format === 1 && type === 'T') return readText(payload)
  if (format === 1 && type === 'U') return (addressPrefixes[payload[0]! - 1] ?? '') + decode(payload.subarray(1))
    || undefined
  if (format === 4) return decode(payload) || undefined
}

export function readTag({ id, records }: Tag): TagReading {
  if (!records) console.log('不支持NDEF格式')
  const bindCode = [...id].map(byte => byte.toString(16).padStart(2, '0')).join('')
  return {
    bindCode,
    nfcId: bindCode && BigInt(`0x${bindCode}`).toString().padStart(10, '0'),
    textContent: (records ?? []).map(readRecord).filter(item => item !== undefined),
  }
}
