// Prints what a first start has to load, compressed, and fails when it has grown too heavy.
import { readFileSync } from 'node:fs'
import { gzipSync } from 'node:zlib'

const budgets = { script: 75, styles: 45 }
const manifest = JSON.parse(readFileSync('dist/.vite/manifest.json', 'utf8'))

const files = { script: new Set(), styles: new Set() }
const seen = new Set()
function add(name) {
  if (seen.has(name)) return
  seen.add(name)
  const { file, css = [], imports = [] } = manifest[name]
  files.script.add(file)
  css.forEach(sheet => files.styles.add(sheet))
  imports.forEach(add)
}
add('index.html')
add('src/pages/main-platform/init/init.vue')

for (const [kind, budget] of Object.entries(budgets)) {
  const size = [...files[kind]].reduce((sum, file) => sum + gzipSync(readFileSync(`dist/${file}`)).length, 0) / 1024
  console.log(`First screen, ${kind}: ${size.toFixed(1)} KB of ${budget} KB`)
  if (size > budget) process.exitCode = 1
}
if (process.exitCode) console.error(
  'The first screen is too heavy: load what it does not need with the pages that need it.'
)
