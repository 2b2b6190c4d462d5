/// <reference types="vite/client" />

declare const __APP_VERSION__: string

declare module 'virtual:built-pages' {
  const pages: Record<string, () => Promise<{ default: import('vue').Component }>>
  export default pages
}
