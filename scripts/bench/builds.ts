import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build, type Plugin } from 'vite'
import { builtApp } from '../../sandbox/app'
import { startSandbox } from '../../sandbox/server'
import { oldestBrowsers } from '../oldestBrowsers.js'

function temporaryFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'morvane-bench-'))
  process.on('exit', () => rmSync(folder, { recursive: true }))
  return folder
}

/** Adds `window.openView` to the app, by which the benchmark opens hybrid pages. */
const exposeOpenView: Plugin = {
  name: 'expose-open-view',
  transform: (code, id) =>
    id.endsWith('/src/main.ts')
      ? `${code}\nimport { open as openView } from './platform/views'\nwindow.openView = openView`
      : undefined,
}

/** Builds the app anew and serves it with the sandbox. */
export async function serveApp() {
  const outDir = temporaryFolder()
  // Empty, so that the app doesn't load `window.phone`, as in a build for real servers.
  process.env.VITE_SANDBOX = ''
  await build({ mode: 'sandbox', logLevel: 'warn', plugins: [exposeOpenView], build: { outDir, emptyOutDir: true } })
  return startSandbox({ folder: outDir })
}

/** Serves a minimal Vue page, for comparison. */
export async function serveBarePage() {
  const outDir = temporaryFolder()
  const root = fileURLToPath(new URL('.', import.meta.url))
  await build({ configFile: false, logLevel: 'warn', root, build: { outDir, emptyOutDir: true, target: oldestBrowsers } })
  const server = createServer(builtApp(outDir)).listen(0, '127.0.0.1')
  await new Promise(resolve => server.once('listening', resolve))
  return { address: `http://localhost:${(server.address() as AddressInfo).port}/`, stop: () => server.close() }
}
