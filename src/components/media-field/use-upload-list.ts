import dayjs from 'dayjs'
import { computed, inject, onBeforeUnmount, ref, watch } from 'vue'
import { type ObjectOptions, objectKey, type ServiceOptions, uploadObject, uploadToService } from '@/api/upload'
import { warnBeforeLeaving } from '@/hooks/leaving'
import { onceBack, Refusal } from '@/hooks/submit'
import { keepsUploads, trackUploads } from '@/hooks/uploadsEnded'
import { busy, type ChosenFile, dropFile, readFile, toast, usePage } from '@/runtime'
import { fileUrl, type MediaItem } from '@/utils/files'

export interface UploadOptions extends ServiceOptions, ObjectOptions {
  /** To the object store in place of the file service. */
  needHWYObs?: boolean
  /** No indicator and no success text; what has not arrived stands in the record's list, marked "error". */
  isOpenThreading?: boolean
  /** Says nothing at all unless the object store fails. */
  isSilent?: boolean
  /** The list keeps what the server says of a file, and nothing of the chosen one. */
  isPlain?: boolean
  /** Photos stay on the phone, under their `path`: the page uploads them when it is submitted. */
  later?: boolean
}

interface Upload {
  file: ChosenFile
  /** When it was taken: only the camera's photos say. */
  shootTime?: string
  isFailed: boolean
  /** What the file service has against it. */
  why?: string
  /** Counts them as they are chosen. */
  turn: number
}

/** By the path of their file, until a field has them: another one that takes over the record goes on with them. */
const onTheirWay = new Map<string, Promise<MediaItem | undefined>>()

const withPublicAddress = (item: MediaItem): MediaItem =>
  typeof item.url === 'string' ? { ...item, url: item.url.replace('previewImg', 'previewPublicFile') } : { ...item }
const sameContent = (one: MediaItem[], other: MediaItem[]) => JSON.stringify(one) === JSON.stringify(other)

/**
 * The list of an upload field. Chosen files are uploaded at once, side by side; each ends in the list or
 * stays as a failed upload that can be tried again. The form hears of the list when its content changes.
 */
