// Runs before `npm start` and `npm test`: installs what is missing, so that a fresh clone works at once.
import { execFileSync, execSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { findBrowser } from './browser.mjs'

const installed = 'node_modules/.package-lock.json'
if (!existsSync(installed) || statSync(installed).mtimeMs < statSync('package-lock.json').mtimeMs - 1000) {
  console.log('Installing packages …')
  execSync('npm ci --no-fund --no-audit --loglevel=error', { stdio: 'inherit' })
}

if (process.argv.includes('--browser') && !findBrowser()) {
  const canInstall = process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')
  if (!canInstall) {
    console.error('The tests need Chromium: install it, or set CHROMIUM to the path of its program.')
    process.exit(1)
  }
  console.log('Installing Chromium …')
  const apt = (...args) => execFileSync('apt-get', ['-qq', ...args], {
    stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
  })
  apt('update')
  apt('install', '-y', '--no-install-recommends', 'chromium', 'fonts-noto-cjk')
}
