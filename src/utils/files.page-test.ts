import { expect, test } from 'vitest'
import { formatFileSize } from './files'

test.each([
  [0, '0B'], [102, '102B'], [102.4, '0.10KB'], [500, '0.49KB'], [1024, '1KB'], [1536, '1.50KB'], [1_048_576, '1MB'],
  [1_073_741_824, '1GB'],
])('%d bytes are %s', (bytes, text) => expect(formatFileSize(bytes)).toBe(text))
