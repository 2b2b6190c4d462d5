import { existsSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import type { Connect, Plugin, ViteDevServer } from 'vite'
import { createServer } from 'vite'
import { routes } from '../src/pages.ts'

const pagesModule = 'virtual:built-pages'

/** One lazily loaded chunk for each route whose file exists; components beside pages stay components. */
export function builtPages(): Plugin {
  return {
    name: 'built-pages',
    resolveId: id => (id === pagesModule ? `\0${pagesModule}` : undefined),
    load(id) {
      if (id !== `\0${pagesModule}`) return
      const built = [...routes].filter(route => existsSync(`src/${route}.vue`))
      return `export default {\n${built.map(route => `'${route}': () => import('/src/${route}.vue'),`).join('\n')}\n}`
    },
    // The runtime holds the windows: two versions of it side by side would not know each other's pages.
    handleHotUpdate({ file, server }) {
      if (!file.includes('/src/runtime/')) return
      server.moduleGraph.invalidateAll()
      server.ws.send({ type: 'full-reload' })
      return []
    },
    configureServer(server) {
      const refresh = (file: string) => {
        if (!/\/src\/pages\/.*\.vue$/.test(file)) return
        const module = server.moduleGraph.getModuleById(`\0${pagesModule}`)
        if (module) server.moduleGraph.invalidateModule(module)
        server.ws.send({ type: 'full-reload' })
      }
      server.watcher.on('add', refresh).on('unlink', refresh)
    },
  }
}

/**
 * The component library's styles lie in a layer below the app's own, follow the screen's width,
 * and load their icon font as a file.
 */
export function vantStyles(): Plugin {
  return {
    name: 'vant-styles',
    enforce: 'pre',
    transform(css, id) {
      const path = id.split('?')[0]!
      if (!/\/vant\/(es|lib)\/.*\.css$/.test(path)) return
      const sheet = css.replace(/url\(["']?data:(?:font|application)[^,]*;base64,([^)"']+)["']?\)/g, (_, font: string) => {
        const file = join(dirname(path), 'vant-icon.woff2')
        if (!existsSync(file)) writeFileSync(file, Buffer.from(font, 'base64'))
        return 'url(./vant-icon.woff2)'
      })
      const scaled = sheet.replace(/url\([^)]*\)|(-?\d*\.?\d+)px\b/g, (whole, size?: string) =>
        size === undefined ? whole : `${+(Number(size) * 0.02).toFixed(4)}rem`)
      return `@layer vant{${scaled}}`
    },
  }
}

const isForBackEnd = (url = '') => /^\/(api|iot-mechatronicssd|preview|mp-static|jpaas|forward-iam|idp|obs|reverse_geocoding)(\/|\?|$)/.test(url)

/** Serves the stand-in back end on the app's own port. */
export function demoBackEnd(): Plugin {
  const answer = (load: () => Promise<{ fetch: (request: Request) => Response | Promise<Response> }>): Connect.NextHandleFunction =>
    (request, response, next) => {
      if (!isForBackEnd(request.url)) return next()
      getRequestListener(async req => (await load()).fetch(req))(request, response).catch(next)
    }
  const from = (server: ViteDevServer) => async () => (await server.ssrLoadModule('/demo/app.ts')).demo
  return {
    name: 'demo-back-end',
    configureServer: server => void server.middlewares.use(answer(from(server))),
    async configurePreviewServer(preview) {
      const server = await createServer({ server: { middlewareMode: true, ws: false }, appType: 'custom', cacheDir: 'node_modules/.vite/preview', optimizeDeps: { noDiscovery: true } })
      preview.middlewares.use(answer(from(server)))
      preview.httpServer.on('close', () => void server.close())
    },
  }
}
