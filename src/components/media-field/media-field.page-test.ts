import { beforeEach, expect, test } from 'vitest'
import {
  breakNetwork, find, holdFiles, openApp, photo, reply, requests, see, seeNot, show, tap, tapTwice, until,
} from '../../../tests/app'
import film from '@demo/film.mp4'
import { buildWatermarkSuffix, encodePolicy, signPolicy, useObsUploadImage } from '@/api/upload'
import NvFileUpload from '@/components/nv-file-upload/nv-file-upload.vue'
import NvImageUpload from '@/components/nv-image-upload/nv-image-upload.vue'
import { filesArrived } from '@/hooks/submit'
import { useBatObsUploadImage } from '@/hooks/useBatObsUploadImage'
import { readFile } from '@/runtime'
import { clearUser, saveToken } from '@/utils'
import type { MediaItem } from '@/utils/files'

let heard: MediaItem[][] = []
const latest = () => heard.at(-1) ?? []
const place = (component: object, props: object = {}) => show(component, {
  onChange: (list: MediaItem[]) => heard.push(list), ...props,
})
const take = async () => {
  await tap('添加图片/视频')
  await tap('从相册选择照片')
}
/** What the store prints on a photo with this address. */
function textOn(address: string) {
  const text = /text_([^,]+),size_20/.exec(address)![1]!
  const bytes = Uint8Array.from(atob(text.replaceAll('-', '+').replaceAll('_', '/')), char => char.charCodeAt(0))
  return new TextDecoder().decode(bytes)
}

beforeEach(async () => {
  heard = []
  await openApp('', { as: 'worker' })
})

test('a chosen photo is stored with the token of that moment, listed, and removed', async () => {
  place(NvImageUpload, {
    bucketName: 'danger', isGetExif: true, list: [{ name: 'old', url: 'x/previewImg?fileId=1', fileId: '1' }],
  })
  await see('1/9')
  expect(heard).toEqual([])
  holdFiles(await photo())
  saveToken(localStorage.getItem('$token')!.replaceAll('"', '') + '0')
  const token = JSON.parse(localStorage.getItem('$token')!) as string
  await take()
  await see('上传成功')
  const [sent] = requests('sysFile/upload')
  expect(sent!.headers.get('authorization')).toBe(`Bearer ${token}`)
  expect(Object.fromEntries(sent!.body as FormData)).toMatchObject({ bucketName: 'danger', isGetExif: '1' })
  expect(latest()).toMatchObject([
    { url: 'x/previewPublicFile?fileId=1' }, { fileName: 'photo.jpg', status: 'success' },
  ])
  await tapTwice('photo.jpg')
  await see('2 / 2')
  await tap('关闭')
  await seeNot('2 / 2')
  await tap('删除')
  expect(latest()).toHaveLength(1)
})

test('a double tap removes one photo only', async () => {
  place(NvImageUpload, { list: ['1', '2'].map(fileId => ({ url: `data:,${fileId}`, fileId })) })
  await tapTwice('删除', { first: true })
  expect(latest().map(({ fileId }) => fileId)).toEqual(['2'])
})

test('a film whose address has no ending is found out, and plays', async () => {
  const url = URL.createObjectURL(await (await fetch(film)).blob())
  place(NvImageUpload, { readonly: true, list: [{ url }, { url: 'blob:gone' }] })
  await until(() => document.querySelector('.van-icon-photo-fail'), 'the other one is neither')
  await tap('视频')
  await until(() => document.querySelector<HTMLVideoElement>('video[controls]')?.src === url, 'it plays')
  await tap('关闭')
})

test('a failed photo drops nothing else and can be tried again', async () => {
  place(NvImageUpload, { needHWYObs: true, catalog: 'danger', business: 'A' })
  holdFiles(await photo('a.jpg'), await photo('b.jpg'))
  await take()
  await until(() => latest().length === 2, 'both arrive')
  const [one, other] = latest()
  expect(one!.name).not.toBe(other!.name)
  expect(one!.url).toMatch(/\/obs\/nrvn\/danger\/\d{8}\/A\d+\.jpg$/)
  expect((await fetch(one!.url!)).headers.get('content-type')).toBe('image/jpeg')

  reply('/obs', new Response('', { status: 200 }))
  holdFiles(await photo('c.jpg'))
  await take()
  await see('上传失败请重新尝试')
  expect(latest()).toHaveLength(2)
  reply('/obs', () => undefined)
  await tap('c.jpg')
  await until(() => latest().length === 3, 'the second try arrives')
})

