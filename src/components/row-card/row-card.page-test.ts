import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { openApp, see, seeNot, show, tap } from '../../../tests/app'
import CardButton from '../card-button/card-button.vue'
import RowCard from './row-card.vue'

test('a card opens, its actions do not; while it is ticked a tap does only that', async () => {
  await openApp('', { as: 'worker' })
  const heard: string[] = []
  const ticked = ref<boolean>()
  show(defineComponent(() => () => h(RowCard, {
    title: '水压过低', marks: [['待处理', '#fe8511']], facts: [['次数', 0], ['地址', '']], ticked: ticked.value,
    onClick: () => heard.push('card'),
  }, { actions: () => h(CardButton, { onClick: () => heard.push('action') }, () => '立即处理') })))
  await see('0')
  await tap('水压过低')
  await tap('立即处理')
  expect(heard).toEqual(['card', 'action'])
  ticked.value = false
  await seeNot('立即处理')
  await tap('选择水压过低')
  expect(heard).toEqual(['card', 'action', 'card'])
})
