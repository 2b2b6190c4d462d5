import { VitePWA } from 'vite-plugin-pwa'

/**
 * After the first start the whole app lies on the phone, and can stand on its home screen. A new version
 * waits until the running one is closed.
 */
export const offline = () => VitePWA({
  injectRegister: false, // `launch` does, once the first screen stands
  workbox: {
    globPatterns: ['**/*.{html,js,css,wasm,woff2,png,svg,mp3}'],
    maximumFileSizeToCacheInBytes: 8_000_000,
    // Web pages within the app are no part of it.
    navigateFallback: null,
    // Serves from the first start on.
    clientsClaim: true,
    skipWaiting: false,
  },
  manifest: {
    name: 'Norvane', short_name: 'Norvane', lang: 'zh-CN', start_url: './', scope: './',
    display: 'standalone', orientation: 'portrait', theme_color: '#ffffff', background_color: '#f5f7fa',
    icons: [
      { src: './static/common/img/logo.svg', sizes: 'any', type: 'image/svg+xml' },
      { src: './static/common/img/icon-512.png', sizes: '512x512', type: 'image/png', purpose: 'any' },
      { src: './static/common/img/icon-512.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
    ],
  },
})
