import dayjs from 'dayjs'
import { Refusal } from '@/api/http'
import { busyWhile, choose, phone, toast } from '@/runtime'
import { serverOrigin } from '@/settings'
import { readUser, shortAccount } from '@/utils'
import { fileUrl } from '@/utils/files'
import { openWebView } from '@/utils/web-view'

export type FileAction = 'download' | 'online' | 'localOpen'

interface OpenableFile {
  fileId?: string
  /** An address; it wins over the id. */
  path?: string
  fileName?: string
}

const texts: Record<FileAction, string> = { download: '下载文件', online: '在线预览', localOpen: '打开文件' }

const toBase64 = (text: string) => btoa(String.fromCharCode(...new TextEncoder().encode(text)))

function preview(address: string, fileName: string) {
  const user = readUser()
  const watermark = `${user.fullName ?? ''}(${shortAccount(user)}) ${dayjs().format('YYYY-MM-DD HH:mm:ss')}`
  const named = `${address}${address.includes('?') ? '&' : '?'}fullfilename=${Date.now()}${fileName.replace(/[%#&+]/g, encodeURIComponent)}`
  const query =
    `url=${encodeURIComponent(toBase64(named))}&officePreviewType=html&watermarkTxt=${encodeURIComponent(watermark)}`
  return openWebView('在线预览', `${serverOrigin}/preview/onlinePreview?${query}`)
}

/** A large file may take long, but not without a byte. */
const longestSilence = 30_000
async function download(address: string, stop: AbortController) {
  let silence = 0
  const listen = <T>(next: Promise<T>) => {
    silence = window.setTimeout(() => stop.abort(), longestSilence)
    return next.finally(() => clearTimeout(silence))
  }
  const response = await listen(fetch(address, { signal: stop.signal }))
  if (!response.ok) throw new Error(String(response.status))
  const parts: BlobPart[] = []
  const reader = response.body!.getReader()
  for (let part; !(part = await listen(reader.read())).done;) parts.push(part.value)
  return new Blob(parts, { type: response.headers.get('content-type') ?? '' })
}

async function fetchFile(address: string) {
  const stop = new AbortController()
  try {
    return await busyWhile(() => download(address, stop), '下载中,请稍后')
  } catch (error) {
    if (error instanceof Error) toast(`文件下载失败 - 原因:${stop.signal.aborted ? '长时间没有响应' : error.message}`)
    else stop.abort()
  }
}

/** What a tap on an attachment does: a sheet of actions, or the only one allowed at once. */
export async function openFile(
  { fileId = '', path = '', fileName = '' }: OpenableFile,
  actions: FileAction[] = ['download', 'online', 'localOpen'],
) {
  const target = path || fileId
  if (!target || !fileName) return console.error(
    ' ▓ FILE ACTION ▓ error(✘): [actionShow] - 没有指定要操作的文件的 fileId 或者 path,并且fileName必须携带文件后缀'
  )
  const offered = (Object.keys(texts) as FileAction[]).filter(action => actions.includes(action))
  const action = offered[offered.length === 1 ? 0 : await choose(offered.map(one => texts[one]), fileName)]
  if (!action) return
  const address = target.includes('http') ? target : fileUrl(target)
  if (action === 'online') return preview(address, fileName)
  const file = await fetchFile(address)
  if (!file) return
  try {
    if (action === 'localOpen') return await phone.openDocument(file, fileName)
    toast(`文件已保存:${await phone.saveDocument(file, fileName)}`, { duration: 3000 })
  } catch (reason) {
    console.info('Document:', String(reason))
    const why = action === 'localOpen' ? '手机上没有能打开该文件的应用' : '文件保存失败，请检查手机的存储空间'
    toast(reason instanceof Refusal ? reason.message : why, { duration: 3000 })
  }
}