test('photos stand in the order in which they were chosen, whichever arrives first', async () => {
  place(NvImageUpload)
  let isFirst = true
  reply('sysFile/upload', () => {
    if (!isFirst) return undefined
    isFirst = false
    return new Promise<Response>(resolve => setTimeout(resolve, 300, Response.json({
      code: 200, success: true, data: [{ fileId: 'slow', fileName: 'slow.jpg' }],
    })))
  })
  holdFiles(await photo('a.jpg'), await photo('b.jpg'), await photo('c.jpg'))
  const sent = () => requests('sysFile/upload').map(({ body }) => ((body as FormData).get('file') as File).name)
  await take()
  await until(() => latest().length === 3, 'all arrive')
  const names = latest().map(({ fileName }) => (fileName === 'slow.jpg' ? sent()[0] : fileName))
  expect(names).toEqual(['a.jpg', 'b.jpg', 'c.jpg'])
})

test('a file that the service refuses says why', async () => {
  place(NvImageUpload, {})
  reply('sysFile/upload', { code: 500, success: false, message: '文件过大' })
  holdFiles(await photo())
  await take()
  await see('文件过大', 9000)
  await see('点击重试')
  await new Promise(resolve => setTimeout(resolve, 2500)) // the message has gone, the reason stays
  await see('文件过大')
})

test('in the background, what has not arrived stays in the record', async () => {
  place(NvImageUpload, { isOpenThreading: true })
  breakNetwork('sysFile/upload')
  holdFiles(await photo())
  await take()
  await until(() => latest()[0]?.status === 'error', 'the record keeps the photo')
  const kept = latest()
  expect(await readFile(kept[0]!.path!)).toBeInstanceOf(File)
  await openApp('', { as: 'worker' })
  place(NvImageUpload, { isOpenThreading: true, list: kept })
  await tap('点击重试')
  await until(() => latest()[0]?.status === 'success', 'it is sent after a restart')
})

test('photos for later stay on the phone until the page stores them, all or none', async () => {
  place(NvImageUpload, { later: true, type: ['albumImage'] })
  holdFiles(await photo('a.jpg'), await photo('b.jpg'))
  await tap('添加图片')
  await until(() => latest().length === 2, 'the form has them')
  await tap('a.jpg')
  await see('1 / 2')
  const photos = latest()
  const batch = useBatObsUploadImage(['door', 'lights', 'unused'])
  expect(await batch.startUpload()).toEqual({ success: true })
  batch.setRef({ getValue: () => [photos[0]!, { fileId: '1', url: 'stored' }] }, 'lights')
  batch.setRef({ getValue: () => [photos[1]!] }, 'door')
  let tries = 0
  reply('/obs', () => (++tries === 2 ? new Response('', { status: 200 }) : undefined))
  expect(await batch.startUpload()).toEqual({ success: false })
  const [run, second] = [batch.startUpload(), batch.startUpload()]
  expect([await second, await run]).toEqual([{ success: false }, { success: true }])
  expect([batch.percentage, batch.total, batch.uploading]).toEqual([2, 2, false])
  expect(batch.listImage.map(({ refKey }) => refKey)).toEqual(['door', 'lights'])
  expect(new Set(batch.listImage.map(({ url }) => url)).size).toBe(2)
  expect(batch.listImage[0]!.url).toMatch(/\/storeCloseTask\/\d{8}\/virora\d+\.jpg$/)
  const storing = useObsUploadImage(photos[0]!.path!)
  clearUser() // he has to sign in again
  const { path, success } = await storing
  expect(success).toBe(true)
  expect(path).toMatch(/\/virora\d+\.jpg\?x-image-process=/)
  expect(textOn(path)).toMatch(/^陈大勇/)
  await expect(useObsUploadImage('')).rejects.toEqual({ success: false, message: '临时路径获取失败' })
})

