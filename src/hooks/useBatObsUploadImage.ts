import { reactive } from 'vue'
import { storePhoto } from '@/api/upload'
import type { MediaItem } from '@/utils/files'

/** What tells its photos: an `<image-upload-basic>`, or the page's own record of one. */
interface PhotoList {
  getValue: () => MediaItem[]
}
type BatchPhoto = MediaItem & { refKey: string }

/**
 * Stores the new photos of several lists side by side. Each is registered under one of the keys, by which its
 * photos are told apart afterwards. The lists keep what they hold: a run that failed can be started again.
 */
export function useBatObsUploadImage(keys: string[]) {
  const lists = new Map<string, PhotoList>()
  /** Counts the runs: a late photo of a former one changes nothing. */
  let run = 0
  const batch = reactive({
    /** Photos stored, of `total`. */
    percentage: 0,
    total: 0,
    uploading: false,
    /** The photos of the run, each replaced by its stored form as it arrives. */
    listImage: [] as BatchPhoto[],
    setRef(list: unknown, key: string) {
      if (list) lists.set(key, list as PhotoList)
      else lists.delete(key)
    },
    getAllImage: () => (batch.listImage = keys.flatMap(refKey =>
      (lists.get(refKey)?.getValue() ?? []).filter(({ path }) => path).map(photo => ({ ...photo, refKey })))),
    /** Never rejects. */
    async startUpload(): Promise<{ success: boolean }> {
      if (batch.uploading) return { success: false }
      const mine = ++run
      const photos = batch.getAllImage()
      Object.assign(batch, { percentage: 0, total: photos.length, uploading: photos.length > 0 })
      try {
        await Promise.all(photos.map(async (photo, index) => {
          const stored = await storePhoto(photo.path!)
          if (mine !== run) return
          batch.listImage[index] = { ...photo, ...stored, path: undefined, status: 'success' }
          batch.percentage++
        }))
        return { success: true }
      } catch {
        return { success: false }
      } finally {
        batch.uploading = false
      }
    },
  })
  return batch
}
