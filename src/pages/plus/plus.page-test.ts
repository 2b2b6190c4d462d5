import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { openScanner } from '@/hooks/openScanner'
import { pickTime } from '@/hooks/pickTime'
import { askPage, type CodeFormat, events, goBack, openPage, pageStack, phone } from '@/runtime'
import { resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { hurry, openApp, reply, requests, see, type Sent, tap, until } from '../../../tests/app'

beforeAll(useSimulatedPhone)
beforeEach(async () => {
  resetSimulated()
  await openApp('', { as: 'manager' })
})
const topRoute = () => pageStack().at(-1)!.route

test.each<[scanType: string | undefined, format: CodeFormat, text: string]>([
  [undefined, 'qr_code', '点位 NV&1'],
  ['all', 'code_128', 'NV-0001'],
  ['barCode', 'ean_13', '6901234567892'],
])('the scanner, asked for %s, reads %s and answers its opener alone', async (scanType, format, text) => {
  const [success, fail] = [vi.fn(), vi.fn()]
  const done = openScanner({ scanType, success, fail })
  await see('Norvane全扫码')
  simulated.code = { text, format }
  await done
  await until(() => topRoute().endsWith('main'), 'the scanner has closed')
  events.emit('scan-listener', { result: 'for somebody else' })
  expect([success.mock.calls, fail.mock.calls]).toEqual([[[{ result: text }]], []])
})

test('the scanner passes over other kinds of code and tells of the back key', async () => {
  const fail = vi.fn()
  const done = openScanner({ scanType: 'barCode', success: fail, fail })
  await see('轻触照亮')
  simulated.code = { text: 'a QR code', format: 'qr_code' }
  await new Promise(resolve => setTimeout(resolve, 600))
  expect(fail).not.toBeCalled()
  await goBack(1, 'key')
  await done
  expect(fail.mock.calls).toEqual([['scan-cancel']])
})

test('the time picker answers with all six parts, or with nothing', async () => {
  const picked = pickTime({ title: '合同开始', type: 'month', value: '2024-05' })
  await see('合同开始')
  await see('05月')
  await tap('确认选择')
  expect(await picked).toBe('2024/05/01 00:00:00')

  const dropped = pickTime({ type: 'datetime' })
  await see('请选择时间')
  await tap('取消')
  expect(await dropped).toBeUndefined()
})

const ask = () => askPage('pages/plus/nfc/index', {}, { ok: 'nfc-listener', cancel: 'nfc-cancel' })
const bytes = (...parts: (number | string)[]) =>
  new Uint8Array(parts.flatMap(part => (typeof part === 'number' ? part : [...new TextEncoder().encode(part)])))

test('a tag is read with its number and its records', async () => {
  const tag = ask()
  await see('请将本机背部感应区靠近您的NFC标签')
  simulated.tag = {
    id: bytes(0, 0x12, 0xd6, 0x87),
    records: [
      { format: 1, type: 'T', payload: bytes(2, 'zh消防栓') },
      { format: 1, type: 'T', payload: bytes(0x82, 'en', 0, 65, 0, 66) },
      { format: 1, type: 'T', payload: bytes(5, 'z') },
      { format: 1, type: 'U', payload: bytes(5, '123') },
      { format: 4, type: 'a:b', payload: bytes('own') },
      { format: 2, type: 'text/plain', payload: bytes('other') },
    ],
  }
  await see('NFC标签扫描成功即将自动返回')
  expect(await tag).toEqual({
    bindCode: '0012d687', nfcId: '0001234567',
    textContent: [{ language: 'zh', text: '消防栓' }, { language: 'en', text: 'AB' }, 'tel:123', 'own'],
  })
  await until(() => topRoute().endsWith('main'), 'the page has closed by itself')
})

test('without NFC the tag page waits until it is left', async () => {
  simulated.isNfcOn = false
  const tag = ask()
  await tap('取消')
  expect(await tag).toBeUndefined()
})

afterEach(() => void vi.restoreAllMocks())

test('a face check tells its opener of a match and shows everything else', async () => {
  hurry()
  const answers = ['002', '003', '001'].map(code => ({ data: { code } }))
  const { openCamera } = phone
  let [seen, sent] = [0, 0]
  vi.spyOn(phone, 'openCamera').mockImplementationOnce((...camera) =>
    openCamera(...camera).finally(() => (seen = performance.now())))
  reply('faceCompare', () => {
    sent ||= performance.now()
    return answers.shift()
  })
  const match =
    askPage<{ result: string }>(
      'pages/plus/faceCompare/faceCompare', { isPrompt: false }, { ok: 'auth-listener', cancel: 'auth-cancel' },
    )
  await see('信息不存在,请先在我的-人脸采集完成录入')
  await see('识别不通过,请保持在镜头内')
  expect(await match).toMatchObject({ result: '认证成功' })
  expect(topRoute()).toBe('pages/plus/faceCompare/faceCompare')
  expect(sent - seen, 'he has time to look up: three seconds, a tenth of them here').toBeGreaterThan(290)
  const [{ headers, body }] = requests('faceCompare') as [Sent]
  expect([...headers.keys()].sort()).toEqual(['authorization', 'content-type'])
  expect((body as FormData).get('userId')).not.toBe('')
})

test('an answer that comes after the face check has closed is dropped', async () => {
  hurry()
  let answer = (_: Response) => {}
  reply('faceCompare', () => new Promise<Response>(resolve => (answer = resolve)))
  const [accepted, cancelled] = [vi.fn(), vi.fn()]
  events.on('auth-listener', accepted)
  events.on('auth-cancel', cancelled)
  await openPage('pages/plus/faceCompare/faceCompare', { isPrompt: true })
  await until(() => requests('faceCompare').length, 'a picture has been sent')
  // Below another page, as a sign-in, it takes none: somebody else may hold the phone.
  await openPage('pages/main-platform/module/mine/about')
  const { length } = requests('faceCompare')
  await new Promise(resolve => setTimeout(resolve, 7000))
  expect(requests('faceCompare')).toHaveLength(length)
  await goBack()
  await goBack(1, 'key')
  answer(Response.json({ data: { code: '001' } }))
  await new Promise(resolve => setTimeout(resolve, 100))
  expect([accepted.mock.calls.length, cancelled.mock.calls.length, topRoute().endsWith('main')]).toEqual([0, 1, true])
})

test('a face is enrolled after consent, with another try when the picture fails', async () => {
  await openPage('pages/plus/faceUpload/faceUpload')
  await tap('我已知晓')
  await see('请先阅读人脸识别隐私政策并勾选同意')
  await tap('我已阅读并同意')
  await tap('我已知晓')
  reply('faceRecognition', { data: { result: '004' } })
  const shutter = () =>
    until(() => document.querySelector<HTMLButtonElement>('[aria-label=拍照]:enabled'), 'the camera is on')
  ;(await shutter()).click()
  await see('识别不通过,您距离过远请靠近')
  reply('faceRecognition', { data: { result: '001', address: 'faces/1.jpg' } })
  ;(await shutter()).click()
  await see('人脸采集成功')
})

test('a face that is enrolled late closes its own page, and none that lies above', async () => {
  await openPage('pages/plus/faceUpload/faceUpload')
  await tap('我已阅读并同意')
  await tap('我已知晓')
  let answer = (_: Response) => {}
  reply('faceRecognition', () => new Promise<Response>(resolve => (answer = resolve)))
  ;(await until(() => document.querySelector<HTMLButtonElement>('[aria-label=拍照]:enabled'), 'the camera is on')).click()
  await until(() => requests('faceRecognition').length, 'the picture is sent')
  await openPage('pages/plus/nfc/index')
  answer(Response.json({ data: { result: '005' } }))
  await until(() => !pageStack().some(({ route }) => route.includes('faceUpload')), 'the result takes its place')
  expect(pageStack().slice(1).map(({ route }) => route))
    .toEqual(['pages/main-platform/module/bpm/result', 'pages/plus/nfc/index'])
})

test('a phone without a camera says so', async () => {
  vi.spyOn(phone, 'openCamera').mockRejectedValueOnce(new Error('none'))
  await openPage('pages/plus/plusScan/index')
  await see('无法打开摄像头，请检查摄像头权限')
})
