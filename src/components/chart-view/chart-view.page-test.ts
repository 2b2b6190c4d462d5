import { expect, test } from 'vitest'
import type { EChartsCoreOption } from 'echarts/core'
import { defineComponent, h, ref } from 'vue'
import { openApp, show, until } from '../../../tests/app'
import ChartView from './chart-view.vue'

test.each(['gauge', 'funnel'])('a %s, whose code comes later, is drawn where another stood before', async type => {
  await openApp('', { as: 'worker' })
  const option = ref<EChartsCoreOption>({ series: [] })
  show(defineComponent(() => () => h('div', { style: 'height: 300px' }, h(ChartView, { option: option.value }))))
  await until(() => document.querySelector('[_echarts_instance_]'), 'the empty chart stands')
  option.value = { series: [{ type, data: [{ value: 40 }] }] }
  const canvas = await until(() => document.querySelector('canvas'), 'there is something to draw on')
  const points = () => canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data
  expect(await until(() => points().some(Boolean), 'it is drawn')).toBe(true)
})
