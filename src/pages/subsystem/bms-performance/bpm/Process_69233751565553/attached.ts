import { type FileAction, openFile } from '@/hooks/openFile'
import { openMedia } from '@/hooks/openMedia'
import type { SizedFile } from '@/api/service/accident'
import { type MediaItem, parseFileRefs, previewImageUrl } from '@/utils/files'

/** A file of an accident with the address where it is fetched; one of no kind is a document. */
export interface Attached extends MediaItem {
  fileName: string
  /** In place of its name. */
  caption?: string
}

const kinds = {
  image: ['jpg', 'png', 'bmp', 'jpeg', 'gif'], video: ['avi', 'mpg', 'mpeg', 'mov', 'mp4'],
} as const
export function kindOf(fileName = ''): 'image' | 'video' | undefined {
  const extension = fileName.split('.').at(-1)!.toLowerCase()
  return (['image', 'video'] as const).find(kind => (kinds[kind] as readonly string[]).includes(extension))
}

export const attachedFrom = (list: unknown, addressOf = previewImageUrl, caption?: string): Attached[] =>
  (parseFileRefs(list) as SizedFile[]).map(file =>
    ({ ...file, url: addressOf(file.fileId), fileType: kindOf(file.fileName), caption }))

/** Pictures and videos are shown; `others` is what happens to everything else. */
export function openAttached(files: Attached[], index = 0, others: FileAction = 'download') {
  const { fileType, url, fileName } = files[index]!
  if (!fileType) return openFile({ path: url, fileName }, [others])
  const shown = files.filter(file => file.fileType)
  return openMedia(shown, shown.indexOf(files[index]!))
}
