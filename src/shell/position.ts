import { registerPlugin } from '@capacitor/core'
import type { Position } from '@/runtime'
import { isPositionOpen } from './permissions'

/** Only iPhones have it: of its package the app needs nothing but the native half. */
const Geolocation = registerPlugin<{
  requestPermissions: () => Promise<unknown>
  getCurrentPosition: (options: { enableHighAccuracy: boolean }) => Promise<{ coords: Position }>
}>('Geolocation')

const report = (reason: unknown) => console.info('Position:', String(reason))
const betweenLooks = 200
const longestWait = 15_000

/** Puts an iPhone's question to the user and waits for his answer, which no plugin tells. */
export async function settlePosition() {
  const isOpen = () => isPositionOpen().catch(report)
  if (!(await isOpen())) return
  Geolocation.requestPermissions().catch(report)
  while (await isOpen()) await new Promise(resolve => setTimeout(resolve, betweenLooks))
}

/** An iPhone's browser would ask for the right once more, in the name of an address that says nothing to the user. */
export async function position(): Promise<Position> {
  await settlePosition()
  const tooLong = new Promise<never>((_, reject) => setTimeout(reject, longestWait, new Error('No position')))
  const { coords: { longitude, latitude } } =
    await Promise.race([Geolocation.getCurrentPosition({ enableHighAccuracy: true }), tooLong])
  return { longitude, latitude }
}
