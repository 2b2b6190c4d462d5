import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import tailwind from '@tailwindcss/vite'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'
import { builtPages, demoBackEnd, vantStyles } from './scripts/vite-plugins.ts'

// Settings come from the environment, then .env, then the documented defaults.
for (const file of ['.env', '.env.example']) if (existsSync(file)) process.loadEnvFile(file)

const dir = (path: string) => fileURLToPath(new URL(path, import.meta.url))

export const plugins = () => [
  vue(),
  tailwind(),
  components({ dirs: ['src/components'], resolvers: [VantResolver()], dts: 'components.d.ts' }),
  vantStyles(),
  builtPages(),
]

export default defineConfig({
  base: './',
  define: { __APP_VERSION__: JSON.stringify(JSON.parse(readFileSync('package.json', 'utf8')).version) },
  plugins: [...plugins(), demoBackEnd()],
  resolve: { alias: { '@demo': dir('demo'), '@': dir('src') } },
  server: { port: Number(process.env.PORT) || 5173, strictPort: true },
  preview: { port: Number(process.env.PORT) || 5173, strictPort: true },
  build: {
    target: 'es2022',
    // Preload lists would name every page in the first script.
    modulePreload: false,
    chunkSizeWarningLimit: 900,
    manifest: true,
  },
})
