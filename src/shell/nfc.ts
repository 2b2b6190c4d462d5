import { CapacitorNfc } from '@capgo/capacitor-nfc'
import type { phone } from '@/runtime'

/** The four kinds of tags, with their messages read as well. */
const allTags = 15

export const nfc: typeof phone.nfc = {
  async listen(onTag) {
    const { status } = await CapacitorNfc.getStatus()
    if (status !== 'NFC_OK') throw new Error(status)
    // A tag that nobody listened for is told to whoever listens next: it is not the one that he holds there.
    let isScanning = false
    const listener = await CapacitorNfc.addListener('nfcEvent', ({ tag }) => isScanning && onTag({
      id: Uint8Array.from(tag.id ?? []),
      records: tag.ndefMessage?.map(({ tnf, type, payload }) => ({
        format: tnf, type: String.fromCharCode(...type), payload: Uint8Array.from(payload),
      })),
    }))
    const end = () => {
      void listener.remove()
      CapacitorNfc.stopScanning().catch((reason: unknown) => console.info('NFC:', String(reason)))
    }
    try {
      await CapacitorNfc.startScanning({ androidReaderModeFlags: allTags })
      isScanning = true
    } catch (reason) {
      end()
      throw reason
    }
    return end
  },
}
