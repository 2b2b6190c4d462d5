/** How long an eye needs to follow what has changed, in milliseconds. */
export const glance = { ms: 400 }

/**
 * Quick taps at one place are all meant for what the first one hit. Once something else stands there, or the same
 * button says something else, none counts until the thumb has paused: however long it drums, it has seen nothing new.
 */
export function guardTaps() {
  let finger = new PointerEvent('pointerdown')
  let last = finger
  let aim = { on: null as Element | null, text: '' }
  addEventListener('pointerdown', event => (finger = event), true)
  addEventListener('click', event => {
    // For keys, the app itself and a label's field no finger has come down.
    if (finger === last) return
    const isSameAim = finger.timeStamp - last.timeStamp < glance.ms
      && Math.hypot(finger.clientX - last.clientX, finger.clientY - last.clientY) < 24
    last = finger
    const target = event.target as Element
    // A wheel turns on at each tap, and a day may begin a range and end it.
    const on = target.closest('button, a, label, .van-picker-column, [role=gridcell]') ?? target
    const text = on.matches('button') ? on.textContent : ''
    if (!isSameAim) aim = { on, text }
    else if (on !== aim.on || text !== aim.text) aim.on = null
    if (aim.on) return
    event.stopPropagation()
    event.preventDefault()
  }, true)
}
