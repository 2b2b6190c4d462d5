import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import type { InternLog } from '@/api/service/intern'
import { find, openApp, see, show, tap } from '../../../../../tests/app'
import LogCard from './log-card.vue'

test('a log unfolds only where something is hidden, and folds again as it loads anew', async () => {
  await openApp('', { as: 'manager' })
  const logOf = (content1: string): InternLog =>
    ({ id: '1', fillStatus: '1', fillTime: '2026-12-23', content1, content2: '无', content3: '无' })
  const log = ref(logOf('核对点位'))
  show(defineComponent(() => () => h(LogCard, { log: log.value }, { head: () => '许佳宁' })))
  await see('核对点位')
  expect(find('展开')).toBeUndefined()
  log.value = logOf('核对点位\n'.repeat(5))
  await tap('展开')
  await see('收起')
  log.value = { ...log.value }
  await see('展开')
})
