import { FileOpener } from '@capacitor-community/file-opener'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Refusal } from '@/api/http'

const toBase64 = (file: Blob) => new Promise<string>((resolve, reject) => {
  const reader = new FileReader()
  reader.onload = () => resolve((reader.result as string).replace(/^.*?,/, ''))
  reader.onerror = () => reject(reader.error)
  reader.readAsDataURL(file)
})

/** A name comes from a server: it names a file, never a folder. */
const safeName = (name: string) => name.replace(/[\\/:*?"<>|]/g, '_')

const write = async (file: Blob, name: string, directory: Directory) =>
  (await Filesystem.writeFile({ path: safeName(name), data: await toBase64(file), directory, recursive: true })).uri

/** Up to Android 10 every call asks for the right to the phone's storage, again after a no: that ends the matter. */
function heedUser(reason: unknown) {
  if ((reason as { code?: string }).code === 'OS-PLUG-FILE-0007') throw new Refusal('没有存储权限，文件未保存')
}

/** Whether a former one has this name. */
async function isTaken(name: string) {
  try {
    await Filesystem.stat({ path: safeName(name), directory: Directory.Documents })
    return true
  } catch (reason) {
    heedUser(reason)
    return false
  }
}
/** What a former installation has left only shows as the phone refuses to write; so does a phone that is full. */
const mostRefusals = 5

/** Beside what has the same name: the former one may hold what somebody has written into it. */
export async function saveDocument(file: Blob, name: string) {
  for (let copy = 0, refusals = 0; ; copy++) {
    const free = copy ? name.replace(/(\.[^.]*)?$/, `(${copy})$1`) : name
    if (await isTaken(free)) continue
    try {
      await write(file, free, Directory.Documents)
      return free
    } catch (reason) {
      heedUser(reason)
      if (++refusals === mostRefusals) throw reason
    }
  }
}

/** The camera leaves every photo in full size, some gigabytes a month; the app has kept its own copy. */
export const dropCameraPhotos = () =>
  Filesystem.rmdir({ path: 'Pictures', directory: Directory.External, recursive: true })

const office = 'application/vnd.openxmlformats-officedocument'
/** Servers call most documents mere bytes, and Android knows no ending of a name with Chinese letters. */
const kinds: Record<string, string | undefined> = {
  pdf: 'application/pdf', doc: 'application/msword', docx: `${office}.wordprocessingml.document`,
  xls: 'application/vnd.ms-excel', xlsx: `${office}.spreadsheetml.sheet`, ppt: 'application/vnd.ms-powerpoint',
  pptx: `${office}.presentationml.presentation`, txt: 'text/plain', csv: 'text/csv', zip: 'application/zip',
  jpg: 'image/jpeg', jpeg: 'image/jpeg', png: 'image/png', mp4: 'video/mp4',
}

/** With the app that the user has for such documents; it runs outside this one. */
export async function openDocument(file: Blob, name: string) {
  const filePath = await write(file, name, Directory.Cache)
  const kind = kinds[name.split('.').at(-1)!.toLowerCase()] ?? file.type
  await FileOpener.open({ filePath, contentType: kind || undefined })
}
