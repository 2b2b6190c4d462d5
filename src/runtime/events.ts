import mitt from 'mitt'
import { onBeforeUnmount } from 'vue'

type Handler = (payload: never) => void

const bus = mitt<Record<string, unknown>>()

/** App-wide events: one name is one channel for the whole app. */
export const events = {
  on: (name: string, handler: Handler) => bus.on(name, handler as (payload: unknown) => void),
  off: (name: string, handler: Handler) => bus.off(name, handler as (payload: unknown) => void),
  once(name: string, handler: Handler) {
    const run = (payload: unknown) => {
      bus.off(name, run)
      ;(handler as (payload: unknown) => void)(payload)
    }
    bus.on(name, run)
    return () => bus.off(name, run)
  },
  emit: (name: string, payload?: unknown) => bus.emit(name, payload),
}

/** Listens as long as the calling component lives. */
export function onAppEvent<T = void>(name: string, handler: (payload: T) => void) {
  events.on(name, handler as Handler)
  onBeforeUnmount(() => events.off(name, handler as Handler))
}

/** Messages from web pages shown inside the app, as long as the calling component lives. */
export function onWindowMessage(handler: (event: MessageEvent) => void) {
  addEventListener('message', handler)
  onBeforeUnmount(() => removeEventListener('message', handler))
}
