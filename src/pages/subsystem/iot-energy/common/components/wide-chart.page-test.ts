/*
 * Draws a chart wider than its scroller in a real layout and checks that the tooltip stays inside
 * the visible part at both edges.
 */
import { expect, test } from 'vitest'
import { openApp, show, until } from '../../../../../../tests/app'
import WideChart from './wide-chart.vue'

test('the box that says what lies under the finger stays in sight', async () => {
  await openApp('', { as: 'worker' })
  const days = Array.from({ length: 31 }, (_, day) => `${day + 1}日`)
  show(WideChart, { width: 2400, option: {
    xAxis: { type: 'category', data: days }, yAxis: {}, series: [{ type: 'bar', data: days.map((_, at) => at) }],
    tooltip: { trigger: 'axis', formatter: () => '实际能耗 1234567 kWh，管控值 1234567 kWh' },
  } })
  const canvas = await until(() => document.querySelector('canvas'), 'the chart is drawn')
  const scroller = canvas.closest('.overflow-x-auto')!
  // Scrolled away from the start, so that parts of the chart are hidden on the left as well.
  scroller.scrollLeft = 400
  const { left, right, top, height } = scroller.getBoundingClientRect()
  for (const clientX of [left + 4, right - 4]) {
    canvas.dispatchEvent(new MouseEvent('mousemove', { clientX, clientY: top + height / 2, bubbles: true }))
    const box = await until(() => {
      // The innermost element with the text is wanted, since the `innerText` of the divs around it
      // contains it too.
      const tip = [...scroller.querySelectorAll('div')].find(({ innerText, children }) =>
        !children.length && innerText.includes('管控值'))
      return tip?.checkVisibility({ visibilityProperty: true }) && tip
    }, 'the box is shown')
    // The box may still be moving when it appears, so its place is polled, with one pixel of
    // tolerance.
    await until(() => {
      const place = box.getBoundingClientRect()
      return place.left >= left - 1 && place.right <= right + 1
    }, 'it is within the visible part')
  }
  // The box has to fit into the view as it is, not be brought into sight by scrolling.
  expect(scroller.scrollLeft).toBe(400)
})
