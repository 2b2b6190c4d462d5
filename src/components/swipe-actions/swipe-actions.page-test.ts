import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { openApp, see, show, swipe, tap, until } from '../../../tests/app'
import RowCard from '../row-card/row-card.vue'
import SwipeActions, { type SwipeAction } from './swipe-actions.vue'

interface Report { name: string; state: string }

test('a swipe uncovers what the row allows, until a tap on the card or another row takes its place', async () => {
  await openApp('', { as: 'worker' })
  const did: string[] = []
  const rows = ref<Report[]>([{ name: '周报', state: '0' }, { name: '月报', state: '2' }])
  const actions: SwipeAction<Report>[] = [
    { text: '通知', when: row => row.state === '0', run: row => did.push(`通知${row.name}`) },
    { text: '已报', when: row => row.state === '1', run: row => did.push(`已报${row.name}`) },
  ]
  show(defineComponent(() => () => rows.value.map((row, key) => h(SwipeActions<Report>, { key, row, actions }, () =>
    h(RowCard, { onClick: () => did.push(`打开${row.name}`) }, () => row.name)))))
  const isOpen = () => [...document.querySelectorAll<HTMLElement>('.van-swipe-cell__wrapper')]
    .some(({ style }) => /\(-\d/.test(style.transform))

  await swipe('月报')
  expect(isOpen()).toBe(false)
  await swipe('周报')
  await tap('通知')
  expect([did, isOpen()]).toEqual([['通知周报'], true])
  await tap('周报')
  await until(() => !isOpen(), 'the card has closed')
  await tap('周报')
  expect(did).toEqual(['通知周报', '打开周报'])

  await swipe('周报')
  await until(isOpen, 'the card is open')
  rows.value = [{ name: '周报', state: '1' }]
  await see('已报')
  expect(isOpen()).toBe(false)
})
