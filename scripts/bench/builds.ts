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

function temporary() {
  const folder = mkdtempSync(join(tmpdir(), 'morvane-bench-'))
  process.on('exit', () => rmSync(folder, { recursive: true }))
  return folder
}

/** Lets the measurements open hybrid pages as the app does. */
const openDoor: Plugin = {
  name: 'open-door',
  transform: (code, id) =>
    id.endsWith('/src/main.ts')
      ? `${code}\nimport { open as openView } from './platform/views'\nwindow.openView = openView`
      : undefined,
}

export async function serveApp() {
  const outDir = temporary()
  process.env.VITE_SANDBOX = '' // real builds don't load what plays the phone
  await build({ mode: 'sandbox', logLevel: 'warn', plugins: [openDoor], build: { outDir, emptyOutDir: true } })
  return startSandbox({ folder: outDir })
}

/** Serves the smallest possible Vue page, for comparison. */
export async function serveBare() {
  const outDir = temporary()
  const root = fileURLToPath(new URL('.', import.meta.url))
  await build({ configFile: false, logLevel: 'warn', root, build: { outDir, emptyOutDir: true, target: oldestBrowsers } })
  const server = createServer(builtApp(outDir)).listen(0, '127.0.0.1')
  await new Promise(resolve => server.once('listening', resolve))
  return { address: `http://localhost:${(server.address() as AddressInfo).port}/`, stop: () => server.close() }
}
