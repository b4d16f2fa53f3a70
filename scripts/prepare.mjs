// Installs what the npm scripts need: the packages of package-lock.json and, with --browser, a Chromium for the tests.
// This script runs before any package is installed, so it uses only Node.js.
import { spawnSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { findChromium } from './chromium.mjs'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) stop(`Morvane needs Node.js 20.19 or newer; this is ${process.versions.node}.`)

if (!hasPackages()) {
  console.log('Installing packages...')
  if (!run('npm', 'ci', '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'))
    stop('The packages could not be installed; npm says why above.')
}

if (process.argv.includes('--browser') && !findChromium()) {
  console.log('Installing Chromium...')
  if (!installChromium()) {
    stop('The tests need Chromium, and it could not be installed. Install it and put it on the PATH, or name it in CHROMIUM.')
  }
}

/** Whether the installed packages have the versions in the lock file. */
function hasPackages() {
  try {
    const wanted = packagesIn('package-lock.json')
    const installed = packagesIn('node_modules/.package-lock.json')
    return Object.entries(wanted).every(
      ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
    )
  } catch {
    return false
  }
}

function packagesIn(lockFile) {
  return JSON.parse(readFileSync(lockFile, 'utf8')).packages
}

function installChromium() {
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo']
  const aptGet = (...words) => run(...asRoot, 'env', 'DEBIAN_FRONTEND=noninteractive', 'apt-get', ...words)
  return aptGet('update') && aptGet('install', '-y', '--no-install-recommends', 'chromium', 'fonts-noto-cjk')
}

function run(program, ...words) {
  return spawnSync(program, words, { stdio: 'inherit' }).status === 0
}

function stop(reason) {
  console.error(reason)
  process.exit(1)
}
