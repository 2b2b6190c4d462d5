// What the oldest supported phones lack (iOS 15.4, Android's web view 100).

AbortSignal.timeout ??= ms => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(new DOMException('The operation timed out.', 'TimeoutError')), ms)
  return controller.signal
}
