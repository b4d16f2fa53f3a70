import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { loadEnv, type Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { prefetchScript } from './scripts/prefetchScript.ts'
import { oldestBrowsers } from './scripts/oldestBrowsers.js'
import { quickStart } from './scripts/quickStart.ts'
import { serviceWorker } from './scripts/serviceWorker.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const { version } = JSON.parse(readFileSync(here('package.json'), 'utf8'))

/** The settings that every build needs. */
const needed = [
  'VITE_MAIN_SERVER',
  'VITE_PICTURE_SERVER',
  'VITE_CHARGING_SERVER',
  'VITE_SIGNATURE_TEXT',
  'VITE_CIPHER_KEY',
  'VITE_CIPHER_VECTOR',
  'VITE_HOME_REGION',
  'VITE_HOME_DISTRICT',
  'VITE_TOWNS',
  'VITE_COMPANY',
  'VITE_HOTLINE',
  'VITE_LICENCE',
  'VITE_DOWNLOAD_PAGE',
  'VITE_CALL_ID',
  'VITE_CHARGING_APP',
  'VITE_CHARGING_ID',
  'VITE_CHARGING_COMPANY',
  'VITE_CHARGING_HOTLINE',
]

function checkSettings(mode: string) {
  const settings = { ...loadEnv(mode, here('.')), ...process.env }
  const missing = needed.filter(name => !settings[name])
  if (missing.length)
    throw new Error(`This build lacks ${missing.join(', ')}. Set them in the environment; .env.sandbox says what they are.`)
}

/** Lets only the app's own scripts run in the document, even if a server's text contains others. */
function securityPolicy(sandbox: boolean): Plugin {
  const servers = sandbox ? 'http://*.localhost:* ws://*.localhost:*' : 'https:'
  const policy = [
    "default-src 'self'",
    "script-src 'self' 'wasm-unsafe-eval'",
    "style-src 'self' 'unsafe-inline'",
    `img-src 'self' data: blob: http: https:`,
    `media-src 'self' blob: http: https:`,
    `connect-src 'self' blob: data: ${servers}`,
    'frame-src http: https:',
    "font-src 'self' data:",
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; ')
  return {
    name: 'security-policy',
    apply: 'build',
    transformIndexHtml: () => [
      { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: policy }, injectTo: 'head-prepend' },
    ],
  }
}

/** Vant's styles also name a copy of its icon font on another server. This removes that, as the build contains the font. */
const ownIconFont: Plugin = {
  name: 'own-icon-font',
  enforce: 'pre',
  transform: (code, id) =>
    /vant.*icon.*\.css/.test(id) ? code.replace(/,\s*url\(\/\/[^)]*\)\s*format\(['"]woff['"]\)/, '') : undefined,
}

/**
 * Writes the version into the document. In a script it would change the file's name with each version, even if nothing else has
 * changed.
 */
const versionInDocument: Plugin = {
  name: 'version-in-document',
  transformIndexHtml: html => html.replace('<html', `<html data-version="${version}"`),
}

export default defineConfig(({ mode, command }) => {
  if (command === 'build') checkSettings(mode)
  return {
    plugins: [
      vue({ features: { optionsAPI: false } }),
      components({ deep: false, resolvers: [VantResolver()], dts: 'src/components.d.ts', syncMode: 'append' }),
      securityPolicy(mode === 'sandbox'),
      ownIconFont,
      versionInDocument,
      quickStart(),
      prefetchScript(),
      serviceWorker(),
    ],
    resolve: { alias: { '@': here('src') } },
    define: { APP_VERSION: mode === 'test' ? JSON.stringify(version) : 'document.documentElement.dataset.version' },
    build: {
      target: oldestBrowsers,
      reportCompressedSize: false,
      // Browsers that don't support these hints work without them.
      modulePreload: { polyfill: false },
      // Only builds for the sandbox contain the pages on which tests try shared components.
      rolldownOptions: {
        input: loadEnv(mode, here('.')).VITE_SANDBOX ? ['index.html', 'tests/workbench/index.html'] : 'index.html',
      },
    },
    // All packages that need bundling are named here. If a dev server found another one later, it would rebuild the bundles that
    // others are using.
    optimizeDeps: { include: ['vue', 'vant/es', 'jsbarcode', 'leaflet'], noDiscovery: true },
    test: {
      include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts'],
      env: { TZ: 'Asia/Shanghai' },
      // Long enough for a machine that does other work at the same time.
      testTimeout: 30_000,
      // Node.js can't import this package unchanged.
      server: { deps: { inline: ['jsencrypt'] } },
    },
  }
})
