import { onBeforeUnmount, shallowRef, watchEffect } from 'vue'
import { confirm, toast } from '../dialogs'

/** A file that the user has chosen, kept under a path that outlives the app's run. */
export interface ChosenFile {
  path: string
  name: string
  size: number
  type: string
  sourceType: FileSource
}

export type FileSource = 'cameraImage' | 'albumImage' | 'cameraVideo' | 'albumVideo' | 'file'

export interface FileChoice {
  source: FileSource
  /** How many at the most. */
  count?: number
  /** Allowed extensions, without dots. */
  extension?: string[]
}

// ---- the store ---------------------------------------------------------------------------------

interface KeptFile {
  path: string
  file: File
  time: number
}

const keepDays = 30
let opening: Promise<IDBDatabase> | undefined

const finished = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

async function open() {
  const request = indexedDB.open('files', 1)
  request.onupgradeneeded = () =>
    request.result.createObjectStore('files', { keyPath: 'path' }).createIndex('time', 'time')
  const database = await finished(request)
  // What nobody has sent for a month will not be sent any more.
  const old = database.transaction('files', 'readwrite').objectStore('files').index('time')
    .openCursor(IDBKeyRange.upperBound(Date.now() - keepDays * 86_400_000))
  old.onsuccess = () => {
    old.result?.delete()
    old.result?.continue()
  }
  return database
}
const store = async (mode: IDBTransactionMode) =>
  (await (opening ??= open())).transaction('files', mode).objectStore('files')

const extensionOf = (name: string) => /\.\w+$/.exec(name)?.[0] ?? ''

/** Keeps a file and names the path that it is found under from now on. */
const newPath = (name: string) => `/files/${crypto.getRandomValues(new Uint32Array(3)).join('')}${extensionOf(name)}`
const put = async (path: string, file: File) =>
  void (await finished((await store('readwrite')).put({ path, file, time: Date.now() } satisfies KeptFile)))

/** Files that are still being kept: who asks for one waits for it. */
const coming = new Map<string, Promise<unknown>>()

export async function keepFile(file: File): Promise<string> {
  const path = newPath(file.name)
  await put(path, file)
  return path
}
export async function readFile(path: string) {
  await coming.get(path)
  return ((await finished((await store('readonly')).get(path))) as KeptFile | undefined)?.file
}
export async function dropFile(path: string) {
  await coming.get(path)
  await finished((await store('readwrite')).delete(path))
}

/** Drops all files but those that are still wanted. */
export async function clearFiles(isWanted: (path: string) => boolean) {
  const files = await store('readwrite')
  const paths = (await finished(files.getAllKeys())) as string[]
  await Promise.all(paths.filter(path => !isWanted(path)).map(path => finished(files.delete(path))))
}

/** An address that a picture or video can show: kept files get one of their own, others stay as they are. */
export function useFileUrl(path: () => string | undefined) {
  const url = shallowRef('')
  let made = ''
  const release = () => made && URL.revokeObjectURL(made)
  watchEffect(async () => {
    const wanted = path() ?? ''
    if (!wanted.startsWith('/files/')) return void (url.value = wanted)
    const file = await readFile(wanted)
    if (wanted !== path() || !file) return
    release()
    url.value = made = URL.createObjectURL(file)
  })
  onBeforeUnmount(release)
  return url
}

// ---- choosing ----------------------------------------------------------------------------------

const accepts: Record<FileSource, string> = {
  cameraImage: 'image/*', albumImage: 'image/*', cameraVideo: 'video/*', albumVideo: 'video/*', file: '',
}

/** The phone's own dialog; nothing chosen is an empty list. Tests and the simulated phone put files here. */
export const fileDialog = {
  async open({ source, count = 1, extension = [] }: FileChoice) {
    const isCamera = source.startsWith('camera')
    // A camera opens only shortly after a tap: who was asked whether the app may use it has often read for longer.
    const isLate = isCamera && (navigator.userActivation as UserActivation | undefined)?.isActive === false
    if (isLate && !(await confirm('相机已可使用', { confirmText: '打开相机' }))) return []
    return new Promise<File[]>(resolve => {
      const input = document.createElement('input')
      input.type = 'file'
      // The camera opens only for a kind of file; with endings a phone would show its albums.
      input.accept = extension.length && !isCamera ? extension.map(name => `.${name}`).join() : accepts[source]
      input.multiple = count > 1 && !isCamera
      if (isCamera) input.capture = 'environment'
      const end = (files: File[]) => {
        input.remove()
        resolve(files)
      }
      input.onchange = () => end([...(input.files ?? [])])
      input.oncancel = () => end([])
      // Old iPhones lose what is chosen in a field that stands nowhere.
      input.hidden = true
      document.body.append(input)
      input.click()
    })
  },
}

/**
 * Lets the user take or choose files; `prepare` may change each before it is kept, or refuse it.
 * `chosen` hears of them before that: under their paths `readFile` waits for them, and finds nothing where
 * one was refused.
 */
export async function chooseFiles(
  choice: FileChoice,
  prepare: (file: File) => Promise<File> = file => Promise.resolve(file),
  chosen: (files: ChosenFile[]) => void = () => {},
): Promise<ChosenFile[]> {
  const { source, count = 1 } = choice
  const picked = await fileDialog.open(choice)
  if (picked.length > count) toast(`最多还能添加${count}个，其余未添加`, { duration: 3000 })
  const describe = (path: string, { name, size, type }: File): ChosenFile =>
    ({ path, name, size, type, sourceType: source })
  const files = picked.slice(0, count).map(file => ({ file, path: newPath(file.name) }))
  const keeping = files.map(async ({ file, path }) => {
    const prepared = await prepare(file)
    await put(path, prepared)
    return describe(path, prepared)
  })
  files.forEach(({ path }, at) => {
    coming.set(path, keeping[at]!.catch(() => {}).finally(() => coming.delete(path)))
  })
  if (files.length) chosen(files.map(({ file, path }) => describe(path, file)))
  const kept = await Promise.allSettled(keeping)
  // Who refuses a file with a text has said so himself.
  if (kept.some(
    one => one.status === 'rejected' && typeof one.reason !== 'string'
  )) toast('有文件无法读取，请重新选择', { duration: 3000 })
  return kept.flatMap(one => (one.status === 'fulfilled' ? [one.value] : []))
}

// ---- documents ---------------------------------------------------------------------------------

/** Answers the name that the document has got. */
export function saveDocument(file: Blob, name: string): string | Promise<string> {
  const link = Object.assign(document.createElement('a'), { href: URL.createObjectURL(file), download: name })
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return name
}

/** What the browser shows without running anything in it: the app's own rights must not be a document's. */
const isHarmless = /^(image\/(?!svg)|video\/|audio\/|text\/plain\b|application\/pdf\b)/

/** Shows a document with what the phone has for its kind, as its sender names that; others are saved. */
export function openDocument(file: Blob, name: string): void | Promise<void> {
  if (!isHarmless.test(file.type)) return void saveDocument(file, name)
  const url = URL.createObjectURL(file)
  if (!window.open(url, '_blank')) void saveDocument(file, name)
  setTimeout(() => URL.revokeObjectURL(url), 60_000)
}
