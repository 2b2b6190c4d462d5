import { afterEach, describe, expect, test, vi } from 'vitest'
import { BitwiseCrypto, hasByteForm } from './BitwiseCrypto'

vi.mock('@/settings', () => ({ passwordKey: 'KEYABC' }))
afterEach(() => void vi.unstubAllGlobals())

const { encrypt, decrypt, manualBase64Decode, manualBase64Encode } = BitwiseCrypto
const printable = String.fromCharCode(...Array.from({ length: 95 }, (_, at) => at + 32))

test.each([
  ['', undefined, ''],
  ['a', undefined, 'Kg=='],
  ['ab', undefined, 'Kic='],
  ['Norvane123', undefined, 'BSorNyMtLnRrcg=='],
  ['Norvane123', '', 'BSorNyMtLnRrcg=='],
  ['Norvane123', 'Z', 'FDUoLDs0P2toaQ=='],
  ['ab', 'ABCDEFGH', 'ICA='],
])('"%s" with the key %s is %s', (text, key, scrambled) => {
  expect(encrypt(text, key)).toBe(scrambled)
  expect(decrypt(scrambled, key)).toBe(text)
})

test('every printable text comes back; what has no byte form is refused, not garbled', () => {
  expect(BitwiseCrypto.test(printable)).toBe(true)
  expect([hasByteForm('é'), hasByteForm('密')]).toEqual([true, false])
  expect(() => encrypt('密码Abc123')).toThrow(RangeError)
  expect(BitwiseCrypto.test('密码Abc123')).toBe(false)
})

test('input that is not Base64 reads as empty', () => {
  const log = vi.spyOn(console, 'error').mockReturnValue()
  expect(decrypt('!')).toBe('')
  expect(log.mock.calls[0]![0]).toBe('解密失败:')
})

describe('without the platform’s Base64', () => {
  test.each([0, 1, 2, 3, 4, 256])('%i bytes', length => {
    const bytes = Array.from({ length }, (_, at) => 255 - at)
    expect(manualBase64Encode(bytes)).toBe(Buffer.from(bytes).toString('base64'))
    expect(manualBase64Decode(manualBase64Encode(bytes))).toEqual(bytes)
  })
  test('the result is the same', () => {
    const expected = encrypt(printable)
    vi.stubGlobal('btoa', undefined)
    vi.stubGlobal('atob', undefined)
    expect(encrypt(printable)).toBe(expected)
    expect(decrypt(expected)).toBe(printable)
  })
})

test('random keys have the wanted length and only letters and digits', () => {
  expect(BitwiseCrypto.generateRandomKey()).toMatch(/^[A-Za-z0-9]{16}$/)
  expect(BitwiseCrypto.generateRandomKey(6)).toHaveLength(6)
})
