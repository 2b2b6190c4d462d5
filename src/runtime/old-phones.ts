// What the oldest supported phones lack (iOS 15.4, Android's web view 100).

AbortSignal.timeout ??= ms => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(new DOMException('The operation timed out.', 'TimeoutError')), ms)
  return controller.signal
}

// The styles keep taps from what is inert.
if (!('inert' in HTMLElement.prototype)) Object.defineProperty(HTMLElement.prototype, 'inert', {
  configurable: true,
  get(this: HTMLElement) {
    return this.hasAttribute('inert')
  },
  set(this: HTMLElement, isInert: boolean) {
    this.toggleAttribute('inert', isInert)
  },
})
