import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { type Beacon, goBack, openPage, phone } from '@/runtime'
import { isRanging, resetSimulated, simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { openApp, see, until } from '../../tests/app'
import { useBeacons } from './useBeacons'

const page = 'pages/main-platform/module/message/detail'
const Probe = defineComponent({
  setup() {
    const { getAccuracyByMinor, getItemByMinor } = useBeacons()
    return () => h('p', `七号 ${getAccuracyByMinor(7)} ${getItemByMinor(7).major ?? '无'}`)
  },
})
vi.mock('virtual:built-pages', async original => {
  const { default: pages } = await original<{ default: object }>()
  return { default: {
    ...pages, 'pages/main-platform/module/message/detail': () => Promise.resolve({ default: Probe }),
  } }
})

const beacon = (minor: number, accuracy = 1.5): Beacon => ({ uuid: '', major: 3, minor, accuracy })

beforeAll(useSimulatedPhone)
beforeEach(async () => {
  resetSimulated()
  await openApp('', { as: 'manager' })
})

test('ranges for all open pages and stops with the last', async () => {
  simulated.beacons = [beacon(7), beacon(8)]
  await openPage(page)
  await see('七号 4.95 3')
  simulated.beacons = [beacon(7), beacon(7)]
  await see('七号 - 无')
  await openPage(page)
  await goBack()
  expect(isRanging()).toBe(true)
  await goBack()
  await until(() => !isRanging(), 'the ranging has ended')
})

test('starts over when the phone is ranging already or does not answer', async () => {
  simulated.beacons = [beacon(7)]
  await phone.beacons.start([])
  const current = vi.spyOn(phone.beacons, 'current').mockRejectedValueOnce(new Error('busy'))
  await openPage(page)
  await until(() => current.mock.calls.length === 2, 'it asks once more')
  await see('七号 4.95 3')
})

test('says when Bluetooth is off', async () => {
  await until(() => !isRanging(), 'nothing ranges')
  simulated.isBluetoothOn = false
  await openPage(page)
  await see('查看手机蓝牙是否打开')
  expect(isRanging()).toBe(false)
})
