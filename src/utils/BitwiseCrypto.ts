import { passwordKey } from '@/settings'

const alphabet = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'
const letters = alphabet.slice(0, 62)

const stringToBytes = (text: string) => Array.from({ length: text.length }, (_, at) => text.charCodeAt(at))
const bytesToString = (codes: number[]) => codes.map(code => String.fromCharCode(code)).join('')

/** The scrambled form has one byte for a character. */
export const hasByteForm = (text: string) => stringToBytes(text).every(code => code < 256)

function combine(codes: number[], key = '') {
  const keyCodes = stringToBytes(key || passwordKey)
  return codes.map((code, at) => code ^ keyCodes[at % keyCodes.length]!)
}

function manualBase64Encode(codes: number[]) {
  let text = ''
  for (let at = 0; at < codes.length; at += 3) {
    const [first, second, third] = codes.slice(at, at + 3) as [number, number?, number?]
    const group = (first << 16) | ((second ?? 0) << 8) | (third ?? 0)
    text += alphabet[group >> 18]! + alphabet[(group >> 12) & 63]!
    text += (second === undefined ? '=' : alphabet[(group >> 6) & 63]!)
      + (third === undefined ? '=' : alphabet[group & 63]!)
  }
  return text
}

function manualBase64Decode(text: string) {
  const codes: number[] = []
  const signs = text.replaceAll('=', '')
  for (let at = 0; at < signs.length; at += 4) {
    const [first = 0, second = 0, third = -1, fourth = -1] = [...signs.slice(at, at + 4)]
      .map(sign => alphabet.indexOf(sign))
    codes.push(((first << 2) | (second >> 4)) & 255)
    if (third >= 0) codes.push(((second << 4) | (third >> 2)) & 255)
    if (fourth >= 0) codes.push(((third << 6) | fourth) & 255)
  }
  return codes
}

const bytesToBase64 = (codes: number[]) =>
  (typeof btoa === 'function' ? btoa(bytesToString(codes)) : manualBase64Encode(codes))
const base64ToBytes = (text: string) =>
  (typeof atob === 'function' ? stringToBytes(atob(text)) : manualBase64Decode(text))

function encrypt(text: string, key?: string) {
  if (!hasByteForm(text)) throw new RangeError('The text has characters without a byte form')
  return bytesToBase64(combine(stringToBytes(text), key))
}

function decrypt(text: string, key?: string) {
  try {
    return bytesToString(combine(base64ToBytes(text), key))
  } catch (error) {
    console.error('解密失败:', error)
    return ''
  }
}

function generateRandomKey(length = 16) {
  // Only numbers below a multiple of 62 give every character the same chance.
  const draw = (): number => {
    const [number] = crypto.getRandomValues(new Uint8Array(1))
    return number! < 248 ? number! % 62 : draw()
  }
  return Array.from({ length }, () => letters[draw()]).join('')
}

/** Whether a text comes back unchanged. */
function test(text: string, key?: string) {
  try {
    return decrypt(encrypt(text, key), key) === text
  } catch {
    return false
  }
}

/** The reversible form in which a new password travels; the server holds the same key. No protection of its own. */
export const BitwiseCrypto = {
  encrypt, decrypt, stringToBytes, bytesToString, bytesToBase64, base64ToBytes, manualBase64Encode, manualBase64Decode,
  generateRandomKey, test,
}
