import { playwright } from '@vitest/browser-playwright'
import { defineConfig, mergeConfig } from 'vitest/config'
import { findBrowser } from './scripts/browser.mjs'
import vite from './vite.config.ts'

export default mergeConfig(vite, defineConfig({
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
          testTimeout: 90_000, // the longest roads take 15 s on eight free cores, and a machine may be busy
          retry: process.env.CI ? 1 : 0, // a busy machine may miss a wait; the report names such a test
          browser: {
            enabled: true,
            headless: true,
            api: { strictPort: false }, // several runs side by side
            screenshotFailures: false,
            provider: playwright({
              launchOptions: { executablePath: findBrowser() },
              contextOptions: { locale: 'zh-CN', hasTouch: true, reducedMotion: 'reduce' },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
    ],
  },
}))
