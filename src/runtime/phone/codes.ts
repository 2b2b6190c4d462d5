import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import reader from 'zxing-wasm/reader/zxing_reader.wasm?url'
import type { CodeFormat } from './camera'

// The reader comes with the app, never from elsewhere.
prepareZXingModule({ overrides: { locateFile: () => reader } })

/** Reads the first code of these formats in a picture. */
export function codeReader(formats: CodeFormat[]) {
  const detector = new BarcodeDetector({ formats })
  return async (picture: ImageBitmapSource) => (await detector.detect(picture))[0]?.rawValue
}
