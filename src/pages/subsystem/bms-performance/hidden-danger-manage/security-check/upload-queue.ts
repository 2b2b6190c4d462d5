import { computed, ref, watch } from 'vue'
import { silently } from '@/api/http'
import { securityCheckApi } from '@/api/service/security-check'
import { uploadToService } from '@/api/upload'
import { dropFile, onPageShow, readFile, storage } from '@/runtime'
import { readUser } from '@/utils'
import { type MediaItem, toFileRefText } from '@/utils/files'
import { parseJsonList } from '@/utils/json'

/** A photo or video that follows its record. */
type QueuedFile = {
  /** Where it lies on the phone; '' for one that lies on the server already. */
  url: string
  fileType: 'image' | 'video'
  /** '' not tried, "1" uploaded, "0" failed. */
  success: '' | '0' | '1'
  fileId: string
  fileName: string
}

const attach = {
  submit: (id: string, riskImages: string) => securityCheckApi.saveDanger({ id, riskImages }),
  submitOther: (id: string, riskImages: string) => securityCheckApi.saveOtherItem({ id, riskImages }),
  signByPhoto: (id: string, photo: string) => securityCheckApi.inspectorsSignSave({ id, photo, signWay: 'photo' }),
}

/** A saved record and the files that are still to be attached to it. */
export interface QueueEntry {
  id: string
  type: keyof typeof attach
  locationName: string
  selectCheckItem: string
  files: QueuedFile[]
}

// ---- what is stored: this file alone reads and writes it -------------------------------------------------------

export const queueKey = (planId: string, typeCode: string) => `safeCheckLocalFile-${planId}-${typeCode}`
const autoKey = 'safeCheckAutoUpload'

/** Moves when the stored queues do. */
const version = ref(0)
const read = (key: string) => parseJsonList<QueueEntry>(storage.get(key)).filter(entry => Array.isArray(entry?.files))
function write(key: string, entries: QueueEntry[]) {
  if (entries.length) storage.set(key, entries)
  else storage.remove(key)
  version.value++
}
const isAuto = () => storage.get(autoKey) !== '0'

const isNew = ({ path, fileId }: MediaItem) => Boolean(path && !fileId)
const queuedFile = ({ path = '', fileId = '', fileName = '', name, type, fileType }: MediaItem): QueuedFile => ({
  url: fileId ? '' : path, success: fileId ? '1' : '', fileId, fileName: fileId ? fileName || (name ?? '') : '',
  fileType: fileType ?? (String(type).startsWith('video') ? 'video' : 'image'),
})

/** Photos for a saved record; without new ones there is nothing to do. */
export function queueFiles(key: string, entry: Omit<QueueEntry, 'files'>, files: MediaItem[]) {
  if (!files.some(isNew)) return
  write(key, [...read(key), { ...entry, files: files.map(queuedFile) }])
  if (isAuto()) void workOff(key)
}

// ---- working it off ------------------------------------------------------------------------------------------

const firstPause = 5000
const longestPause = 60_000
interface Pass {
  userId: string
  /** Ends the pause after a failure. */
  wake?: () => void
}
/** The queues that are being worked off. */
const running = new Map<string, Pass>()

/** Answers whether somebody asked for another try. */
const pauseOf = (pass: Pass, ms: number) =>
  new Promise<boolean>(resolve => {
    const timer = setTimeout(resolve, ms, false)
    pass.wake = () => {
      clearTimeout(timer)
      resolve(true)
    }
  })

/** One try for each file of an entry, and its attachment once all have arrived; answers whether it is done. */
async function settle(key: string, id: string, isMine: () => boolean): Promise<boolean> {
  const find = () => read(key).find(entry => entry.id === id)
  const change = (files: (files: QueuedFile[]) => QueuedFile[]) =>
    write(key, read(key).map(entry => (entry.id === id ? { ...entry, files: files(entry.files) } : entry)))

  for (const { url, success } of find()?.files ?? []) {
    if (success === '1') continue
    const file = await readFile(url)
    const stored = file && (await uploadToService(file, { isGetExif: false }).catch(() => null))
    // The session has ended: what waits has been put aside as it was.
    if (!isMine()) return false
    change(files => files.flatMap(one => {
      if (one.url !== url) return one
      if (!file) return []
      return stored ? {
        ...one, success: '1', fileId: stored.fileId, fileName: stored.fileName,
      } : { ...one, success: '0' }
    }))
  }

  const entry = find()
  if (!entry) return true
  if (entry.files.some(({ success }) => success !== '1')) return false
  if (entry.files.length) {
    const isAttached = await silently(() => attach[entry.type]?.(id, toFileRefText(entry.files)))
      .then(() => true, () => false)
    if (!isAttached || !isMine()) return false
  }
  write(key, read(key).filter(other => other.id !== id))
  entry.files.forEach(({ url }) => url && void dropFile(url))
  return true
}

/** Works off a queue, one file at a time; what fails is tried again after a pause that grows. */
async function workOff(key: string) {
  const { userId } = readUser()
  const present = running.get(key)
  if (!userId || present?.userId === userId) return present?.wake?.()
  const mine: Pass = { userId }
  const isMine = () => running.get(key) === mine && readUser().userId === userId
  running.set(key, mine)
  version.value++
  try {
    for (let pause = firstPause; isMine() && read(key).length;) {
      let hasFailed = false
      for (const { id } of read(key)) {
        if (isMine() && !(await settle(key, id, isMine).catch(() => false))) hasFailed = true
      }
      if (!hasFailed) continue
      // Without automatic upload each round is asked for.
      if (!isAuto() || !((await pauseOf(mine, pause)) || isAuto())) return
      pause = Math.min(pause * 2, longestPause)
    }
  } finally {
    if (running.get(key) === mine) running.delete(key)
    version.value++
  }
}

// ---- what a page sees ------------------------------------------------------------------------------------------

/** The queue of the position type that the page shows, which is worked off as long as the user lets it. */
export function useUploadQueue(key: () => string) {
  const now = <T>(value: () => T) => computed(() => (version.value, value()))
  const start = () => workOff(key())
  const look = () => {
    version.value++
    if (isAuto()) void start()
  }
  onPageShow(look)
  watch(key, look)
  return {
    entries: now(() => read(key())),
    isAuto: now(isAuto),
    isRunning: now(() => running.has(key())),
    start,
    setAuto(on: boolean) {
      storage.set(autoKey, on ? '1' : '0')
      version.value++
      if (on) void start()
    },
  }
}
