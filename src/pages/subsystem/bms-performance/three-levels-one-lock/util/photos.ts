import { fileUrl, type MediaItem, parseFileRefs } from '@/utils/files'

const watermark = 'x-image-process=image/watermark'

/** Several addresses in one text, joined by "&&" or, in older records, by commas. */
function splitLinks(text: string, mayBeMarked: boolean): string[] {
  const isMarked = mayBeMarked && text.includes(watermark) && text.includes('&&')
  if (isMarked || !text.includes(',http')) return text.split('&&')
  return text.split(',http').map((link, index) => (index ? `http${link}` : link))
}

/** The photos of a result: addresses, or else files of the file service. */
export const photosOf = (links: string | null | undefined, files: unknown, mayBeMarked = true): MediaItem[] =>
  links
    ? splitLinks(links, mayBeMarked).filter(Boolean).map(url => ({ url, type: 'fileUrl' }))
    : filesOf(files)

export const filesOf = (files: unknown): MediaItem[] =>
  parseFileRefs(files).map(file => ({ ...file, url: fileUrl(file.fileId), type: 'file' }))

/** Addresses of the file service change with the time, the file stays the same. */
export const isSamePhoto = (one: MediaItem, other: MediaItem) =>
  one.fileId || other.fileId ? one.fileId === other.fileId : (one.path ?? one.url) === (other.path ?? other.url)

/** Uploaded photos as reports keep them. */
export const fileEntries = (photos: MediaItem[]) =>
  photos.map(({ totalBytes, fileId, fileName }) => ({ size: totalBytes, fileId, fileName }))
