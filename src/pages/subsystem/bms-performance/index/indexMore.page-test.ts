import { beforeAll, expect, test } from 'vitest'
import { positions, positionText } from '@demo/places'
import { pageStack } from '@/runtime'
import { simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { openApp, see, tap } from '../../../../../tests/app'

beforeAll(useSimulatedPhone)

test('a scanned position code arrives whole in the danger report; those without a page say so', async () => {
  await openApp('pages/subsystem/bms-performance/index/indexMore', { as: 'worker' })
  await tap('人员档案')
  await see('该功能正在建设中')
  const position = positions[1]!
  expect(position.code).toContain('&')
  simulated.code = { text: position.code, format: 'qr_code' }
  await tap('扫一扫')
  await see(positionText(position), 8000)
  expect(pageStack().at(-1)!.query).toEqual({ code: position.code })
  expect(pageStack()).toHaveLength(3)
})
