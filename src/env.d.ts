/// <reference types="vite/client" />

declare const __APP_VERSION__: string

declare module 'virtual:built-pages' {
  const pages: import('./runtime/page-code').PageCode
  export default pages
}
declare module 'virtual:first-pages' {
  const pages: import('./runtime/page-code').PageCode
  export default pages
}
