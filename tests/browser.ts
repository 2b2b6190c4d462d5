/** A browser of its own, in which the app starts whenever something is loaded. */
export function openBrowser(address: string) {
  const frame = document.createElement('iframe')
  frame.src = `/static/common/fonts/iconfont/iconfont.css${address}`
  frame.addEventListener('load', () => {
    const browser = frame.contentWindow!
    Object.assign(browser, { __vitest_browser_runner__: Reflect.get(window, '__vitest_browser_runner__') })
    browser.document.body.innerHTML = '<div id="app"></div>'
    const start = Object.assign(browser.document.createElement('script'), { type: 'module', src: '/src/main.ts' })
    browser.document.body.append(start)
  })
  document.body.append(frame)
  return frame.contentWindow!
}

/** The routes of the pages open in it, the topmost last. */
export const openIn = (browser: Window) =>
  [...browser.document.querySelectorAll<HTMLElement>('section[data-route]')].map(({ dataset }) => dataset.route)
