/** How long an eye needs to follow what has changed, in milliseconds. */
export const glance = { ms: 400 }

/** The finger that came down last, and what the one before it has hit. */
let finger = new PointerEvent('pointerdown')
let last = { finger, on: null as Element | null, text: '' }

/**
 * Quick taps at one place are meant for what the first one hit. One that finds something else there, or the same button
 * with another text, is dropped, and so is every other until an eye can have followed.
 */
export function guardTaps() {
  addEventListener('pointerdown', event => (finger = event), true)
  addEventListener('click', event => {
    // For keys, the app itself and a label's field no finger has come down.
    if (finger === last.finger) return
    const target = event.target as Element
    // A wheel turns on at each tap.
    const on = target.closest('button, a, label, .van-picker-column') ?? target
    const isQuick = finger.timeStamp - last.finger.timeStamp < glance.ms
      && Math.hypot(finger.clientX - last.finger.clientX, finger.clientY - last.finger.clientY) < 24
    // Who has hit bare ground, as between rows that took no tap yet, means what stands on it.
    const isMeant = !isQuick || (on === last.on ? on.textContent === last.text : last.on?.contains(on))
    if (isMeant || last.on) last = { finger, on: isMeant ? on : null, text: on.textContent }
    if (isMeant) return
    event.stopPropagation()
    event.preventDefault()
  }, true)
}
