import type { MediaItem } from '@/utils/files'

/** Uploaded files as records of this area keep them: nothing of the phone that they came from. */
export const uploadedText = (files: MediaItem[]) =>
  JSON.stringify(files.map(({ name, extname, fileType, url, fileId, fileName }) =>
    ({ name, extname, fileType, url, fileId, fileName })))
