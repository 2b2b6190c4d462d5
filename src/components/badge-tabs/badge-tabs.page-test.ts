import { expect, test } from 'vitest'
import { openApp, show, tap, until } from '../../../tests/app'
import BadgeTabs from './badge-tabs.vue'

test('the marked tab is the one that the page has open, also after a tap that leads elsewhere', async () => {
  await openApp('', { as: 'worker' })
  let tapped = ''
  show(BadgeTabs, {
    modelValue: 'own', tabs: [{ name: 'own', title: '我的任务' }, { name: 'unit', title: '本单位任务' }],
    'onUpdate:modelValue': (name: string) => (tapped = name),
  })
  await tap('本单位任务')
  await until(() => tapped === 'unit', 'the page is told')
  expect(document.querySelector('[role=tab][aria-selected=true]')!.textContent).toContain('我的任务')
})
