import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join, resolve, sep } from 'node:path'
import { build, type Plugin, type ResolvedConfig } from 'vite'

/** Ends a service worker that an earlier build has left at this address: a change in work is to show at once. */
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
      if (config.command === 'build') await buildWorker(config, resolve(config.root, config.build.outDir))
    },
  }
}

const buildWorker = ({ root, mode, resolve: { alias }, build: { target } }: ResolvedConfig, outDir: string) =>
  build({
    configFile: false,
    logLevel: 'warn',
    root,
    mode,
    publicDir: false,
    resolve: { alias },
    define: { BUILD: JSON.stringify(filesIn(outDir)) },
    build: {
      outDir,
      target,
      emptyOutDir: false,
      rolldownOptions: {
        input: join(root, 'src/service-worker/worker.ts'),
        output: { format: 'iife', entryFileNames: 'sw.js' },
      },
    },
  })

/** Every file of a build by its path, with the SHA-256 of its content. */
function filesIn(folder: string) {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true }).filter(entry => entry.isFile())
  return Object.fromEntries(files.map(({ parentPath, name }) => describe(join(parentPath, name))).sort())

  function describe(file: string) {
    const path = file.slice(folder.length).replaceAll(sep, '/')
    return [path, createHash('sha256').update(readFileSync(file)).digest('base64')]
  }
}
