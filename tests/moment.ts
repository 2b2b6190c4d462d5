import { events, goBack, pageStack } from '@/runtime'
import { tap, until } from './app'

/** Waits until a page whose route ends so is on top. */
export const isOnTop = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `${end} is on top`)

/** Answers a field that opens the time-picker page, whose wheels turn too slowly for a test; says on which channel. */
export async function pickMoment(field: string, moment: string) {
  await tap(field)
  await isOnTop('timePick/index')
  const channel = pageStack().at(-1)!.query.name
  events.emit(`TimePick_${channel}`, moment.replaceAll('-', '/'))
  await goBack()
  return channel
}
