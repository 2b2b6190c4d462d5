import { existsSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { getRequestListener } from '@hono/node-server'
import type { Connect, Plugin, Rolldown, ViteDevServer } from 'vite'
import { createServer } from 'vite'
import { routes } from '../src/pages.ts'
import { launchPage, tabItems } from '../src/tabs.ts'

/** A chunk and all that it imports at once. */
function filesOf(bundle: Rolldown.OutputBundle, file: string, found = new Set<string>()): Set<string> {
  const chunk = bundle[file]
  if (chunk?.type !== 'chunk' || found.has(file)) return found
  found.add(file)
  chunk.imports.forEach(next => filesOf(bundle, next, found))
  return found
}

/** By route, without what the app has loaded from the start. */
function filesOfPages(bundle: Rolldown.OutputBundle): Record<string, string[]> {
  const chunks = Object.values(bundle).filter(chunk => chunk.type === 'chunk')
  const first =
    new Set(chunks.filter(({ isEntry }) => isEntry).flatMap(({ fileName }) => [...filesOf(bundle, fileName)]))
  return Object.fromEntries(chunks.flatMap(({ facadeModuleId, fileName }) => {
    const route = /\/src\/(pages\/.+)\.vue$/.exec(facadeModuleId ?? '')?.[1]
    return route && routes.has(route) ? [[route, [...filesOf(bundle, fileName)].filter(file => !first.has(file))]] : []
  }))
}

const pagesModule = 'virtual:built-pages'
/** The pages that a start may lead to. */
const firstModule = 'virtual:first-pages'
const isFirst = (route: string) =>
  route === launchPage || route.includes('/login/') || tabItems.some(item => item.route === route)

/** One lazily loaded chunk for each route whose file exists; components beside pages stay components. */
export function builtPages(): Plugin {
  return {
    name: 'built-pages',
    resolveId: id => (id === pagesModule || id === firstModule ? `\0${id}` : undefined),
    load(id) {
      if (id !== `\0${pagesModule}` && id !== `\0${firstModule}`) return
      const wanted = [...routes].filter(route => id === `\0${pagesModule}` || isFirst(route))
      const built = wanted.filter(route => existsSync(`src/${route}.vue`))
      return `export default {\n${built.map(route => `'${route}': () => import('/src/${route}.vue'),`).join('\n')}\n}`
    },
    /** The start nearly always leads to the home tab: its files are asked for at once. */
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle, chunk }) {
        if (!bundle || !chunk) return
        const pages = filesOfPages(bundle)
        const files = new Set([
          ...filesOf(bundle, chunk.fileName), ...[launchPage, tabItems[0]!.route].flatMap(route => pages[route] ?? []),
        ])
        return [...files].map(file => ({
          tag: 'link', attrs: { rel: 'modulepreload', crossorigin: true, href: `./${file}` }, injectTo: 'head' as const,
        }))
      },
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
      const sheet = css.replace(
        /url\(["']?data:(?:font|application)[^,]*;base64,([^)"']+)["']?\)/g,
        (_, font: string) => {
          const file = join(dirname(path), 'vant-icon.woff2')
          if (!existsSync(file)) writeFileSync(file, Buffer.from(font, 'base64'))
          return 'url(./vant-icon.woff2)'
        },
      )
      // Its other sources lie on a foreign host.
      const local = sheet.replace(/,\s*url\((["']?)(?:https?:)?\/\/[^)]*\)\s*format\([^)]*\)/g, '')
      const scaled = local.replace(/url\([^)]*\)|(-?\d*\.?\d+)px\b/g, (whole, size?: string) =>
        size === undefined ? whole : `${+(Number(size) * 0.02).toFixed(4)}rem`)
      return `@layer vant{${scaled}}`
    },
  }
}

const backEnd = [
  'api', 'iot-mechatronicssd', 'nrvnSystemsPage', 'preview', 'mp-static', 'jpaas', 'forward-iam', 'idp', 'obs',
  'reverse_geocoding',
]
const isForBackEnd = (url = '') => backEnd.includes(/^\/([^/?]*)/.exec(url)?.[1] ?? '')

/** Serves the stand-in back end on the app's own port. */
export function demoBackEnd(): Plugin {
  const answer =
    (load: () => Promise<{ fetch: (request: Request) => Response | Promise<Response> }>): Connect.NextHandleFunction =>
      (request, response, next) => {
        if (!isForBackEnd(request.url)) return next()
        getRequestListener(async req => (await load()).fetch(req))(request, response).catch(next)
      }
  const from = (server: ViteDevServer) => {
    let loading: Promise<unknown> | undefined
    const close = server.close.bind(server)
    // Cut off while it loads, it would leave its stack traces behind a short test that has passed.
    server.close = () => Promise.resolve(loading).catch(() => {}).then(close)
    return async () => {
      const loaded = server.ssrLoadModule('/demo/app.ts')
      loading = loaded
      return (await loaded).demo
    }
  }
  return {
    name: 'demo-back-end',
    configureServer: server => void server.middlewares.use(answer(from(server))),
    async configurePreviewServer(preview) {
      const server = await createServer({
        server: { middlewareMode: true, ws: false }, appType: 'custom', cacheDir: 'node_modules/.vite/preview',
        optimizeDeps: { noDiscovery: true },
      })
      preview.middlewares.use(answer(from(server)))
      preview.httpServer.on('close', () => void server.close())
    },
  }
}
