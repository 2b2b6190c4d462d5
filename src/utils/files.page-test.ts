/*
 * Pins the edges where sizes change unit, ids differ from addresses and titles differ from file
 * names: 102.4 bytes already read as KB.
 */
import { expect, test } from 'vitest'
import { fileUrl, formatFileSize, isNoPicture, publicFileUrl } from './files'

test.each([
  [0, '0B'], [102, '102B'], [102.4, '0.10KB'], [500, '0.49KB'], [1024, '1KB'], [1536, '1.50KB'], [1_048_576, '1MB'],
  [1_073_741_824, '1GB'],
])('%d bytes are %s', (bytes, text) => expect(formatFileSize(bytes)).toBe(text))

test('a file of the object store is shown by its own address', () => {
  const address = 'https://objects.example/train/portrait-1.jpg'
  expect([publicFileUrl(address), fileUrl(address)]).toEqual([address, address])
  // An id that merely begins with "http" lacks "://", so it still goes through the preview
  // service.
  expect(fileUrl('http-7')).toContain('previewPublicFile?fileId=http-7&')
})

test.each([
  ['现场.JPG', false], ['录像.mp4', true], ['录像.mkv', true], ['灭火器实操照片', false], ['J. 王(商户员工)', false], ['', false],
])('"%s" is a video: %s', (fileName, isFilm) => expect(isNoPicture({ fileName })).toBe(isFilm))
