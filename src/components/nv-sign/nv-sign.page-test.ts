import { beforeEach, expect, test } from 'vitest'
import { breakNetwork, find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../tests/app'
import { write, writingField as field } from '../../../tests/sign'
import { type Signature, sign } from '@/hooks/sign'

let answer: Promise<Signature | undefined>
const ink = () => {
  const { data } = field().getContext('2d')!.getImageData(0, 0, field().width, field().height)
  return data.reduce((sum, value, at) => sum + (at % 4 === 3 && value > 0 ? 1 : 0), 0)
}

beforeEach(async () => {
  await openApp('', { as: 'worker' })
  answer = sign({ system: '动火' })
  await see('签字板')
  await until(() => field().width > 300, 'the field has its size')
})

test('a signature is stored, confirmed by a code, and answered with its log id', async () => {
  await tap('保存')
  await see('您还没有写下任何内容!')
  expect(requests('sysFile/upload')).toHaveLength(0)

  write([0.2, 0.5], [0.8, 0.5])
  breakNetwork('sysFile/upload')
  await tap('保存')
  await see('签字保存失败,请稍后重试!')
  expect(ink()).toBeGreaterThan(0)
  reply('sysFile/upload', () => undefined)
  await tap('保存')

  await see('陈大勇')
  await tap('获取验证码')
  await see('120秒')
  await type('6位短信验证码', '12345')
  await tap('确认')
  await see('请正确填写6位验证码')
  await type('6位短信验证码', '654321')
  await tap('确认')
  await see('验证失败,请重新尝试')
  reply('confirmVerificationCode', { code: 200, success: false, message: '验证码错误' })
  await tap('确认')
  await until(() => requests('confirmVerificationCode').length === 2, 'the code is checked again')
  await see('验证失败,请重新尝试')
  reply('confirmVerificationCode', () => undefined)
  await type('6位短信验证码', '123456')
  await tap('确认')

  const signature = (await answer)!
  expect(signature.fileObj).toMatchObject({ fileId: signature.signFileId, createUser: '陈大勇' })
  expect(signature.pkId).toMatch(/^\d{19}$/)
  const { system, handwriteSignImage } = requests('confirmVerificationCode').at(-1)!.body as Record<string, string>
  expect(system).toBe('动火')
  expect(JSON.parse(handwriteSignImage!)).toMatchObject([{ fileId: signature.signFileId, fileName: 'signature.png' }])
  const picture = await createImageBitmap(await (await fetch(signature.tempFilePath)).blob())
  expect(picture.width).toBeGreaterThan(8 * picture.height)
})

test('the board stands at the foot of the screen, with a field high enough to write on', () => {
  const board = field().parentElement!.getBoundingClientRect()
  expect(innerHeight - board.bottom).toBeLessThan(1)
  // 480 of the design's 750 units.
  expect(field().clientHeight).toBeCloseTo((480 / 750) * innerWidth, -1)
})

test('the writing stays through full screen, the back key and another try', async () => {
  await tap('切换全屏')
  await until(() => field().clientWidth > 1.5 * field().clientHeight && find('取消全屏'), 'the field lies along the phone')
  // Down the screen is along the line for who holds the phone on its side.
  write([0.5, 0.2], [0.5, 0.8])
  await tap('保存')
  await see('安全验证')
  history.back()
  await seeNot('安全验证')
  await see('取消全屏')
  await until(() => (history.state as { depth: number }).depth === 1, 'the first press is over')
  history.back()
  await see('切换全屏')
  await until(() => ink() > 0, 'the writing is still there')
  await tap('保存')
  await see('安全验证')
  const picture = await createImageBitmap((requests('sysFile/upload').at(-1)!.body as FormData).get('file') as File)
  expect(picture.width).toBeGreaterThan(8 * picture.height)
  await tap('取消')
  await tap('重签')
  expect(ink()).toBe(0)
  history.back()
  expect(await answer).toBeUndefined()
})
