import { events, onAppEvent, usePageClose } from '@/runtime'

/**
 * For pages on which one alarm, or several, can be handled: once that has been done on any of them, the others close.
 * Answers the function that says so.
 */
export function useHandledOnce(ids = '') {
  const close = usePageClose()
  onAppEvent<string>('fireAlarmHandled', handled => handled === ids && close())
  return () => events.emit('fireAlarmHandled', ids)
}
