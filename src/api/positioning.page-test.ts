import { expect, test, vi } from 'vitest'
import { appConfig } from '@/settings'
import { breakNetwork, openApp, reply, requests } from '../../tests/app'
import { reverseGeocode } from './positioning'

test('asks the map service with its key alone and never writes the key down', async () => {
  const log = (['log', 'info', 'warn', 'error'] as const).map(level => vi.spyOn(console, level))
  await openApp('', { as: 'manager' })
  expect((await reverseGeocode(39.9, 116.4))?.formatted_address).toMatch('北京市')
  const [sent] = requests('/reverse_geocoding/v3/')
  expect(sent!.query).toEqual({
    ak: appConfig.$SERVER_AK, output: 'json', coordtype: 'wgs84ll', location: '39.9,116.4',
  })
  expect([...sent!.headers.keys()]).toEqual([])
  breakNetwork('/reverse_geocoding/v3/')
  expect(await reverseGeocode(39.9, 116.4)).toBeUndefined()
  expect(JSON.stringify(log.flatMap(spy => spy.mock.calls))).not.toContain(appConfig.$SERVER_AK)
})

test('a map service that never answers has no address', async () => {
  await openApp('', { as: 'manager' })
  const wait = AbortSignal.timeout.bind(AbortSignal)
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(time => wait(time / 100))
  reply('/reverse_geocoding/v3/', () => new Promise<Response>(() => {}))
  expect(await reverseGeocode(39.9, 116.4)).toBeUndefined()
  vi.restoreAllMocks()
})
