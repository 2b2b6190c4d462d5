import { xchacha20poly1305 } from '@noble/ciphers/chacha.js'
import { bytesToUtf8, utf8ToBytes } from '@noble/ciphers/utils.js'

const mark = 'locked:'
let key = crypto.getRandomValues(new Uint8Array(32))

const toText = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))
const toBytes = (text: string) => Uint8Array.from(atob(text), char => char.charCodeAt(0))

const request = <T>(run: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    run.onsuccess = () => resolve(run.result)
    run.onerror = () => reject(run.error)
  })

interface WrappedKey {
  wrapper: CryptoKey
  iv: Uint8Array<ArrayBuffer>
  key: ArrayBuffer
}

/** A key store that hangs must not keep the app from starting. */
const longestWait = 3000

/**
 * Fetches the key that locks stored secrets. It lies wrapped by a key that the browser never hands out.
 * Where web cryptography is missing (plain http), secrets last as long as the app runs.
 */
export async function openVault() {
  const tooLong = new Promise<never>((_, reject) => setTimeout(reject, longestWait, new Error('No answer')))
  try {
    key = await Promise.race([keyStore.fetch(), tooLong])
  } catch (error) {
    console.info('Secrets are kept for this run only', error)
  }
}

async function fetchKey() {
  const opening = indexedDB.open('vault', 1)
  opening.onupgradeneeded = () => opening.result.createObjectStore('keys')
  const database = await request(opening)
  const keys = (mode: IDBTransactionMode) => database.transaction('keys', mode).objectStore('keys')
  const stored = (await request(keys('readonly').get('main'))) as WrappedKey | undefined
  if (stored) {
    const opened = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: stored.iv }, stored.wrapper, stored.key)
    return new Uint8Array(opened)
  }
  const wrapper = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt'])
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const wrapped = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, wrapper, key)
  await request(keys('readwrite').put({ wrapper, iv, key: wrapped } satisfies WrappedKey, 'main'))
  return key
}

/** Where the key lies; a native shell has a safer place. */
export const keyStore = { fetch: fetchKey as () => Promise<Uint8Array<ArrayBuffer>> }

export const vault = {
  isLocked: (text: string) => text.startsWith(mark),
  lock(text: string): string {
    const nonce = crypto.getRandomValues(new Uint8Array(24))
    return `${mark}${toText(nonce)}.${toText(xchacha20poly1305(key, nonce).encrypt(utf8ToBytes(text)))}`
  },
  /** The empty text when the key has gone since. */
  unlock(text: string): string {
    try {
      const [nonce, sealed] = text.slice(mark.length).split('.').map(toBytes)
      return bytesToUtf8(xchacha20poly1305(key, nonce).decrypt(sealed))
    } catch {
      return ''
    }
  },
}
