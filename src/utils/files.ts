import { reactive } from 'vue'
import { serverOrigin } from '@/settings'
import { parseJsonList } from './json'

/** A stored file as records keep it, in JSON text of a list. */
export type FileRef = {
  fileId: string
  fileName: string
}

/** What the file service answers to an upload. */
export interface StoredFile extends FileRef {
  ext?: string
  /** From the photo's own data, when asked for. */
  shootTime?: string
  totalBytes?: number
  /** Name and id of who uploaded it. */
  createUser?: string
  createBy?: string
  createTime?: string
  updateTime?: string
}

/** One file of an upload field; stored files carry all that the service says of them. */
export interface MediaItem extends Partial<StoredFile> {
  name?: string
  url?: string
  extname?: string
  size?: number
  fileType?: 'image' | 'video'
  /** "error": not uploaded yet, the field offers another try. */
  status?: 'success' | 'error'
  /** Where the chosen file lies on the phone. */
  path?: string
  [detail: string]: unknown
}

const fileService = '/api/api-system/system/core/sysFile'
export const uploadAddress = `${serverOrigin}${fileService}/upload`

/** What lies in the object store is known by its address, which records keep in place of an id. */
const isAddress = (file: string) => /^https?:\/\//i.test(file)

/** Where a stored file is fetched. */
export const publicFileUrl = (fileId: string) =>
  (isAddress(fileId) ? fileId : `${serverOrigin}${fileService}/previewPublicFile?fileId=${encodeURIComponent(fileId)}`)
/** The same for pictures of records that are not public. */
export const previewImageUrl = (fileId: string) =>
  `${serverOrigin}${fileService}/previewImg?fileId=${encodeURIComponent(fileId)}`
/** The same with the time, which keeps a changed picture from being taken out of a cache. */
export const fileUrl = (fileId: string) =>
  (isAddress(fileId) ? fileId : `${publicFileUrl(fileId)}&time=${Date.now()}&isScale=false`)

/** Some records keep files without their names. */
export const parseFileRefs = (text: unknown) => parseJsonList<FileRef>(text)
  .filter(file => Boolean(file?.fileId)).map(file => ({ ...file, fileName: file.fileName ?? '' }))

/** Documents to open: some lie at an address of their own, without an id. */
export const parseDocuments = (text: unknown) =>
  parseJsonList<Partial<FileRef> & { path?: string }>(text).filter(file => file?.fileId || file?.path)

/** How records keep a list of files. */
export const toFileRefText = (files: MediaItem[]) =>
  JSON.stringify(files.filter(({ fileId }) => fileId).map(({ fileId, fileName }) => ({ fileId, fileName })))

/** The first picture of a record's icon or picture list, '' for none. */
export const firstPicture = (text: unknown) => {
  const [first] = parseFileRefs(text)
  return first ? fileUrl(first.fileId) : ''
}

const extensionOf = (name = '') => (name.includes('.') ? name.split('.').at(-1)!.toLowerCase() : '')
const videoExtensions = ['mp4', 'mov', 'm4v', 'webm', '3gp', 'avi']
/** Addresses without an ending that turned out to be films. */
const knownFilms = reactive(new Set<string>())
export const noteFilm = (url: string) => void knownFilms.add(url)
export const isVideo = ({ fileType, extname, fileName, name, url }: MediaItem) =>
  fileType === 'video' || knownFilms.has(url ?? '') || [
    extname, extensionOf(fileName), extensionOf(name), extensionOf(url?.split('?')[0]),
  ].some(extension => extension && videoExtensions.includes(extension.toLowerCase()))

const pictureExtensions = 'jpg jpeg png gif bmp tif pcx tga svg psd wmf webp avif apng'.split(' ')
/**
 * The rule of security checks, which keep photos and videos alone: what is no picture is a video. Photos taken over
 * from records of their own go by a title without an extension.
 */
export const isNoPicture = ({ fileName = '' }: MediaItem) => {
  const [, extension] = /\.(\w+)$/.exec(fileName) ?? []
  return extension !== undefined && !pictureExtensions.includes(extension.toLowerCase())
}

/** Stored files as an upload field or a viewer shows them; `isFilm` tells the videos. */
export const toPreviewFileList = (text: unknown, isFilm: (file: MediaItem) => boolean = isVideo): MediaItem[] =>
  parseFileRefs(text).map((file: FileRef & MediaItem) => ({
    ...file, name: file.fileName, extname: file.extname || extensionOf(file.fileName),
    fileType: isFilm(file) ? 'video' : 'image', url: fileUrl(file.fileId),
  }))

/** Each unit begins at a tenth of itself: "0.49KB". */
export function formatFileSize(bytes: number): string {
  const units = ['B', 'KB', 'MB', 'GB']
  let size = bytes
  for (; size >= 102.4 && units.length > 1; size /= 1024) units.shift()
  return size.toFixed(2).replace('.00', '') + units[0]
}
