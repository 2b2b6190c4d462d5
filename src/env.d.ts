/// <reference types="vite/client" />

declare const __APP_VERSION__: string

declare module 'virtual:built-pages' {
  const pages: import('./runtime/windows').PageTable
  export default pages
}
