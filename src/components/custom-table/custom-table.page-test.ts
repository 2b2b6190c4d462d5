import { expect, test } from 'vitest'
import { openApp, see, show } from '../../../tests/app'
import CustomTable from './custom-table.vue'

test('entries of lists side by side are shown whole, on common lines', async () => {
  const long = '配电箱前堆放可燃物，已要求当班人员立即清理并补充整改照片。'.repeat(4)
  await openApp('', { as: 'worker' })
  show(CustomTable, { tableConfig: {
    label: ['place', 'text', 'no'].map(key => ({ key, label: key, col: 4 })),
    data: [{ id: '1', no: 'YH1', place: ['一层', '二层'], text: [long, '短'] }],
  } })
  await see('YH1')
  const cell = (text: string) => [...document.querySelectorAll('div')].findLast(one => one.textContent.trim() === text)!
  expect(cell(long).scrollHeight).toBeLessThanOrEqual(cell(long).clientHeight)
  expect(cell('二层').offsetTop).toBe(cell('短').offsetTop)
  expect(cell('短').offsetTop).toBeGreaterThanOrEqual(cell(long).offsetTop + cell(long).offsetHeight - 1)
})
