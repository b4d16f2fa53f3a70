import { resolve } from 'node:path'
import type { Plugin, Rolldown } from 'vite'
import { tooHeavy, type File } from './weight.ts'

/** The first tab arrives while the shell around it is drawn. */
const firstTab = resolve('src/pages/publish/Index.vue')

/** The tab bar as it first shows. */
const pictures = ['service', 'quistel', 'publish_selected', 'life', 'my'].map(name => `static/tabar/ic_${name}.png`)

/** Chromium compiles such a file whole on another thread while it arrives, not function by function on the page's own. */
const compileAhead = '//# allFunctionsCalledOnLoad\n'

/**
 * A file's name changes with its content, and then so does every file that imports it. So no page imports the file that
 * lists all pages, which holds the first pages too. What pages share with those stands in two others: what all pages need,
 * and what belongs to an area, which fewer pages need and which changes more often.
 */
const shared: Rolldown.CodeSplittingGroup[] = [
  { name: 'start', tags: ['$initial'], test: id => !/\/src\/(main|routes|views|areas|pages)\b|\/tests\/|\.html$/.test(id) },
  { name: 'areas', tags: ['$initial'], test: /\/src\/areas\// },
]

/** Keeps the road from the address to the tab bar short: few files, light, and all asked for at once. */
export function quickStart(): Plugin {
  return {
    name: 'quick-start',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups: shared } } } } }),
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
        const lists = chunks.find(chunk => chunk.moduleIds.includes(resolve('src/routes.ts')))!
        const caught = chunks.find(chunk => !chunk.isEntry && chunk.imports.includes(lists.fileName))
        if (caught)
          this.warn(`${caught.name} shares code with the first pages, whose file every change renames. Move that to src/areas.`)

        const files = filesWith(resolve('index.html'), bundle)
        const fault = tooHeavy(files)
        if (fault) this.error(fault)
        for (const file of files) if (file.type === 'chunk') file.code = compileAhead + file.code
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler: (html, { bundle = {} }) =>
        [...pictures, ...filesWith(firstTab, bundle).map(file => file.fileName)].filter(name => !html.includes(name)).map(hint),
    },
  }
}

/** The file that holds a page or document, and all that it cannot do without. */
function filesWith(source: string, bundle: Rolldown.OutputBundle) {
  const files = new Set<File>()
  const add = (name: string) => {
    const file = bundle[name]
    if (files.has(file)) return
    files.add(file)
    if (file.type === 'chunk') [...file.imports, ...(file.viteMetadata?.importedCss ?? [])].forEach(add)
  }
  for (const file of Object.values(bundle)) if (file.type === 'chunk' && file.facadeModuleId === source) add(file.fileName)
  return [...files]
}

const hint = (name: string) => ({
  tag: 'link',
  attrs: { ...kindOf(name), href: `/${name}`, fetchpriority: 'low' },
  injectTo: 'head' as const,
})

function kindOf(name: string) {
  if (name.endsWith('.js')) return { rel: 'modulepreload', crossorigin: true }
  return name.endsWith('.css') ? { rel: 'preload', as: 'style', crossorigin: true } : { rel: 'preload', as: 'image' }
}
