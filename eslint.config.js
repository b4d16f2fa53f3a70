import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import imports from './scripts/imports.js'
import { knownStyles, list, missingGlobals, missingSyntax } from './scripts/oldestBrowsers.js'

/** The layers of `src`, from top to bottom. Each may import those below it. */
const layers = [
  ['main.ts', 'prefetch.ts', 'service-worker/worker.ts'],
  ['routes.ts', 'views.ts'],
  ['pages', 'hybrid'],
  ['areas'],
  ['components'],
  ['composables'],
  ['api'],
  ['settings.ts', 'mainServer.ts', 'store.ts', 'layout.ts', 'reserved.ts'],
  ['platform'],
  ['service-worker'],
  ['shared'],
]

/** The other areas that an area may use. */
const areas = {
  'sign-in': [],
  account: ['sign-in'],
  orders: ['sign-in', 'account', 'wallet'],
  mall: ['sign-in', 'account', 'wallet', 'orders'],
  'user-centre': ['sign-in', 'account', 'wallet', 'orders'],
  others: ['sign-in', 'account'],
}

/** Only these files may import other pages, which they show as tabs. */
const shells = ['pages/index/parts/tabs.ts', 'pages/oldage_care/parts/tabs.ts', 'pages/electric/parts/tabs.ts']

/** The browser has globals with these names. Where one is used without `window.`, an import was probably forgotten. */
const browserGlobals = `
  alert blur close closed confirm event external find focus frames length moveBy moveTo name open opener origin
  parent print prompt resizeBy resizeTo scroll scrollBy scrollTo self status stop top`

export default ts.config(
  { ignores: ['dist', 'public', 'android', 'ios', 'src/components.d.ts', 'test-results', 'playwright-report', 'looks'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      '@typescript-eslint/no-explicit-any': 'error',
    },
  },
  {
    files: ['src/**'],
    plugins: { imports, phones: { rules: { 'known-styles': knownStyles } } },
    rules: {
      'imports/direction': ['error', { layers, areas, shells }],
      'imports/circles': 'error',
      'no-restricted-globals': [
        'error',
        ...list(browserGlobals).map(name => ({ name, message: `Import what you mean, or write window.${name}.` })),
        ...missingGlobals,
      ],
      'no-restricted-syntax': ['error', ...missingSyntax],
      'vue/no-restricted-syntax': ['error', ...missingSyntax],
      'phones/known-styles': 'error',
    },
  },
  prettier,
)
