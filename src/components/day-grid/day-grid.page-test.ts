import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { find, openApp, see, show, tap } from '../../../tests/app'
import { toDate } from '@/utils/dates'
import MonthBar from '../month-bar/month-bar.vue'
import DayGrid from './day-grid.vue'

test('a month is walked through by its head, and a day of the next one can be chosen, too', async () => {
  await openApp('', { as: 'worker' })
  const [shown, day] = [ref('2026-03-31'), ref('')]
  show(defineComponent(() => () => [
    h(MonthBar, { modelValue: shown.value, 'onUpdate:modelValue': to => (shown.value = to!), now: '本月' }),
    h(DayGrid, {
      shown: shown.value, monday: true, full: true, neighbours: true,
      modelValue: day.value, 'onUpdate:modelValue': to => (day.value = String(to)),
    }),
  ]))
  await see('2026年03月')
  await tap('上个月')
  await see('2026年02月')
  expect(document.querySelectorAll('[aria-pressed]')).toHaveLength(42)
  await tap('2026-03-01')
  expect([shown.value, day.value]).toEqual(['2026-02-28', '2026-03-01'])
  await tap('本月')
  expect([toDate(shown.value).isSame(toDate(), 'day'), find('本月')]).toEqual([true, undefined])
})
