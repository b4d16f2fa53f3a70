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

/** What a build for real servers cannot do without. */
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

/** Only the app's own scripts run in its document, whatever a server's text holds. */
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

/** The icon font is part of the package; nothing asks a foreign server for it. */
const ownIconFont: Plugin = {
  name: 'own-icon-font',
  enforce: 'pre',
  transform: (code, id) =>
    /vant.*icon.*\.css/.test(id) ? code.replace(/,\s*url\(\/\/[^)]*\)\s*format\(['"]woff['"]\)/, '') : undefined,
}

/** The document alone says the version, so that files which a new version leaves alone keep their names. */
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
      // Browsers that don't know these hints do without.
      modulePreload: { polyfill: false },
      // Tests look at shared components on pages that no other build holds.
      rolldownOptions: {
        input: loadEnv(mode, here('.')).VITE_SANDBOX ? ['index.html', 'tests/workbench/index.html'] : 'index.html',
      },
    },
    // Several servers in work share one folder of prepared packages, so none may find out about more of them later.
    optimizeDeps: { include: ['vue', 'vant/es', 'jsbarcode', 'leaflet'], noDiscovery: true },
    test: {
      include: ['src/**/*.test.ts', 'sandbox/**/*.test.ts'],
      env: { TZ: 'Asia/Shanghai' },
      // Room for a machine that does other work beside them.
      testTimeout: 30_000,
      // Node.js can't import it as it is.
      server: { deps: { inline: ['jsencrypt'] } },
    },
  }
})
