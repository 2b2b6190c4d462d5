/** The app's one contact with the push service. This build carries none: the app runs on without it. */
const missing = (text = '当前环境不包含极光') => console.log('▓ 极光推送Jpush服务 ▓ ', text)

export const push = {
  init: () => missing('当前环境不包含极光推送 [如需调试推送请使用自定义基座]'),
  /** Directs the signed-in user's messages to this phone. */
  bindMyself: () => missing(),
  unbindMyself: () => missing(),
  setBadgeNumber: (_count = 0) => missing(),
}
