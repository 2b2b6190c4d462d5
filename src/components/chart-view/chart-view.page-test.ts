import { expect, test } from 'vitest'
import type { EChartsCoreOption } from 'echarts/core'
import { defineComponent, h, ref } from 'vue'
import { openApp, show, until } from '../../../tests/app'
import ChartView from './chart-view.vue'
import { gaugeOption } from './gauge-option'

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

test('a gauge takes a rate that comes after it was drawn', async () => {
  await openApp('', { as: 'worker' })
  const rate = ref(0)
  const look = { width: 12, colour: '#ff0000', track: '#ffffff' }
  show(defineComponent(() => () =>
    h('div', { style: 'height: 300px' }, h(ChartView, { option: gaugeOption(rate.value, look) }))))
  const canvas = await until(() => document.querySelector('canvas'), 'the gauge stands')
  const points = () => canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data
  const isRed = () => {
    const data = points()
    return data.some((value, at) => at % 4 === 0 && value > 250 && data[at + 1]! < 5 && data[at + 3]! > 250)
  }
  await until(() => points().some(Boolean), 'it is drawn')
  expect(isRed()).toBe(false)
  rate.value = 40
  expect(await until(isRed, 'the rate is filled')).toBe(true)
})
