// Prints what a first start and a page's first opening have to load, and fails when that has grown too heavy.
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'

const budgets = {
  script: 75, styles: 45, // compressed KB
  requests: 14, // pictures, fonts and the page's own questions come on top
  page: 20,
}
const manifest = JSON.parse(readFileSync('dist/.vite/manifest.json', 'utf8'))

/** Scripts and styles that have to be there before this module can run. */
function filesOf(key, found = new Set()) {
  const { file, css = [], imports = [] } = manifest[key]
  if (found.has(file)) return found
  for (const one of [file, ...css]) found.add(one)
  for (const one of imports) filesOf(one, found)
  return found
}
/** A page that lies in one file with the start has none of its own. */
const launchPage = 'src/pages/main-platform/init/init.vue'
const first = [...filesOf('index.html', manifest[launchPage] && filesOf(launchPage))]
const weigh = files => files.reduce((sum, file) => sum + gzipSync(readFileSync(`dist/${file}`)).length, 0) / 1024
/** The page itself and what it names, among that the home tab, which nearly always comes next. */
const start = readFileSync('dist/index.html', 'utf8')
const named = [...start.matchAll(/(?:href|src)="\.\/(.+?\.(?:js|css))"/g)].map(([, file]) => file)
const requests = new Set(['index.html', ...named, ...first]).size

const pages = Object.keys(manifest).filter(key => /^src\/pages\/.*\.vue$/.test(key) && manifest[key].isDynamicEntry)
const [most, page] = pages.map(key => [filesOf(key).size, key]).sort(([one], [other]) => other - one)[0]

let isHeavy = false
function tell(what, amount, budget, unit) {
  console.log(`${what}: ${+amount.toFixed(1)} of ${budget} ${unit}`)
  if (amount > budget) isHeavy = true
}
tell('First screen, script', weigh(first.filter(file => file.endsWith('.js'))), budgets.script, 'KB')
tell('First screen, styles', weigh(first.filter(file => file.endsWith('.css'))), budgets.styles, 'KB')
tell('First screen', requests, budgets.requests, 'requests')
tell(`Most files of a page, ${page}`, most, budgets.page, 'files')
if (isHeavy) {
  console.error(
    'Load what the first screen does not need with the pages that need it; `scripts/code-groups.ts` gathers files.'
  )
  process.exitCode = 1
}
