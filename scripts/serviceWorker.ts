import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join, resolve, sep } from 'node:path'
import type { Plugin, ResolvedConfig } from 'vite'
import { buildAlone } from './buildAlone.ts'

/** For the dev server. Replaces the service worker of an earlier build at this address, which would hide changes. */
const farewell = `
addEventListener('install', () => skipWaiting())
addEventListener('activate', event => event.waitUntil(registration.unregister()))
`

/** Adds sw.js to a build, with the list of the build's files inside. */
export function serviceWorker(): Plugin {
  let config: ResolvedConfig
  return {
    name: 'service-worker',
    configResolved: resolved => void (config = resolved),
    configureServer: ({ middlewares }) =>
      void middlewares.use('/sw.js', (_, response) => response.setHeader('Content-Type', 'text/javascript').end(farewell)),
    async closeBundle() {
      if (config.command !== 'build') return
      const outDir = resolve(config.root, config.build.outDir)
      const define = { BUILD: JSON.stringify(filesIn(outDir)) }
      await buildAlone(config, ['src/service-worker/worker.ts', 'sw.js'], define, { outDir })
    },
  }
}

/** Every file of a build by its path, with the SHA-256 of its content. */
function filesIn(folder: string) {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
  return Object.fromEntries(files.map(({ parentPath, name }) => describe(join(parentPath, name))).sort())

  function describe(file: string) {
    const path = file.slice(folder.length).replaceAll(sep, '/')
    return [path, createHash('sha256').update(readFileSync(file)).digest('base64')]
  }
}
