/** How long an eye needs to follow what has changed, in milliseconds. */
export const glance = { ms: 400 }

let last = { at: 0, x: 0, y: 0, on: null as Element | null, text: '' }

/**
 * Quick taps at one place are meant for what the first one hit. One that finds something else there, or the same button
 * with another text, is dropped, and so is every other until an eye can have followed.
 */
export function guardTaps() {
  addEventListener('click', event => {
    const { timeStamp: at, clientX: x, clientY: y } = event
    // Keys and the app itself tap at no place; a label's field tells of the same tap.
    if ((!x && !y) || at - last.at < 50) return
    const target = event.target as Element
    // A wheel turns on at each tap.
    const on = target.closest('button, a, label, .van-picker-column') ?? target
    const text = on.textContent
    const isQuick = at - last.at < glance.ms && Math.hypot(x - last.x, y - last.y) < 24
    const isMeant = !isQuick || (on === last.on && text === last.text)
    if (isMeant || last.on) last = { at, x, y, on: isMeant ? on : null, text }
    if (isMeant) return
    event.stopPropagation()
    event.preventDefault()
  }, true)
}
