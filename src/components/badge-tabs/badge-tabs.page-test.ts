import { expect, test } from 'vitest'
import { openApp, show, tap, until } from '../../../tests/app'
import BadgeTabs from './badge-tabs.vue'

test('the marked tab is the one that the page has open, also after a tap that leads elsewhere', async () => {
  await openApp('', { as: 'worker' })
  let tapped = ''
  show(BadgeTabs, {
    modelValue: 'own', tabs: [{ id: 'own', name: '我的任务' }, { id: 'unit', name: '本单位任务' }],
    'onUpdate:modelValue': (id: string) => (tapped = id),
  })
  await tap('本单位任务')
  await until(() => tapped === 'unit', 'the page is told')
  expect(document.querySelector('[role=tab][aria-selected=true]')!.textContent).toContain('我的任务')
})
