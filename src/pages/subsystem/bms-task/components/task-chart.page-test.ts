/*
 * Drives the chart of tasks by department in the running app, with nine departments so that the
 * second page holds just one. The labels are read from the chart instance's own options, and the
 * test then turns pages by touch and by clock, and finally recovers from a failed load.
 */
import { getInstanceByDom } from 'echarts/core'
import { expect, test } from 'vitest'
import { openApp, reply, see, tap, until } from '../../../../../tests/app'
import { openPage } from '@/runtime'

test('eight departments at a time: a touch or the clock turns them', async () => {
  await openApp('', { as: 'worker' })
  reply('taskCountByGroupId', { code: 200, success: true, data: [...'一二三四五六七八九'].map((name, at) =>
    ({ groupName: `${name}分部`, groupCount: at })) })
  await openPage('pages/subsystem/bms-task/process-matters/task-statistics/index')
  const bars = () => {
    const chart = [...document.querySelectorAll<HTMLElement>('[_echarts_instance_]')].map(getInstanceByDom)[0]
    return (chart?.getOption()?.xAxis as { data: string[] }[] | undefined)?.[0]?.data ?? []
  }
  await until(() => bars().length === 8, 'the first eight are shown')
  const target = await see('各部门任务数量统计')
  // The finger moves 100 pixels to the left. With two pages, a step either way from the first
  // lands on the last.
  for (const [kind, clientX] of Object.entries({ touchstart: 300, touchend: 200 })) {
    const changedTouches = [new Touch({ identifier: 1, target, clientX })]
    target.dispatchEvent(new TouchEvent(kind, { changedTouches, bubbles: true }))
  }
  await until(() => bars().join() === '九\n分\n部', 'the last page comes before the first')
  // No touch happens here, so the wait must outlast the timer's interval.
  await until(() => bars().length === 8, 'the clock leads on', 8000)

  reply('taskCountByGroupId', { code: 500, success: false, message: '统计服务维护中' })
  await openPage('pages/subsystem/bms-task/process-matters/task-statistics/index')
  await see('统计服务维护中')
  reply('taskCountByGroupId', () => undefined)
  await tap('重新加载')
  await until(() => bars().length === 8, 'it has loaded')
  expect(bars()[0]).toContain('\n')
})
