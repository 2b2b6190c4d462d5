// `npm run phone -- android` (or `ios`): builds the app and makes or renews its native project in phone/.
import { execFileSync } from 'node:child_process'
import { createRequire } from 'node:module'
import { existsSync, readdirSync, readFileSync, rmSync } from 'node:fs'

const [platform] = process.argv.slice(2)
const fail = text => {
  console.error(text)
  process.exit(1)
}
if (platform !== 'android' && platform !== 'ios') {
  fail('Which phone? npm run phone -- android, or: npm run phone -- ios')
}

for (const file of ['.env', '.env.example']) if (existsSync(file)) process.loadEnvFile(file)
const {
  VITE_SERVER_ORIGIN: server = '', PHONE_APP_ID: appId, PHONE_PUSH_KEY: pushKey, PHONE_APP_SCHEMES = '',
} = process.env
if (!/^https:\/\/[^/]+$/.test(server)) {
  fail('VITE_SERVER_ORIGIN in .env has to name the server, as https://plaza.example: the phone has no server of its own')
}

execFileSync(process.execPath, ['scripts/install.mjs'], { stdio: 'inherit' })
const { runnerImport } = await import('vite')
const { module } = await runnerImport('./scripts/native-project.ts')
try {
  module.capacitorFor('phone')
} catch ({ message }) {
  fail(message)
}

const { resolve } = createRequire(import.meta.url)
const has = name => {
  try {
    return Boolean(resolve(`${name}/package.json`))
  } catch {
    return false
  }
}
// Large, and of use only here.
const pushPackages = { 'jpush-phonegap-plugin': '3.8.6', 'cordova-plugin-jcore': '1.4.4' }
if (platform === 'android' && pushKey && !Object.keys(pushPackages).every(has)) {
  console.log('Installing the push service …')
  execFileSync('npm', [
    'install', '--no-save', '--no-fund', '--no-audit', '--ignore-scripts', '--loglevel=error',
    ...Object.entries(pushPackages).map(entry => entry.join('@')),
  ], { stdio: 'inherit' })
}

const www = 'phone/www'
const vite = `${resolve('vite/package.json').replace(/package\.json$/, '')}bin/vite.js`
execFileSync(
  process.execPath, [vite, 'build', '--mode', 'phone', '--outDir', www, '--emptyOutDir', '--logLevel', 'warn'],
  { stdio: 'inherit' },
)
// The app lies on the phone as a whole: nothing has to be kept for times without a network.
for (const file of readdirSync(www)) {
  if (/^(sw|workbox-.*)\.js$|^manifest|^\.vite$/.test(file)) rmSync(`${www}/${file}`, { recursive: true })
}

const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
module.makeNativeProject({
  platform, folder: 'phone', www, version, appId, pushKey, schemes: PHONE_APP_SCHEMES.split(',').filter(Boolean),
})
console.log(platform === 'android'
  ? 'Open phone/android in Android Studio; to try the app out, ./gradlew assembleDebug makes it there.'
  : 'Run pod install in phone/ios/App, then open App.xcworkspace in Xcode.')
