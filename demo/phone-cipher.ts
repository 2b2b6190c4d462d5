/*
 * Encrypts telephone numbers with DES, taking the key as UTF-8 text and the IV as hex from the
 * environment.
 */
import CryptoJS from 'crypto-js/core'
import 'crypto-js/tripledes'

const env = import.meta.env as unknown as Record<string, string>

/** Telephone numbers leave the server like this. */
export const encipher = (number: string) =>
  CryptoJS.DES.encrypt(number, CryptoJS.enc.Utf8.parse(env.VITE_PHONE_NUMBER_KEY!), {
    iv: CryptoJS.enc.Hex.parse(env.VITE_PHONE_NUMBER_IV!),
  }).toString()
