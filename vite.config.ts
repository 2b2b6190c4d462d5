import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import tailwind from '@tailwindcss/vite'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { codeGroups } from './scripts/code-groups.ts'
import { offline } from './scripts/offline.ts'
import { oldTransforms } from './scripts/old-transforms.ts'
import { builtPages, demoBackEnd, vantStyles } from './scripts/vite-plugins.ts'

// Settings come from the environment, then .env, then the documented defaults.
for (const file of ['.env', '.env.example']) if (existsSync(file)) process.loadEnvFile(file)

const dir = (path: string) => fileURLToPath(new URL(path, import.meta.url))

// Bundled at the start: a package found later would reload the app under the user's hands, or a running test.
const isStyled = (name: string) => existsSync(`node_modules/vant/es/${name}/style/index.mjs`)
const packages = [
  'vue', 'vant/es', 'mitt', 'dayjs', 'hono', 'dompurify', '@noble/ciphers/chacha.js', '@noble/ciphers/utils.js',
  '@noble/hashes/hmac.js',
  '@noble/hashes/legacy.js', '@noble/hashes/utils.js', 'echarts/core', 'echarts/charts', 'echarts/components',
  'echarts/features',
  'echarts/renderers',
  'crypto-js/core', 'crypto-js/tripledes', '@vant/area-data', 'pinyin-pro',
  'vue-echarts', 'barcode-detector/ponyfill', 'zxing-wasm/writer',
  ...readdirSync('node_modules/vant/es').filter(isStyled).map(name => `vant/es/${name}/style/index`),
]

export const plugins = () => [
  vue(),
  tailwind(),
  components({ dirs: ['src/components'], resolvers: [VantResolver()], dts: 'components.d.ts' }),
  vantStyles(),
  builtPages(),
]

/** What a deployment sends with the app; README explains it. */
const contentPolicy = [
  "default-src 'self'", "script-src 'self' 'wasm-unsafe-eval'", "style-src 'self' 'unsafe-inline'", "object-src 'none'",
  "base-uri 'none'", "img-src 'self' https: data: blob:", "media-src 'self' https: data: blob:",
  "connect-src 'self' https: data: blob:", "frame-src 'self' https: blob:", "worker-src 'self'",
  "frame-ancestors 'self'",
].join('; ')

export default defineConfig({
  base: './',
  define: { __APP_VERSION__: JSON.stringify(JSON.parse(readFileSync('package.json', 'utf8')).version) },
  plugins: [...plugins(), demoBackEnd(), offline()],
  css: { postcss: { plugins: [oldTransforms()] } },
  optimizeDeps: { include: packages },
  resolve: { alias: { '@demo': dir('demo'), '@': dir('src') } },
  server: { port: Number(process.env.PORT) || 5173, strictPort: true },
  preview: {
    // Not that of `npm start`: the built app stays in the browser's cache and would be shown there.
    port: Number(process.env.PORT) || 4173, strictPort: true,
    headers: { 'Content-Security-Policy': contentPolicy },
  },
  build: {
    target: ['ios15.4', 'chrome100'],
    // Preload lists would name every page in the first script.
    modulePreload: false,
    chunkSizeWarningLimit: 900,
    manifest: true,
    rolldownOptions: { output: { codeSplitting: { groups: codeGroups(import.meta.dirname) } } },
  },
})
