/*
 * Matches component tags in templates to the Vue files directly in `src/components`, and declares
 * the same components in `components.d.ts`. Both jobs read the folder anew through one listing.
 * Importing this module is enough to write the declarations.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const root = join(import.meta.dirname, '..')
const folder = 'src/components'
const names = () =>
  readdirSync(join(root, folder))
    .filter(file => file.endsWith('.vue'))
    .map(file => file.slice(0, -4))
const capital = name => name[0].toUpperCase() + name.slice(1)

/**
 * The app's own components need no import in a template.
 * @type {import('unplugin-vue-components').ComponentResolverObject}
 */
export const ownComponents = {
  type: 'component',
  resolve(name) {
    // Tags match with their first letter in upper case: `navBar.vue` would answer to `NavBar`.
    // Without a match the result is `undefined`.
    const own = names().find(file => capital(file) === name)
    return own && join(root, folder, `${own}.vue`)
  },
}

/** Tells the type checker of them. */
export function writeComponentTypes() {
  const types = names().map(name => `    ${name}: (typeof import('./${folder}/${name}.vue'))['default']`)
  const text = `import 'vant/es'

declare module 'vue' {
  export interface GlobalComponents {
${types.join('\n')}
  }
}
`
  const file = join(root, 'components.d.ts')
  const written = (() => {
    try {
      return readFileSync(file, 'utf8')
    } catch {
      return ''
    }
  })()
  // Unchanged text isn't written again, so file watchers see no change.
  if (text !== written) writeFileSync(file, text)
}

writeComponentTypes()
