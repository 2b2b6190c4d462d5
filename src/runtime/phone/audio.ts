/** Browsers stay silent until the user has touched the page: nothing to mend, so only logged. */
const start = (player: HTMLAudioElement) =>
  void player.play().catch((error: unknown) => console.log('Sound not played:', String(error)))

let background: HTMLAudioElement | undefined

export const audio = {
  /** With a player of its own: several sounds mix. */
  play: (address: string) => start(new Audio(address)),
  /** With the app's one background player: a new sound takes the place of the former. */
  playInBackground(address: string) {
    background ??= new Audio()
    background.src = address
    start(background)
  },
}
