import { find, see, tap, type, until } from './app'

export const writingField = () => document.querySelector<HTMLCanvasElement>('[aria-label=签字区域]')!

/** A line from one point of the field to another, in fractions of it; the other hand's finger is ignored. */
export function write(from: [number, number], to: [number, number]) {
  const field = writingField()
  const { left, top, width, height } = field.getBoundingClientRect()
  const touch = (name: string, [x, y]: [number, number], pointerId = 1) =>
    field.dispatchEvent(new PointerEvent(name, {
      pointerId, clientX: left + x * width, clientY: top + y * height, bubbles: true,
    }))
  field.setPointerCapture = () => {}
  touch('pointerdown', from)
  touch('pointerdown', [0, 0], 2)
  touch('pointermove', to)
  touch('pointerup', to)
}

/** Opens the writing board, writes and confirms by the code. */
export async function signByHand(button = '电签') {
  await tap(button)
  await until(() => find('签字板') && writingField().width > 300, 'the writing board is open')
  write([0.2, 0.5], [0.8, 0.5])
  await tap('保存')
  await see('安全验证')
  await tap('获取验证码')
  await see('120秒')
  await type('6位短信验证码', '123456')
  await tap('确认')
  await until(() => !find('安全验证'), 'the signature is confirmed')
}
