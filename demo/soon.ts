import { seeding } from './store.ts'

/** How long others take for their part; tests shorten it. */
export const desk = { seconds: 30 }

let waiting: ReturnType<typeof setTimeout>[] = []
seeding(() => {
  waiting.forEach(clearTimeout)
  waiting = []
})

/** What somebody else does next, at a desk or on his way. */
export const soon = (run: () => void) => void waiting.push(setTimeout(run, desk.seconds * 1000))
