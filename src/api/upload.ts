import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'
import dayjs from 'dayjs'
import { readFile, toast } from '@/runtime'
import { objectStore, serverOrigin } from '@/settings'
import { readUser } from '@/utils'
import { type StoredFile, uploadAddress } from '@/utils/files'
import { parseJson } from '@/utils/json'
import { owner } from '@/utils/session'
import { Refusal, sendAsUser } from './http'

const longestUpload = 5 * 60_000

/** No answer came: another try may succeed. */
export class NoAnswer extends Error {}

async function send(address: string, fields: Record<string, string>, file: File, headers?: HeadersInit) {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append('file', file, file.name)
  try {
    // The browser writes the boundary into the header: the body and its header always agree.
    return await fetch(address, { method: 'POST', headers, body: form, signal: AbortSignal.timeout(longestUpload) })
  } catch (error) {
    console.info('▓ IMAGE UPLOAD HTTP ▓ ERROR(✘ - timeout): 网络异常')
    throw new NoAnswer(String(error))
  }
}

const succeeded = (name: string) => console.info(`▓ IMAGE UPLOAD HTTP ▓ SUCCESS(✔): ${name}`)
function failed(status: number, message = ''): never {
  console.info(`▓ IMAGE UPLOAD HTTP ▓ ERROR(✘ - ${status}): ${message}`)
  throw message ? new Refusal(message) : new Error(`Upload answered with ${status}`)
}

export interface ServiceOptions {
  bucketName?: string
  appId?: string
  /** Asks for the time that the photo itself carries. */
  isGetExif?: boolean
  /** Sends the file without any other field. */
  isFileOnly?: boolean
}

export async function uploadToService(
  file: File,
  { bucketName = '', appId = '', isGetExif, isFileOnly }: ServiceOptions = {},
): Promise<StoredFile> {
  const exif: Record<string, string> = isGetExif === undefined ? {} : { isGetExif: isGetExif ? '1' : '0' }
  const fields: Record<string, string> = isFileOnly ? {} : { bucketName, appId, ...exif }
  const response = await sendAsUser(headers => send(uploadAddress, fields, file, headers))
  const answer = await response.text().then(parseJson).catch(() => null)
  const body = answer as { data?: StoredFile[]; message?: string } | null
  const stored = Array.isArray(body?.data) ? body.data[0] : undefined
  if (response.status !== 200 || !stored?.fileId) return failed(response.status, body?.message)
  succeeded(stored.fileName)
  return stored
}

// ---- object store ------------------------------------------------------------------------------

const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))

interface Policy {
  expiration: string
  conditions: [{ bucket: string }, { key: string }]
}
export const encodePolicy = (policy: Policy) => toBase64(utf8ToBytes(JSON.stringify(policy)))
export const signPolicy = (policy: Policy) =>
  toBase64(hmac(sha1, utf8ToBytes(objectStore.secret), utf8ToBytes(encodePolicy(policy))))

const policyHours = 32
const policyFor = (key: string): Policy => ({
  expiration: new Date(Date.now() + policyHours * 3_600_000).toISOString(),
  conditions: [{ bucket: objectStore.bucket }, { key }],
})

let lastTime = 0
/** Strictly rising, so that two files started together never share a key. */
const risingTime = () => (lastTime = Math.max(Date.now(), lastTime + 1))
const extensionOf = (name: string) => name.split('/').at(-1)!.split('.').at(-1)!
const today = () => dayjs().format('YYYYMMDD')
const userWithoutDashes = () => owner().replaceAll('-', '')

export interface ObjectOptions {
  catalog?: string
  business?: string
  isEngineeringProperty?: boolean
}

/** The object's key; its last part is the name that the file goes by from then on. */
export function objectKey(
  file: File,
  { catalog = 'common', business = '', isEngineeringProperty = false }: ObjectOptions = {},
) {
  const name = `${userWithoutDashes()}${risingTime()}.${extensionOf(file.name)}`
  if (isEngineeringProperty) return `engineeringProperty/webapp/${today()}/${name}`
  return `${catalog === 'storeCloseTask' ? '' : 'nrvn/'}${catalog}/${today()}/${business}${name}`
}

/** The address under which the object is read from now on. */
export async function uploadObject(file: File, key: string): Promise<string> {
  const policy = policyFor(key)
  const fields = { AccessKeyID: objectStore.keyId, policy: encodePolicy(policy), signature: signPolicy(policy), key }
  const response = await send(objectStore.endpoint, fields, file)
  if (response.status !== 204) return failed(response.status)
  succeeded(key)
  return `${objectStore.publicOrigin}/${key}`
}

/** Asks the store to print name and time on a photo whenever it is fetched. */
export function buildWatermarkSuffix() {
  const name = (readUser().fullName ?? '').replace(/[^\w\s\u4E00-\u9FA5]/g, '')
  const text = toBase64(utf8ToBytes(`${name}-${dayjs().format('YYYYMMDD HH:mm:ss')}`))
    .replaceAll('+', '-').replaceAll('/', '_')
  return `?x-image-process=image/watermark,text_${text},size_20,color_FFFFFF,type_ZmFuZ3poZW5naGVpdGk=,g_bl,x_10,y_10`
}

// ---- photos of the store-closing checks, still lying on the phone ----------------------------------

/** Under a name that no other photo has. */
export async function storePhoto(path: string, folder = 'storeCloseTask', end = '') {
  const file = await readFile(path)
  if (!file) throw new Error('临时路径获取失败')
  const name = `virora${owner()}${risingTime()}${end}.${extensionOf(file.name)}`
  return { name, url: await uploadObject(file, `${folder}/${today()}/${name}`) }
}

type ObsAnswer = { success: true; path: string }
/** The rejection of a photo that was not stored. */
const refused = (message: string, shown = '') => {
  if (shown) toast(shown)
  return { success: false, message } as const
}

/** Stores one photo; answers its address, which has the store print name and time on it unless told otherwise. */
export async function useObsUploadImage(
  path: string, catalog = 'storeCloseTask', watermark = true,
): Promise<ObsAnswer> {
  if (!path) throw refused('临时路径获取失败', '临时路径获取失败')
  const folder = catalog + (serverOrigin.includes('test') ? 'Test' : '')
  // Before it goes out: by its end he may have to sign in again, and nobody has a name.
  const suffix = watermark ? buildWatermarkSuffix() : ''
  try {
    const { url } = await storePhoto(path, folder, String(Math.floor(Math.random() * 100)))
    return { success: true, path: url + suffix }
  } catch (error) {
    throw refused(`文件上传失败: ${String(error)}`, error instanceof NoAnswer ? '' : '文件上传失败')
  }
}
