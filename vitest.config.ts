import { readdirSync } from 'node:fs'
import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { findBrowser } from './scripts/browser.mjs'
import vite from './vite.config.ts'

// Bundled before the first test: a component found later would reload a running one.
const vantStyles = readdirSync('node_modules/vant/es', { withFileTypes: true })
  .filter(entry => entry.isDirectory() && !['composables', 'locale', 'style', 'utils', 'lazyload', 'vue-sfc-shim', 'vue-tsx-shim'].includes(entry.name))
  .map(({ name }) => `vant/es/${name}/style/index`)

export default mergeConfig(vite, defineConfig({
  optimizeDeps: {
    include: ['vue', 'vant/es', 'mitt', 'dayjs', 'hono', 'dompurify', '@noble/ciphers/aes.js', '@noble/ciphers/utils.js', '@noble/hashes/hmac.js', '@noble/hashes/legacy.js', '@noble/hashes/utils.js', 'echarts/core', 'echarts/charts', 'echarts/components', 'echarts/renderers', 'vue-echarts', 'barcode-detector/ponyfill', 'zxing-wasm/writer', ...vantStyles],
  },
  test: {
    silent: 'passed-only',
    projects: [
      { extends: true, test: { name: 'rules', environment: 'node', include: ['{src,demo,scripts}/**/*.test.ts'] } },
      {
        extends: true,
        test: {
          name: 'pages',
          include: ['{src,tests}/**/*.page-test.ts'],
          setupFiles: ['tests/setup.ts'],
          testTimeout: 15_000,
          browser: {
            enabled: true,
            headless: true,
            api: { strictPort: false }, // several runs side by side
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findBrowser() }, contextOptions: { locale: 'zh-CN', hasTouch: true } }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
    ],
  },
}))
