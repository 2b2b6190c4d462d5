import { stillness } from '@/runtime'

const calm = matchMedia('(prefers-reduced-motion: reduce)')
/** How long a page slides in or out, in milliseconds; not at all for who prefers that. */
export const slideTime = () => (calm.matches ? 0 : 200)

const away = { transform: 'translateX(100%)' }
const here = { transform: 'none' }

function move(element: Element, [from, to]: Keyframe[], done: () => void) {
  const isPlain = element.matches('.fixed') || stillness.holds || !slideTime() || document.hidden
  if (isPlain) return done()
  element.animate([from!, to!], { duration: slideTime(), easing: 'ease-out' }).finished.then(done, done)
}

export const slideIn = (element: Element, done: () => void) => move(element, [away, here], done)

/** It has closed already and takes no more taps. */
export function slideOut(element: Element, done: () => void) {
  ;(element as HTMLElement).style.pointerEvents = 'none'
  move(element, [here, away], done)
}