export function useUploadList(
  given: () => MediaItem[] | undefined,
  options: () => UploadOptions,
  changed: (list: MediaItem[]) => void,
) {
  const items = ref<MediaItem[]>([])
  const uploads = ref<Upload[]>([])
  let lastTurn = 0
  /** Of those that have arrived. */
  const turns = new Map<unknown, number>()
  /** Tells the files apart, whatever place they take. */
  const keyOf = ({ fileId, url, fileUrl: address, path }: MediaItem) => (fileId ?? url ?? address ?? path) as string
  /** In the order in which they were chosen, whichever arrives first. */
  function take(item: MediaItem, turn: number) {
    const next = items.value.findIndex(other => (turns.get(keyOf(other)) ?? 0) > turn)
    items.value.splice(next < 0 ? items.value.length : next, 0, item)
    turns.set(keyOf(item), turn)
  }
  let told: MediaItem[] = []
  const underWay = new Map<Promise<unknown>, Upload>()

  const isKept = inject(keepsUploads, false)
  function tell() {
    const waiting = options().isOpenThreading || isKept ? uploads.value : []
    const list = [
      ...items.value, ...waiting.map(({ file, shootTime }): MediaItem => ({ ...file, shootTime, status: 'error' })),
    ]
    if (sameContent(list, told)) return
    told = list
    changed(list)
  }

  // The form passes back what it was told: only another content is news.
  watch(given, list => {
    const adopted = (list ?? []).map(withPublicAddress)
    if (sameContent(adopted, told)) return
    items.value = adopted.filter(({ status }) => status !== 'error')
    // A record kept with photos that never arrived: they can still be tried again.
    const waiting =
      adopted.filter(
        ({ status, path }) => status === 'error' && path && !uploads.value.some(({ file }) => file.path === path)
      )
    for (const item of waiting) {
      const file = item as unknown as ChosenFile
      uploads.value.push({ file, shootTime: item.shootTime, isFailed: true, turn: ++lastTurn })
      if (onTheirWay.has(file.path)) start(uploads.value.at(-1)!)
    }
    told = adopted
  }, { immediate: true, deep: true })

  /** Nothing when the file has gone. */
  async function store(upload: Upload): Promise<MediaItem | undefined> {
    const file = await readFile(upload.file.path)
    if (!file) return
    const { needHWYObs, isEngineeringProperty, isPlain } = options()
    const { name, size, type } = file
    const chosen = { name, size, type, sourceType: upload.file.sourceType }
    if (needHWYObs) {
      const key = objectKey(file, options())
      const address = await uploadObject(file, key)
      if (isEngineeringProperty) return { name: chosen.name, fileUrl: address, size: chosen.size }
      return { ...(!isPlain && chosen), name: key.split('/').at(-1), url: address, status: 'success' }
    }
    const stored = await uploadToService(file, options())
    const shown = { name: stored.fileName, extname: stored.ext, url: fileUrl(stored.fileId), ...stored }
    if (isPlain) return shown
    return { ...chosen, ...shown, shootTime: upload.shootTime ?? stored.shootTime, status: 'success' }
  }

  let isHeard = true
  const forget = trackUploads({
    page: usePage().id,
    // One that hangs ends minutes after the user has taken it out.
    underWay: () => [...underWay].flatMap(([sending, upload]) => (uploads.value.includes(upload) ? sending : [])),
    // Such a record is kept as it is, and its files follow by themselves.
    hasFailed: () => !options().isOpenThreading && uploads.value.some(({ isFailed }) => isFailed),
  })
  warnBeforeLeaving(() => !options().isOpenThreading && uploads.value.length > 0)
  onBeforeUnmount(() => {
    isHeard = false
    forget()
  })
  function start(upload: Upload, isNew = false) {
    const sending = send(upload, isNew)
    underWay.set(sending, upload)
    void sending.finally(() => underWay.delete(sending))
  }

  async function send(upload: Upload, isNew: boolean): Promise<unknown> {
    Object.assign(upload, { isFailed: false, why: '' })
    const { isOpenThreading, isSilent, needHWYObs } = options()
    // The back key ends the wait for it, not the upload.
    const endBusy: () => void = isOpenThreading || isSilent ? () => {} : busy('上传中,请稍后...', () => endBusy())
    const { path } = upload.file
    const arrival = onTheirWay.get(path) ?? store(upload)
    onTheirWay.set(path, arrival)
    try {
      const item = await arrival
      if (isHeard) onTheirWay.delete(path)
      // Refused as it was chosen: the user has been told.
      if (!item && isNew) {
        drop(upload)
        return false
      }
      if (!item) throw new Error('The chosen file has gone')
      if (!uploads.value.includes(upload)) return // removed in the meantime
      uploads.value = uploads.value.filter(other => other !== upload)
      take(item, upload.turn)
      // A record that nobody told of the upload still needs the phone's copy.
      if (isHeard) void dropFile(upload.file.path)
      if (!isSilent && (needHWYObs || !isOpenThreading)) toast('上传成功', { icon: 'success' })
    } catch (reason) {
      onTheirWay.delete(path)
      if (!uploads.value.includes(upload)) return
      const why = reason instanceof Refusal ? reason.message : ''
      Object.assign(upload, { isFailed: true, why })
      onceBack(reason, () => uploads.value.includes(upload) && start(upload))
      if (needHWYObs || !(isSilent || isOpenThreading)) toast(why || '上传失败请重新尝试', { position: 'bottom' })
    } finally {
      endBusy()
      tell()
    }
  }

  /** One that was refused as it was chosen: the user has been told. */
  async function leaveOutRefused({ path }: ChosenFile) {
    if (await readFile(path)) return
    items.value = items.value.filter(item => item.path !== path)
    tell()
  }

  /** Takes files in as soon as they are chosen. */
  function add(files: ChosenFile[]) {
    for (const file of files) {
      console.info('▓ IMAGE UPLOAD ORIGIN ▓ 源信息: ', JSON.stringify(file))
      const shootTime = file.sourceType === 'cameraImage' ? dayjs().format('YYYY-MM-DD HH:mm:ss') : undefined
      if (options().later) {
        items.value.push({ ...file, shootTime })
        void leaveOutRefused(file)
        continue
      }
      uploads.value.push({ file, shootTime, isFailed: false, turn: ++lastTurn })
      start(uploads.value.at(-1)!, true)
    }
    tell()
  }

  const remove = (item: MediaItem) => {
    items.value = items.value.filter(other => other !== item)
    tell()
  }
  const drop = (upload: Upload) => {
    uploads.value = uploads.value.filter(other => other !== upload)
    void dropFile(upload.file.path)
    tell()
  }
  const clear = () => {
    items.value = []
    uploads.value = []
    tell()
  }

  return {
    items, keyOf, uploads, count: computed(() => items.value.length + uploads.value.length), add, retry: start, remove,
    drop, clear,
  }
}
