import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { openApp, see, show, tap, tapTwice } from '../../tests/app'
import { confirm, glance } from '@/runtime'

test('a second tap at one place is only for what the first one hit', async () => {
  await openApp('', { as: 'worker' })
  const taps = ref<string[]>([])
  const isOpen = ref(false)
  const told = (text: string) => () => void taps.value.push(text)
  const button = (text: string) => h('button', { class: 'h-80', onClick: told(text) }, text)
  show(defineComponent(() => () => [
    button('加'), button(taps.value.includes('下一步') ? '提交' : '下一步'),
    taps.value.includes('左滑') ? h('div', [button('撤销')]) : button('左滑'),
    h('div', { class: 'grid h-80', onClick: () => (isOpen.value = true) }, isOpen.value ? [button('删除')] : '展开'),
    h('label', [h('input', { type: 'checkbox', onChange: told('同意') }), '同意']),
  ]))
  for (const text of ['加', '下一步', '左滑', '展开', '同意']) await tapTwice(text)
  expect(taps.value).toEqual(['加', '加', '下一步', '左滑', '同意', '同意'])
  await tap('提交')
  await tap('撤销')
  expect(taps.value.slice(-2)).toEqual(['提交', '撤销'])
})

test('a thumb that drums takes nothing more, until it has paused', async () => {
  await openApp('', { as: 'worker' })
  const taken = ref(0)
  const isBusy = ref(false)
  const take = () => (isBusy.value = Boolean(++taken.value))
  show(defineComponent(() => () => h('div', { class: 'relative w-200' }, [
    h('button', { class: 'h-80 w-200', onClick: take }, '领取'),
    isBusy.value && h('p', { class: 'absolute inset-0 text-center' }, '提交中'),
  ])))
  await tap('领取')
  glance.ms = Infinity
  await tap('提交中')
  isBusy.value = false
  await tap('领取')
  expect(taken.value).toBe(1)
  glance.ms = 0
  await tap('领取')
  expect(taken.value).toBe(2)
})

test('a double tap answers one of two questions, whether they wait or follow', async () => {
  const first = confirm('甲')
  void confirm('乙')
  await tapTwice('确定')
  await see('甲')
  await tap('取消')
  expect(await first).toBe(false)

  void confirm('丙').then(() => confirm('丁'))
  await tapTwice('确定')
  await see('丁')
})