test('a photo belongs to the form from the tap on, while it is still made ready', async () => {
  let goOn = () => {}
  const stamp = (file: File) => new Promise<File>((resolve, reject) =>
    (goOn = () => (file.name === 'bad.jpg' ? reject('只能上传照片') : resolve(new File(['small'], file.name)))))
  place(NvImageUpload, { prepare: stamp, isSilent: true, type: ['albumImage'] })
  holdFiles(await photo('a.jpg'))
  await tap('添加图片')
  await see('1/9')
  const arrival = filesArrived()
  goOn()
  expect([await arrival, latest().length]).toEqual([true, 1])
  holdFiles(await photo('bad.jpg'))
  await tap('添加图片')
  await see('2/9')
  const refusal = filesArrived()
  goOn()
  expect(await refusal, 'nothing goes out without what was refused meanwhile').toBe(false)
  await see('只能上传照片')
  await see('1/9')

  await openApp('', { as: 'worker' })
  place(NvImageUpload, { prepare: stamp, later: true, type: ['albumImage'] })
  holdFiles(await photo('b.jpg'))
  await tap('添加图片')
  const [{ path }] = await until(() => latest()[0]?.name === 'b.jpg' && latest(), 'the form has it') as [MediaItem]
  await openApp('', { as: 'worker' }) // its part of the form has gone
  const kept = readFile(path!)
  goOn()
  expect((await kept)?.size).toBe(5)
})

test('documents: a reply without a record is a failed upload, a first one too large is refused', async () => {
  let refused = 0
  place(NvFileUpload, { maxSize: 1, onOverSize: () => refused++ })
  holdFiles(new File(['x'], '方案.pdf'))
  await tap('选择文件')
  await until(() => latest().length === 1, 'the document arrives')
  reply('sysFile/upload', { code: 200, success: true, data: [] })
  holdFiles(new File(['y'], '坏的.pdf'))
  await tap('选择文件')
  await see('点击重试')
  holdFiles(new File([new Uint8Array(1_100_000)], '大的.pdf'))
  await tap('选择文件')
  await until(() => refused === 1, 'the page hears of it')
  let arrive = (_reply: Response) => {}
  reply('sysFile/upload', () => new Promise<Response>(resolve => (arrive = resolve)))
  holdFiles(new File(['z'], '不要的.pdf'))
  await tap('选择文件')
  await until(() => requests('sysFile/upload').length === 3, 'it is on its way')
  await tap('删除')
  arrive(Response.json({ code: 200, success: true, data: [{ fileId: '9', fileName: '不要的.pdf' }] }))
  await new Promise(resolve => setTimeout(resolve, 50))
  await seeNot('大的.pdf')
  expect(latest().map(({ fileName }) => fileName)).toEqual(['方案.pdf'])
  expect(find('方案.pdf')).toBeTruthy()
})

test('of several photos only those are left out that are too large', async () => {
  let refused = 0
  place(NvFileUpload, { photos: true, maxSize: 1, onOverSize: () => refused++ })
  holdFiles(new File(['x'], '一.jpg'), new File([new Uint8Array(1_100_000)], '二.jpg'))
  await tap('选择文件')
  await tap('从相册选择照片')
  await until(() => latest().length === 1, 'the first arrives')
  expect(refused).toBe(1)
})

test('signs policies as the store computes them', () => {
  const policy = {
    expiration: '2026-01-01T00:00:00.000Z', conditions: [{ bucket: 'qmtr' }, { key: 'a/b.jpg' }],
  } as Parameters<typeof signPolicy>[0]
  expect(atob(encodePolicy(policy)))
    .toBe('{"expiration":"2026-01-01T00:00:00.000Z","conditions":[{"bucket":"qmtr"},{"key":"a/b.jpg"}]}')
  expect(signPolicy(policy)).toHaveLength(28)
  expect(textOn(buildWatermarkSuffix())).toMatch(/^陈大勇-\d{8} \d\d:\d\d:\d\d$/)
})
