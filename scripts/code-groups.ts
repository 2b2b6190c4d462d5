import { normalizePath, type Rolldown } from 'vite'
import { launchPage, tabItems } from '../src/tabs.ts'

type Group = Rolldown.CodeSplittingGroup
type Graph = Parameters<Extract<Group['name'], (...words: never[]) => unknown>>[1]

/** What this many pages use comes in one file with the rest of its kind; fewer share small ones. */
const often = 10
const isCharts = (id: string) => /\/node_modules\/(echarts|zrender|vue-echarts)\//.test(id)
const isMain = (id: string) => id.endsWith('/src/main.ts')

/** These modules and all that they import. Of a package's index only what is used comes along, by itself. */
function withImports(graph: Graph, ids: readonly string[], found = new Set<string>()) {
  for (const id of ids) {
    if (found.has(id) || id.endsWith('/vant/es/index.mjs')) continue
    found.add(id)
    withImports(graph, graph.getModuleInfo(id)?.importedIds ?? [], found)
  }
  return found
}

/**
 * A phone asks for few files, and a page brings no code that only others need. The start itself stays out of all
 * groups: it awaits the first page, which would await the start in turn.
 */
export function codeGroups(root: string): Group[] {
  const file = (path: string) => normalizePath(`${root}/src/${path}`)
  const page = (route: string) => file(`${route}.vue`)
  const part = (name: string, from: (graph: Graph) => readonly string[]): Group => {
    let ids: Set<string> | undefined
    return { debugName: name, name: (id, graph) => ((ids ??= withImports(graph, from(graph))).has(id) ? name : null) }
  }
  return [
    part('start', graph => [...graph.getModuleInfo(file('main.ts'))!.importedIds, page(launchPage)]),
    part('home', () => [tabItems[0]!.route, 'pages/main-platform/login/index'].map(page)),
    { name: 'charts', test: isCharts },
    {
      debugName: 'shared',
      minShareCount: often,
      test: id => !isMain(id),
      // Blocks that draw charts stay beside them, however many pages have some.
      name: (id, graph) => ([...withImports(graph, [id])].some(isCharts) ? null : 'shared'),
    },
  ]
}
