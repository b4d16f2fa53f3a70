import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join, resolve, sep } from 'node:path'
import type { Plugin, ResolvedConfig } from 'vite'
import { buildAlone } from './buildAlone.ts'

/**
 * The dev server sends this instead of a service worker. It removes the service worker of a build that ran at the same address,
 * which would go on serving old files.
 */
const selfRemovingWorker = `
addEventListener('install', () => skipWaiting())
addEventListener('activate', event => event.waitUntil(registration.unregister()))
`

/** Adds the service worker `sw.js` to a build. It contains a list of the build's files. */
export function serviceWorker(): Plugin {
  let config: ResolvedConfig
  return {
    name: 'service-worker',
    configResolved: resolved => void (config = resolved),
    configureServer: ({ middlewares }) =>
      void middlewares.use('/sw.js', (_, response) =>
        response.setHeader('Content-Type', 'text/javascript').end(selfRemovingWorker),
      ),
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
