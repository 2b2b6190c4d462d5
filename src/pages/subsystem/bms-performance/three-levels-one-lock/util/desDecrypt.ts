import CryptoJS from 'crypto-js/core'
import 'crypto-js/tripledes' // brings DES
import { phoneNumberCipher } from '@/settings'

/** A telephone number that the server sends enciphered; one that cannot be opened stays as it is. */
export function desDecrypt(text: string, iv = phoneNumberCipher.iv, key = phoneNumberCipher.key): string {
  if (!text) return ''
  try {
    const opened = CryptoJS.DES.decrypt(text, CryptoJS.enc.Utf8.parse(key), { iv: CryptoJS.enc.Hex.parse(iv) })
    if (opened.sigBytes <= 0) throw new Error('No such cipher text')
    return opened.toString(CryptoJS.enc.Utf8)
  } catch (error) {
    console.error('A telephone number could not be opened', error)
    return text
  }
}
